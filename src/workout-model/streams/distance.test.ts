import { describe, expect, test } from 'vitest';
import {
  computeRangeDistanceM,
  formatWorkoutDistanceM,
  normalizeRangeDistanceToMeters,
} from './distance';
import { streamOf } from './streams.fixture';

test.each([
  [5.2, 0, 5200],
  [5, undefined, 5],
  [5, 1800, 5000],
  [250, 60, 250],
  [250, 3600, 250_000],
  [1500, 10, 1500],
  [62.5, 300, 62.5],
  [0.2, 1800, 200],
  [0, 60, null],
  ['x', 60, null],
])('a distance of %s over %s s is %s m', (distance, seconds, metres) => {
  expect(normalizeRangeDistanceToMeters(distance, seconds)).toBe(metres);
});

describe('the distance of a selection', () => {
  test.each([
    ['metres', 2.5, 25],
    ['kilometres', 0.0025, 25],
  ])('is in the unit of the whole recording: %s', (_, perSecond, metres) => {
    const points = streamOf(3600, (i) => ({ distanceM: i * perSecond }));
    expect(computeRangeDistanceM(points, 110, 100)).toBeCloseTo(metres);
  });

  test('adds up the speeds where no distance was recorded, but none over a pause', () => {
    const points = streamOf(21, (i) => ({ speed: 36, timeSeconds: i < 11 ? i : i + 1200 }));
    expect(computeRangeDistanceM(points, 0, 20)).toBe(190);
    expect(computeRangeDistanceM(points, 3, 3)).toBeNull();
  });
});

test.each([
  [950.4, '950 m'],
  [1234, '1.23 km'],
  [12_345, '12.3 km'],
  [0, '—'],
  [null, '—'],
])('%s m reads %s', (metres, text) => {
  expect(formatWorkoutDistanceM(metres)).toBe(text);
});
