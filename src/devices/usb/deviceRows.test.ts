import { expect, test } from 'vitest';
import type { SyncedFitFile } from '#/backend/types';
import { buildRows, formatBytes } from './deviceRows';

test.each<[string, Partial<SyncedFitFile>, object]>([
  ['imported', { status: 'processed' }, { status: 'already_synced', selected: false }],
  ['being imported', { status: 'processing' }, { status: 'processing', selected: false }],
  ['of a status nobody knows', { status: 'new' }, { status: 'queued', selected: false }],
  ['that could not be read', { status: 'failed' }, { status: 'pending', selected: true }],
  [
    'of another name and the same size',
    { status: 'processed', normalized_filename: 'garmin-1.fit' },
    { status: 'pending', selected: false },
  ],
  [
    'of the same name and another size',
    { status: 'processed', file_size: 9 },
    { status: 'pending', selected: true },
  ],
])('a file beside one %s', (_, fields, row) => {
  const known = { filename: 'A.fit', normalized_filename: 'a.fit', file_size: 2048, ...fields };
  const file = { uri: 'x', name: 'Activity\\A.FIT ', size: 2048, lastModified: 0 };
  expect(buildRows([file], [known as SyncedFitFile])).toEqual([{ ...file, ...row }]);
});

test.each([
  [0, '—'],
  [5, '5.0 B'],
  [512, '512 B'],
  [1536, '1.5 KB'],
  [10_240, '10 KB'],
  [1_048_576, '1.0 MB'],
  [5e12, '4657 GB'],
])('%d bytes', (bytes, text) => expect(formatBytes(bytes)).toBe(text));
