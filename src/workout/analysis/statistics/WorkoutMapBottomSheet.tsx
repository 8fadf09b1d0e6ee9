import { useState } from 'react';
import { StyleSheet, View } from 'react-native';
import type { WorkoutRecord } from '#/backend/types';
import { useAppLayout } from '#/design/layout';
import { PressTarget } from '#/design/motion/PressTarget';
import { Row } from '#/design/Row';
import { NmActivityIndicator } from '#/design/sheets/NmActivityIndicator';
import { DataText } from '#/design/text/DataText';
import { workoutDigits, workoutMetricLabel } from '#/design/text/digits';
import { Heading } from '#/design/text/Heading';
import { Icon } from '#/design/text/Icon';
import { useXeltoTheme } from '#/design/theme/provider';
import { MISSING } from '#/locale/digits';
import { t, textFor } from '#/locale/translate';
import { useLocale } from '#/locale/useLocale';
import { SecToHMS } from '#/workout-model/clock';
import { isRunningWorkout } from '#/workout-model/running';
import { formatWorkoutDistanceM } from '#/workout-model/streams/distance';
import { StatsTable } from '../../detail/summary/kit';
import { trainingLoadLabel } from '../../detail/summary/metrics/trainingLoadLabel';
import { ExtraFieldCell } from './ExtraFieldCell';
import { type GuidedMetric, PerformanceMetricGuide } from './PerformanceMetricGuide';
import { performanceFields, STAT_GUIDE_KEYS, statValue } from './performanceFields';
import type { SelectionFigures } from './selectionFigures';
import { sensorRows } from './sensorRanges';

interface WorkoutMapBottomSheetProps {
  workout?: WorkoutRecord | null;
  /** Of the stretch that is selected; without it the figures are those of the whole workout. */
  highlight?: SelectionFigures;
  /** The server still reckons. */
  loading?: boolean;
}

/** The figures of a workout, or of a stretch of it. */
export function WorkoutMapBottomSheet({
  workout,
  highlight,
  loading = false,
}: WorkoutMapBottomSheetProps) {
  useLocale();
  const theme = useXeltoTheme();
  const { row } = useAppLayout();
  const [openFor, setOpenFor] = useState<number>();
  const [guided, setGuided] = useState<GuidedMetric>();
  const source = highlight ?? workout ?? {};
  const open = openFor !== undefined && openFor === workout?.id;
  return (
    <View style={styles.panel}>
      {highlight && (
        <View style={styles.selected}>
          {loading ? (
            <NmActivityIndicator color={theme.accentText} />
          ) : (
            <SelectedRange workout={workout} figures={highlight} />
          )}
        </View>
      )}
      <PressTarget
        testID="workout-performance-toggle"
        accessibilityLabel={t('analysisLayout.performance')}
        expanded={open}
        onPress={() => setOpenFor(open ? undefined : workout?.id)}
        style={[row, styles.toggle]}
      >
        <DataText kind="large" bold>
          {t('analysisLayout.performance')}
        </DataText>
        <Icon
          name={open ? 'ion/chevron-up' : 'ion/chevron-down'}
          size={18}
          color={theme.textMuted}
        />
      </PressTarget>
      {open && (
        <Row style={styles.grid}>
          {STAT_GUIDE_KEYS.map((key) => {
            const title = workoutMetricLabel(textFor(performanceFields[key].title));
            const value = performanceFields[key].value(source);
            return (
              <ExtraFieldCell
                key={key}
                title={title}
                value={value}
                guideKey={key}
                onPress={() => setGuided({ key, title, value })}
              />
            );
          })}
        </Row>
      )}
      <StatsTable
        title={t('analysisLayout.sensorRanges')}
        subtitle=""
        rows={sensorRows(workout, highlight)}
      />
      <PerformanceMetricGuide metric={guided} onClose={() => setGuided(undefined)} />
    </View>
  );
}

interface SelectedRangeProps {
  workout?: WorkoutRecord | null;
  figures: SelectionFigures;
}

function SelectedRange({ workout, figures }: SelectedRangeProps) {
  const theme = useXeltoTheme();
  const { total_time: seconds, distance, running_metrics: run, tss } = figures;
  const load = isRunningWorkout(workout) ? run?.rtss : tss;
  const columns = [
    [t('native.n9699c34220a4'), seconds ? workoutDigits(SecToHMS(seconds)) : MISSING],
    [t('native.n53e4b74e582d'), workoutDigits(formatWorkoutDistanceM(distance))],
    [workoutMetricLabel(trainingLoadLabel(workout)), statValue(load)],
  ];
  return (
    <Row testID="workout-selected-range-summary">
      {columns.map(([label, value]) => (
        <View key={label} style={styles.column}>
          <DataText style={[styles.label, { color: theme.textMuted }]}>{label}</DataText>
          <Heading accessibilityRole="text" style={styles.figure}>
            {value}
          </Heading>
        </View>
      ))}
    </Row>
  );
}

const styles = StyleSheet.create({
  panel: { gap: 10 },
  // As high as the figures, so that nothing below jumps when they come.
  selected: { height: 50, justifyContent: 'center' },
  column: { flex: 1, minWidth: 0, alignItems: 'center' },
  label: { fontSize: 11, lineHeight: 18 },
  figure: { fontSize: 17, lineHeight: 28 },
  toggle: { justifyContent: 'space-between', gap: 8 },
  grid: { flexWrap: 'wrap', justifyContent: 'space-between', alignItems: 'stretch', rowGap: 8 },
});
