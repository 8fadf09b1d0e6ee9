/*
 * Runs syncedFitFiles over one answer per row and compares the result with the records expected,
 * covering each list name, keyed rows and an empty answer.
 */
import { expect, test } from 'vitest';
import { type ImportList, syncedFitFiles } from './syncedFitFiles';

test.each<[string, ImportList, object[]]>([
  [
    'items before imports',
    {
      items: [{ id: 1, filename: 'Ride.FIT', file_size: 9, start_time: 5, status: 'queued' }],
      imports: [{ id: 2 }],
    },
    [{ id: 1, filename: 'Ride.FIT', normalized_filename: 'ride.fit', file_size: 9, start_time: 5 }],
  ],
  [
    'imports with what is missing filled in',
    { imports: [{ normalized_filename: 'A.FIT' }] },
    [{ id: null, filename: '', normalized_filename: 'a.fit', file_size: 0, start_time: null }],
  ],
  [
    'bare names',
    { files: ['Run%20%DA%AF.TCX'] },
    [{ normalized_filename: 'run گ.tcx', status: 'processed', source: 'legacy', workout_id: null }],
  ],
  [
    'a list from which one was taken',
    { items: { 0: { id: 1 }, 2: { id: 3 } } as never },
    [{ id: 1 }, { id: 3 }],
  ],
  ['nothing', {}, []],
])('the import list of an answer with %s', (_form, data, expected) => {
  const files = syncedFitFiles({ data });
  // toMatchObject looks only at the fields a row spells out, so the first row says nothing about
  // `status` although its input has one.
  expect(files).toHaveLength(expected.length);
  expect(files).toMatchObject(expected);
});
