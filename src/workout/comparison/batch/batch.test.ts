/*
 * Checks the pure parts of the batch comparison without rendering anything: building rows from
 * peak tables, picking a weight for a day, sorting, searching and selecting. Many cases are tables
 * run through one test body, and the expected figures can be worked out from the small inputs
 * beside them.
 */
import { expect, it } from 'vitest';
import { doneWorkouts } from '../summary';
import { createCandidateSearch, toggled } from './candidates';
import { cycleSort, formatMetricCell, sortRows } from './columns';
import { buildBatchRow } from './rows';
import { collectCalendarWeights, resolveWeightKg } from './weights';

/**
 * All rides belong to the same athlete, so tests vary just the id, the day or the title that
 * matters to them.
 */
const ride = (id: number, day = '2025-03-21', title = 'Ride') => ({
  id,
  userId: 7,
  athleteName: 'Sara',
  title,
  workout_day: day,
});

it.each([
  [
    'under their names',
    { power20min: { interval: 1200, value: '300' }, power5sec: { value: 900 } },
  ],
  ['under seconds', { 1200: { interval: 1200, value: 300 }, 5: { interval: 5, value: 900 } }],
])('finds the best efforts %s', (_, pw_peak) => {
  // Both shapes of the table must give the same row: 900 / 75 = 12 and 300 / 75 = 4. The first
  // shape has 300 as text, which must be read as a number, and lengths that are absent give null.
  expect(buildBatchRow(ride(1), { pw_peak }, 75)).toMatchObject({
    p5s: 900,
    p5skg: 12,
    p20m: 300,
    p20mkg: 4,
    p1m: null,
    p1mkg: null,
    mhr: null,
  });
});

it('takes no effort that the server leaves open for one of 0 watts', () => {
  // The entry exists but its value is null. Were that turned into 0, the cell would show a figure
  // where a dash belongs.
  const row = buildBatchRow(ride(1), { pw_peak: { power5sec: { value: null } } }, null);
  expect([row.p5s, row.p5skg]).toEqual([null, null]);
  expect(formatMetricCell('p5s', row.p5s)).toBe('—');
});

it.each([
  ['2025-03-10', 72, 'of the day itself'],
  ['2025-03-12', 72, 'of the last time before'],
  ['2025-03-01', 68, 'of the athlete’s record, for days before all others'],
])('measures a ride of %s by %i kg: the weight %s', (day, weight) => {
  const metric = (value: number, metric_type_name = 'Weight') => ({ value, metric_type_name });
  // The days come newest first on purpose, so the lookup can't rely on their order. For 10 March
  // the result must be 72, the second weight of that day, whatever the case of the type's name;
  // the 0 and the HRV figure must not count.
  const recorded = collectCalendarWeights([
    { day: '2025-03-15', userMetrics: [metric(70)] },
    {
      day: '2025-03-10',
      userMetrics: [metric(73), metric(72, 'weight'), metric(0), metric(5, 'HRV')],
    },
  ]);
  expect(resolveWeightKg(day, recorded, 68)).toBe(weight);
});

it('sorts by any column and leaves rows without a figure last', () => {
  // At 80 kg these are 3.5, null and 4 W/kg, so the null starts in the middle and has to move to
  // the end in both directions.
  const rows = [280, null, 320].map((value, at) =>
    buildBatchRow(ride(at), { pw_peak: { power20min: { value } } }, 80),
  );
  const order = (dir: 'asc' | 'desc') =>
    sortRows(rows, { key: 'p20mkg', dir }, 'en').map(({ p20mkg }) => p20mkg);
  expect([order('desc'), order('asc')]).toEqual([
    [4, 3.5, null],
    [3.5, 4, null],
  ]);
  // A new figure column starts descending, a second press turns it round, and moving on to the
  // names starts ascending.
  const first = cycleSort({ key: 'p20mkg', dir: 'desc' }, 'p5s');
  expect([first.dir, cycleSort(first, 'p5s').dir, cycleSort(first, 'athlete').dir]).toEqual([
    'desc',
    'asc',
    'asc',
  ]);
});

it.each([
  ['fa', ['وحید', 'هادی', 'Ali', 'Zahra']],
  ['ar', ['هادی', 'وحید', 'Ali', 'Zahra']],
  ['en', ['Ali', 'Zahra', 'هادی', 'وحید']],
] as const)('sorts names by the alphabet of %s', (locale, names) => {
  // Reversed, so that a sort which did nothing would fail.
  const rows = names
    .toReversed()
    .map((athleteName, at) => buildBatchRow({ ...ride(at), athleteName }, {}, null));
  const sorted = sortRows(rows, { key: 'athlete', dir: 'asc' }, locale);
  expect(sorted.map(({ athleteName }) => athleteName)).toEqual(names);
});

it('offers only what was done', () => {
  const workouts = [
    { id: 1, total_time: 3600 },
    { id: 2, total_time: null },
    { id: 3, total_time: 0 },
  ];
  // Only the first workout has a positive total time; null and 0 both count as not done. Its
  // absent title becomes an empty text.
  const [only, ...others] = doneWorkouts([{ day: '2025-03-21', workouts }], 7);
  expect(only).toMatchObject({ id: 1, userId: 7, title: '', workout_day: '2025-03-21' });
  expect(others).toEqual([]);
});

it.each([
  ['sar', 2],
  ['HILLS', 1],
  ['2025-03', 2],
  // As the screen writes it, on a Persian keyboard.
  ['۱۴۰۴/۰۱/۰۱', 1],
  ['tomorrow', 0],
])('finds workouts by %s', (text, count) => {
  // Both rides are Sara's and lie in March 2025, so the name and the month find two. The Persian
  // date is 21 March 2025 and finds the first ride alone.
  const offered = [ride(1), ride(2, '2025-03-20', 'Hills')];
  expect(createCandidateSearch(offered)(text)).toHaveLength(count);
});

it('selects no more than ten', () => {
  const ten = Array.from({ length: 10 }, (_, id) => ride(id));
  // A full selection must come back as the very same array, not an equal copy. Pressing a workout
  // that is already in it still takes it out.
  expect(toggled(ten, ride(11))).toBe(ten);
  expect(toggled(ten, ride(4)).map(({ id }) => id)).toEqual([0, 1, 2, 3, 5, 6, 7, 8, 9]);
});
