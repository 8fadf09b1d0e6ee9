// @vitest-environment node
import { afterAll, expect, test, vi } from 'vitest';
import type { LocalFile } from '#/platform/localFile';
import type { openNodeFiles } from '#/platform/nodeFiles.fixture';
import { filesInFolder, filesInMemory, removeLeftovers } from './userFiles';

vi.mock('#/platform/files', async () => {
  const files = (await import('#/platform/nodeFiles.fixture')).openNodeFiles();
  return { files: { ...files, caches: `${files.documents}/caches` } };
});

const disk = (await import('#/platform/files')).files as ReturnType<typeof openNodeFiles>;
afterAll(() => disk.dispose());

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

test('what earlier versions left lying open is gone, and nothing of anybody else', async () => {
  const left = [
    'گزارش 50%.PDF',
    'plan-7.fit',
    'caches/XELTO-2024-03-05T06-07-08-090-.gpx',
    'caches/xelto-workout-shares/Xeltora-1.png',
    'caches/workout-attachment-5-1700000000000.docx',
    'caches/assistant-1700000000000.m4a',
    'caches/garmin-plan-7-12-1700000000000-k3x9.fit',
  ];
  const others = [
    '.hidden.txt',
    'ota_update.zip',
    'PersistedInstallation.json',
    'SQLite/report.pdf',
    'caches/http-cache.png',
  ];
  for (const name of [...left, ...others]) {
    await disk.writeText(`${disk.documents}/${encodeURI(name)}`, 'x');
  }
  await removeLeftovers();
  const there = async (name: string) => disk.exists(`${disk.documents}/${encodeURI(name)}`);
  expect(await Promise.all(left.map(there))).toEqual(left.map(() => false));
  expect(await Promise.all(others.map(there))).toEqual(others.map(() => true));
});
