/*
 * Checks how the chart data is read from loosely shaped server answers: numbers in texts, rows
 * wrapped in `data`, missing fields, and days or zones under several names. The cases call the
 * normalisers directly with small literal inputs and share no state, so they can run in any order.
 * Several inputs are built so that a wrong choice shows up in the result, such as a load that
 * equals the length of its window.
 */
import { describe, expect, it } from 'vitest';
import { normBars } from './bars';
import { normDonut } from './donut';
import { normMetricsChart } from './metrics';
import { normPmc, normPmcBundled } from './pmc';
import { normPowerProfile } from './powerProfile';
import { n, unwrapData } from './rows';
import { deriveHrZones, normZonesByWeek } from './zones';

// Parsing stops at the first character that does not fit, so '0x1A' gives the 0 before the x.
// Infinity is a number to `parseFloat`, but `readNumber` takes only finite ones, and `n` turns the
// rest into 0.
it.each([
  ['  12.5 km', 12.5],
  ['-.5e1', -5],
  ['0x1A', 0],
  ['Infinity', 0],
  [null, 0],
  [true, 0],
])('reads %j as %d', (value, number) => {
  expect(n(value)).toBe(number);
});

it('finds the rows however deep the server wraps them', () => {
  const rows = [{ value: 1 }];
  expect([rows, { data: rows }, { data: { data: rows } }].map(unwrapData)).toEqual([
    rows,
    rows,
    rows,
  ]);
  // After two layers of `data` the last input still holds a record and not a list, so it gives no
  // rows. `flatMap` joins the four results, hence one empty array for all of them.
  expect(
    [null, 'rows', { data: { rows } }, { data: { data: { data: rows } } }].flatMap(unwrapData),
  ).toEqual([]);
});

it('reads bars from the first field that a row has', () => {
  const rows = [
    { value: '', total: 12 },
    { duration: '90 min' },
    { week: 'W2', calories: 300, load: 7 },
  ];
  // The empty `value` of the first row hides its total of 12, so that row gives no bar. The second
  // has no name and is labelled by its place among the rows sent, which stays 2 although its bar
  // comes first.
  expect(normBars(rows)).toEqual([
    { label: '2', value: 90 },
    { label: 'W2', value: 300 },
  ]);
  // A named field replaces the usual ones: the last row gives its load of 7 here, not its 300
  // calories.
  expect(normBars(rows, 'load')).toEqual([{ label: 'W2', value: 7 }]);
});

describe('shares of sports', () => {
  it('takes them from the values as they are', () => {
    // The shares need the unrounded values: 2.4 of 2.7 is 89% and 0.3 is 11%, while the rounded 2
    // and 0 of `rawVal` would give 100 and 0. Plain objects inherit a property called
    // `constructor`, so a sport of that name also shows that lookups by name keep to their own
    // entries.
    const rides = { sport_type: 'Bike', fitness_value: 2.4 };
    const slices = normDonut(
      [rides, { sport_type: 'constructor', fitness_value: 0.3 }],
      'distance',
    );
    expect(slices).toEqual([
      { label: 'Bike', pct: 89, color: '#4A7BE5', hrs: '2', rawVal: 2 },
      { label: 'constructor', pct: 11, color: '#8E7BF0', hrs: '0.3', rawVal: 0 },
    ]);
    // A sum of 0 has no shares, so there is no slice at all.
    expect(normDonut([{ fitness_value: 0 }], 'distance')).toEqual([]);
  });

  // 5400 seconds and 1.5 hours are the same time and read alike; a bare percentage is written as
  // it is, without a colon.
  it.each([
    [{ total_time: 5400 }, 'total_time', '1:30'],
    [{ hours: 1.5 }, 'distance', '1:30'],
    [{ pct: 60 }, 'distance', '60'],
  ])('writes %j of %s as %s', (row, type, text) => {
    expect(normDonut([row], type)[0]?.hrs).toBe(text);
  });

  it('gives a sport one colour under all of its names', () => {
    // A set keeps equal colours once, so a single entry proves that all the names agree.
    const colors = (...names: string[]) =>
      new Set(
        normDonut(
          names.map((name) => ({ sport_type: name, fitness_value: 1 })),
          'distance',
        ).map(({ color }) => color),
      );
    expect(colors('Bike', 'Cycling', 'road cycling', 'دوچرخه‌سواری')).toEqual(new Set(['#4A7BE5']));
    expect(colors('Run', 'Running', 'الجري')).toEqual(new Set(['#1FAE63']));
  });

  it('draws only colours that phones can read', () => {
    const colors = normDonut(
      ['#12ab9F', 'url(#x)', 'red'].map((color) => ({ color, pct: 1 })),
      'distance',
    ).map(({ color }) => color);
    // The hex colour is kept as sent, with its mixed case; the other two are replaced by hex
    // colours.
    expect(colors).toEqual(['#12ab9F', '#8E7BF0', '#DF2063']);
  });
});

