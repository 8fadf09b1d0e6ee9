import { StyleSheet, View } from 'react-native';
import type { StructureBlock } from '#/backend/types';
import { DataText } from '#/design/text/DataText';
import { useXeltoTheme } from '#/design/theme/provider';
import { MISSING } from '#/locale/digits';
import { t } from '#/locale/translate';
import { SecToHMS } from '#/workout-model/clock';
import { WorkoutStructureBar } from '#/workout-model/structure/WorkoutStructureBar';
import { countSteps } from './blockEdits';
import { useBuilder } from './builderContext';
import type { PlannedMetrics } from './plannedMetrics';
import { StepHeadings } from './StepRow';

interface StructureProfileProps {
  data: readonly StructureBlock[];
  planned: PlannedMetrics;
  onStepPress: (blockIndex: number, stepIndex: number) => void;
}

/** Above the table: how long and how hard the workout is, and its steps as bars. */
export function StructureProfile({ data, planned, onStepPress }: StructureProfileProps) {
  const theme = useXeltoTheme();
  const { metric, thresholds } = useBuilder();
  const { total_time_planned: seconds, tss_planned: load } = planned;
  const steps = countSteps(data);
  const count = t('native.ndfdf926eef3f', { count: steps });
  const figures = `${count} · ${t('native.n943d7080a147')} ${load ?? MISSING}`;
  return (
    <>
      <View>
        <DataText style={[styles.time, { color: theme.text, fontFamily: theme.fontBold }]}>
          {seconds > 0 ? SecToHMS(seconds) : MISSING}
        </DataText>
        <DataText style={[styles.figures, { color: theme.textMuted }]}>{figures}</DataText>
      </View>
      <View style={[styles.chart, { backgroundColor: theme.surfaceRaised }]}>
        <DataText style={[styles.title, { color: theme.text, fontFamily: theme.fontBold }]}>
          {t('workoutFormUi.profile')}
        </DataText>
        <WorkoutStructureBar
          structure={data}
          onStepPress={onStepPress}
          barHeightPercent={9}
          primaryIntensityMetric={metric}
          ftpValue={Number(thresholds.ftp)}
          ltHrValue={Number(thresholds.ltHr)}
        />
      </View>
      <StepHeadings />
    </>
  );
}

const styles = StyleSheet.create({
  time: { fontSize: 30, lineHeight: 40, textAlign: 'center' },
  figures: { fontSize: 13, lineHeight: 20, textAlign: 'center' },
  chart: { gap: 12, padding: 14, borderRadius: 16 },
  title: { fontSize: 13, lineHeight: 20 },
});
