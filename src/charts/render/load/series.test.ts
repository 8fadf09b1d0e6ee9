/*
 * Follows workouts and daily load rows to the points and lines that a chart draws: sums by period,
 * the choice of series under various settings, the fallback to a window, and the naming of best
 * peaks. The sample rows mix in numbers as text, nulls, an impossible date and a misspelt field,
 * and most tests share them.
 */
import { beforeAll, expect, test } from 'vitest';
import { setRuntimeLocale } from '#/locale/translate';
import { buildPeriodicLines } from './series';
import { mergePmcSettings } from './settings';
import { buildPmcSummary } from './summary';

// Labels are translated while the lines are built, so the language has to be set first.
beforeAll(() => setRuntimeLocale('en'));

const periods = (points: { startDate: string; endDate: string; y: number }[]) =>
  points.map(({ startDate, endDate, y }) => [startDate, endDate, y]);

/**
 * 24 February 2024 is a Saturday, so the second row, an evening earlier, belongs to the week
 * before. The row of 30 February has no valid day and the empty distance is a missing value, so
 * neither counts.
 */
const workouts = [
  { workout_day: '2024-02-24', distance: 10_000, distance_planned: 12_000, if_actual: 0.9 },
  { workout_day: '2024-02-23T20:30:00', distance: '5000', if_actual: 0.6, total_assent: 80 },
  { workout_day: '2024-02-29', distance: 2000, if_actual: 0.7, work: null },
  { workout_day: '2024-02-30', distance: 9000 },
  { workout_day: '2024-03-01', distance: '' },
];

test('adds up the workouts of weeks, which begin on Saturday, and of months', () => {
  const data = { workout_summery: workouts };
  const { actual, planned } = buildPmcSummary(data, 'distance');
  // Metres become kilometres: the text '5000' gives 5, and 10,000 + 2000 gives 12 for the week
  // that runs into March.
  expect(periods(actual)).toEqual([
    ['2024-02-17', '2024-02-23', 5],
    ['2024-02-24', '2024-03-01', 12],
  ]);
  expect(actual[0]?.x).toBe(Date.UTC(2024, 1, 17));
  expect(periods(planned)).toEqual([['2024-02-24', '2024-03-01', 12]]);
  // February adds up to 10 + 5 + 2 = 17. March gets no point, as its only workout has no distance.
  expect(periods(buildPmcSummary(data, 'distance', 'month').actual)).toEqual([
    ['2024-02-01', '2024-02-29', 17],
  ]);
  // Intensities have a mean and no sum.
  expect(buildPmcSummary(data, 'if_actual').actual[1]?.y).toBeCloseTo(0.8);
  // The value is found under `total_assent`, the other spelling that is tried when the metric's
  // own field is missing.
  expect(buildPmcSummary(data, 'total_ascent', 'day').actual).toMatchObject([{ y: 80 }]);
  expect(buildPmcSummary(data, 'calories')).toEqual({ actual: [], planned: [] });
});

/**
 * The later day comes first, so the expected values also show the sorting. A load of 0 is kept as
 * a point, while null leaves none.
 */
const pmc = [
  { calculation_date: '2024-02-29', ctl: 40, atl: null, tsb: '-3', tss_actual: 55, if_actual: 0.7 },
  { calculation_date: '2024-02-28', ctl: 0, atl: 50, tsb: 2, tss_actual: 0 },
];
const data = { pmc, workout_summery: workouts };
const shown = (settings: object, from: object = data) =>
  buildPeriodicLines(from, mergePmcSettings(settings as never)).map(({ key, points }) => [
    key,
    points.map(({ y }) => y),
  ]);
/**
 * Daily stress stays switched on here, so the cases show that the summary's metric takes its
 * place.
 */
const summary = (metric: string, group_by = 'week') => ({
  pmc: { show_CTL: false, show_ATL: false, show_form_TSB: false, show_TSS: true },
  workout_summery: { show_workout_summery: true, workout_summery_types: metric, group_by },
});

// In the daily case the summary is off by default, so the bars are stress, read from `pmc` because
// no workout has any. Intensity is averaged by week, to 0.6 and (0.9 + 0.7) / 2 = 0.8. The name
// 'constructor' finds nothing because the metrics are looked up in a Map, which has no inherited
// keys.
test.each<[string, object, unknown[]]>([
  [
    'lines in order, without missing values',
    {},
    [
      ['ctl', [0, 40]],
      ['atl', [50]],
      ['tsb', [2, -3]],
    ],
  ],
  [
    'daily stress and intensity',
    {
      pmc: {
        show_CTL: false,
        show_ATL: false,
        show_form_TSB: false,
        show_TSS: true,
        show_IF: true,
      },
      workout_summery: { group_by: 'day' },
    },
    [
      ['tss_actual', [0, 55]],
      ['if_actual', [0.7]],
    ],
  ],
  ['a summary in place of the stress', summary('distance'), [['distance', [5, 12]]]],
  ['weeks for a grouping of no chart', summary('distance', 'decade'), [['distance', [5, 12]]]],
  ['no bars of intensity', summary('if_actual'), [['if_actual', [0.6, expect.closeTo(0.8)]]]],
  ['nothing for a metric of no chart', summary('constructor'), []],
])('draws %s', (_, settings, series) => {
  expect(shown(settings)).toEqual(series);
});

test('falls back to a window when the days have no load', () => {
  const default_ = { '2024-02-29': { ctl: 12 } };
  const window = { last_28_days: { default: default_ }, last_7_days: { default: {} } };
  // An intensity alone doesn't count as load, so the window is still read. The 28-day window is
  // tried before the 7-day one.
  const days = [{ calculation_date: '2024-02-28', if_actual: 0.7 }];
  expect(shown({}, { pmc: days, ...window })).toEqual([['ctl', [12]]]);
  expect(buildPeriodicLines(null, mergePmcSettings())).toEqual([]);
});

test('names best peaks after their kind and length', () => {
  const points = [{ record_date: '2024-02-29', value: '301.6', interval: 90, workout_id: '7' }];
  // A group without points gets no line, and a point without a value is dropped. A kind that
  // already names its length is labelled without the interval; the others show it, with 90 seconds
  // rounded to 2 min.
  const peaks = [
    { peak_type: 'power_20min', points },
    { peak_type: 'power', points: [] },
    { peak_type: '', points: [{ ...points[0], interval: 30 }, { record_date: '2024-03-01' }] },
    { peak_type: 'Power', points },
    { peak_type: 'power', points },
  ];
  const settings = mergePmcSettings({ best_peaks_1: { show_best_peaks: true } });
  const lines = buildPeriodicLines({ best_peaks_1: peaks }, settings);
  expect(lines.map(({ label }) => label)).toEqual([
    'Power 20min',
    'Peak (30s)',
    'Power (2 min)',
    'Power (2 min)',
  ]);
  // The fourth line comes from the fifth group. The first block has four colours, so the count,
  // empty group included, has begun again.
  expect(lines[3]?.color).toBe(lines[0]?.color);
  expect(lines[1]?.points).toMatchObject([{ y: 302, startDate: '2024-02-29', workoutId: 7 }]);
});
