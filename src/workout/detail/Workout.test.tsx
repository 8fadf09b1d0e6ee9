import { act, cleanup, fireEvent, isInaccessible, screen } from '@testing-library/react';
import { afterEach, expect, test, vi } from 'vitest';
import { ApiService } from '#/backend/api/apiService';
import { GET_ATHLETE, GET_ME, GET_PROFILE, resetWorkout } from '#/backend/store/actions';
import { dispatch, getState } from '#/backend/store/store';
import type { TextKey } from '#/locale/texts';
import { t } from '#/locale/translate';
import { Empty, place, pressFound, showInTabs } from '#/shell/navigation/inTabs.fixture';
import { navigationRef } from '#/shell/navigation/navigationRef';
import { holdForm } from '#/shell/navigation/unsavedForms';
import { WorkoutForm } from '../planning/form/WorkoutForm';
import { Workout } from './Workout';

afterEach(async () => {
  cleanup();
  await resetWorkout(dispatch);
});

const press = (key: TextKey) => pressFound(screen.findByRole('button', { name: t(key) }));

test('a question about one workout is gone when another one is opened', async () => {
  vi.spyOn(ApiService, 'getWorkoutDetails').mockResolvedValue({ data: {} });
  vi.spyOn(ApiService, 'getWorkoutDay').mockImplementation(async (id) => ({
    data: { workout: { id: Number(id), title: `workout ${id}` } },
  }));
  dispatch({ type: GET_ME, payload: { user: { id: 2 } } });
  await showInTabs({ workout: Workout }, 'workout', { id: 1 });
  await press('native.n9c1d6d71c9b1');
  await press('native.n4c9e4ec9060c');
  expect(await screen.findByText(t('native.n160f4bea2358'))).toBeTruthy();

  await act(async () => navigationRef.navigate('workout', { id: 2 }));
  expect(await screen.findByText('workout 2')).toBeTruthy();
  expect(screen.queryByText(t('native.n160f4bea2358'))).toBeNull();
});

test("an athlete's workout is recorded once a form about another one may go", async () => {
  const structure = { structure: [{ type: 'step', steps: [{ length: { value: 60 } }] }] };
  vi.spyOn(ApiService, 'getWorkoutDetails').mockResolvedValue({ data: {} });
  vi.spyOn(ApiService, 'getWorkoutDay').mockResolvedValue({
    data: { workout: { id: 1, user_id: 8, structure } },
  } as never);
  dispatch({ type: GET_ME, payload: { user: { id: 2, is_admin: true } } });
  dispatch({ type: GET_PROFILE, payload: { athletes: [{ id: 8 }, { id: 9 }] } });
  dispatch({ type: GET_ATHLETE, payload: { id: 9 } });
  const requestLeave = vi.fn<(leave: () => void) => void>();
  const letGo = holdForm({ requestLeave, close: () => undefined, ofAthlete: true });
  await showInTabs({ workout: Workout, recordWorkout: Empty }, 'workout', { id: 1 });
  const play = await screen.findByRole('button', { name: t('structuredWorkout.play') });
  await act(async () => fireEvent.click(play));
  expect(getState().athlete?.id).toBe(9);
  await act(async () => requestLeave.mock.lastCall?.[0]());
  expect(getState().athlete?.id).toBe(8);
  expect(place()).toMatch(/recordWorkout$/);
  letGo();
});

test('a workout that names nobody is changed for the athlete whose message led to it', async () => {
  vi.spyOn(ApiService, 'getWorkoutDetails').mockResolvedValue({ data: {} });
  vi.spyOn(ApiService, 'getAthleteZones').mockResolvedValue({ data: { zones: {} } });
  vi.spyOn(ApiService, 'getWorkoutDay').mockResolvedValue({
    data: { workout: { id: 1, title: 'Hills' } },
  });
  const update = vi.spyOn(ApiService, 'updateWorkout').mockResolvedValue({});
  dispatch({ type: GET_ME, payload: { user: { id: 2, role: 'coach' } } });
  dispatch({ type: GET_PROFILE, payload: { athletes: [{ id: 8 }, { id: 9 }] } });
  dispatch({ type: GET_ATHLETE, payload: { id: 9 } });
  const screens = { workout: Workout, workoutForm: WorkoutForm };
  await showInTabs(screens, 'workout', { id: 1, userId: 8 });
  await press('native.n9c1d6d71c9b1');
  await press('native.nbba3f70b5470');
  const title = await screen.findByLabelText(t('native.n650d47559dca'));
  fireEvent.change(title, { target: { value: 'Flat' } });
  await press('native.n272639c6e9e6');
  expect(update.mock.lastCall).toMatchObject([1, { user_id: 8 }]);
});

