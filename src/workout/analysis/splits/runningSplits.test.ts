/*
 * Checks how a run's samples are cut into kilometres and which one gets the star. The streams are
 * made at a constant speed, so the expected lengths and times follow by simple arithmetic. Stops,
 * gaps and faulty distances are then worked in to see what counts as running.
 */
import { expect, test } from 'vitest';
import type { StreamPoint } from '#/workout-model/streams/points';
import { streamOf } from '#/workout-model/streams/streams.fixture';
import { buildRunningSplits, fastestSplit } from './runningSplits';

const lengths = (points: StreamPoint[]) =>
  buildRunningSplits(points).map(({ distanceM, duration }) => [
    Math.round(distanceM),
    Math.round(duration),
  ]);

test.each<[string, (i: number) => Partial<StreamPoint>]>([
  ['metres', (i) => ({ distanceM: i * 3.4 })],
  ['kilometres', (i) => ({ distanceM: i * 0.0034 })],
  ['speeds', () => ({ speed: 3.4 * 3.6 })],
])('a run recorded in %s has its whole kilometres and the rest', (_, sample) => {
  // 3000 steps of 3.4 m make 10,200 m: ten whole kilometres and 200 m.
  const splits = buildRunningSplits(streamOf(3001, sample));
  expect(splits).toHaveLength(11);
  // The fourth begins at 3000 / 3.4 = 882.4 s and ends at 1176.5 s, so the places are rounded
  // outwards.
  expect(splits[3]).toMatchObject({ number: 4, startIndex: 882, endIndex: 1177, partial: false });
  expect(splits[3]?.paceSecondsPerKm).toBeCloseTo(1000 / 3.4);
  expect(splits[10]).toMatchObject({ number: 11, partial: true });
  expect(splits[10]?.distanceM).toBeCloseTo(200);
});

test('a stop is no running, whether the watch says so or just sends nothing', () => {
  // The clock jumps by 601 s while the distance grows by one ordinary step of 3.3 m.
  const silent = streamOf(1501, (i) => ({
    timeSeconds: i < 700 ? i : i + 600,
    distanceM: (10 * i) / 3,
    speed: 12,
  }));
  const withoutDistance = silent.map((point) => ({ ...point, distanceM: null }));
  const paused = streamOf(2101, (i) => ({
    paused: i >= 700 && i < 1300,
    distanceM: (10 * Math.min(i, Math.max(700, i - 600))) / 3,
  }));
  for (const points of [silent, withoutDistance, paused]) {
    const splits = lengths(points);
    expect(splits).toHaveLength(5);
    for (const [, seconds = 0] of splits) expect(Math.abs(seconds - 300)).toBeLessThan(2);
  }
});

test('a lost signal is bridged, a leap and a fallen counter are not', () => {
  // Here the distance grew by 404 m in the silent 101 s, which fits the pace, so it counts.
  const lost = streamOf(400, (i) => ({
    timeSeconds: i < 200 ? i : i + 100,
    distanceM: (i < 200 ? i : i + 100) * 4,
  }));
  expect(lengths(lost)).toEqual([
    [1000, 250],
    [996, 249],
  ]);
  // The step with the leap is left out whole: 1196 - 4 = 1192 m remain.
  const leap = streamOf(300, (i) => ({ distanceM: i * 4 + (i >= 100 ? 5000 : 0) }));
  expect(lengths(leap)).toEqual([
    [1000, 250],
    [192, 48],
  ]);
  const fallen = streamOf(300, (i) => ({ distanceM: i >= 100 && i < 103 ? 0 : i * 4 }));
  expect(lengths(fallen).at(0)?.[0]).toBe(1000);
});

test('heart rate and cadence count for as long as they lasted', () => {
  const points = streamOf(251, (i) => ({
    distanceM: i * 4,
    heartRate: i < 125 ? 120 : 160,
    cadence: i < 200 ? 0 : 180,
  }));
  const [split] = buildRunningSplits(points);
  expect(split?.heartRate).toBeCloseTo(140, 0);
  // Zeros are left out; counted in, they would pull the mean down to about 36.
  expect(split?.cadence).toBe(180);
});

test('the star goes to the first of kilometres that are as good as equal', () => {
  const pace = (paceSecondsPerKm: number, partial = false) =>
    ({ paceSecondsPerKm, partial }) as ReturnType<typeof buildRunningSplits>[number];
  // The second is 0.4 s faster, too little to win, and the partial one doesn't compete.
  const splits = [pace(300), pace(299.6), pace(250, true)];
  expect(fastestSplit(splits)).toBe(splits[0]);
  expect(fastestSplit([pace(250, true)])).toBeUndefined();
});
