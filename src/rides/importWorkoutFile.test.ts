import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { ApiService } from '#/backend/api/apiService';
import { ApiError } from '#/backend/http/errors';
import { GET_ME, RESET_ME } from '#/backend/store/actions';
import { dispatch } from '#/backend/store/store';
import { loadAllTexts } from '#/locale/allTexts.fixture';
import { stored } from '#/platform/recordingStore.fixture';
import { fileRides, sendFile } from './fileRides';
import { followWorkoutFile, leaveWorkoutFile, takeWorkoutFile } from './importWorkoutFile';
import { outbox } from './outbox';

vi.mock('#/platform/recordingStore', () => import('#/platform/recordingStore.fixture'));

await loadAllTexts();
const alert = vi.fn();
const chosen = (name: string) => ({ path: '', name, type: '', blob: new Blob(['x']) });
const refusal = new ApiError('', '/', { status: 422, data: { message: 'No workout in it' } });
const noLine = Object.assign(new ApiError('', '/', {}), { code: 'ERR_NETWORK' });
const answerWith = (failure: Error) =>
  vi.spyOn(ApiService, 'uploadWorkoutFromCalendar').mockRejectedValue(failure);
const stages = () => [...outbox.rides.get().values()].map(({ stage }) => stage);

beforeEach(() => {
  vi.useFakeTimers({ shouldAdvanceTime: true });
  vi.stubGlobal('alert', alert.mockReset());
  vi.spyOn(ApiService, 'getSyncedFitFiles').mockResolvedValue([]);
  dispatch({ type: GET_ME, payload: { user: { id: 7, role: 'athlete' } } });
});
afterEach(() => {
  vi.useRealTimers();
  outbox.clear();
  stored.clear();
  dispatch({ type: RESET_ME });
});

test('a chosen file that is refused once there is a line is told of by its name, and gone', async () => {
  answerWith(noLine);
  const id = await takeWorkoutFile(chosen('lake.fit'), 7);
  expect(await followWorkoutFile(id)).toEqual({ kind: 'waiting' });
  await sendFile({ athleteId: 7, name: 'watch.fit', size: 1 }, new Uint8Array(1));
  await vi.waitFor(() => expect(stages()).toEqual(['waiting', 'waiting']));

  // After a restart nobody follows it any more.
  outbox.clear();
  answerWith(refusal);
  await outbox.resume(fileRides);
  // The server may still be about to list them.
  await vi.advanceTimersByTimeAsync(60_000);
  await vi.waitFor(() => expect(stages()).toEqual(['refused']));
  expect(alert).toHaveBeenCalledTimes(1);
  expect(alert.mock.calls[0]?.[0]).toMatch(/lake\.fit\nNo workout in it$/);
  // The file of a device stays, and is tried again.
  expect([...stored.keys()].sort()).toEqual(['open/7/7/watch.fit/1', 'piece/7/watch.fit/1/0']);
});

test('whoever follows a chosen file tells of its refusal alone', async () => {
  answerWith(refusal);
  const id = await takeWorkoutFile(chosen('lake.fit'), 7);
  // Another file had its turn before.
  await vi.waitFor(() => expect(stages()).toEqual(['refused']));
  expect(await followWorkoutFile(id)).toEqual({ kind: 'failed', message: 'No workout in it' });
  expect(alert).not.toHaveBeenCalled();
  expect(stored.size).toBe(0);
});

test('two rides of the same name and size both arrive, the same one only once', async () => {
  answerWith(noLine);
  const ofText = (text: string) => ({ ...chosen('activity.fit'), blob: new Blob([text]) });
  const ids = [];
  for (const text of ['A', 'B', 'A', 'B']) ids.push(await takeWorkoutFile(ofText(text), 7));
  const [first = '', second] = ['7/activity.fit/1', '7/activity-2.fit/1'];
  expect(ids).toEqual([first, second, first, second]);
  // The first arrives, while those of the same choice are still being taken.
  fileRides.note({ id: first, athleteId: 7, stage: 'saved' });
  expect(await takeWorkoutFile(ofText('C'), 7)).toBe('7/activity-3.fit/1');
  leaveWorkoutFile(first);
  expect(await takeWorkoutFile(ofText('B'), 7)).toBe(second);
  // Chosen once more, and another one that was recorded since.
  expect(await takeWorkoutFile(ofText('A'), 7)).toBe(first);
  fileRides.note({ id: first, athleteId: 7, stage: 'saved' });
  expect(await takeWorkoutFile(ofText('D'), 7)).toBe('7/activity-4.fit/1');
});

test('a ride that an earlier version took, without a mark, gives way to none of its name', async () => {
  answerWith(noLine);
  const ofText = (text: string) => ({ ...chosen('activity.fit'), blob: new Blob([text]) });
  const first = await takeWorkoutFile(ofText('A'), 7);
  const key = `open/7/${first}`;
  stored.set(key, (stored.get(key) ?? '').replace(/,"mark":"\w+"/, ''));
  expect(await takeWorkoutFile(ofText('B'), 7)).toBe('7/activity-2.fit/1');
  expect(await takeWorkoutFile(ofText('A'), 7)).toBe(first);
});
