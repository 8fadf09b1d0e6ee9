import { act, fireEvent, screen } from '@testing-library/react';
import { beforeAll, beforeEach, expect, onTestFinished, test, vi } from 'vitest';
import { ApiService } from '#/backend/api/apiService';
import { ApiError } from '#/backend/http/errors';
import { GET_ATHLETE, GET_ME, RESET_WORKOUT } from '#/backend/store/actions';
import { dispatch, getState } from '#/backend/store/store';
import type { WorkoutRecord } from '#/backend/types';
import { loadAllTexts } from '#/locale/allTexts.fixture';
import { setRuntimeLocale, t } from '#/locale/translate';
import { Toaster } from '#/shell/chrome/Toaster';
import { place, showInTabs } from '#/shell/navigation/inTabs.fixture';
import { navigationRef } from '#/shell/navigation/navigationRef';
import type { WorkoutFormParams } from '#/shell/navigation/routeParams';
import { registerTabBarControl } from '#/shell/navigation/tabRegistry';
import { WorkoutForm } from './WorkoutForm';

vi.mock('#/shell/chrome/Toaster', () => ({ Toaster: vi.fn() }));

const structure = {
  primaryIntensityMetric: 'percentOfFtp',
  structure: [{ type: 'step', length: { value: 1, unit: 'hour' }, targets: [{ minValue: 80 }] }],
};
const workout: WorkoutRecord = {
  id: 7,
  user_id: 6,
  title: 'Hills',
  workout_type: { id: 2 },
  structure,
};

const read = vi.fn();
const zones = vi.fn();
const update = vi.fn();

beforeAll(async () => {
  await loadAllTexts();
  setRuntimeLocale('en');
});
beforeEach(() => {
  read.mockReset().mockResolvedValue({ data: { workout } });
  update.mockReset().mockResolvedValue({});
  vi.spyOn(ApiService, 'getWorkoutDay').mockImplementation(read);
  vi.spyOn(ApiService, 'getAthleteZones').mockImplementation(zones);
  vi.spyOn(ApiService, 'updateWorkout').mockImplementation(update);
  zones.mockReset().mockResolvedValue({ data: { zones: { ftp: 250 } } });
  vi.spyOn(ApiService, 'getWorkoutDetails').mockResolvedValue({ data: { workoutDetails: {} } });
  vi.mocked(Toaster).mockClear();
  dispatch({ type: RESET_WORKOUT });
  dispatch({ type: GET_ME, payload: { user: { id: 1, role: 'coach', is_coach: true } } });
  select(5);
});

const select = (id?: number) => act(() => void dispatch({ type: GET_ATHLETE, payload: { id } }));
const open = (data: WorkoutFormParams['data']) =>
  showInTabs({ workoutForm: WorkoutForm }, 'workoutForm', { data });
const title = () => screen.findByLabelText<HTMLInputElement>('Workout title');
const rename = async (value: string) => fireEvent.change(await title(), { target: { value } });
const press = (name: string) => act(async () => screen.getByRole('button', { name }).click());

test('a workout is changed for its own athlete, as it is now on the server', async () => {
  await open({ route: 'calendar', id: 7 });
  expect((await title()).value).toBe('Hills');
  expect(zones).toHaveBeenCalledWith(6, expect.anything());
  await rename('Hills again');
  await press('Update');
  expect(update.mock.lastCall).toMatchObject([
    7,
    { user_id: 6, data: { workout: { title: 'Hills again' } } },
  ]);
  expect(place()).toBe('calendarStack › calendar');

  read.mockResolvedValue({ data: { workout: { ...workout, title: 'By the coach' } } });
  await act(async () =>
    navigationRef.navigate('workoutForm', { data: { route: 'calendar', id: 7 } }),
  );
  expect((await title()).value).toBe('By the coach');
});

test('a ride that was linked while a result was typed is replaced only by who knows of it', async () => {
  const planned = { ...workout, source: 'manual', structure: null, total_time_planned: 3600 };
  read.mockResolvedValue({ data: { workout: planned } });
  const report = vi.spyOn(ApiService, 'saveWorkoutOutcome').mockResolvedValue({});
  await open({ route: 'calendar', id: 7 });
  await act(async () => screen.getByRole('checkbox', { name: 'Workout completed' }).click());
  const athlete_outcome = { method: 'linked_activity', status: 'completed' };
  read.mockResolvedValue({ data: { workout: { ...planned, total_time: 3700, athlete_outcome } } });
  await press('Save changes');
  expect(vi.mocked(Toaster).mock.lastCall?.[0].text2).toBe(t('workoutOutcome.linkedMeanwhile'));
  expect(update).not.toHaveBeenCalled();
  await press('Save changes');
  expect(update.mock.lastCall?.[1]).toMatchObject({ data: { workout: { total_time: 3600 } } });
  expect(report.mock.lastCall?.[1]).toMatchObject({ method: 'manual', duration_seconds: 3600 });
  expect(place()).toBe('calendarStack › calendar');
});

test('a workout that was ticked off without figures can be changed', async () => {
  const athlete_outcome = { method: 'manual', status: 'completed' };
  const done = { ...workout, source: 'manual', structure: null, athlete_outcome };
  read.mockResolvedValue({ data: { workout: done } });
  await open({ route: 'calendar', id: 7 });
  fireEvent.change(await screen.findByLabelText('Workout name'), { target: { value: 'Dunes' } });
  await press('Save changes');
  expect(update.mock.lastCall?.[1]).toMatchObject({ data: { workout: { title: 'Dunes' } } });
});

