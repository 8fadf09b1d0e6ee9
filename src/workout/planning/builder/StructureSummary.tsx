import { StyleSheet, View } from 'react-native';
import type { StructureBlock } from '#/backend/types';
import { DSSegmented } from '#/design/controls/DSSegmented';
import { DataText } from '#/design/text/DataText';
import { useXeltoTheme } from '#/design/theme/provider';
import { MISSING } from '#/locale/digits';
import { t } from '#/locale/translate';
import { roundTo } from '#/workout-model/numbers';
import { WorkoutStructureBar } from '#/workout-model/structure/WorkoutStructureBar';
import { useBuilder } from './builderContext';
import type { PlannedMetrics } from './plannedMetrics';
import { useStudioColors } from './useStudioColors';

interface StructureSummaryProps {
  data: readonly StructureBlock[];
  planned: PlannedMetrics;
  onStepPress: (blockIndex: number, stepIndex: number) => void;
  onMetricChange: (metric: string) => void;
}

/** Above the cards: the steps at a glance, what they add up to, and what they are measured in. */
export function StructureSummary({
  data,
  planned,
  onStepPress,
  onMetricChange,
}: StructureSummaryProps) {
  const theme = useXeltoTheme();
  const colors = useStudioColors();
  const { metric } = useBuilder();
  const { total_time_planned: seconds, distance_planned: metres, tss_planned: load } = planned;
  const totals = [
    { unit: 'min', value: Math.round(seconds / 60) || undefined },
    { unit: 'km', value: roundTo((metres ?? 0) / 1000, 1) || undefined },
    { unit: 'TSS', value: load },
  ];
  return (
    <>
      <WorkoutStructureBar
        structure={data}
        onStepPress={onStepPress}
        stepColors={{ active: colors.accent, muted: colors.mutedBar }}
        primaryIntensityMetric={metric}
      />
      <View style={styles.totals}>
        {totals.map(({ unit, value }) => (
          <View key={unit} accessible style={styles.total}>
            <DataText
              style={[
                styles.value,
                {
                  color: unit === 'TSS' ? theme.accentText : colors.ink,
                  fontFamily: theme.fontBold,
                },
              ]}
            >
              {value ?? MISSING}
            </DataText>
            <DataText style={[styles.unit, { color: colors.muted }]}>{unit}</DataText>
          </View>
        ))}
      </View>
      <DSSegmented
        appearance="pill"
        tone="accent"
        accessibilityLabel={t('builder.metric')}
        options={[
          { value: 'percentOfFtp', label: t('builder.power') },
          {
            value: metric === 'percentOfMaxHr' ? metric : 'percentOfLTHR',
            label: t('builder.heartRate'),
          },
          { value: 'percentOfThresholdSpeed', label: t('builder.pace') },
        ]}
        value={metric}
        onChange={onMetricChange}
      />
    </>
  );
}

const styles = StyleSheet.create({
  totals: { flexDirection: 'row' },
  total: { flex: 1, alignItems: 'center' },
  value: { fontSize: 22, lineHeight: 30, textAlign: 'center' },
  unit: { fontSize: 11, lineHeight: 16, textAlign: 'center' },
});
