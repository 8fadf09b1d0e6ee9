import { parseStreamData } from '#/workout-model/streams/parse';
import { computeRangeStats } from '#/workout-model/streams/ranges';
import { buildSmoothedStream, smoothingWindow } from '#/workout-model/streams/smoothing';

const SAMPLES = 86_400;
const START = 1_700_000_000;
const RUNS = 12;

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

/** Times each piece of work by its fastest run: the others were disturbed. They take turns. */
function milliseconds<Name extends string>(work: Record<Name, () => unknown>) {
  const fastest = {} as Record<Name, number>;
  for (let run = 0; run < RUNS; run++) {
    for (const name of Object.keys(work) as Name[]) {
      const start = performance.now();
      work[name]();
      const time = performance.now() - start;
      fastest[name] = Math.min(fastest[name] ?? time, time);
    }
  }
  return fastest;
}

function measure(data: object) {
  const answer = JSON.stringify({ data });
  const raw = JSON.parse(answer);
  const points = parseStreamData(raw);
  const window = smoothingWindow(40, SAMPLES);
  return milliseconds({
    read: () => JSON.parse(answer),
    parse: () => parseStreamData(raw),
    smooth: () => buildSmoothedStream(points, window),
    statistics: () => computeRangeStats(points, 0, SAMPLES - 1),
  });
}

export async function bench(): Promise<{ name: string; ratio: number; aim?: string }[]> {
  const list = measure(recordedDay());
  const columns = measure(columnsOf(recordedDay()));
  const ofReading = 'a day of samples / JSON.parse of the answer';
  return [
    { name: `Parse ${ofReading}`, ratio: list.parse / list.read, aim: 'at most 1' },
    {
      name: `Parse ${ofReading}, in columns`,
      ratio: columns.parse / columns.read,
      aim: 'at most 1',
    },
    { name: `Smooth ${ofReading}`, ratio: list.smooth / list.read },
    {
      name: `Statistics of ${ofReading}`,
      ratio: list.statistics / list.read,
      aim: 'at most 0.1',
    },
  ];
}
