import { act, fireEvent, screen, waitFor } from '@testing-library/react';
import { beforeAll, beforeEach, expect, test, vi } from 'vitest';
import { ApiService } from '#/backend/api/apiService';
import { ApiError } from '#/backend/http/errors';
import { GET_ATHLETE, GET_ME } from '#/backend/store/actions';
import { noteSaved } from '#/backend/store/saved';
import { dispatch } from '#/backend/store/store';
import { loadAllTexts } from '#/locale/allTexts.fixture';
import { setRuntimeLocale } from '#/locale/translate';
import { place, showInTabs } from '#/shell/navigation/inTabs.fixture';
import { navigationRef } from '#/shell/navigation/navigationRef';
import { Metric } from './Metric';
import { MetricForm } from './MetricForm';

vi.mock('#/shell/chrome/Header', () => ({ Header: () => null }));
vi.mock('#/shell/chrome/Toaster', () => ({ Toaster: vi.fn() }));

const Choice = () => 'The choice';

const weight = { name: 'Weight', data_type: 'number', unique_code: 'a' };
const rows = [
  { ...weight, metric_type_id: 1, value: 72, user_metric_data_id: 11 },
  { ...weight, metric_type_id: 13, value: 73, user_metric_data_id: 12 },
  { name: 'Ferritin', metric_type_id: 10, value: null, unique_code: null },
];
const stored = (more: object = {}) => ({
  data: { metrics: [...rows.slice(0, 2), { ...rows[2], ...more }] },
});
const read = vi.fn();
const change = vi.fn();

beforeAll(async () => {
  await loadAllTexts();
  setRuntimeLocale('en');
});
beforeEach(() => {
  vi.spyOn(ApiService, 'getMetricDay').mockImplementation(read);
  vi.spyOn(ApiService, 'updateMetricDay').mockImplementation(change);
  read.mockReset().mockResolvedValue(stored());
  change.mockReset().mockResolvedValue({});
  dispatch({ type: GET_ME, payload: { user: { id: 5, role: 'athlete' } } });
  dispatch({ type: GET_ATHLETE, payload: { id: 5 } });
});

const open = async (params: object) => {
  const day = { year: 1403, month: 1, day: 5 };
  await showInTabs({ metric: Metric }, 'metric', { code: 'a', ...day, ...params });
  await screen.findAllByText('Weight');
};
const press = (name: string) => act(async () => screen.getByRole('button', { name }).click());
/** Of fields with the same name the first one, or another by its place. */
const type = (name: string, value: string, at = 0) =>
  fireEvent.change(screen.getAllByRole('textbox', { name })[at] as HTMLElement, {
    target: { value },
  });

test.each([
  [{}, 'Edit', 0],
  [{ read: 'false' }, 'Edit', 0],
  [{ read: false }, 'Save', 3],
  [{ read: false, code: 'provider:garmin' }, undefined, 0],
  [{ read: false, code: 'daily-checkin:7' }, undefined, 0],
])('%j opens with "%s" and %i fields', async (params, action, fields) => {
  await open(params);
  const actions = ['Edit', 'Save'].filter((name) => screen.queryByRole('button', { name }));
  expect(actions).toEqual(action ? [action] : []);
  expect(screen.queryAllByRole('textbox')).toHaveLength(fields);
});

test('the values are those of the athlete whom the opener names, whoever is selected', async () => {
  await open({ userId: 7 });
  expect(read.mock.calls.map(([athleteId]) => athleteId)).toEqual([7]);
});

test('after silence a value that arrived is changed, not added once more', async () => {
  await open({ read: false });
  type('Weight', '74', 1);
  type('Ferritin', '90');
  change.mockRejectedValueOnce(new ApiError('', '', {}));
  await press('Save');
  expect(screen.getByDisplayValue('90')).toBeTruthy();

  read.mockResolvedValue(stored({ value: 90, user_metric_data_id: 13, unique_code: 'a' }));
  await press('Save');
  const sent = change.mock.calls.map(([{ data }]) =>
    data.map((each: object) => Object.values(each).join(' ')),
  );
  expect(sent).toEqual([
    ['1 72 11', '13 74 12', '10 90 '],
    ['1 72 11', '13 74 12', '10 90 13'],
  ]);
  expect(screen.queryAllByRole('textbox')).toEqual([]);
});

test('a value that somebody else has corrected stays', async () => {
  await open({ read: false });
  type('Weight', '74', 1);
  const [first, ...others] = rows;
  read.mockResolvedValue({ data: { metrics: [{ ...first, value: 71 }, ...others] } });
  await press('Save');
  expect(change.mock.lastCall?.[0].data).toMatchObject([{ value: '71' }, { value: '74' }]);
});

test('a typed value is sent although the metric isn’t followed any more', async () => {
  await open({ read: false });
  read.mockResolvedValue({ data: { metrics: [] } });
  await press('Save');
  expect(change).not.toHaveBeenCalled();
  expect(screen.getAllByRole('textbox')).toHaveLength(3);

  type('Weight', '74', 1);
  type('Ferritin', '90');
  read.mockResolvedValue({ data: { metrics: [rows[0]] } });
  await press('Save');
  expect(change.mock.lastCall?.[0].data.map((each: object) => Object.values(each))).toEqual([
    [1, '72', 11],
    [13, '74', 12],
    [10, '90', null],
  ]);
});

test('saved values stay on the screen when they can’t be read again', async () => {
  await open({ read: false });
  type('Weight', '74', 1);
  change.mockImplementation(async () => {
    read.mockRejectedValue(new ApiError('', '', {}));
    return {};
  });
  await press('Save');
  expect(screen.getByText('74')).toBeTruthy();
  expect(screen.queryAllByRole('textbox')).toEqual([]);

  // The next change sends none of them again, for somebody else may have corrected it.
  const [first, second, ...others] = rows;
  read.mockResolvedValue({ data: { metrics: [first, { ...second, value: 75 }, ...others] } });
  await press('Edit');
  type('Ferritin', '90');
  await press('Save');
  expect(change.mock.lastCall?.[0].data).toMatchObject([{ value: '72' }, { value: '75' }, {}]);
});

test('whoever has chosen no metrics is led to the choice', async () => {
  vi.spyOn(ApiService, 'getMetrics').mockResolvedValue({ data: { metrics: [] } });
  await showInTabs({ metricForm: MetricForm, SettingMetrics: Choice }, 'metricForm');
  await screen.findByText('No metrics are chosen yet.');
  expect(screen.queryByRole('button', { name: 'Save metric' })).toBeNull();
  await press('Choose metrics');
  expect(screen.getByText('The choice')).toBeTruthy();
});

test('a value of a metric that isn’t chosen any more keeps nobody in the form', async () => {
  const chosen = vi.spyOn(ApiService, 'getMetrics').mockResolvedValue({ data: { metrics: rows } });
  const confirm = vi.fn(() => false);
  vi.stubGlobal('confirm', confirm);
  await showInTabs({ metricForm: MetricForm }, 'metricForm');
  await screen.findByText('Ferritin');
  type('Ferritin', '90');
  await act(async () => navigationRef.goBack());
  expect(confirm).toHaveBeenCalledOnce();
  chosen.mockResolvedValue({ data: { metrics: rows.slice(0, 2) } });
  await act(async () => void noteSaved(5));
  await waitFor(() => expect(screen.queryByText('Ferritin')).toBeNull());
  await act(async () => navigationRef.goBack());
  expect(confirm).toHaveBeenCalledOnce();
  expect(place()).toBe('calendarStack › calendar');
});
