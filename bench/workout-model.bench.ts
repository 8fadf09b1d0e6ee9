import { parseStreamData } from '#/workout-model/streams/parse';
import { computeRangeStats } from '#/workout-model/streams/ranges';
import { buildSmoothedStream, smoothingWindow } from '#/workout-model/streams/smoothing';

const SAMPLES = 86_400;
const START = 1_700_000_000;
const RUNS = 9;

/** A day of samples, one a second, as the server sends them. */
function recordedDay(): object[] {
  return Array.from({ length: SAMPLES }, (_, i) => ({
    timestamp: START + i,
    elapsed_time: i,
    paused: 0,
    rev_duration: 1,
    power: 180 + (i % 90),
    heart_rate: 130 + (i % 40),
    cadence: 85 + (i % 9),
    fractional_cadence: 0.5,
    cadence_unit: 'rpm',
    speed: 28 + (i % 70) / 10,
    altitude: 1200 + (i % 300) / 5,
    distance: i * 8.1,
    position_lat: 35.7 + i / 1e6,
    position_long: 51.4 + i / 1e6,
  }));
}

/** The same samples as one map for each field. */
function columnsOf(samples: object[]): object {
  const columns: Record<string, unknown> = { time_stamp: samples.map((_, i) => START + i) };
  for (const name of Object.keys(samples[0] ?? {})) {
    const values = samples.map((sample, i) => [START + i, (sample as never)[name]]);
    if (name !== 'timestamp') columns[name] = Object.fromEntries(values);
  }
  return columns;
}

/** The fastest run: the others were disturbed. */
function milliseconds(work: () => unknown): number {
  let fastest = Number.POSITIVE_INFINITY;
  for (let run = 0; run < RUNS; run++) {
    const start = performance.now();
    work();
    fastest = Math.min(fastest, performance.now() - start);
  }
  return fastest;
}

export async function bench(): Promise<{ name: string; ratio: number; aim?: string }[]> {
  const samples = recordedDay();
  const answer = JSON.stringify({ data: samples });
  const columnAnswer = JSON.stringify({ data: columnsOf(samples) });
  const raw = JSON.parse(answer);
  const columns = JSON.parse(columnAnswer).data;
  const points = parseStreamData(raw);
  const reading = milliseconds(() => JSON.parse(answer));
  const readingColumns = milliseconds(() => JSON.parse(columnAnswer));
  const window = smoothingWindow(40, SAMPLES);
  return [
    {
      name: 'Parse a day of samples / JSON.parse of the answer',
      ratio: milliseconds(() => parseStreamData(raw)) / reading,
      aim: 'at most 1',
    },
    {
      name: 'Parse a day of samples in columns / JSON.parse of the answer',
      ratio: milliseconds(() => parseStreamData(columns)) / readingColumns,
      aim: 'at most 1',
    },
    {
      name: 'Smooth a day of samples / JSON.parse of the answer',
      ratio: milliseconds(() => buildSmoothedStream(points, window)) / reading,
    },
    {
      name: 'Statistics of a whole day / JSON.parse of the answer',
      ratio: milliseconds(() => computeRangeStats(points, 0, SAMPLES - 1)) / reading,
      aim: 'at most 0.1',
    },
  ];
}
