import { createElement } from 'react';
import { StyleSheet, Text, View } from 'react-native';
import { setRuntimeLocale } from '#/locale/translate';
import { calculatePlannedMetricsFromBlocks } from '#/workout/planning/builder/plannedMetrics';
import { longRide } from '#/workout/planning/builder/structures.fixture';
import { WorkoutBuilder } from '#/workout/planning/builder/WorkoutBuilder';
import { compareDrawing } from './drawing';
import type { Figure } from './figure';

const thresholds = { ftp: 250, ltHr: 165, maxHr: 188, thresholdSpeedMps: 4 };
const settings = {
  primaryLengthMetric: 'duration',
  primaryIntensityMetric: 'percentOfFtp',
  primaryIntensityTargetOrRange: 'range',
} as const;

const ROUNDS = 300;

/** The fastest of many, taken in turns. */
function compareTimes(ours: () => void, theirs: () => void): number {
  const times = [ours, theirs].map((run) => ({ run, best: Number.POSITIVE_INFINITY }));
  for (let round = 0; round < ROUNDS; round += 1) {
    for (const each of times) {
      const start = performance.now();
      each.run();
      each.best = Math.min(each.best, performance.now() - start);
    }
  }
  const [our, their] = times;
  return (our?.best ?? 0) / (their?.best ?? 1);
}

const nothing = () => undefined;

const builder = (inlineEditing: boolean) => () =>
  createElement(WorkoutBuilder, {
    workoutType: null,
    data: longRide(100),
    onChange: nothing,
    settings,
    onSettingsChange: nothing,
    settingsConfirmed: true,
    onSetupCancel: nothing,
    inlineEditing,
    targetEntry: 1,
    onTargetEntry: nothing,
    thresholds,
    zoneSettings: null,
    loadingZones: false,
    summaryHeader: () => null,
  });

const styles = StyleSheet.create({
  row: { flexDirection: 'row', minHeight: 56 },
  text: { fontSize: 13 },
});

const plainRows = () =>
  createElement(
    View,
    null,
    longRide(100).map(({ steps }, at) =>
      createElement(
        View,
        { key: at, style: styles.row },
        [steps?.[0]?.name, '10:00', '70–80 %'].map((text) =>
          createElement(Text, { key: text, style: styles.text }, text),
        ),
      ),
    ),
  );

export async function bench(): Promise<Figure[]> {
  setRuntimeLocale('en');
  const blocks = longRide(500);
  const text = JSON.stringify(blocks);
  return [
    {
      name: 'what 500 steps plan, against JSON.parse of them',
      ratio: compareTimes(
        () => calculatePlannedMetricsFromBlocks(blocks, thresholds),
        () => JSON.parse(text),
      ),
      aim: 'at most 1',
    },
    {
      name: 'the builder with a table of 100 steps, against as many plain rows',
      ratio: compareDrawing(builder(false), plainRows),
      aim: 'at most 15',
    },
    {
      name: 'the same with 100 cards, each of some 25 buttons',
      ratio: compareDrawing(builder(true), plainRows),
      aim: 'at most 70',
    },
  ];
}
