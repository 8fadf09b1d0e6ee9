/*
 * Lets the user choose between the whole history and a span of days, then passes that choice to
 * the recalculate function received from the parent. The outcome decides what follows: the sheet
 * closes, shows the problem, or has it told elsewhere if it was closed meanwhile. Leaving to edit
 * the FTP hands the choice out as a draft, and a draft passed back in fills the initial state. The
 * FTP shown and the guide's constants are for information and are not part of the choice.
 */
import { useEffect, useRef, useState } from 'react';
import { StyleSheet, View } from 'react-native';
import type { ChartEntry } from '#/backend/types';
import { formatDateForApi, isoToJalaliPicker } from '#/charts/render/kit/pickerDates';
import { mergePmcSettings, type PmcChartSettings } from '#/charts/render/load/settings';
import { DSButton } from '#/design/controls/DSButton';
import { XeltoSwitch } from '#/design/controls/XeltoSwitch';
import { Action } from '#/design/feature/Action';
import { Copy } from '#/design/feature/Copy';
import { Sheet } from '#/design/feature/Sheet';
import { Row } from '#/design/Row';
import { DSBottomSheet } from '#/design/sheets/DSBottomSheet';
import { ChartText } from '#/design/text/ChartText';
import { useXeltoTheme } from '#/design/theme/provider';
import { MISSING } from '#/locale/digits';
import { t } from '#/locale/translate';
import { useRead } from '#/shell/requests/useRead';
import { positiveNumber } from '#/workout-model/numbers';
import { zonesOf } from '#/workout-model/zones/athleteZones';
import type { PmcRecalculateDraft } from '../dedicated/ftpReturn';
import { DateButtons } from '../range/DateButtons';
import type { DisplayRange } from '../range/ranges';
import { SettingHeading, SettingProblem } from './SettingSheet';
import { loadConstants, type Recalculation, tellRecalculationFailed } from './useRecalculation';

interface PmcRecalculateModalProps {
  visible: boolean;
  userId: number;
  entry: ChartEntry;
  /** The days that the chart shows. */
  dateRange: DisplayRange;
  /** What was chosen before the FTP was edited. */
  draft?: PmcRecalculateDraft;
  /** As far as the app knows it before the server says. */
  ftp?: number | null;
  /**
   * Comes from the parent, so busy can already be true when this sheet opens; the start button is
   * then disabled.
   */
  recalculation: Recalculation;
  /**
   * Gets the current choice, to be given back as draft when the user returns.
   */
  onEditFtp: (draft: PmcRecalculateDraft) => void;
  onClose: () => void;
}

