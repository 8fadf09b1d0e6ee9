/*
 * Checks the way from a stored chart to its data: settings are completed, rows are found under
 * differing names, a window is picked for a range, and days are put in order with their intensity.
 * The last test covers what a load chart borrows from the periodic chart beside it.
 */
import { expect, test } from 'vitest';
import { mergePeakData, type PmcReport, pmcReportToPeriodicData, readReport } from './report';
import { DEFAULT_PMC_CHART_SETTINGS, mergePmcSettings } from './settings';
import { buildPmcSummary } from './summary';

test('completes a stored setting and keeps what was stored, null included', () => {
  // A group stored as null takes all its usual values, since spreading null adds nothing, while a
  // null inside a group overrides the usual value and stays.
  const stored = {
    chart_title: 'Mine',
    pmc: { show_TSS: true },
    workout_summery: null,
    best_peaks_1: { durations: null },
  };
  const merged = mergePmcSettings(stored);
  expect(merged).toEqual({
    ...DEFAULT_PMC_CHART_SETTINGS,
    chart_title: 'Mine',
    pmc: { ...DEFAULT_PMC_CHART_SETTINGS.pmc, show_TSS: true },
    best_peaks_1: { ...DEFAULT_PMC_CHART_SETTINGS.best_peaks_1, durations: null },
  });
  // Changing one merged setting must not reach the next, which holds because the usual values,
  // lists included, are built anew on each call.
  merged.best_peaks_2.durations?.push('24hrs');
  expect(mergePmcSettings(null).best_peaks_2.durations).toEqual(['5sec', '10min']);
});

const rows = [{ distance: 1000 }];
test.each<[string, string, unknown, unknown]>([
  ['periodic_chart', 'under another name', { workout_summary: rows }, { workout_summery: rows }],
  [
    'periodic_chart',
    'under both names',
    { workout_summary: [], workout_summery: rows },
    { workout_summery: rows },
  ],
  ['periodic_chart', 'alone', rows, { workout_summery: rows }],
  ['pmc_report', 'alone', rows, { pmc: rows }],
])('finds the rows of a %s that stand %s', (chart_type, _, data, expected) => {
  // The match is partial because bare rows of a periodic chart also gain a day and a metric key,
  // both undefined here.
  expect(readReport({ chart_id: 1, chart_type, data })).toMatchObject(expected as object);
});

test('draws the weeks of a bare list whose rows name only a week and a value', () => {
  // The chosen metric names the column that `value` or `total` goes into. Here it is distance, so
  // 42195 is divided by 1000 to give 42.195. Both dates are Saturdays, so each is the first day of
  // its own week.
  const data = [
    { week: '2024-10-05', value: '42195' },
    { week_start: '2024-10-12', total: 8000 },
  ];
  const setting = { workout_summery: { workout_summery_types: 'distance', group_by: 'week' } };
  const chart = { chart_id: 1, chart_type: 'periodic_chart', setting, data };
  const { actual, planned } = buildPmcSummary(readReport(chart) as PmcReport, 'distance');
  expect(actual.map(({ startDate, y }) => [startDate, y])).toEqual([
    ['2024-10-05', 42.195],
    ['2024-10-12', 8],
  ]);
  expect(planned).toEqual([]);
});

/**
 * Each window carries its own length as `ctl`, which shows in the result which one was read.
 */
const windows = Object.fromEntries(
  [7, 28, 90, 180, 365, 730].map((days) => [
    `last_${days}_days`,
    { default: { '2024-05-02': { ctl: days, tss: 50, tss_actual: 40 } } },
  ]),
) as PmcReport;

// The 28-day window serves ranges up to 30, so 31 moves on to 90. NaN is below no limit and ends
// at the fallback of 730.
test.each([
  [7, 7],
  [8, 28],
  [30, 28],
  [31, 90],
  [90, 90],
  [180, 180],
  [365, 365],
  [366, 730],
  [Number.NaN, 730],
])('a range of %d days takes the window of %d', (range, days) => {
  const { pmc } = pmcReportToPeriodicData({ ...windows, pmc: [] }, range);
  // In a window `tss` comes before `tss_actual`, hence 50 and not 40. Rows under `pmc` are read
  // the other way round.
  expect(pmc).toMatchObject([{ calculation_date: '2024-05-02', ctl: days, tss_actual: 50 }]);
});

test('reads the days of a report in order, with the intensity of their workouts', () => {
  // Only the first row yields an intensity: 0 isn't positive, 30 February is no day, and null
  // names none.
  const daily = [
    { workout_day: '2024-05-01 18:00:00', if_actual: '0.8' },
    { workout_day: '2024-05-02', if_actual: 0 },
    { workout_day: '2024-02-30', if_actual: 0.9 },
    { workout_day: null, if_actual: 0.9 },
  ];
  // The later day stands first, so the expected order depends on sorting. The workouts' 0.8
  // replaces 0.6 on 1 May, while 2 May has none from them and keeps 0.7.
  const pmc = [
    { date: '2024-05-02', ctl: 41, tss: 30, tss_actual: 20, if_actual: 0.7 },
    { calculation_date: '2024-05-01', ctl: 40, if_actual: 0.6 },
  ];
  const report = { ...windows, training_summary: { daily } };
  expect(pmcReportToPeriodicData({ ...report, pmc }, 7).pmc).toMatchObject([
    { calculation_date: '2024-05-01', ctl: 40, if_actual: 0.8 },
    { calculation_date: '2024-05-02', ctl: 41, tss_actual: 20, if_actual: 0.7 },
  ]);
  // With neither rows nor windows, the daily intensities alone make up the days.
  expect(pmcReportToPeriodicData({ training_summary: { daily } }, 7).pmc).toEqual([
    { calculation_date: '2024-05-01', if_actual: 0.8 },
  ]);
  expect(pmcReportToPeriodicData(null, 7).pmc).toEqual([]);
});

test('borrows what is to be shown and is missing, and nothing else', () => {
  // An empty list counts as sent: only null or undefined is filled, so these best peaks stay
  // empty.
  const own = { pmc: [], best_peaks_1: [] };
  const periodic = {
    best_peaks_1: [{ peak_type: 'power5sec' }],
    best_peaks_2: [{ peak_type: 'heart_rate5sec' }],
    workout_summery: [{ distance: 1000 }],
  };
  const peaks = { show_best_peaks: true };
  const shown = mergePmcSettings({
    best_peaks_1: peaks,
    best_peaks_2: peaks,
    pmc: { show_TSS: true },
  });
  const { best_peaks_2, workout_summery } = periodic;
  // The workouts come along because `show_TSS` is on, even though the summary is off by default.
  // `training_summary` is borrowed too, but it is undefined, which toEqual ignores.
  expect(mergePeakData(own, periodic, shown)).toEqual({ ...own, best_peaks_2, workout_summery });
  expect(mergePeakData(own, periodic, mergePmcSettings())).toEqual(own);
});
