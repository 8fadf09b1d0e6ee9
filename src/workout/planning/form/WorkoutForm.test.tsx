import { act, fireEvent, screen } from '@testing-library/react';
import { beforeAll, beforeEach, expect, test, vi } from 'vitest';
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
  read.mockResolvedValue({ data: { workout: { ...workout, title: 'By the coach' } } });
  await press('Try again');
  expect((await title()).value).toBe('By the coach');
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
  await act(async () => navigationRef.setParams(draft(1, 'First')));
  expect((await title()).value).toBe('My own');
  await act(async () => navigationRef.setParams(draft(2, 'Second')));
  expect((await title()).value).toBe('Second');
  // Whoever only looks at it goes on with the athlete of before.
  expect(getState().athlete?.id).toBe(5);
  await press('Save workout');
  expect(getState().athlete?.id).toBe(8);
  expect(create.mock.lastCall).toMatchObject([
    { user_id: 8, data: { workout: { title: 'Second' } } },
  ]);
});