it('leaves out days without a reading, and keeps a real 0', () => {
  const points = [
    { date: '2024-07-01', value: '72.5' },
    { date: '2024-07-02', value: null },
    { date: '2024-07-03 06:30:00', value: 0 },
    { value: 70 },
  ];
  const empty = { name: 'Sleep', points: [{ date: '2024-07-01', value: 'none' }] };
  // The second series goes because its only value is no number, and the null is no record.
  // `toEqual` passes over fields that are undefined, so the absent `unit` and `data_type` need no
  // mention.
  expect(normMetricsChart({ series: [{ metric_type_id: '3', points }, empty, null] })).toEqual([
    {
      metric_type_id: 3,
      name: 'Metric',
      points: [
        { date: '2024-07-01', value: 72.5 },
        { date: '2024-07-03', value: 0 },
      ],
    },
  ]);
});

describe('fitness by days', () => {
  it('puts them in order, without rows that name no day', () => {
    const rows = [
      { date: '2024-07-02', ctl: 41 },
      { ctl: 99 },
      { calculation_date: '2024-07-01', tss: '0' },
    ];
    // A missing `tss` stays null, while the text '0' becomes a real 0; the other figures fall back
    // to 0. The row with a `ctl` of 99 names no day and is gone.
    expect(normPmc({ data: rows })).toEqual([
      { date: '2024-07-01', ctl: 0, atl: 0, tsb: 0, tss: 0 },
      { date: '2024-07-02', ctl: 41, atl: 0, tsb: 0, tss: null },
    ]);
  });

  // Up to 14 days the last 7 are enough. Above that, these counts get the shortest window that
  // holds them, so 31 days take 90. Without a count `normPmcBundled` asks for infinitely many and
  // gets the longest window.
  it.each([
    [14, 7],
    [15, 28],
    [28, 28],
    [31, 90],
    [366, 730],
    [undefined, 730],
  ])('reads %s days from the last %d', (days, part) => {
    // Each window carries its own length as `ctl`, so the point that comes back tells which one
    // was read. The days are out of order and one is null, to cover sorting and skipping too.
    const windows = [7, 28, 90, 180, 365, 730].map((length) => [
      `last_${length}_days`,
      { default: { '2024-07-02': { ctl: length }, '2024-07-03': null, '2024-07-01': {} } },
    ]);
    const points = normPmcBundled(Object.fromEntries(windows), days);
    expect(points.map(({ date, ctl }) => [date, ctl])).toEqual([
      ['2024-07-01', 0],
      ['2024-07-02', part],
    ]);
  });

  it('reads the rows where the last days are no record', () => {
    // `default` is a list here and not a record of days, so reading falls back to `data` through
    // `normPmc`.
    const report = { last_7_days: { default: [] }, data: [{ date: '2024-07-01' }] };
    expect(normPmcBundled(report, 7)).toHaveLength(1);
  });
});

