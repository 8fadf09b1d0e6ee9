import { memo, useCallback, useState } from 'react';
import { StyleSheet, View } from 'react-native';
import type { AtpPhaseKey } from '#/backend/types';
import { DSButton } from '#/design/controls/DSButton';
import { DSSlider } from '#/design/controls/DSSlider';
import { Row } from '#/design/Row';
import { DSBottomSheet } from '#/design/sheets/DSBottomSheet';
import { formatMeasure } from '#/locale/formatMeasure';
import { formatWeekOfYearFromISO, formatWeekStartJalali } from '#/locale/jalali';
import { t } from '#/locale/translate';
import { isRecoveryWeek, weekStartISOForPhaseWeek } from '../maths/planWeeks';
import { type AtpPhaseDef, phaseOf } from '../model/phases';
import { addDaysISO } from '../model/planDays';
import { setWeekTSS } from './changes';
import { CtlStat } from './controls/cards';
import { PageText } from './controls/PageText';
import { usePageTheme } from './controls/pageTheme';
import { phaseTotals, type StepProps } from './steps/stepProps';
import { phaseOfWeeks } from './wizard';

interface WeekSheetProps extends StepProps {
  /** The phase whose weeks are set; none closes the sheet. */
  phase: AtpPhaseKey | null;
  onClose: () => void;
}

/** Sets the load of each week of a phase. */
export function WeekSheet({ phase, onClose, wizard, figures, change }: WeekSheetProps) {
  // The weeks stay in the sheet while it slides away.
  const [last, setLast] = useState<AtpPhaseKey>(phase ?? 'base');
  if (phase && phase !== last) setLast(phase);
  const { label, color } = phaseOf(last);
  const { allTSS, totalTSS, avgTSS } = phaseTotals(wizard, figures, last);
  const phases = phaseOfWeeks(wizard);
  const { saved, startISO } = wizard;
  const savedWeeks = saved?.startISO === startISO ? saved.season.weeks : undefined;
  const sums = [formatMeasure(totalTSS), t('native.n55e63f60040c'), formatMeasure(avgTSS)].join(
    ' ',
  );
  const setWeek = useCallback(
    (index: number, tss: number) => change((w) => setWeekTSS(w, last, index, tss)),
    [change, last],
  );
  return (
    <DSBottomSheet
      visible={phase !== null}
      onClose={onClose}
      title={label}
      icon={<View style={[styles.square, { backgroundColor: color }]} />}
      footer={
        <View style={styles.footer}>
          <Row style={styles.figures}>
            <CtlStat value={formatMeasure(totalTSS)} label={t('native.n1767fb507dd2')} />
            <CtlStat value={formatMeasure(avgTSS)} label={t('native.n6c56d0544d8a')} />
          </Row>
          <DSButton label={t('native.nb2cf1943f893')} onPress={onClose} style={styles.wide} />
        </View>
      }
    >
      <PageText>{sums}</PageText>
      {allTSS.map((tss, index) => (
        <WeekRow
          // biome-ignore lint/suspicious/noArrayIndexKey: a week is its place in the phase
          key={index}
          index={index}
          tss={tss}
          color={color}
          start={weekStartISOForPhaseWeek(last, index, phases, startISO, savedWeeks)}
          recovery={isRecoveryWeek(last, index, wizard.recoveryCycle)}
          onChange={setWeek}
        />
      ))}
    </DSBottomSheet>
  );
}

interface WeekRowProps extends Pick<AtpPhaseDef, 'color'> {
  index: number;
  tss: number;
  start: string;
  recovery: boolean;
  onChange: (index: number, tss: number) => void;
}

const WeekRow = memo(({ index, tss, color, start, recovery, onChange }: WeekRowProps) => {
  const page = usePageTheme();
  const day = formatWeekStartJalali(start);
  return (
    <View style={[styles.week, { borderTopColor: page.glassBorder }, recovery && styles.recovery]}>
      <Row style={styles.head}>
        <PageText calendar bold style={styles.fill}>
          {day}
        </PageText>
        {/* The middle of the week says which one it is. */}
        <PageText calendar size={11}>
          {formatWeekOfYearFromISO(addDaysISO(start, 3))}
        </PageText>
      </Row>
      <View style={styles.load}>
        <View
          style={[
            styles.badge,
            { backgroundColor: recovery ? 'rgba(142,148,162,0.14)' : `${color}24` },
          ]}
        >
          <PageText size={10} color={recovery ? page.gray : color} style={styles.centred}>
            {t(recovery ? 'native.n39220ca2599c' : 'native.n1d358bdc753a')}
          </PageText>
        </View>
        <DSSlider
          compact
          surface="flat"
          accentColor={color}
          accessibilityLabel={day}
          minimumValue={100}
          maximumValue={1200}
          step={10}
          value={tss}
          valueText={formatMeasure(tss)}
          onValueChange={(value) => onChange(index, value)}
          style={styles.fill}
        />
        <PageText bold size={13} style={styles.value}>
          {formatMeasure(tss)}
        </PageText>
      </View>
    </View>
  );
});

const styles = StyleSheet.create({
  square: { width: 11, height: 11, marginTop: 6, borderRadius: 3 },
  footer: { flex: 1, gap: 10 },
  figures: { alignItems: 'stretch', gap: 8 },
  wide: { alignSelf: 'stretch' },
  week: { paddingTop: 8, paddingHorizontal: 6, borderTopWidth: StyleSheet.hairlineWidth },
  recovery: { backgroundColor: 'rgba(142,148,162,0.08)' },
  head: { gap: 8 },
  fill: { flex: 1 },
  load: { flexDirection: 'row', alignItems: 'center', gap: 4 },
  badge: { minWidth: 56, paddingHorizontal: 6, paddingVertical: 3, borderRadius: 8 },
  centred: { textAlign: 'center' },
  value: { width: 44, textAlign: 'right' },
});
