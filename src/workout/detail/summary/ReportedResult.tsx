/*
 * Turns the figures reported for a workout into a card of rows, label on one side and value on the
 * other, in the order in which `reportedFigures` gives them. The label also serves as the row's
 * key, so no two figures may share one.
 */
import { StyleSheet } from 'react-native';
import type { WorkoutRecord } from '#/backend/types';
import { Row } from '#/design/Row';
import { DataText } from '#/design/text/DataText';
import { workoutDigits, workoutMetricLabel } from '#/design/text/digits';
import { xeltoFonts } from '#/design/theme/tokens';
import { useWorkoutSummaryStyles, useWorkoutSummaryTheme } from '#/design/theme/workoutSummary';
import { t } from '#/locale/translate';
import { SectionCard } from './kit/SectionCard';
import { tableStyles } from './kit/tableStyles';
import { reportedFigures } from './metrics/reportedFigures';

/** The result that was entered by hand: what was recorded stands beside the plan. */
export function ReportedResult({ workout }: { workout: WorkoutRecord }) {
  const theme = useWorkoutSummaryTheme();
  // The hooks stand before the early return, so they run in the same order whether there are
  // figures or not.
  const table = useWorkoutSummaryStyles(tableStyles);
  const figures = reportedFigures(workout);
  // Otherwise a titled card without rows would be left.
  if (figures.length === 0) return null;
  return (
    <SectionCard
      noBodyPadding
      title={t('actualEntry.actual')}
      subtitle={t('workoutOutcome.manualBadge')}
    >
      {figures.map(({ label, value }, index) => (
        <Row
          key={label}
          style={[
            table.row,
            styles.row,
            index > 0 && styles.divided,
            { borderTopColor: theme.dividerSoft },
          ]}
        >
          <DataText style={[styles.label, { color: theme.textFaint }]}>
            {workoutMetricLabel(label)}
          </DataText>
          <DataText style={[styles.value, { color: theme.textPrimary }]}>
            {workoutDigits(value)}
          </DataText>
        </Row>
      ))}
    </SectionCard>
  );
}

/**
 * The divider's width is set from the second row on, so the colour given to each row doesn't show
 * above the first. Label and value may both shrink, which keeps a long one from pushing the other
 * out.
 */
const styles = StyleSheet.create({
  row: { justifyContent: 'space-between', minHeight: 40, paddingHorizontal: 16, gap: 16 },
  divided: { borderTopWidth: 1 },
  label: { flexShrink: 1, fontFamily: xeltoFonts.bold, fontSize: 11, lineHeight: 17 },
  value: { flexShrink: 1, fontFamily: xeltoFonts.bold, fontSize: 13, lineHeight: 20 },
});
