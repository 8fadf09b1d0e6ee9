import { beforeEach, expect, test, vi } from 'vitest';
import { ApiService } from '#/backend/api/apiService';
import { ApiError } from '#/backend/http/errors';
import { isSameText } from '#/shell/requests/sameContent';
import { storeShownDays } from '../data/shownDays';
import { createEntrySender } from './sendEntry';

const silence = new ApiError('', '', {});
const refusal = new ApiError('', '', { status: 422 });

beforeEach(() => storeShownDays(5, []));

/** A server that answers the writes as told, and shows these titles on the day: before the first of them, and after each. */
function sendTo(writes: (Error | 'ok')[], titles: (string | Error)[]) {
  const send = vi.fn(async () => {
    const answer = writes.shift();
    if (answer instanceof Error) throw answer;
  });
  const read = vi.spyOn(ApiService, 'getCalenderEvents').mockImplementation(async () => {
    const title = titles.shift();
    if (title instanceof Error) throw title;
    return { data: [{ notes: [{ id: title === 'mine' ? 1 : 2, title }] }] };
  });
  const sender = createEntrySender();
  const press = (content = 'mine', date = '1403/01/05') =>
    sender({
      athleteId: 5,
      date,
      content,
      send,
      isIn: ({ notes }) => notes?.some(({ title }) => title === 'mine') ?? false,
    }).then(
      () => 'saved',
      () => 'failed',
    );
  return { send, read, press };
}

test('an entry that arrived without an answer is saved', async () => {
  const { read, press } = sendTo([silence], ['other', 'mine']);
  expect(await press()).toBe('saved');
  expect(read).toHaveBeenCalledWith(5, '2024-03-24', '2024-03-24', expect.anything());
});

test('after silence nothing is sent again before the day was looked at', async () => {
  const { send, press } = sendTo([silence, 'ok'], ['other', 'other', silence, 'mine']);
  expect(await press()).toBe('failed');
  expect(await press()).toBe('failed');
  expect(await press()).toBe('saved');
  expect(send).toHaveBeenCalledTimes(1);
});

const day = { year: 1403, month: 1, day: 5 };
const away = new ApiError('', '', { status: 503 });

test.each([
  ['was there when the day was read', [day], ['mine']],
  [
    'the calendar has shown, where the day can’t be read',
    [{ ...day, extra: { notes: [{ id: 1, title: 'mine' }] } }],
    [away, away],
  ],
])('the same entry that %s isn’t taken for a new one', async (_, days, first) => {
  storeShownDays(5, days);
  const { send, press } = sendTo([silence, 'ok'], [...first, 'mine', 'mine', 'mine']);
  expect(await press()).toBe('failed');
  expect(await press()).toBe('saved');
  expect(send).toHaveBeenCalledTimes(2);
});

test('the same entry on the day to which a lost one is moved isn’t taken for it', async () => {
  const { send, read, press } = sendTo([silence, silence, 'ok'], []);
  read.mockImplementation(async (_, on) => ({
    data: [{ notes: on === '2024-03-25' ? [{ id: 7, title: 'mine' }] : [] }],
  }));
  expect(await press()).toBe('failed');
  expect(await press('mine', '1403/01/06')).toBe('failed');
  expect(await press('mine', '1403/01/06')).toBe('saved');
  expect(send).toHaveBeenCalledTimes(3);
});

test('an entry is found where its day could only be read after it was sent', async () => {
  const { send, press } = sendTo([silence], [away, away, away, 'mine']);
  expect(await press()).toBe('failed');
  expect(await press()).toBe('saved');
  expect(send).toHaveBeenCalledOnce();
});

test('a refused entry is sent again as it is', async () => {
  const { send, press } = sendTo([refusal, 'ok'], ['other', 'mine']);
  expect(await press()).toBe('failed');
  expect(await press()).toBe('saved');
  expect(send).toHaveBeenCalledTimes(2);
});

test('texts are the same after their way through a form', () => {
  expect(isSameText('one\ntwo ', 'one\r\ntwo')).toBe(true);
  expect(isSameText(null, '')).toBe(true);
  expect(isSameText('one', 'two')).toBe(false);
});