it('reads the best efforts and whose scale they were measured by', () => {
  const good = { category: 'Good', min_range: 3.11, max_range: 3.6, watts_per_kg: 3.4 };
  const groups = normPowerProfile({
    report: {
      power20min: [
        {
          ...good,
          normalized_value: 130,
          workout_id: '17a',
          start_date: '2024-07-03T10:00',
          power: '250',
        },
        { watts_per_kg: 0, normalized_value: 0 },
        { watts_per_kg: 2, workout_id: 'x' },
      ],
      power5sec: {
        watts_per_kg: 12,
        workout_id: 0,
        min_range: '12.3',
        max_range: '14.1',
        category: 'Fair',
      },
      power1min: [{ watts_per_kg: 0 }],
    },
  });
  // The groups follow the order of `INTERVALS`, not that of the report, and the minute with
  // nothing but a 0 is left out. The bounds of the five seconds are those of the male Fair class,
  // but as texts they match no scale.
  expect(groups.map(({ intervalKey, referenceSex }) => [intervalKey, referenceSex])).toEqual([
    ['power5sec', undefined],
    ['power20min', 'female'],
  ]);
  expect(groups[0]?.bars[0]?.workoutId).toBeUndefined();
  // 130 is cut to 100 and '17a' is read as 17. The effort with two zeros has no bar, while the one
  // with only 2 W/kg keeps its own and gets the defaults.
  expect(groups[1]?.bars).toMatchObject([
    { normalized: 100, category: 'Good', workoutId: 17, startDate: '2024-07-03', power: 250 },
    { normalized: 0, category: 'Untrained', workoutId: undefined, startDate: undefined },
  ]);
});

describe('time in zones', () => {
  const hours = (zones: object) => {
    // A week without any time is filtered out, so `week` may be undefined.
    const [week] = normZonesByWeek([{ startDate: '2024-07-06T00:00', zones }]);
    return week && [week.z1, week.z2, week.z3, week.z4, week.z5];
  };

  // Minutes go in and hours come out. Z10 lies outside 1 to 7, so that whole set goes by order:
  // Z1, Z2, Z10, then `recovery`, which has no number. Heart rate ranges sort by their first
  // number, and the empty one still takes the first place.
  it.each([
    ['keeps numbered zones in their place', { Z3: 60, Z1: 0, Z2: 0 }, [0, 0, 1, 0, 0]],
    ['counts those above the fifth to it', { Z1: 60, Z5: 60, Z6: 30, Z7: 30 }, [1, 0, 0, 0, 2]],
    ['goes by the order of others', { Z10: 30, Z2: 60, Z1: 120, recovery: 6 }, [2, 1, 0.5, 0.1, 0]],
    ['counts empty ones among them', { '90-120': 0, '120-140': 60 }, [0, 1, 0, 0, 0]],
  ])('%s', (_, zones, expected) => {
    expect(hours(zones)).toEqual(expected);
  });

  it('names and colours each zone, and sums the weeks', () => {
    const weeks = normZonesByWeek([
      { startDate: '2024-07-06T00:00', end_date: '2024-07-12', zones: { Z6: 30, Z2: 60, Z1: 0 } },
      { week: 'W2', zone_2: '1.5', z3: 0 },
      { week: 'W3', zones: { Z1: 0 } },
    ]);
    // Z6 keeps its own name in the details but has the colour of the fifth zone. Flat fields such
    // as `zone_2` are hours already and are not divided by 60. W3 has no time and is dropped.
    expect(weeks).toMatchObject([
      {
        week: '2024-07-06T00:00',
        startDate: '2024-07-06',
        endDate: '2024-07-12',
        zoneDetails: [
          { label: 'Z2', hrs: 1, color: '#42B883' },
          { label: 'Z6', hrs: 0.5, color: '#DF2063' },
        ],
      },
      { week: 'W2', zoneDetails: [{ label: 'Z2', hrs: 1.5, color: '#42B883' }] },
    ]);
    // Z2 adds 1 and 1.5 hours from two weeks; the half hour of Z6 counts to the fifth zone here.
    expect(deriveHrZones(weeks)).toEqual([
      { lbl: 'Z2', color: '#42B883', hrs: 2.5 },
      { lbl: 'Z5', color: '#DF2063', hrs: 0.5 },
    ]);
  });
});
