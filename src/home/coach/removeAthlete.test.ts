import { beforeEach, expect, test, vi } from 'vitest';
import { ApiService } from '#/backend/api/apiService';
import { ApiError } from '#/backend/http/errors';
import { clearAuthSession, persistAuthToken } from '#/backend/session/authSession';
import { trainingRead } from '#/backend/storage/offlineReads';
import { GET_ATHLETE, GET_ME, GET_PROFILE } from '#/backend/store/actions';
import { dispatch, getState } from '#/backend/store/store';
import { removeAthlete } from './removeAthlete';

const names = ['home:5', 'calendar:5:a:b', 'zones:6', 'home:self', 'workout:5', 'workout:6'];
/** The athlete's workout has the number of somebody else, and the other way round. */
const answers = new Map([
  ['workout:5', { data: { workout: { id: 5, user_id: 6 } } }],
  ['workout:6', { data: { workout: { id: 6, user_id: '5' } } }],
]);
const kept = async () => {
  const found: string[] = [];
  for (const name of names) {
    await trainingRead(
      name,
      async (): Promise<unknown> => answers.get(name) ?? 'asked',
      () => void found.push(name),
    );
  }
  return found;
};

beforeEach(async () => {
  await clearAuthSession();
  await persistAuthToken('a-token-1234');
  dispatch({ type: GET_ME, payload: { user: { id: 1, role: 'coach' } } });
  dispatch({ type: GET_PROFILE, payload: { athletes: [{ id: 5 }, { id: 6 }] } });
  dispatch({ type: GET_ATHLETE, payload: { id: '5' } });
  await kept();
  vi.spyOn(ApiService, 'getAthletes').mockRejectedValue(new Error('offline'));
});

const failure = (status: number) => Object.assign(new Error('refused'), { status });

test.each([
  ['at once', () => Promise.resolve({})],
  ['after a try whose answer was lost', () => Promise.reject(failure(404))],
])('an athlete who was removed %s leaves nothing behind', async (_, answer) => {
  vi.spyOn(ApiService, 'removeAthleteFromAccount').mockImplementation(answer);
  await removeAthlete(5);
  expect(getState().header?.athletes).toEqual([{ id: 6 }]);
  expect(getState().athlete).toBeNull();
  expect(await kept()).toEqual(['zones:6', 'home:self', 'workout:5']);
});

test('without an answer the roster tells whether the athlete is still there', async () => {
  const silence = new ApiError('lost', '', {});
  vi.spyOn(ApiService, 'removeAthleteFromAccount').mockRejectedValue(silence);
  const roster = vi.spyOn(ApiService, 'getAthletes');
  roster.mockResolvedValue({ data: { athletes: [{ id: 5 }, { id: 6 }] } });
  await expect(removeAthlete(5)).rejects.toBe(silence);
  expect(getState().athlete?.id).toBe('5');
  roster.mockResolvedValue({ data: { athletes: [{ id: 6 }] } });
  await removeAthlete(5);
  expect(getState().athlete).toBeNull();
});

test('nothing changes when the server refuses', async () => {
  vi.spyOn(ApiService, 'removeAthleteFromAccount').mockRejectedValue(failure(422));
  await expect(removeAthlete(5)).rejects.toThrow('refused');
  expect(getState().header?.athletes).toHaveLength(2);
  expect(await kept()).toEqual(names);
});
