import { afterEach, expect, test, vi } from 'vitest';
import { ApiService } from '#/backend/api/apiService';
import { HttpFailure, sendHttp } from '#/backend/http/client';
import { persistAuthToken } from '#/backend/session/authSession';
import { getWorkout } from '#/backend/store/loaders';
import { dispatch } from '#/backend/store/store';
import { readRecord } from './readRecord';

vi.mock('#/backend/http/client', { spy: true });
const titled = (title: string) => ({
  status: 200,
  headers: {},
  length: 0,
  data: { data: { workout: { id: 7, title } } },
});
afterEach(() => vi.useRealTimers());

test('a form begins with what the server has, however slow that is, or not at all', async () => {
  vi.useFakeTimers();
  await persistAuthToken('token-of-the-athlete');
  vi.mocked(sendHttp).mockResolvedValue(titled('as it was opened'));
  await getWorkout(dispatch, 7);
  await ApiService.updateWorkout(7, { rpe: '4' });

  vi.mocked(sendHttp).mockImplementation(
    () => new Promise((resolve) => setTimeout(() => resolve(titled('as it is') as never), 4_500)),
  );
  const open = () => readRecord({ route: 'workout', id: 7 }, () => true);
  const form = open();
  await vi.advanceTimersByTimeAsync(4_500);
  expect((await form)?.title).toBe('as it is');

  const request = { method: 'GET', url: '/' } as const;
  vi.mocked(sendHttp).mockRejectedValue(new HttpFailure('', 'ERR_NETWORK', request));
  await expect(open()).rejects.toMatchObject({ code: 'ERR_NETWORK' });
});

test('a form doesn’t wait for measurements that are there', async () => {
  await persistAuthToken('token-of-the-coach');
  vi.mocked(sendHttp).mockResolvedValue(titled('Run'));
  await getWorkout(dispatch, 7);
  vi.mocked(sendHttp).mockClear();
  await readRecord({ route: 'workout', id: 7 }, () => true);
  expect(sendHttp).toHaveBeenCalledOnce();
});
