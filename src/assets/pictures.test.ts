import { readdirSync } from 'node:fs';
import { expect, test } from 'vitest';

/** What Android calls a picture: it knows none by its ending, and builds no app that has two of a name. */
const resourceName = (path: string): string =>
  path
    .replace(/\.\w+$/, '')
    .toLowerCase()
    .replaceAll('/', '_')
    .replace(/[^a-z0-9_]/g, '');

test('each picture has a name of its own on Android', () => {
  const files = readdirSync(import.meta.dirname, { recursive: true, encoding: 'utf8' });
  const names = files.filter((path) => /\.(png|jpg|webp)$/.test(path)).map(resourceName);
  expect(names.length).toBeGreaterThan(0);
  expect(names.filter((name, at) => names.indexOf(name) !== at)).toEqual([]);
});