/** Asks from when on an athlete's training load is to be built anew. */
export function PmcRecalculateModal({
  visible,
  userId,
  entry,
  dateRange,
  draft,
  ftp: knownFtp,
  recalculation: { busy, recalculate },
  onEditFtp,
  onClose,
}: PmcRecalculateModalProps) {
  const theme = useXeltoTheme();
  // Merged anew on each render, so a run uses the entry's setting as it stood when the button was
  // pressed.
  const setting = mergePmcSettings(entry.setting);
  // State holds the picker's form of a date; choice() turns it back for the server. An empty draft
  // date falls back to the chart's day too, because of ||. The initializer runs once, so a later
  // change of dateRange doesn't move the dates.
  const [start, setStart] = useState(() => isoToJalaliPicker(draft?.startDate || dateRange.start));
  const [end, setEnd] = useState(() => isoToJalaliPicker(draft?.endDate || dateRange.end));
  // ?? keeps a drafted false; with || it would turn into true. Without a draft the whole history
  // is preselected.
  const [whole, setWhole] = useState(draft?.fullHistory ?? true);
  const [error, setError] = useState<string>();
  const [guideOpen, setGuideOpen] = useState(false);
  const ftp = useFtp(userId, knownFtp);
  // run goes on after an await, where its own visible would still be the value from the press. The
  // ref tells it whether the sheet is open now.
  const isOpen = useRef(visible);
  // The cleanup also runs on unmount, so a sheet that was removed while still visible counts as
  // closed.
  useEffect(() => {
    isOpen.current = visible;
    return () => {
      isOpen.current = false;
    };
  }, [visible]);

  // The dates are included even when the whole history is chosen, so that they survive the trip to
  // the FTP and are there if the switch is turned off.
  const choice = (): PmcRecalculateDraft => ({
    startDate: formatDateForApi(start),
    endDate: formatDateForApi(end),
    fullHistory: whole,
  });
  const run = async () => {
    setError(undefined);
    const outcome = await recalculate(entry.chart_id, setting, choice());
    // Without an outcome there is nothing to report: the sheet stays as it is, with the old error
    // already cleared.
    if (!outcome) return;
    const { problem } = outcome;
    // A success sets undefined here. A problem is shown in the sheet if it is open; if not, the
    // next line tells it by other means.
    setError(problem);
    if (problem && !isOpen.current) tellRecalculationFailed(problem);
    // Closes just an open sheet: if the user has closed it during the run, onClose isn't called a
    // second time.
    if (!problem && isOpen.current) onClose();
  };
  return (
    <DSBottomSheet
      visible={visible}
      title={t('native.n8f1fb7af49d8')}
      onClose={onClose}
      footer={
        <>
          <DSButton
            label={t(busy ? 'native.nc33f4a20ffdc' : 'native.n9bd468bee4b1')}
            disabled={busy}
            onPress={() => void run()}
            style={styles.button}
          />
          <DSButton
            variant="glass"
            label={t('native.nfa7af603d430')}
            onPress={onClose}
            style={styles.button}
          />
        </>
      }
    >
      <View style={styles.content}>
        <Action label={t('charts.pmcRecalculate.guide')} onPress={() => setGuideOpen(true)} />
        <XeltoSwitch label={t('native.n139397ea7fa1')} value={whole} onValueChange={setWhole} />
        <SettingHeading>{t('native.n08047cb3b52f')}</SettingHeading>
        <DateButtons
          start={start}
          end={end}
          disabled={whole}
          onStartChange={setStart}
          onEndChange={setEnd}
        />
        <View style={[styles.ftp, { backgroundColor: theme.surfaceSunken }]}>
          <Row style={styles.ftpRow}>
            <ChartText kind="smallLoose" tone="muted" style={styles.ftpLabel}>
              {t('native.na10b6af75025')}
            </ChartText>
            <ChartText style={[styles.ftpValue, { color: theme.text }]}>
              {ftp ? `${ftp} W` : MISSING}
            </ChartText>
          </Row>
          <Action label={t('native.n8e4da4fbd282')} onPress={() => onEditFtp(choice())} />
        </View>
        {error && <SettingProblem>{error}</SettingProblem>}
        <Guide
          visible={visible && guideOpen}
          setting={setting}
          whole={whole}
          onClose={() => setGuideOpen(false)}
        />
      </View>
    </DSBottomSheet>
  );
}

/** The FTP that the server will use. */
function useFtp(userId: number, known: number | null | undefined) {
  const { data, loading } = useRead(zonesOf(userId));
  const zones = data?.zones;
  // The known value only bridges the loading; afterwards the read alone decides, even if it
  // brought nothing. With ftp null and a threshold of 250, 250 is used; an ftp of 0 is not null,
  // so the threshold is not consulted.
  return loading ? known : positiveNumber(zones?.ftp ?? zones?.power_zones?.threshold);
}

/** Called so in every language. */
const FTP = 'FTP';

interface GuideProps {
  visible: boolean;
  setting: PmcChartSettings;
  /** The whole history is calculated. */
  whole: boolean;
  onClose: () => void;
}

function Guide({ visible, setting, whole, onClose }: GuideProps) {
  // Taken from the stored setting that the run will use too, so the periods shown match that
  // setting.
  const { ctl_period, atl_period } = loadConstants(setting);
  return (
    <Sheet visible={visible} title={t('charts.pmcRecalculate.guide')} onClose={onClose}>
      <Copy>{t('native.nee240d0d8288')}</Copy>
      <Copy title>{t('native.n139397ea7fa1')}</Copy>
      <Copy>{t('native.nd6dadb92aac8')}</Copy>
      <Copy>{t('native.ne40b130d01b3')}</Copy>
      <Copy title>{FTP}</Copy>
      <Copy>{t('native.n39590d829b38')}</Copy>
      <Copy>{['CTL τ=', ctl_period, ' · ATL τ=', atl_period].join('')}</Copy>
      <Copy>{t(`charts.pmcRecalculate.${whole ? 'seedHintFull' : 'seedHintRange'}`)}</Copy>
    </Sheet>
  );
}

const styles = StyleSheet.create({
  content: { gap: 12, paddingVertical: 8 },
  ftp: { gap: 8, padding: 12, borderRadius: 14 },
  ftpRow: { gap: 8 },
  ftpLabel: { flex: 1 },
  ftpValue: { fontSize: 15, lineHeight: 24, fontWeight: '700' },
  button: { flex: 1 },
});
