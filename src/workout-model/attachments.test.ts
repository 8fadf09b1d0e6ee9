import { expect, test } from 'vitest';
import { UNKNOWN_TYPE } from '#/platform/localFile';
import { attachmentKind, legacyAttachmentPath, validAttachments } from './attachments';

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
