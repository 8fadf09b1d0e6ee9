/*
 * Signs in, loads workout 7 over a mocked HTTP layer, then sends two changes that are accepted and
 * one that is refused, while a subscriber listens. The same expected record is then looked for in
 * the store and in the kept copy of the workout, without a second read in between.
 */
import { expect, test, vi } from 'vitest';
import { ApiService } from '#/backend/api/apiService';
import { HttpFailure, sendHttp } from '#/backend/http/client';
import { persistAuthToken } from '#/backend/session/authSession';
import { fetchWorkoutMeta } from '#/backend/store/loaders';
import { dispatch, getState } from '#/backend/store/store';
import { subscribeSavedWorkouts } from './savedWorkouts';

vi.mock('#/backend/http/client', { spy: true });
const serverSays = (data: unknown) =>
  vi.mocked(sendHttp).mockResolvedValue({ status: 200, headers: {}, length: 0, data });

test('what the server has confirmed of a workout is shown before it is read again', async () => {
  await persistAuthToken('token-of-the-athlete');
  serverSays({ data: { workout: { id: 7, title: 'Run', rpe: 3, workout_type: { id: 1 } } } });
  await fetchWorkoutMeta(dispatch, 7);
  const told: unknown[] = [];
  const stop = subscribeSavedWorkouts((id, saved) => told.push([id, saved]));

  serverSays('');
  // An undefined field is filtered out by noteWorkoutSaved, so it can't overwrite a stored
  // description.
  const workout = { title: 'Ride', workout_type_id: 2, description: undefined };
  await ApiService.updateWorkout('7', { user_id: 3, data: { workout, comments: null } });
  const linked = { method: 'linked_activity', status: 'completed' } as const;
  await ApiService.saveWorkoutOutcome(7, { ...linked, activity_id: '9' });
  const refusal = new HttpFailure('', 'ERR_BAD_REQUEST', { method: 'PATCH', url: '/' });
  vi.mocked(sendHttp).mockRejectedValue(refusal);
  await expect(ApiService.updateWorkout(7, { rpe: '9' })).rejects.toThrow();

  const saved = {
    id: 7,
    title: 'Ride',
    rpe: 3,
    workout_type: { id: 2 },
    athlete_outcome: { ...linked, linked_activity: { id: 9 } },
  };
  expect(getState().workout?.workout).toMatchObject(saved);
  expect(ApiService.keptWorkoutDay(7)?.data?.workout).toMatchObject(saved);
  // One notice for each accepted change: the refused one adds none, and its rpe of 9 leaves the 3
  // of the first read in place.
  expect(told).toHaveLength(2);
  stop();
});
