/** Builds the web preview and serves it with the sandbox. Browser tests have a build of their own. */
import { spawnSync } from 'node:child_process';
import { previewSettings } from './previewSettings.ts';

const folder = 'dist/preview';
const args = ['export', '-p', 'web', '--output-dir', folder];
const build = spawnSync('node_modules/.bin/expo', args, {
  stdio: 'inherit',
  env: { ...process.env, ...previewSettings },
});
if (build.status !== 0) process.exit(build.status ?? 1);
process.argv[2] = folder;
await import('../sandbox/main.ts');
