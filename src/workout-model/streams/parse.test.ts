import { describe, expect, test } from 'vitest';
import { extractStreamRaw, parseStreamData } from './parse';

const times = (raw: unknown) => parseStreamData(raw).map(({ timeSeconds }) => timeSeconds);
const speeds = (...values: number[]) =>
  parseStreamData(values.map((speed) => ({ speed }))).map(({ speed }) => speed);

describe('the time of a sample', () => {
  test.each([
    ['none at all', [{}, {}, {}], [0, 5, 10]],
    ['timestamps alone', [{ timestamp: 7 }, { timestamp: 8 }, { time_stamp: 9 }], [0, 1, 2]],
    ['a hole in the list', [{ timestamp: 7 }, null, { timestamp: 8 }], [0, 1]],
    ['one without any', [{ timestamp: 7 }, { timestamp: 8 }, {}, { timestamp: 9 }], [0, 1, 1, 2]],
    ['seconds from the start', [{ time_seconds: 3, timestamp: 90 }, { elapsed_time: '4' }], [3, 4]],
    ['columns with small timestamps', { time_stamp: [0, 1, 2], power: {} }, [0, 5, 10]],
    ['columns with unix times', { timestamp: [1.7e9, 1.7e9 + 2], power: {} }, [0, 2]],
    [
      'columns with times of their own',
      { time_stamp: [0, 1], elapsed_time: { 0: 0, 1: 1 } },
      [0, 1],
    ],
  ])('%s', (_, raw, expected) => {
    expect(times(raw)).toEqual(expected);
  });
});

test('both shapes of a stream say the same', () => {
  const samples = [
    { timestamp: 1.7e9, power: '210', paused: 1, speed: 0, enhanced_speed: 30, cadence: 80 },
    { timestamp: 1.7e9 + 1, heart_rate: 140, enhanced_speed: 30, altitude: -25, rev_duration: 2 },
  ];
  const columns: Record<string, unknown> = { cadence_unit: 'rpm' };
  for (const { timestamp, ...fields } of samples) {
    for (const [name, value] of Object.entries(fields))
      columns[name] = { ...(columns[name] as object), [timestamp]: value };
  }
  const points = parseStreamData(columns);
  expect(points).toEqual(
    parseStreamData(samples.map((sample) => ({ ...sample, cadence_unit: 'rpm' }))),
  );
  expect(points).toMatchObject([
    { paused: true, power: 210, speed: null, heartRate: null, cadenceUnit: 'rpm' },
    { paused: false, power: null, speed: 30, altitude: -25, durationSeconds: 2 },
  ]);
});

/** In semicircles. */
const DEGREE = 2 ** 31 / 180;

test.each([
  ['degrees', 48.85, -0.0001, [48.85, -0.0001]],
  ['semicircles', 48.85 * DEGREE, -0.0001 * DEGREE, [48.85, -0.0001]],
  ['semicircles on the equator', 0, -100 * DEGREE, [0, -100]],
  ['a device without its place', 0, 0, [null, null]],
  ['one that says so', 180, 180, [null, null]],
  ['one that says so in semicircles', 2 ** 31 - 1, 2 ** 31 - 1, [null, null]],
  ['half a place', 48.85, undefined, [null, null]],
])('places are in degrees: %s', (_, position_lat, position_long, expected) => {
  const [point] = parseStreamData([{ position_lat, position_long }]);
  const read = [point?.positionLat, point?.positionLong];
  expect(read).toEqual(expected.map((value) => value && expect.closeTo(value, 5)));
});

test('a whole ride above 45 km/h was multiplied by 3.6 once too often', () => {
  expect(speeds(110, 120, 130, 125, 115)).toEqual([30.56, 33.33, 36.11, 34.72, 31.94]);
  expect(speeds(20, 25, 30, 120, 130)).toEqual([20, 25, 30, 120, 130]);
  expect(speeds(200, 200, 200, 200)).toEqual([200, 200, 200, 200]);
});

test.each([
  [{ data: { data: [1] } }, [1]],
  [{ data: [1] }, [1]],
  [{ data: { power: {} } }, { power: {} }],
  [{ data: null }, { data: null }],
  [null, null],
  ['busy', null],
])('the samples inside %j', (response, raw) => {
  expect(extractStreamRaw(response)).toEqual(raw);
});
