// @vitest-environment node
import { expect, it, onTestFinished } from 'vitest';
import { keepLongTextsInFiles } from './longTexts';
import { openNodeFiles } from './nodeFiles.fixture';

/** What Android's store takes in all. */
const MOST_BYTES = 6_000_000;

it('keeps texts of any length without a long row', async () => {
  const rows = new Map<string, string>();
  const size = () => Buffer.byteLength([...rows.values()].join(''));
  const files = openNodeFiles();
  onTestFinished(() => files.dispose());
  const store = keepLongTextsInFiles(
    {
      get: async (key) => rows.get(key) ?? null,
      async set(key, text) {
        rows.set(key, text);
        if (size() > MOST_BYTES) throw new Error('database or disk is full');
      },
      remove: async (key) => void rows.delete(key),
    },
    files,
  );
  // 800,000 characters, 1.6 MB in UTF-8: far above the 50,000 beyond which a text goes to a file.
  const long = 'خواب'.repeat(200_000);
  await store.set('a', long);
  await store.set('b', 'short');
  expect(await store.get('a')).toBe(long);
  // The row of 'a' holds only the 14-character mark that sends `get` to the file.
  expect(Math.max(...[...rows.values()].map((text) => text.length))).toBeLessThan(100);

  await store.set('a', 'short again');
  expect([await store.get('a'), await store.get('b')]).toEqual(['short again', 'short']);
  await store.set('a', long);
  await store.remove('a');
  expect(await store.get('a')).toBeNull();
  // Both the short text set over a long one and the removal must take the file along.
  expect(await files.list(files.documents)).toEqual([]);

  // 24 texts of 400,000 bytes make 9.6 MB, more than the store takes, so they fit only because the
  // rows hold marks.
  for (let month = 0; month < 24; month += 1) await store.set(`${month}`, long.slice(0, 200_000));
  expect(await store.get('23')).toHaveLength(200_000);
});
