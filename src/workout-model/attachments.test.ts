import { expect, test } from 'vitest';
import type { SavedAttachment } from '#/backend/types';
import { UNKNOWN_TYPE } from '#/platform/localFile';
import { attachmentKind, holdsFiles, legacyAttachmentPath, validAttachments } from './attachments';

test.each([
  ['clip.MOV', 'video/quicktime', 'video'],
  ['photo.jpg', 'image/png', 'image'],
  ['photo.jpg', 'application/octet-stream', null],
  ['photo.heic', undefined, null],
  ['report.pdf', 'application/x-pdf', null],
  ['pdf', '', 'pdf'],
  ['constructor', undefined, null],
])('%s of the type %s is: %s', (name, type, kind) => {
  expect(attachmentKind(name, type)).toBe(kind);
});

test('a batch is as valid as its worst file', () => {
  const image = { name: 'a.jpg', size: 4_194_304 };
  const video = { name: 'a.mp4', size: 10_485_760 };
  expect(validAttachments(Array(10).fill(image))).toBe(true);
  expect(validAttachments([video, { ...image, type: UNKNOWN_TYPE }])).toBe(true);
  expect(validAttachments([])).toBe(false);
  expect(validAttachments(Array(11).fill(image))).toBe(false);
  for (const size of [image.size + 1, 0, undefined])
    expect(validAttachments([video, { ...image, size }])).toBe(false);
});

test.each([
  ['https://old.example/storage/workoutFiles/my plan.pdf', '/storage/workoutFiles/my%20plan.pdf'],
  ['/storage/workoutFiles/my%20plan.pdf', '/storage/workoutFiles/my%20plan.pdf'],
  ['/storage/workoutFiles/a.pdf?x=1', null],
  ['/storage/other/a.pdf', null],
  ['/storage/workoutFiles/..%2Fother', null],
  ['/storage/workoutFiles/%2e%2e', null],
  ['/storage/workoutFiles/%zz', null],
])('the public path of %s is %s', (file_path, path) => {
  expect(legacyAttachmentPath({ file_path })).toBe(path);
  expect(legacyAttachmentPath({ file_path, private: true })).toBeNull();
});

test.each<[string, { file_name: string; file_size?: number | string }[], sent: number, boolean]>([
  ['under its name', [{ file_name: 'a.jpg', file_size: 5 }], 1, true],
  ['with its size as a text', [{ file_name: 'a.jpg', file_size: '5' }], 1, true],
  ['without a size', [{ file_name: 'a.jpg' }], 1, true],
  ['under a name of the server’s', [{ file_name: '1f0c.jpg', file_size: 5 }], 1, true],
  ['as another file of its name', [{ file_name: 'a.jpg', file_size: 6 }], 1, false],
  ['once, where two of them were sent', [{ file_name: 'a.jpg', file_size: 5 }], 2, false],
])('a file that is listed %s has arrived: %#', (_, listed, sent, expected) => {
  const added = listed.map((file, id) => ({ ...file, id }) as SavedAttachment);
  expect(holdsFiles(added, Array(sent).fill({ name: 'a.jpg', size: 5 }))).toBe(expected);
});