test('an assistant coach who may only look is offered no change of a workout', async () => {
  const workout = { id: 1, user_id: 8, title: 'Hills', total_time: 600, source: 'manual' };
  vi.spyOn(ApiService, 'getWorkoutDetails').mockResolvedValue({ data: {} });
  vi.spyOn(ApiService, 'getWorkoutDay').mockResolvedValue({ data: { workout } });
  const assistant_permissions = { view: true, edit_workouts: false };
  const athlete = { id: 8, coaching_relationship: 'assistant', assistant_permissions };
  dispatch({ type: GET_ME, payload: { user: { id: 2, role: 'coach' } } });
  dispatch({ type: GET_PROFILE, payload: { athletes: [athlete] } });
  await showInTabs({ workout: Workout }, 'workout', { id: 1 });
  await press('native.n9c1d6d71c9b1');
  const offered = (key: TextKey) => screen.queryAllByRole('button', { name: t(key) }).length;
  expect(offered('native.ne4fdcb6234a9')).toBe(1);
  const changes = ['native.nbba3f70b5470', 'native.n4c9e4ec9060c', 'workoutOutcome.title'] as const;
  expect(([...changes, 'workoutAttachments.title'] as const).filter(offered)).toEqual([]);
});

test('what was measured can be asked for again where it alone didn’t come', async () => {
  const details = vi
    .spyOn(ApiService, 'getWorkoutDetails')
    .mockRejectedValueOnce(new Error('down'));
  details.mockResolvedValue({ data: { workoutDetails: { lap_data: [{ total_timer_time: 61 }] } } });
  vi.spyOn(ApiService, 'getWorkoutDay').mockResolvedValue({
    data: { workout: { id: 1, title: 'workout 1', total_time: 600, has_details: true } },
  });
  await showInTabs({ workout: Workout }, 'workout', { id: 1 });
  const failure = () => screen.queryByText(t('native.n52a856081f5c'));
  await vi.waitFor(() => expect(failure()).toBeTruthy());
  await act(async () => screen.getByRole('button', { name: t('common.retry') }).click());
  expect(failure()).toBeNull();
  expect(getState().workout?.workout?.details?.lap_data).toHaveLength(1);
});

test('that the power of a workout is in doubt is also said beside its analysis', async () => {
  vi.spyOn(ApiService, 'getWorkoutDetails').mockResolvedValue({ data: {} });
  vi.spyOn(ApiService, 'getWorkoutData').mockResolvedValue({});
  vi.spyOn(ApiService, 'getWorkoutPowerQuality').mockResolvedValue({ data: { quarantined: true } });
  vi.spyOn(ApiService, 'getWorkoutDay').mockResolvedValue({
    data: { workout: { id: 1, title: 'workout 1', total_time: 600, has_details: true } },
  });
  await showInTabs({ workout: Workout }, 'workout', { id: 1 });
  const notices = () =>
    screen.queryAllByText(t('powerQuality.title')).filter((notice) => !isInaccessible(notice));
  await vi.waitFor(() => expect(notices()).toHaveLength(1));
  await act(async () => screen.getByRole('tab', { name: t('native.n8018e3181c9d') }).click());
  expect(notices()).toHaveLength(1);
});

test.each<[boolean, object]>([
  [true, { total_time: 0, has_details: true }],
  [true, { total_time: 600, fit_file: 'ride.fit' }],
  [false, { fit_file: 'ride.fit' }],
  [false, { total_time: 600 }],
  [false, { total_time: 600, has_details: true, workout_type: { id: 7 } }],
])('that there is an analysis is %s for %o', async (there, fields) => {
  vi.spyOn(ApiService, 'getWorkoutDetails').mockResolvedValue({ data: {} });
  vi.spyOn(ApiService, 'getWorkoutDay').mockResolvedValue({
    data: { workout: { id: 1, title: 'workout 1', ...fields } },
  });
  await showInTabs({ workout: Workout }, 'workout', { id: 1 });
  await screen.findByText('workout 1');
  expect(screen.queryAllByRole('tab', { name: t('native.n8018e3181c9d') })).toHaveLength(
    there ? 1 : 0,
  );
});
