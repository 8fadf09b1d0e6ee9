import { expect, test, vi } from 'vitest';
import { ApiService } from '#/backend/api/apiService';
import { ApiError } from '#/backend/http/errors';
import { GET_ME } from '#/backend/store/actions';
import { dispatch } from '#/backend/store/store';
import { deletionOf } from './itemDeletion';

test.each([
  ['athlete', true],
  ['coach', false],
])('a race is deleted in the way of the %s who asks', async (role, asAthlete) => {
  dispatch({ type: GET_ME, payload: { user: { id: 1, role } } });
  const remove = vi.spyOn(ApiService, 'deleteEvent').mockResolvedValue({});
  await deletionOf({ type: 4, data: { code: 9, year: 1405, month: 10, day: 12 } }).send();
  expect(remove).toHaveBeenLastCalledWith(9, asAthlete);
});

const workout = { id: 7, colorSelect: '', title: 'Hills', year: 1405, month: 10, day: 12 };
const offline = () => Promise.reject(new ApiError('No line', '', {}));
const now = (total_time: number) => () =>
  Promise.resolve({ data: { workout: { id: 7, total_time } } });

test.each<
  [string, isDone: boolean, read: () => Promise<object>, heard: boolean, isDeleted: boolean]
>([
  ['is still only planned', false, now(0), false, true],
  ['was done meanwhile', false, now(3600), false, false],
  ['was done meanwhile, as the user has heard', false, now(3600), true, true],
  ['was done before', true, now(3600), false, true],
  ['can’t be read', false, offline, false, true],
])('a workout that %s', async (_case, isDone, read, heard, isDeleted) => {
  vi.spyOn(ApiService, 'getWorkoutDay').mockImplementation(read);
  const remove = vi.spyOn(ApiService, 'deleteWorkout').mockResolvedValue({});
  const deletion = deletionOf({ type: 3, data: { ...workout, isDone } });
  expect(await deletion.send(heard)).toBe(isDeleted);
  expect(remove).toHaveBeenCalledTimes(Number(isDeleted));
});
