// @vitest-environment node
import { expect, test } from 'vitest';
import { shareStream, shareWorkoutSummary } from './payload';

// The null distance is left out while the average power of 0 stays, so an absent value and a zero
// are told apart. The greatest power is picked out of the nested details, and a record loses its
// sport.
test('a picture learns of a workout what it may show, and nothing else', () => {
  const summary = shareWorkoutSummary({
    id: 7,
    title: 'Long ride',
    description: 'Private',
    distance: null,
    total_time: 3600,
    user: { id: 3 },
    workout_type: { id: 2, name: 'دوچرخه', english_name: 'Bike' },
    power_average: 0,
    details: { min_max_avg: { power: { avg: 180, max: 812 } } },
    annual_records: [{ year: 2025, peak_type: 'power5min', value: 300, sport: 'cycling' }],
  });
  // The trip through JSON drops undefined fields, as happens on the way into the page.
  expect(JSON.parse(JSON.stringify(summary))).toEqual({
    id: 7,
    title: 'Long ride',
    total_time: 3600,
    workout_type: { id: 2, name: 'دوچرخه', english_name: 'Bike' },
    max_power: 812,
    power_average: 0,
    annual_records: [{ year: 2025, peak_type: 'power5min', value: 300 }],
  });
});

test('a long recording is thinned without losing its power or its places', () => {
  // Six hours at a sample a second, with power alternating between 100 and 300. The first six of
  // each fifteen samples have no position.
  const samples = Array.from({ length: 21_600 }, (_, at) => ({
    elapsed_time: at,
    power: at % 2 ? 300 : 100,
    ...(at % 15 > 5 && { position_lat: 35 + at / 1e5, position_long: 51 }),
  }));
  const points = shareStream(samples);
  expect(points.length).toBeLessThanOrEqual(1500);
  // Picking single samples could give 100, so this asks for averages: fifteen samples from an even
  // second hold eight of 100 and seven of 300, which makes 193.3. A position must be found even
  // where a group starts without one.
  expect(points.every(({ power, positionLat }) => power && power > 190 && positionLat)).toBe(true);
  expect(points.at(-1)?.timeSeconds).toBeGreaterThan(21_500);
  // A short recording keeps its samples, with null for a missing position.
  expect(shareStream(samples.slice(0, 3))).toEqual([
    { timeSeconds: 0, power: 100, positionLat: null, positionLong: null },
    { timeSeconds: 1, power: 300, positionLat: null, positionLong: null },
    { timeSeconds: 2, power: 100, positionLat: null, positionLong: null },
  ]);
  expect(shareStream(null)).toEqual([]);
});
