/*
 * Derives the available insights from a workout and draws one of them under a switch. The reader's
 * choice is the only state kept here; which insight is shown is worked out on each render from
 * that choice and the keys at hand.
 */
import { useMemo, useState } from 'react';
import { StyleSheet, View } from 'react-native';
import type { WorkoutRecord } from '#/backend/types';
import { DSSegmented } from '#/design/controls/DSSegmented';
import type { TextKey } from '#/locale/texts';
import { t } from '#/locale/translate';
import { useLocale } from '#/locale/useLocale';
import { type InsightKey, workoutInsights } from './insights';
import { ComparisonTable } from './kit/ComparisonTable';
import { StatsTable } from './kit/StatsTable';
import { WorkoutLapsSummary } from './laps/WorkoutLapsSummary';
import { RunningMetricsPanel } from './running/RunningMetricsPanel';

/**
 * Typed over every `InsightKey`, so a new key without a label fails the type check.
 */
const labels: Record<InsightKey, TextKey> = {
  stats: 'workoutDetailParity.sensors',
  comparison: 'workoutDetailParity.comparison',
  laps: 'native.n7b66bb28013d',
};

/** The sensors, the plan beside the result, and the laps: one of them at a time. */
export function InsightGroup({ workout }: { workout: WorkoutRecord }) {
  const { locale } = useLocale();
  // biome-ignore lint/correctness/useExhaustiveDependencies: its texts follow the language
  const insights = useMemo(() => workoutInsights(workout), [workout, locale]);
  // Undefined until the reader taps. If the keys grow from laps alone to stats and laps, the view
  // moves to stats; once laps was tapped, it stays there.
  const [chosen, setChosen] = useState<InsightKey>();
  const { keys } = insights;
  // Details may come late: until the reader chooses, the first one is shown.
  const shown = chosen && keys.includes(chosen) ? chosen : keys[0];
  // Without keys nothing is drawn, and a single key gets no switch.
  if (!shown) return null;
  return (
    <View style={styles.group}>
      {keys.length > 1 && (
        <DSSegmented
          size="sm"
          options={keys.map((key) => ({ value: key, label: t(labels[key]) }))}
          value={shown}
          onChange={setChosen}
        />
      )}
      {shown === 'comparison' && (
        <ComparisonTable rows={insights.comparison} showDelta={false} showHeader={false} />
      )}
      {shown === 'stats' &&
        (insights.isRun ? (
          <RunningMetricsPanel metrics={workout.running_metrics} />
        ) : (
          <StatsTable rows={insights.stats} />
        ))}
      {shown === 'laps' && <WorkoutLapsSummary workout={workout} lapData={insights.laps} />}
    </View>
  );
}

const styles = StyleSheet.create({ group: { gap: 12 } });
