// @vitest-environment node
import { execFileSync } from 'node:child_process';
import { mkdirSync, mkdtempSync, readFileSync, realpathSync, rmSync, writeFileSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { delimiter, join, resolve } from 'node:path';
import { afterEach, beforeEach, expect, test } from 'vitest';

/** Notes which Node it would run on, and brings one along. */
const NPM = `#!/bin/sh
command -v node >> nodes.txt
rm -rf node_modules
mkdir -p node_modules/.bin
cp machine/node node_modules/.bin/node
`;

let folder: string;
beforeEach(() => {
  // The temporary folder can be a symbolic link, while the script sees the real path of its
  // working folder. Without this, the paths compared at the end could differ.
  folder = realpathSync(mkdtempSync(join(tmpdir(), 'install-')));
  mkdirSync(join(folder, 'machine'));
  // Never run: `command -v` only needs an executable file of that name.
  writeFileSync(join(folder, 'machine/node'), '#!/bin/sh\n', { mode: 0o755 });
  writeFileSync(join(folder, 'machine/npm'), NPM, { mode: 0o755 });
  writeFileSync(join(folder, 'package-lock.json'), '{}');
});
afterEach(() => rmSync(folder, { recursive: true }));

/**
 * Plays an older or newer Node: the `--import` module runs before the script and replaces the
 * version it reads, which a plain assignment couldn't do.
 */
function installOn(version: string): void {
  const versions = `Object.defineProperty(process.versions, 'node', { value: '${version}' })`;
  const played = `data:text/javascript,${encodeURIComponent(versions)}`;
  // Started by its full path, as `node` on this PATH would be the empty one in machine.
  execFileSync(process.execPath, ['--import', played, resolve('scripts/install.mjs')], {
    cwd: folder,
    env: { ...process.env, PATH: [join(folder, 'machine'), process.env.PATH].join(delimiter) },
  });
}

// Two places mean two installations. On 20.18.3 the first finds only the machine's Node; it brings
// one into node_modules/.bin, which comes first on PATH for the second. 20.19.0 is new enough and
// stops after one.
test.each([
  ['18.13.0', ['machine', 'node_modules/.bin']],
  ['20.18.3', ['machine', 'node_modules/.bin']],
  ['20.19.0', ['machine']],
  ['22.11.0', ['machine', 'node_modules/.bin']],
  ['22.12.0', ['machine']],
  ['24.0.0', ['machine']],
])('on Node %s packages are installed by the Node in %j, and only once so', (version, places) => {
  installOn(version);
  // Must add no line to nodes.txt, since the stamp now equals the lock file.
  installOn(version);
  const nodes = readFileSync(join(folder, 'nodes.txt'), 'utf8').trim().split('\n');
  expect(nodes).toEqual(places.map((place) => join(folder, place, 'node')));
});
