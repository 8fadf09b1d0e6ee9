import { strToU8, type Zippable, zipSync } from 'fflate';
import { afterAll, afterEach, expect, test } from 'vitest';
import { openNodeFiles } from './nodeFiles.fixture';
import { unzipFile } from './zip';

const files = openNodeFiles();
const folder = `${files.documents}/out`;
const archive = `${files.documents}/archive.zip`;
const limits = { entries: 10, bytes: 1_000_000 };

afterEach(() => files.remove(folder));
afterAll(files.dispose);

async function unpack(bytes: Uint8Array) {
  await files.writeBytes(archive, bytes);
  await unzipFile(files, archive, folder, limits);
}

test('everything arrives as it was packed, whatever its size', async () => {
  const large = Uint8Array.from({ length: 400_000 }, (_, at) => (at * at) >> 7);
  await unpack(
    zipSync({
      'app.bundle': large,
      drawable: { 'a b%2e#1.png': strToU8('picture'), 'empty.txt': new Uint8Array() },
      'stored.bin': [large.subarray(0, 200_000), { level: 0 }],
    }),
  );
  expect(await files.readBytes(`${folder}/app.bundle`)).toEqual(large);
  expect(await files.readBytes(`${folder}/stored.bin`)).toEqual(large.subarray(0, 200_000));
  expect((await files.list(`${folder}/drawable`)).sort()).toEqual(['a b%2e#1.png', 'empty.txt']);
});

const text = strToU8('text');
const link: Zippable = { 'app.bundle': [text, { os: 3, attrs: 0o120777 << 16 }] };
const cut = (bytes: Uint8Array, at: number, value: number) => {
  bytes[at] = value;
  return bytes;
};

test.each([
  ['a way out of the folder', zipSync({ good: text, 'x/../../evil': text }), /outside/],
  ['a whole path', zipSync({ '/etc/evil': text }), /outside/],
  ['a link', zipSync(link), /link/],
  ['too many files', zipSync(Object.fromEntries([...'abcdefghijk'].map((k) => [k, text]))), /many/],
  ['more than allowed', zipSync({ a: new Uint8Array(1_000_001) }), /more than allowed/],
  ['a changed byte', cut(zipSync({ a: [text, { level: 0 }] }), 31, 0), /damaged/],
  ['no end', zipSync({ a: text }).subarray(0, 60), /damaged/],
  ['nothing', new Uint8Array(), /damaged/],
])('an archive with %s is refused', async (_, bytes, reason) => {
  await expect(unpack(bytes)).rejects.toThrow(reason);
  expect(await files.exists(`${files.documents}/evil`)).toBe(false);
  expect(await files.exists(`${folder}/good`)).toBe(false);
});
