// @vitest-environment node
import { expect, it, onTestFinished } from 'vitest';
import { keepLongTextsInFiles } from './longTexts';
import { openNodeFiles } from './nodeFiles';

it('keeps texts of any length without a long row', async () => {
  const rows = new Map<string, string>();
  const files = openNodeFiles();
  onTestFinished(() => files.dispose());
  const store = keepLongTextsInFiles(
    {
      get: async (key) => rows.get(key) ?? null,
      set: async (key, text) => void rows.set(key, text),
      remove: async (key) => void rows.delete(key),
    },
    files,
  );
  const long = 'خواب'.repeat(200_000);
  await store.set('a', long);
  await store.set('b', 'short');
  expect(await store.get('a')).toBe(long);
  expect(Math.max(...[...rows.values()].map((text) => text.length))).toBeLessThan(100);

  await store.set('a', 'short again');
  expect([await store.get('a'), await store.get('b')]).toEqual(['short again', 'short']);
  await store.set('a', long);
  await store.remove('a');
  expect(await store.get('a')).toBeNull();
  expect(await files.list(files.documents)).toEqual([]);
});
