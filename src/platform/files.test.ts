// @vitest-environment node
import { afterAll, expect, it, onTestFinished, vi } from 'vitest';
import { files as phoneFiles } from './files.ts';
import { files as browserFiles } from './files.web';
import { sha256Hex } from './hash';
import { disk } from './latePhone.fixture';
import { openNodeFiles } from './nodeFiles.fixture';

vi.mock('expo-file-system', () => import('./latePhone.fixture'));

const YEAR_MS = 365 * 24 * 3_600_000;

const nodeFiles = openNodeFiles();
afterAll(async () => {
  nodeFiles.dispose();
  await phoneFiles.remove(`${phoneFiles.documents}`);
});

// The same steps run on all three, so a difference in how one of them keeps files fails here.
it.each([
  ['a browser', browserFiles],
  ['a phone', phoneFiles],
  ['tests', nodeFiles],
])('keeps files in %s alike', async (_, files) => {
  const folder = `${files.documents}/rides`;
  await files.makeDirectory(folder);
  await files.writeText(`${folder}/a`, 'سلام');
  // Nobody made the directory "deep": writing a file has to bring its parents along.
  await files.writeBytes(`${folder}/deep/b`, Uint8Array.of(1, 2, 3));
  await files.appendBytes(`${folder}/deep/b`, Uint8Array.of(4, 5));
  expect((await files.list(folder)).sort()).toEqual(['a', 'deep']);
  // The file holds 1 to 5 by now. Three bytes from offset 1 are 2, 3 and 4.
  expect([...(await files.readBytes(`${folder}/deep/b`, 1, 3))]).toEqual([2, 3, 4]);

  await files.move(`${folder}/deep`, `${folder}/moved`);
  expect(await files.exists(`${folder}/deep/b`)).toBe(false);
  expect(await files.size(`${folder}/moved/b`)).toBe(5);
  expect(await files.readText(`${folder}/a`)).toBe('سلام');
  expect(await files.sha256(`${folder}/a`)).toBe(sha256Hex('سلام'));
  // The disk may have a clock of its own.
  expect(Math.abs(Date.now() - (await files.writtenAt(`${folder}/a`)))).toBeLessThan(YEAR_MS);

  await files.remove(folder);
  await expect(files.readText(`${folder}/a`)).rejects.toThrow();
  await expect(files.readBytes(`${folder}/moved/b`)).rejects.toThrow();
});

it('shows the old text or the new one while a phone replaces it', async () => {
  const path = `${phoneFiles.documents}/session`;
  await phoneFiles.writeText(path, 'old');
  const written = phoneFiles.writeText(path, 'new');
  let done = false;
  void written.finally(() => (done = true));
  // Each read gives the write a turn to go on. The old text is deleted and the new one put in its
  // place without an await between, so no read can find neither.
  while (!done) expect(['old', 'new']).toContain(await phoneFiles.readText(path));
  await written;
  expect(await phoneFiles.readText(path)).toBe('new');
});

it('keeps no piece of what found no room on a phone', async () => {
  // The disk is shared by the tests of this file, so its room is given back even when an
  // expectation fails.
  onTestFinished(() => void (disk.room = 1e9));
  const path = `${phoneFiles.documents}/ride`;
  await phoneFiles.writeText(path, 'whole');
  disk.room = 3;
  // Five letters don't fit into a room of 3. A text is filled into a file beside the old one
  // first, which is why "whole" outlives the failure.
  await expect(phoneFiles.writeText(path, 'newer')).rejects.toThrow(/space/);
  expect(await phoneFiles.readText(path)).toBe('whole');
  disk.room = 3;
  // Bytes go straight into the file itself. When they don't fit, what was there before is gone as
  // well, and no file is left.
  await expect(phoneFiles.writeBytes(path, new Uint8Array(5))).rejects.toMatchObject({
    code: 'ENOSPC',
  });
  expect(await phoneFiles.exists(path)).toBe(false);
});
