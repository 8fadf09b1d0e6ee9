/*
 * Checks the comparison of chart variants and the text search directly, and the library itself
 * through what a user sees and presses. The component tests render the modal with two templates
 * and mock callbacks, then look at button states, alerts and calls. They find elements by their
 * English labels, so the texts must be loaded and the locale set before each test.
 */
import { act, fireEvent, render, screen } from '@testing-library/react';
import { beforeEach, expect, it, vi } from 'vitest';
import type { ChartSetting } from '#/backend/types';
import { loadTexts } from '#/locale/texts';
import { setRuntimeLocale } from '#/locale/translate';
import type { DashboardItem } from '../layout/items';
import { ChartLibraryModal } from './ChartLibraryModal';
import { isFound, libraryVariantMatches } from './libraryTypes';

beforeEach(async () => {
  await Promise.all([loadTexts('en', 'start'), loadTexts('en', 'app')]);
  setRuntimeLocale('en');
});

/**
 * Leaving out group_by gives a setting with an undefined group, which the comparison has to read
 * as weekly.
 */
const sums = (workout_summery_types: string, group_by?: string): ChartSetting => ({
  workout_summery: { workout_summery_types, group_by },
});

// Each row holds a type, two settings and whether they count as the same. The first rows show that
// order, duplicates and numbers written as strings do not matter, and that a list containing 0
// equals no setting at all. Later ones show that a missing value equals the default. The last
// takes a name that every object inherits, which must not be mistaken for a known type.
it.each<[string, ChartSetting | null, ChartSetting | null, boolean]>([
  ['metrics_chart', { workout_types: [2, 1, 2] }, { workout_types: ['1', 2] }, true],
  ['metrics_chart', { workout_types: [0, 1] }, null, true],
  ['metrics_chart', { workout_types: [1] }, null, false],
  ['periodic_chart', sums('calories'), sums('calories', 'week'), true],
  ['periodic_chart', sums('calories', 'day'), sums('calories', 'week'), false],
  ['fitness_summery_report', {}, { fitness_type: 'total_time' }, true],
  ['time_in_zone', {}, { zone_type: 'time_in_zone_pw' }, false],
  ['constructor', {}, null, true],
])('%s: %j and %j show the same: %j', (type, a, b, same) => {
  expect(libraryVariantMatches(type, a, b)).toBe(same);
});

it('finds texts whichever keyboard wrote them', () => {
  expect(isFound('زون های', 'زمان در زون‌های تمرین')).toBe(true);
  expect(isFound('دوي', 'دویدن')).toBe(true);
  expect(isFound('x', 'دویدن')).toBe(false);
});

/**
 * The key has the form that the order test expects back from onSaveOrder, such as chart:1 for id
 * 1.
 */
const chart = (id: number, type: string, setting?: ChartSetting): DashboardItem => ({
  key: `chart:${id}`,
  type,
  setting,
  title: `Chart ${id}`,
  configurable: true,
});

/**
 * Renders the library already open. Given an error, it leaves the templates without data, as when
 * the first request has failed.
 */
function openLibrary(layoutItems: DashboardItem[] = [], error?: Error) {
  const retry = vi.fn();
  // Both succeed by default; a test makes a single call fail with a Once mock, and later calls
  // succeed again.
  const calls = { onAdd: vi.fn(async () => true), onSaveOrder: vi.fn(async () => {}) };
  const onClose = vi.fn();
  const data = [
    { id: 7, name: 'Sums', chart_type: 'periodic_chart' },
    { id: 8, name: 'Body', chart_type: 'metrics_chart' },
  ];
  // Stands in for callbacks that no test here looks at.
  const ignore = () => {};
  render(
    <ChartLibraryModal
      visible
      templates={{ data: error ? undefined : data, loading: false, error, retry }}
      layoutItems={layoutItems}
      onClose={onClose}
      {...calls}
      onAddInsight={ignore}
      onRemoveInsight={ignore}
      onConfigure={ignore}
    />,
  );
  return { ...calls, onClose, retry };
}

/**
 * The async act waits for the promises that a click sets off, so state set after an awaited
 * callback is on screen when it returns.
 */
const press = (name: string | RegExp) =>
  act(async () => {
    // Takes the first of several matches, and throws if there is none, so a wrong label fails the
    // test at this point.
    const [first] = screen.getAllByRole('button', { name });
    if (first) fireEvent.click(first);
  });
/**
 * Reads aria-disabled and not the disabled property, as that is where the button's state is looked
 * up.
 */
const isOff = (name: string) =>
  screen.getByRole('button', { name }).getAttribute('aria-disabled') === 'true';

it('adds a combination that the dashboard does not have yet', async () => {
  // Weekly calories for all sports is just what the library picks at first for this type, so the
  // details open on a combination that exists.
  const { onAdd } = openLibrary([chart(1, 'periodic_chart', sums('calories', 'week'))]);
  await press(/^Preview and settings · Training volume and load trend/);
  expect(isOff('This combination is already added')).toBe(true);
  await press('Daily');
  // Answers false without throwing, which must lead to the same alert as a rejection.
  onAdd.mockResolvedValueOnce(false);
  await press('Add another');
  expect(onAdd).toHaveBeenCalledWith(7, {
    workout_types: [0],
    workout_summery: {
      workout_summery_types: 'calories',
      group_by: 'day',
      show_workout_summery: true,
    },
  });
  expect(screen.getByRole('alert').textContent).toBe('The chart was not added. Try again.');
});

it('says that charts are missing, and asks for them again', async () => {
  const { retry } = openLibrary([], new Error('offline'));
  await press('Try again');
  expect(retry).toHaveBeenCalledOnce();
});

// Goes through a failed save, then puts the items back in their first order and saves again. The
// second save is possible because the failure keeps the button enabled although nothing differs
// from layoutItems.
it('saves an order that has changed, and stays when that fails', async () => {
  const { onSaveOrder, onClose } = openLibrary([
    chart(1, 'metrics_chart'),
    chart(2, 'time_in_zone'),
  ]);
  await act(async () => void fireEvent.click(screen.getByRole('tab', { name: 'Arrange' })));
  expect(isOff('Save order')).toBe(true);
  await press('Move Chart 1 down');
  // Rejects the first save alone, so the second one can close the library.
  onSaveOrder.mockRejectedValueOnce(new Error('offline'));
  await press('Save order');
  expect(onClose).not.toHaveBeenCalled();
  // It may have arrived all the same.
  await press('Move Chart 1 up');
  await press('Save order');
  expect(onSaveOrder).toHaveBeenLastCalledWith(['chart:1', 'chart:2']);
  expect(onClose).toHaveBeenCalledOnce();
});
