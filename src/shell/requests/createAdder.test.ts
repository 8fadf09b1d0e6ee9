import { afterEach, expect, test, vi } from 'vitest';
import { ApiError } from '#/backend/http/errors';
import { invalidateAuthSessionScope } from '#/backend/session/authSession';
import { sleep } from '#/platform/sleep';
import { createAdder } from './createAdder';

const silence = () => new ApiError('', '', {});
const refusal = () => new ApiError('', '', { status: 422 });
const plan = { id: 1, name: 'plan.pdf' };

afterEach(() => void vi.useRealTimers());

/** A list of files that may hold several of one name, and how often each attempt fails. */
function listOf(...stored: (typeof plan)[]) {
  const read = vi.fn(async () => [...stored]);
  const add = createAdder<typeof plan>();
  /** An attempt of which the answer is lost, before or after it was stored. */
  const attempt = (failure?: () => unknown, stores = !failure, isVague = false) =>
    add({
      read,
      async send() {
        if (stores) stored.push({ ...plan, id: stored.length + 1 });
        if (failure) throw await failure();
      },
      isVague,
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

test.each([
  ['answered by a server that failed after it', () => new ApiError('', '', { status: 504 })],
  ['not answered', silence],
])('what was stored and %s isn’t sent again before somebody could look', async (_, failure) => {
  const { stored, read, attempt } = listOf(plan);
  read
    .mockResolvedValueOnce([plan])
    .mockRejectedValueOnce(silence())
    .mockRejectedValueOnce(silence());
  expect(await attempt(failure, true)).toBe('failed');
  expect(await attempt()).toBe('failed');
  expect(await attempt()).toBe('stored');
  expect(stored).toHaveLength(2);
});

test.each([
  ['fails', () => Promise.reject(silence())],
  ['never comes', () => new Promise<never>(() => {})],
])('it is sent although the list %s', async (_, answer) => {
  vi.useFakeTimers();
  const { stored, read, attempt } = listOf();
  read.mockImplementation(answer);
  const outcome = attempt();
  await vi.advanceTimersByTimeAsync(4000);
  expect(await outcome).toBe('stored');
  expect(stored).toHaveLength(1);
});

test.each([
  [false, 'stored', 1],
  [true, 'failed', 2],
])(
  'without the list of before an alike entry counts, unless that is vague: %s',
  async (isVague, said, count) => {
    const { stored, read, attempt } = listOf();
    read.mockRejectedValueOnce(silence()).mockRejectedValueOnce(silence());
    expect(await attempt(silence, true, isVague)).toBe(said);
    if (isVague) expect(await attempt(undefined, true, isVague)).toBe('stored');
    expect(stored).toHaveLength(count);
  },
);

test('a list that comes while it is on its way still tells what was there before', async () => {
  vi.useFakeTimers();
  const { stored, read, attempt } = listOf(plan);
  const late = <Answer>(answer: Answer) => sleep(4500).then(() => answer);
  read.mockImplementationOnce(() => late([plan]));
  const outcome = attempt(() => late(silence()), true, true);
  await vi.advanceTimersByTimeAsync(9000);
  expect(await outcome).toBe('stored');
  expect(stored).toHaveLength(2);
});

test('a list that the server leaves out is empty once it says so again', async () => {
  const { stored, read, attempt } = listOf();
  read.mockImplementation(async () => (stored.length > 0 ? [...stored] : (undefined as never)));
  expect(await attempt(silence)).toBe('failed');
  expect(await attempt()).toBe('stored');
  expect(stored).toHaveLength(1);
});

test('a single answer without the list doesn’t say that it is empty', async () => {
  const { stored, read, attempt } = listOf(plan);
  read.mockResolvedValueOnce(undefined as never);
  expect(await attempt(silence)).toBe('failed');
  expect(await attempt()).toBe('stored');
  expect(stored).toHaveLength(2);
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

test('what got lost is looked for also after somebody refused everything for a while', async () => {
  const { stored, read, attempt } = listOf();
  const forbidden = () => new ApiError('', '', { status: 403 });
  read.mockResolvedValueOnce([]).mockRejectedValueOnce(silence());
  expect(await attempt(silence, true)).toBe('failed');
  // As a proxy does on the way.
  read.mockRejectedValue(forbidden());
  expect(await attempt(forbidden)).toBe('failed');
  read.mockImplementation(async () => [...stored]);
  expect(await attempt()).toBe('stored');
  expect(stored).toHaveLength(1);
});

test('a refusal holds up no later attempt', async () => {
  const { stored, attempt } = listOf(plan);
  expect(await attempt(refusal)).toBe('failed');
  expect(await attempt(silence)).toBe('failed');
  expect(await attempt()).toBe('stored');
  expect(stored).toHaveLength(2);
});
