import { expect, test, vi } from 'vitest';
import { ApiService } from '#/backend/api/apiService';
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