test('a form that can’t be filled says so, also about a workout that was open before', async () => {
  read.mockResolvedValue({ data: { workout } });
  await open({ route: 'workout', id: 7 });
  expect((await title()).value).toBe('Hills');
  await press('Close');
  read.mockRejectedValue(new ApiError('No line', '', {}));
  await act(async () =>
    navigationRef.navigate('workoutForm', { data: { route: 'workout', id: 7 } }),
  );
  expect(screen.queryByLabelText('Workout title')).toBeNull();
  const save = screen.getByRole('button', { name: 'Update' });
  expect(save.getAttribute('aria-disabled')).toBe('true');
  read.mockResolvedValue({ data: { workout: { ...workout, title: 'By the coach' } } });
  await press('Try again');
  expect((await title()).value).toBe('By the coach');
});

test.each([
  ['is yet to be done', 0, ['01:00:00', '20', '66']],
  ['was done indoors', 2700, ['00:45:00', '0', '0']],
])('the summary of a workout that %s', async (_case, total_time, shown) => {
  const planned = { total_time_planned: 3600, distance_planned: 20_000, tss_planned: 66 };
  const done = { total_time, distance: 0, tss_actual: 0 };
  read.mockResolvedValue({ data: { workout: { ...workout, ...planned, ...done } } });
  await open({ route: 'workout', id: 7 });
  await title();
  const labels = ['native.n9699c34220a4', 'native.n53e4b74e582d', 'native.n943d7080a147'] as const;
  const figures = labels.map((label) => {
    const [caption] = screen.getAllByText(new RegExp(`^${t(label)}`));
    return caption?.previousElementSibling?.textContent.replace(/[\u2066-\u2069]/g, '');
  });
  expect(figures).toEqual(shown);
});

test('a wish for the assistant waits while the summary is looked at', async () => {
  await open({ route: 'workout', id: 7, tab: 2 });
  const wish = () => screen.getByLabelText<HTMLInputElement>(t('native.n0461249fd084'));
  await title();
  await press(t('workoutFormUi.voice'));
  fireEvent.change(wish(), { target: { value: 'Easier' } });
  await press(t('native.nfa7af603d430'));
  for (const tab of ['native.ncebbc87403bf', 'native.n9ff07a9234b7'] as const) {
    await act(async () => screen.getByRole('tab', { name: t(tab) }).click());
  }
  await press(t('workoutFormUi.voice'));
  expect(wish().value).toBe('Easier');
});

test('a form has the room of the tab bar again once the one that lay on it is gone', async () => {
  const hide = vi.fn();
  onTestFinished(registerTabBarControl(hide));
  await open({ route: 'workout', id: 7, tab: 2 });
  await rename('Dunes');
  expect(hide.mock.lastCall).toEqual([true]);
  const another: WorkoutFormParams = { data: { route: 'workout', id: 8, tab: 2 } };
  await act(async () => navigationRef.navigate('workoutForm', another));
  await act(async () => navigationRef.goBack());
  expect((await title()).value).toBe('Dunes');
  expect(hide.mock.lastCall).toEqual([true]);
});

test('a new exercise shows no steps until it has some', async () => {
  await open({ route: 'library', libraryId: 3, workoutType: 2 });
  await title();
  expect(screen.queryByText(t('native.ned7b7bddc581'))).toBeNull();
});

test('an exercise needs no athlete', async () => {
  select();
  const exercise = { id: 3, title: 'Tempo', workout_type: { id: 2 }, structure };
  const readExercise = vi.spyOn(ApiService, 'getExercise');
  readExercise.mockResolvedValue({ data: { exercise } });
  const save = vi.spyOn(ApiService, 'updateExercise').mockResolvedValue({});
  await open({ route: 'libraryEdit', exerciseId: 3 });
  await rename('Tempo 2');
  expect(screen.getByText(t('native.ned7b7bddc581'))).toBeTruthy();
  // Another phone has changed it meanwhile.
  const description = 'On grass';
  readExercise.mockResolvedValue({ data: { exercise: { ...exercise, description } } });
  await press('Update');
  const sent = { title: 'Tempo 2', workout_type_id: 2, structure: {}, description };
  expect(save.mock.lastCall).toMatchObject([{ data: { exercise: sent, tags: null } }, 3]);
  expect(place()).toBe('calendarStack › calendar');
});

test('each draft of the assistant is opened once, for its athlete', async () => {
  const create = vi.spyOn(ApiService, 'addWorkout').mockResolvedValue({ data: { workout } });
  const draft = (id: number, name: string): WorkoutFormParams => ({
    data: {
      route: 'add',
      tab: 2,
      athleteId: 8,
      assistantDraft: { id, workout: { title: name, structure }, warnings: ['A', 'B'] },
    },
  });
  await open(draft(1, 'First').data);
  expect((await title()).value).toBe('First');
  expect(vi.mocked(Toaster).mock.calls).toEqual([[{ type: 'info', text1: 'A · B' }]]);
  await rename('My own');
  await act(async () => navigationRef.navigate('workoutForm', draft(1, 'First')));
  expect((await title()).value).toBe('My own');
  await act(async () => navigationRef.navigate('workoutForm', draft(2, 'Second')));
  expect(await screen.findByDisplayValue('Second')).toBeTruthy();
  // Whoever only looks at it goes on with the athlete of before.
  expect(getState().athlete?.id).toBe(5);
  const confirm = vi.fn(() => false);
  vi.stubGlobal('confirm', confirm);
  await press('Save workout');
  expect(getState().athlete?.id).toBe(8);
  expect(create.mock.lastCall).toMatchObject([
    { user_id: 8, data: { workout: { title: 'Second' } } },
  ]);
  // The first one is still to be saved.
  expect(confirm).toHaveBeenCalledOnce();
  expect((await title()).value).toBe('My own');
});
