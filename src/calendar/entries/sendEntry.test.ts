import { beforeEach, expect, test, vi } from 'vitest';
import { ApiService } from '#/backend/api/apiService';
import { ApiError } from '#/backend/http/errors';
import { isSameText } from '#/shell/requests/sameContent';
import { storeShownDays } from '../data/shownDays';
import { createEntrySender } from './sendEntry';

const silence = new ApiError('', '', {});
const refusal = new ApiError('', '', { status: 422 });

beforeEach(() => {
  storeShownDays(5, [{ year: 1403, month: 1, day: 1 }]);
});

/** A server that answers the writes as told, and shows these titles on the day after each of them. */
function sendTo(writes: (Error | 'ok')[], titles: (string | Error)[]) {
  const send = vi.fn(async () => {
    const answer = writes.shift();
    if (answer instanceof Error) throw answer;
  });
  const read = vi.spyOn(ApiService, 'getCalenderEvents').mockImplementation(async () => {
    const title = titles.shift();
    if (title instanceof Error) throw title;
    return { data: [{ notes: [{ id: 1, title }] }] };
  });
  const sender = createEntrySender<{ id: number }>();
  const change = vi.fn();
  const press = (content = 'mine') =>
    sender({
      athleteId: 5,
      date: '1403/01/05',
      content,
      send,
      find: ({ notes }) => notes?.find(({ title }) => title === 'mine'),
      change,
    }).then(
      () => 'saved',
      () => 'failed',
    );
  return { send, read, change, press };
}

test('an entry that arrived without an answer is saved', async () => {
  const { read, press } = sendTo([silence], ['mine']);
  expect(await press()).toBe('saved');
  expect(read).toHaveBeenCalledWith(5, '2024-03-24', '2024-03-24', expect.anything());
});

test('after silence nothing is sent again before the day was looked at', async () => {
  const { send, press } = sendTo([silence, 'ok'], ['other', silence, 'mine']);
  expect(await press()).toBe('failed');
  expect(await press()).toBe('failed');
  expect(await press()).toBe('saved');
  expect(send).toHaveBeenCalledTimes(1);
});

test('what was written after a save without an answer is neither lost nor a second entry', async () => {
  const { send, change, press } = sendTo([silence], [silence, 'mine']);
  expect(await press()).toBe('failed');
  change.mockRejectedValueOnce(silence);
  expect(await press('more')).toBe('failed');
  // Nobody knows which of them is stored.
  expect(await press('mine')).toBe('saved');
  expect(change.mock.calls).toEqual([[{ id: 1, title: 'mine' }], [{ id: 1, title: 'mine' }]]);
  expect(send).toHaveBeenCalledTimes(1);
});

test('the same entry that the calendar showed before isn’t taken for a new one', async () => {
  const extra = { notes: [{ id: 1, title: 'mine' }] };
  storeShownDays(5, [{ year: 1403, month: 1, day: 5, extra }]);
  const { send, press } = sendTo([silence, 'ok'], ['mine', 'mine']);
  expect(await press()).toBe('failed');
  expect(await press()).toBe('saved');
  expect(send).toHaveBeenCalledTimes(2);
});

test.each([
  ['a day that the calendar hasn’t loaded', 5, { year: 1402, month: 12, day: 29 }],
  ['the day of another athlete than the calendar shows', 6, { year: 1403, month: 1, day: 5 }],
])('the same entry on %s isn’t taken for a new one', async (_, athleteId, day) => {
  storeShownDays(athleteId, [day]);
  const { send, press } = sendTo([silence, 'ok'], ['mine', 'mine', 'mine']);
  expect(await press()).toBe('failed');
  expect(await press()).toBe('saved');
  expect(send).toHaveBeenCalledTimes(2);
});

test('a refused entry is sent again as it is', async () => {
  const { send, read, press } = sendTo([refusal, 'ok'], []);
  expect(await press()).toBe('failed');
  expect(await press()).toBe('saved');
  expect(send).toHaveBeenCalledTimes(2);
  expect(read).not.toHaveBeenCalled();
});

test('texts are the same after their way through a form', () => {
  expect(isSameText('one\ntwo ', 'one\r\ntwo')).toBe(true);
  expect(isSameText(null, '')).toBe(true);
  expect(isSameText('one', 'two')).toBe(false);
});
