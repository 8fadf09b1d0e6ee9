import { readFileSync } from 'node:fs';
import { expect, test } from 'vitest';

/** Written over installed packages, the lock file may lack some: delete both and install anew. */
test('every package is locked with its checksum', () => {
  const { packages } = JSON.parse(readFileSync('package-lock.json', 'utf8'));
  const { '': _, ...locked } = packages as Record<string, { integrity?: string }>;
  const unknown = Object.keys(locked).filter(
    (path) => !locked[path]?.integrity?.startsWith('sha512-'),
  );
  expect(unknown).toEqual([]);
});
