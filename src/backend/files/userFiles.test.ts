// @vitest-environment node
import { expect, test } from 'vitest';
import type { LocalFile } from '#/platform/localFile';
import { openNodeFiles } from '#/platform/nodeFiles.fixture';
import { filesInFolder, filesInMemory } from './userFiles';

const disk = openNodeFiles();

test.each([
  ['a folder', filesInFolder(disk, `${disk.caches}/own`)],
  ['memory', filesInMemory()],
])('in %s a file is there whole or not at all', async (_, files) => {
  const put = (place: string, name: string, text: string, fails = false) =>
    files.put(place, name, async (path) => {
      if (path) await disk.writeText(path, text);
      if (fails) throw new Error('The line broke');
      return path ? undefined : new Blob([text]);
    });
  const read = async (file?: LocalFile) =>
    file && (file.blob ? file.blob.text() : disk.readText(file.path));

  await expect(put('note-1/5', 'طرح 50%.pdf', 'half', true)).rejects.toThrow('The line broke');
  expect(await files.find('note-1/5', 'طرح 50%.pdf')).toBeUndefined();

  await put('note-1/5', 'طرح 50%.pdf', 'plan');
  await put('note-1/6', 'طرح 50%.pdf', 'other');
  await expect(put('note-1/5', 'طرح 50%.pdf', 'half', true)).rejects.toThrow();
  const kept = await files.find('note-1/5', 'طرح 50%.pdf');
  expect(kept).toMatchObject({ name: 'طرح 50%.pdf', type: 'application/pdf', size: 4 });
  expect(await read(kept)).toBe('plan');

  await files.remove('note-1/5');
  expect(await files.find('note-1/5', 'طرح 50%.pdf')).toBeUndefined();
  expect(await read(await files.find('note-1/6', 'طرح 50%.pdf'))).toBe('other');
  await files.remove();
  expect(await files.find('note-1/6', 'طرح 50%.pdf')).toBeUndefined();
});
