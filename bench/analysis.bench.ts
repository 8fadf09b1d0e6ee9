import { streamColumns } from '#/workout/analysis/chart/columns';
import { drawStream } from '#/workout/analysis/chart/drawing';
import { elevationGainPeaks } from '#/workout/analysis/ranges/elevationGain';
import { PEAK_TYPES } from '#/workout/analysis/ranges/types';
import { selectedWorkoutPeaks } from '#/workout/analysis/ranges/workoutPeaks';
import { listedLaps } from '#/workout/analysis/rows/listedRows';
import { rideSamples } from '#/workout/analysis/samples/recordings.fixture';
import { type SampledWorkout, sampledWorkout } from '#/workout/analysis/samples/sampledWorkout';
import { buildRunningSplits } from '#/workout/analysis/splits/runningSplits';
import { browserCosts } from './browserCosts';
import { type Figure, fastest } from './figure';

const SIX_HOURS = 21_600;

/** The same samples as if they had just come: what is kept of a list counts for that list alone. */
const anew = (samples: SampledWorkout): SampledWorkout => ({
  ...samples,
  points: [...samples.points],
});

export async function bench(): Promise<Figure[]> {
  const answer = JSON.stringify({ data: rideSamples(SIX_HOURS) });
  const read = fastest(() => JSON.parse(answer));
  const { data } = JSON.parse(answer);
  const samples = sampledWorkout(data);
  const columns = streamColumns(samples, 40);
  const start = samples.points[0]?.timestamp ?? 0;
  const laps = Array.from({ length: 130 }, (_, lap) => ({
    start_time: start + lap * 160,
    time_stamp: start + lap * 160 + 159,
  }));
  const plot = { left: 4, right: 386, top: 8, bottom: 228 };
  const visible = { power: true, hr: true, cadence: true, speed: true, elevation: false };
  const options = { samples, columns, visible, weight: null, plan: null, planOffset: 0 };
  const zoom = () => drawStream({ ...options, plot: { ...plot, seconds: [300, SIX_HOURS - 300] } });

  const against = (work: () => unknown) => fastest(work) / read;
  const { stream, zoom: browserZoom } = browserCosts();
  const of = '/ JSON.parse of the answer with six hours of samples';
  return [
    {
      name: `everything from the answer to what is drawn ${of}`,
      ratio: against(() => streamColumns(sampledWorkout([...data]), 40)),
      aim: 'at most 3.5',
    },
    {
      name: `peaks of power, heart rate, cadence and speed ${of}`,
      ratio: against(() => selectedWorkoutPeaks(samples.points, PEAK_TYPES)),
      aim: 'at most 2',
    },
    {
      name: `the most metres climbed ${of}`,
      ratio: against(() => elevationGainPeaks(samples.points)),
      aim: 'at most 1',
    },
    {
      name: `kilometres ${of}`,
      ratio: against(() => buildRunningSplits([...samples.points])),
      aim: 'at most 1',
    },
    {
      name: `the samples of 130 laps ${of}`,
      ratio: against(() => listedLaps(anew(samples), [...laps])),
      aim: 'at most 0.2',
    },
    {
      name: `the lines of one step of a zoom ${of}`,
      ratio: against(zoom),
      aim: 'at most 0.5',
    },
    {
      name: `frames while a mouse scrubs six hours, ${stream.milliseconds.toFixed(1)} ms, against moving one plain view`,
      ratio: stream.ratio,
      aim: 'at most 1.2',
    },
    { name: 'nodes changed inside the drawing during that scrub', ratio: stream.changes, aim: '0' },
    {
      name: `frames while six hours are zoomed, ${browserZoom.milliseconds.toFixed(1)} ms, against the quickest chart package`,
      ratio: browserZoom.ratio,
      aim: 'at most 1',
    },
  ];
}
