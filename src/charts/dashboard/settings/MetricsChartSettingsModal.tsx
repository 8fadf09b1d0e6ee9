/*
 * Lets the user pick which metrics a chart draws and saves the ids as its selected_metrics. The
 * stored selection is read when the sheet mounts, while the options are loaded from the server and
 * turned into searchable choices. Presses change only local state through toggleMetric; nothing is
 * sent until the save button hands the selection to useSettingSave. The id 0 is special
 * throughout: it stands for the profile's own metrics and is never combined with others.
 */
import { useContext, useState } from 'react';
import { FlatList, StyleSheet, useWindowDimensions, View } from 'react-native';
import { SafeAreaInsetsContext } from 'react-native-safe-area-context';
import { ApiService } from '#/backend/api/apiService';
import { answerList, listIn } from '#/backend/api/readers';
import type { ChartSetting, MetricOption } from '#/backend/types';
import { ChoiceRow } from '#/design/controls/ChoiceRow';
import { DSButton } from '#/design/controls/DSButton';
import { DSInput } from '#/design/controls/DSInput';
import { Action } from '#/design/feature/Action';
import { besideContent, useAppLayout } from '#/design/layout';
import { Row } from '#/design/Row';
import { ModalBase } from '#/design/sheets/ModalBase';
import { NmActivityIndicator } from '#/design/sheets/NmActivityIndicator';
import { SheetCross } from '#/design/sheets/SheetCross';
import { DSGlassSurface } from '#/design/surfaces/DSGlassSurface';
import { ChartText } from '#/design/text/ChartText';
import { useXeltoTheme } from '#/design/theme/provider';
import { persianName } from '#/locale/digits';
import { searchKey } from '#/locale/searchKey';
import { getLocale, t } from '#/locale/translate';
import { useLoad } from '#/shell/requests/useLoad';
import { useRequestGuard } from '#/shell/requests/useRequestGuard';
import { presentHealthMetricName } from '#/workout-model/healthMetricNames';
import { SettingProblem } from './SettingSheet';
import { type SettingSheetProps, useSettingSave } from './useSettingSave';

/** Stands for the metrics of the athlete's profile. */
const PROFILE = 0;

/**
 * A missing or empty list means the profile, so the sheet never opens with nothing checked. Number
 * matters because rows compare ids strictly: a stored '5' would not match the choice 5.
 */
function storedSelection(setting: ChartSetting | null | undefined): number[] {
  const ids = listIn(setting?.selected_metrics) ?? [];
  return ids.length > 0 ? ids.map(Number) : [PROFILE];
}

/** The profile's metrics stand alone; others are kept in the order in which they were chosen. */
function toggleMetric(selected: readonly number[], id: number): number[] {
  if (id === PROFILE) return [PROFILE];
  // Drops the profile along with the pressed id. From [0], pressing 5 gives [5]; from [5, 8],
  // pressing 5 gives [8]; from [8], pressing 5 gives [8, 5].
  const others = selected.filter((each) => each !== PROFILE && each !== id);
  // Removing the last metric leaves an empty list and doesn't fall back to the profile.
  return selected.includes(id) ? others : [...others, id];
}

interface Choice {
  id: number;
  label: string;
  /** Every name that it can be found by. */
  key: string;
}

/**
 * The label is the Persian name where persianName gives one, otherwise the presented name. The key
 * joins all the names whatever the locale, so a metric can be found by a name that its row doesn't
 * show; a missing persian_name adds nothing to it.
 */
function choiceOf(option: MetricOption): Choice {
  const { id, name, persian_name } = option;
  const locale = getLocale();
  const presented = presentHealthMetricName(name, locale);
  const label = persianName(option, locale) || presented;
  return { id: Number(id), label, key: searchKey([name, persian_name, presented].join(' ')) };
}

async function readChoices(): Promise<Choice[]> {
  const metrics = answerList(await ApiService.getMetricOptions(), 'metrics');
  // Metrics of the type select are left out and can't be picked here.
  return metrics.filter(({ data_type }) => data_type !== 'select').map(choiceOf);
}

