import { expect, test, vi } from 'vitest';
import { ApiError } from '#/backend/http/errors';
import { invalidateAuthSessionScope } from '#/backend/session/authSession';
import { createAdder } from './createAdder';

const silence = () => new ApiError('', '', {});
const refusal = () => new ApiError('', '', { status: 422 });
const plan = { id: 1, name: 'plan.pdf' };

/** A list of files that may hold several of one name, and how often each attempt fails. */
function listOf(...stored: (typeof plan)[]) {
  const read = vi.fn(async () => [...stored]);
  const add = createAdder<typeof plan>();
  /** An attempt of which the answer is lost, before or after it was stored. */
  const attempt = (failure?: () => unknown, stores = !failure) =>
    add({
      read,
      async send() {
        if (stores) stored.push({ ...plan, id: stored.length + 1 });
        if (failure) throw failure();
      },
      isIn: (added) => added.some(({ name }) => name === plan.name),
    }).then(
      () => 'stored',
      () => 'failed',
    );
  return { stored, read, attempt };
}

test('only what is new in the list says that it has arrived', async () => {
  const { stored, attempt } = listOf(plan);
  expect(await attempt(silence)).toBe('failed');
  expect(await attempt(silence, true)).toBe('stored');
  expect(stored).toHaveLength(2);
  // Another one of that name is meant as such.
  expect(await attempt(silence)).toBe('failed');
  expect(await attempt()).toBe('stored');
  expect(stored).toHaveLength(3);
});

test('what arrived while the list was out of reach isn’t sent a second time', async () => {
  const { stored, read, attempt } = listOf(plan);
  read.mockResolvedValueOnce([plan]).mockRejectedValueOnce(silence());
  expect(await attempt(silence, true)).toBe('failed');
  expect(await attempt()).toBe('stored');
  expect(stored).toHaveLength(2);
});

test.each([
  ['answered by a server that failed after it', () => new ApiError('', '', { status: 504 })],
  ['not answered', silence],
])('what was stored and %s isn’t sent again, whatever became of the list', async (_, failure) => {
  const { stored, read, attempt } = listOf();
  const away = new ApiError('', '', { status: 503 });
  read.mockRejectedValueOnce(away).mockRejectedValueOnce(away);
  expect(await attempt(failure, true)).toBe('failed');
  read.mockRejectedValueOnce(away);
  expect(await attempt()).toBe('failed');
  expect(await attempt()).toBe('stored');
  expect(stored).toHaveLength(1);
});

test('nothing is sent while the line is too bad to read the list', async () => {
  const { stored, read, attempt } = listOf();
  read.mockRejectedValueOnce(silence());
  expect(await attempt(silence, true)).toBe('failed');
  expect(await attempt()).toBe('stored');
  expect(stored).toHaveLength(1);
});

test('nothing is sent in the name of whoever has signed in while the list was read', async () => {
  const { stored, read, attempt } = listOf();
  read.mockImplementationOnce(async () => {
    invalidateAuthSessionScope();
    return [];
  });
  expect(await attempt()).toBe('failed');
  expect(stored).toEqual([]);
});

test('a list that never answers doesn’t keep anybody from sending for ever', async () => {
  const { stored, read, attempt } = listOf();
  read.mockRejectedValue(silence());
  expect(await attempt()).toBe('failed');
  expect(await attempt(refusal)).toBe('failed');
  expect(await attempt()).toBe('stored');
  expect(stored).toHaveLength(1);
});

test('a refusal and a list that can’t be read hold up no later attempt', async () => {
  const { stored, read, attempt } = listOf(plan);
  expect(await attempt(refusal)).toBe('failed');
  read.mockRejectedValueOnce(refusal());
  expect(await attempt(silence)).toBe('failed');
  expect(await attempt()).toBe('stored');
  expect(stored).toHaveLength(2);
});
