// @vitest-environment node
import { afterAll, expect, it } from 'vitest';
import { files as browserFiles } from './files.web';
import { openNodeFiles } from './nodeFiles';

const nodeFiles = openNodeFiles();
afterAll(() => nodeFiles.dispose());

it.each([
  ['a browser', browserFiles],
  ['a phone', nodeFiles],
])('keeps files in %s alike', async (_, files) => {
  const folder = `${files.documents}/rides`;
  await files.makeDirectory(folder);
  await files.writeText(`${folder}/a`, 'سلام');
  await files.writeBytes(`${folder}/deep/b`, Uint8Array.of(1, 2, 3));
  await files.appendBytes(`${folder}/deep/b`, Uint8Array.of(4, 5));
  expect((await files.list(folder)).toSorted()).toEqual(['a', 'deep']);
  expect([...(await files.readBytes(`${folder}/deep/b`, 1, 3))]).toEqual([2, 3, 4]);

  await files.move(`${folder}/deep`, `${folder}/moved`);
  expect(await files.exists(`${folder}/deep/b`)).toBe(false);
  expect(await files.size(`${folder}/moved/b`)).toBe(5);
  expect(await files.readText(`${folder}/a`)).toBe('سلام');
  expect(Date.now() - (await files.writtenAt(`${folder}/a`))).toBeLessThan(10_000);

  await files.remove(folder);
  await expect(files.readText(`${folder}/a`)).rejects.toThrow();
  await expect(files.readBytes(`${folder}/moved/b`)).rejects.toThrow();
});
