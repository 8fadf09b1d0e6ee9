/*
 * Shows the workout stream chart under fixed conditions: a long ride and a shorter run with
 * planned targets, a reduced set of lines, power per kilogram, no samples at all, and the
 * automatic running splits. The recordings are generated on the first render and then reused from
 * a module variable. The local chart wrapper connects three things: the chart writes pointer data
 * into a hover store, the readout above reads that store, and the selection goes through React
 * state to the chart and the text below it. Two samples use the chart directly and so have neither
 * readout nor selection text.
 */
import { useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { DSButton } from '#/design/controls/DSButton';
import { DataText } from '#/design/text/DataText';
import { useXeltoTheme } from '#/design/theme/provider';
import { createStreamHover, type StreamHover, useHoverData } from '#/workout/analysis/chart/hover';
import {
  MobileWorkoutStreamChart,
  type StreamChartProps,
} from '#/workout/analysis/chart/MobileWorkoutStreamChart';
import { plannedTargets } from '#/workout/analysis/chart/plannedTargets';
import { WorkoutMapMetricRow } from '#/workout/analysis/chart/WorkoutMapMetricRow';
import { rideSamples, runSamples } from '#/workout/analysis/samples/recordings.fixture';
import { type SampledWorkout, sampledWorkout } from '#/workout/analysis/samples/sampledWorkout';
import type { StreamSelection } from '#/workout/analysis/selection';
import { RunningAutoSplits } from '#/workout/analysis/splits/RunningAutoSplits';
import { SecToHMS } from '#/workout-model/clock';
import { Sample } from './Sample';

/**
 * Passed as the second argument when the run is sampled; the ride is sampled without one. Its
 * total_time equals the 3700 given to runSamples, so change both together.
 */
const run = { source: 'garmin_fit', fit_sport: 1, total_time: 3700 };

/**
 * Stays undefined until the first call of workouts(), whose ??= then fills it once. Later renders
 * and remounts get the same objects back, so the 21,600-sample ride is not generated again and the
 * charts see stable references.
 */
let made: { ride: SampledWorkout; run: SampledWorkout } | undefined;

/** Six hours on a bicycle, and an hour on foot. */
const workouts = () =>
  (made ??= {
    ride: sampledWorkout(rideSamples(21_600)),
    run: sampledWorkout(runSamples(3700), run),
  });

/**
 * Wraps its arguments in the nested length and targets shape of a plan. The bounds are stored in
 * the order given and are not sorted: the cool-down passes 70 and 45, so there minValue is the
 * larger number.
 */
const step = (name: string, minutes: number, low: number, high: number, isRamp = false) => ({
  name,
  isRamp,
  length: { value: minutes, unit: 'minute' },
  targets: [{ minValue: low, maxValue: high, unit: 'percent' }],
});

/**
 * The repetition counts its steps eight times, so the plan lasts 20 + 8 × (10 + 20) + 30 = 290
 * minutes, or 17,400 seconds. That is shorter than the ride of 21,600 seconds and far longer than
 * the run of 3700.
 */
const intervals = {
  structure: [
    step('Warm up', 20, 45, 75, true),
    {
      type: 'repetition',
      length: { value: 8, unit: 'repetition' },
      steps: [step('Hard', 10, 95, 105), step('Easy', 20, 50, 60)],
    },
    step('Cool down', 30, 70, 45, true),
  ],
};
/**
 * A shallow copy: it shares the structure array with intervals and adds only the metric, so an
 * edit to the steps changes both plans.
 */
const byHeart = { ...intervals, primaryIntensityMetric: 'percentOfLTHR' };

/**
 * Callers spread this and switch single lines off, so a line added here also appears in those
 * samples.
 */
const everything = { power: true, hr: true, cadence: true, speed: true, elevation: true };

/**
 * Reads the hover store itself, so the chart wrapper needs no state of its own for pointer data.
 */
function Readout({ hover }: { hover: StreamHover }) {
  const { text } = useXeltoTheme();
  // Without hover data the time becomes an empty string and the metric row is left out. The test
  // is on the object, not on its time, so a hover at second 0 still shows.
  const data = useHoverData(hover);
  return (
    <View style={styles.readout}>
      <DataText style={{ color: text }}>{data ? SecToHMS(data.timeSeconds) : ''}</DataText>
      {data && <WorkoutMapMetricRow rows={data.rows} />}
    </View>
  );
}

/**
 * The caller's props are spread last and therefore replace the defaults, as the sample without
 * elevation does with visible.
 */
function Chart(props: Partial<StreamChartProps> & Pick<StreamChartProps, 'samples'>) {
  const [selection, select] = useState<StreamSelection | null>(null);
  // The factory is passed uncalled, so React runs it once per mounted chart. Each chart then keeps
  // its own store for its whole life, and hovering over one does not fill the readout of another.
  const [hover] = useState(createStreamHover);
  const { text } = useXeltoTheme();
  return (
    <View>
      <Readout hover={hover} />
      <MobileWorkoutStreamChart
        visible={everything}
        selection={selection}
        onSelectionChange={select}
        onHoverData={hover.data.set}
        {...props}
      />
      <DataText testID="selection" style={{ color: text }}>
        {selection ? `${selection.start} – ${selection.end}` : 'nothing selected'}
      </DataText>
      {selection && <DSButton label="Clear" size="sm" onPress={() => select(null)} />}
    </View>
  );
}

/** The chart of a workout's samples. */
export function StreamGallery() {
  // This run is the sampled recording and hides the module constant of the same name, which holds
  // only the metadata.
  const { ride, run } = workouts();
  // Starts undefined, so no split is selected until onSelect reports a number.
  const [split, setSplit] = useState<number>();
  return (
    <>
      <Sample title="MobileWorkoutStreamChart: six hours, with what was planned">
        <Chart samples={ride} plan={plannedTargets(intervals, { ftp: 280 })} />
      </Sample>
      <Sample title="A run, by heart rate; zooms to what is selected">
        <Chart
          samples={run}
          plan={plannedTargets(byHeart, { ltHr: 165 })}
          structureOffsetSec={-600}
          autoZoomOnSelection
        />
      </Sample>
      <Sample title="Four lines as they were recorded">
        <Chart samples={ride} visible={{ ...everything, elevation: false }} smoothLevel={0} />
      </Sample>
      <Sample title="Watts per kilogram, to look at">
        <MobileWorkoutStreamChart
          samples={ride}
          interactive={false}
          visible={{ ...everything, hr: false, cadence: false, speed: false, elevation: false }}
          powerUnit="wkg"
          weightKg={70}
          chartHeight={210}
        />
      </Sample>
      <Sample title="Nothing recorded">
        <MobileWorkoutStreamChart samples={sampledWorkout([])} visible={everything} />
      </Sample>
      <Sample title="RunningAutoSplits">
        <RunningAutoSplits
          stream={run.points}
          selectedNumber={split}
          onSelect={({ number }) => setSplit(number)}
        />
        <RunningAutoSplits stream={[]} />
        <RunningAutoSplits stream={[]} loading />
      </Sample>
    </>
  );
}

/**
 * Reserves height for the readout while it is empty, so the chart below moves less when the
 * metrics appear.
 */
const styles = StyleSheet.create({ readout: { minHeight: 64 } });
