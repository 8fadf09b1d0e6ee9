import { expect, test, vi } from 'vitest';
import type { SyncedFitFile } from '#/backend/types';
import { waitForWorkoutImport } from './workoutImport';

const row = (fields: Partial<SyncedFitFile>) =>
  ({ id: 5, filename: 'Ride.FIT', file_size: 9, status: 'processing', ...fields }) as SyncedFitFile;
const done = row({ filename: 'ride.fit', status: 'processed', workout_id: 77 });
const options = { attempts: 3, sleep: async () => undefined };

test.each<[string, object, SyncedFitFile[][], object, number]>([
  ['is done at once', { imports: [done] }, [], { kind: 'processed', item: done }, 0],
  [
    'is worked on, and another file of its name is not it',
    { data: { imports: [row({})] } },
    [[row({ id: 6, status: 'processed', workout_id: 1 })], [done]],
    { kind: 'processed', item: done },
    2,
  ],
  [
    'has no id yet',
    { imports: [row({ id: null })] },
    [[{ ...done, file_size: 8 }], [done]],
    { kind: 'processed' },
    2,
  ],
  ['vanishes from the list', { imports: [row({})] }, [], { kind: 'pending', item: row({}) }, 3],
  [
    'can’t be read',
    { imports: [row({})] },
    [[row({ status: 'failed', error_message: 'no' })]],
    { kind: 'failed', message: 'no' },
    1,
  ],
  [
    'is refused',
    { imports: [done], failed: [{ error: 'old' }] },
    [],
    { kind: 'failed', message: 'old' },
    0,
  ],
  ['left no trace', { failed_count: 1 }, [], { kind: 'failed' }, 0],
])('a file that %s', async (_, data, lists, expected, reads) => {
  const readList = vi.fn(async () => lists.shift() ?? []);
  const answer = { data } as never;
  expect(await waitForWorkoutImport(answer, readList, options)).toMatchObject(expected);
  expect(readList).toHaveBeenCalledTimes(reads);
});

test('whoever stops waiting asks no more', async () => {
  const readList = vi.fn(async () => []);
  const answer = { data: { imports: [row({})] } };
  const wait = waitForWorkoutImport(answer, readList, { ...options, isWanted: () => false });
  expect(await wait).toMatchObject({ kind: 'pending' });
  expect(readList).not.toHaveBeenCalled();
});