/** Which measurements of the body a chart draws. */
export function MetricsChartSettingsModal({ visible, ...sheet }: SettingSheetProps) {
  const theme = useXeltoTheme();
  const insets = useContext(SafeAreaInsetsContext);
  const { width } = useWindowDimensions();
  const { busy, error, save, close } = useSettingSave(sheet);
  const { startRead } = useRequestGuard(sheet.entry.chart_id);
  // The initialiser runs once per mount, so a later change of the entry doesn't overwrite what the
  // user has picked meanwhile.
  const [selected, setSelected] = useState(() => storedSelection(sheet.entry.setting));
  const [search, setSearch] = useState('');
  const [choices, setChoices] = useState<Choice[]>([]);
  const options = useLoad({ startRead, read: readChoices, show: setChoices });

  // The typed text goes through the same searchKey as the choices' keys, otherwise the two would
  // not compare. An empty search matches everything, as every string includes ''.
  const wanted = searchKey(search);
  const found = choices.filter(({ key }) => key.includes(wanted));
  // Reached only by unchecking the last metric: the profile's row can't be unchecked, and an empty
  // stored list opens as the profile. Saving is blocked meanwhile.
  const none = selected.length === 0;
  // Shared by the listed metrics and by the profile's row, which sits in the list's header and so
  // stays in place whatever is searched for.
  const row = ({ id, label }: Pick<Choice, 'id' | 'label'>) => (
    <MetricRow
      label={label}
      checked={selected.includes(id)}
      disabled={busy}
      onPress={() => setSelected(toggleMetric(selected, id))}
    />
  );
  const note = (text: string) => (
    <ChartText style={[styles.note, { color: theme.textMuted }]}>{text}</ChartText>
  );
  // A failed save is told before a failed load when both are present. After a failed load the
  // retry appears, yet saving stays possible, since the selection doesn't depend on the loaded
  // options; only a running load, a running save or an empty selection disables the button.
  return (
    <ModalBase
      avoidKeyboard
      presentation="sheet"
      animationType="slide"
      visible={visible}
      closeLabel={null}
      onRequestClose={close}
      style={styles.frame}
    >
      <DSGlassSurface
        independent
        style={[
          styles.sheet,
          {
            backgroundColor: theme.surfaceRaised,
            paddingHorizontal: 16 + besideContent(width),
            paddingBottom: 16 + (insets?.bottom ?? 0),
          },
        ]}
      >
        <Row style={styles.header}>
          <ChartText accessibilityRole="header" style={[styles.title, { color: theme.text }]}>
            {t('charts.metricsSettings.title')}
          </ChartText>
          <SheetCross label={t('native.n4b2f4a786f08')} disabled={busy} onClose={close} />
        </Row>
        {note(t('charts.metricsSettings.pickCustomHint'))}
        <DSInput
          losesNothing
          size="sm"
          accessibilityLabel={t('auditFixes.searchMetrics')}
          placeholder={t('auditFixes.searchMetrics')}
          value={search}
          onChangeText={setSearch}
        />
        {note(
          selected.includes(PROFILE)
            ? t('charts.metricsSettings.useProfile')
            : t('auditFixes.selectedCount', { count: selected.length }),
        )}
        {options.loading ? (
          <View style={styles.list}>
            <NmActivityIndicator style={styles.loader} />
          </View>
        ) : (
          <FlatList
            data={found}
            keyExtractor={({ id }) => String(id)}
            extraData={selected}
            keyboardShouldPersistTaps="handled"
            initialNumToRender={16}
            style={styles.list}
            ListHeaderComponent={
              <>
                {row({ id: PROFILE, label: t('charts.metricsSettings.useProfile') })}
                {wanted !== '' && found.length === 0 && note(t('auditFixes.noMatches'))}
              </>
            }
            renderItem={({ item }) => row(item)}
          />
        )}
        {(error || options.error !== undefined) && (
          <SettingProblem>{error ?? t('charts.metricsSettings.loadFailed')}</SettingProblem>
        )}
        {options.error !== undefined && !options.loading && (
          <Action label={t('auditFixes.retry')} onPress={() => void options.load()} />
        )}
        {none && note(t('charts.metricsSettings.pickOne'))}
        <DSButton
          label={t(busy ? 'native.na143258455bb' : 'native.n5f65ccdf701b')}
          disabled={busy || options.loading || none}
          onPress={() => void save({ selected_metrics: selected })}
          style={styles.save}
        />
      </DSGlassSurface>
    </ModalBase>
  );
}

interface MetricRowProps {
  label: string;
  checked: boolean;
  /**
   * True while a save runs, so that the checked rows stay those that were sent.
   */
  disabled: boolean;
  onPress: () => void;
}

function MetricRow({ label, checked, disabled, onPress }: MetricRowProps) {
  const theme = useXeltoTheme();
  const { textAlign } = useAppLayout();
  return (
    <ChoiceRow
      accessibilityLabel={label}
      checked={checked}
      disabled={disabled}
      onPress={onPress}
      style={[styles.row, checked && { backgroundColor: theme.accentSoft }]}
    >
      <ChartText style={[styles.label, { color: theme.text, textAlign }]}>{label}</ChartText>
    </ChoiceRow>
  );
}

/**
 * The sheet has a fixed share of the height and the list takes what is left. The spinner uses the
 * same list style, so the header and the save button don't move when the options arrive or a
 * search shortens the list.
 */
const styles = StyleSheet.create({
  frame: { justifyContent: 'flex-end' },
  sheet: {
    height: '85%',
    gap: 10,
    paddingTop: 12,
    borderTopLeftRadius: 24,
    borderTopRightRadius: 24,
  },
  header: { gap: 8 },
  title: { flex: 1, fontSize: 15, lineHeight: 24, fontWeight: '700' },
  note: { fontSize: 12, lineHeight: 20 },
  list: { flex: 1 },
  loader: { alignSelf: 'center', marginTop: 24 },
  row: { gap: 10, marginVertical: 2, paddingHorizontal: 8, borderRadius: 10 },
  label: { flex: 1, fontSize: 13, lineHeight: 22 },
  save: { alignSelf: 'stretch' },
});
