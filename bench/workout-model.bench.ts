import { extractStreamRaw, parseStreamData } from '#/workout-model/streams/parse';
import { computeRangeStats } from '#/workout-model/streams/ranges';
import { buildSmoothedStream, smoothingWindow } from '#/workout-model/streams/smoothing';
import { type Figure, fastest } from './figure';

const SAMPLES = 86_400;
const START = 1_700_000_000;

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

/** The same samples as one map for each field, whose keys are the timestamps. */
function columnsOf(samples: object[]): Record<string, unknown> {
  const columns: Record<string, unknown> = {};
  for (const name of Object.keys(samples[0] ?? {})) {
    const values = samples.map((sample, i) => [START + i, (sample as never)[name]]);
    if (name !== 'timestamp') columns[name] = Object.fromEntries(values);
  }
  return columns;
}

function measure(data: object) {
  const answer = JSON.stringify({ data });
  const read = fastest(() => JSON.parse(answer));
  const raw = extractStreamRaw(JSON.parse(answer));
  const parse = fastest(() => parseStreamData(raw));
  const points = parseStreamData(raw);
  const window = smoothingWindow(40, SAMPLES);
  const smooth = fastest(() => buildSmoothedStream(points, window));
  const statistics = fastest(() => computeRangeStats(points, 0, SAMPLES - 1));
  return { read, parse, smooth, statistics };
}

export async function bench(): Promise<Figure[]> {
  const day = recordedDay();
  const columns = columnsOf(day);
  const list = measure(day);
  const listed = measure({ time_stamp: day.map((_, i) => START + i), ...columns });
  const unlisted = measure(columns);
  const ofReading = 'a day of samples / JSON.parse of the answer';
  return [
    { name: `Parse ${ofReading}`, ratio: list.parse / list.read, aim: 'at most 1' },
    {
      // Each value is looked up by its timestamp: that alone takes nearly as long as reading it.
      name: `Parse ${ofReading}, in columns`,
      ratio: listed.parse / listed.read,
      aim: 'at most 1.5',
    },
    {
      // The timestamps of all columns are also read and compared, which takes twice as long again.
      name: `Parse ${ofReading}, in columns without a list of timestamps`,
      ratio: unlisted.parse / unlisted.read,
      aim: 'at most 4',
    },
    { name: `Smooth ${ofReading}`, ratio: list.smooth / list.read },
    {
      name: `Statistics of ${ofReading}`,
      ratio: list.statistics / list.read,
      aim: 'at most 0.1',
    },
  ];
}
