/*
 * Checks the training load card at two levels. The first tests call `loadSeries` and `loadRange`
 * directly, to settle which lists the values come from and which days are shown. The others render
 * the whole card and follow the selected day through new data, new ranges and full screen, and the
 * place of the tools when letters grow.
 */
import { fireEvent, render, screen } from '@testing-library/react';
import { AccessibilityInfo, Dimensions, Text } from 'react-native';
import { beforeEach, expect, test, vi } from 'vitest';
import { setRuntimeLocale } from '#/locale/translate';
import { loadRange, loadSeries } from './chartSeries';
import { PmcWithPeaks } from './PmcWithPeaks';
import { pmcReportToPeriodicData } from './report';
import { trainingReport } from './reports.fixture';
import { mergePmcSettings } from './settings';

beforeEach(() => {
  // Without an answer nothing moves.
  vi.spyOn(AccessibilityInfo, 'isReduceMotionEnabled').mockReturnValue(
    new Promise(() => undefined),
  );
  setRuntimeLocale('en');
});

/**
 * Months count from 0 in `Date.UTC`, so 4 is May.
 */
const may = (day: number) => Date.UTC(2024, 4, day);
/**
 * The values equal the day of the month, which tells at once which row a point came from.
 */
const rows = [10, 20].map((day) => ({ calculation_date: `2024-05-${day}`, ctl: day, tss: day }));

test('shows what was asked for, also without values, and the stress that belongs to the fitness', () => {
  const stress = mergePmcSettings({ pmc: { show_TSS: true, show_IF: true } });
  // Other lists may hold the workouts of one sport.
  const lists = { training_summary: { daily: [{ workout_day: '2024-05-10', tss_actual: 3 }] } };
  const shown = (report: object) =>
    loadSeries(report, 90, stress).map(({ key, points }) => [key, points.map(({ y }) => y)]);
  // The stress is that of the `pmc` rows, 10 and 20, although the workouts' list has a 3 for the
  // 10th. The intensity has no values but stays as an empty series, since it was asked for.
  expect(shown({ pmc: rows, ...lists })).toEqual([
    ['ctl', [10, 20]],
    ['tss', [10, 20]],
    ['if', []],
  ]);
  // Without `pmc` rows the stress is taken from the workouts' list, and the fitness is left out.
  expect(shown(lists)).toEqual([
    ['tss', [3]],
    ['if', []],
  ]);
});

// The dates asked for win even where no row lies in them. Otherwise the range ends at the last
// row, or today without rows, and both ends count: 7 days up to the 20th begin on the 14th, and 3
// days up to the 31st on the 29th.
test.each([
  [
    'those asked for',
    rows,
    { start: '2024-04-01', end: '2024-04-30' },
    90,
    [Date.UTC(2024, 3, 1), Date.UTC(2024, 3, 30)],
  ],
  ['the days with values', rows, {}, 90, [may(10), may(20)]],
  ['the last ones', rows, {}, 7, [may(14), may(20)]],
  ['the days up to today', [], {}, 3, [may(29), may(31)]],
])('the range is %s', (_, pmc, asked, days, range) => {
  const series = loadSeries({ pmc }, days, mergePmcSettings());
  expect(loadRange(series, days, '2024-05-31', asked)).toEqual(range);
});

test('a selected day stays until other data or another range is shown, and opens from full screen', () => {
  const onDatePress = vi.fn();
  const report = trainingReport(30, '2024-05-30');
  // Each call makes a new `dateRange` object, while the report stays the same one. So the
  // selection can outlast a render only if the days are compared and not the object that holds
  // them.
  const card = (start: string, reportData = report) => (
    <PmcWithPeaks
      data={pmcReportToPeriodicData(reportData, 30)}
      reportData={reportData}
      dateRange={{ start, end: '2024-05-30' }}
      onDatePress={onDatePress}
    />
  );
  const { rerender } = render(card('2024-05-01'));
  const step = () => fireEvent.keyDown(screen.getByRole('slider'), { key: 'ArrowLeft' });
  const isShown = (date: string) => expect(screen.getByRole('button', { name: date })).toBeTruthy();
  isShown('30 May 2024');
  step();
  rerender(card('2024-05-01'));
  isShown('29 May 2024');
  // A start one day later is another range, so the last day is selected again.
  rerender(card('2024-05-02'));
  isShown('30 May 2024');

  fireEvent.click(screen.getByRole('button', { name: 'performance.expand' }));
  step();
  fireEvent.click(screen.getByRole('button', { name: '29 May 2024' }));
  expect(onDatePress).toHaveBeenCalledExactlyOnceWith('2024-05-29', '2024-05-29');
  // The button that opens full screen is there again, so the press on the date has also closed it.
  expect(screen.getByRole('button', { name: 'performance.expand' })).toBeTruthy();

  rerender(card('2024-05-02', {}));
  expect(screen.queryByRole('slider')).toBeNull();
  expect(screen.getByText('performance.noLoad')).toBeTruthy();
});

// The window is 390 wide. Letters of normal size need more than 360 for the tools to stand beside
// the title, those twice as large more than 720.
test.each([
  [1, true],
  [2, false],
])('at letters of size %d the tools stand beside the title: %s', (fontScale, beside) => {
  const window = { width: 390, height: 844, scale: 1, fontScale };
  vi.spyOn(Dimensions, 'get').mockReturnValue(window);
  const report = trainingReport(3, '2024-05-30');
  render(
    <PmcWithPeaks
      data={pmcReportToPeriodicData(report, 3)}
      reportData={report}
      headerActions={<Text>Tools</Text>}
    />,
  );
  expect(screen.queryByText('Tools') !== null).toBe(beside);
  // Gives later renders the real window again.
  vi.mocked(Dimensions.get).mockRestore();
});
