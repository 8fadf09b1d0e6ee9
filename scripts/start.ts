/** Builds the web preview and serves it with the sandbox. */
import { spawnSync } from 'node:child_process';

const args = ['export', '-p', 'web', '--output-dir', 'dist/web'];
const build = spawnSync('node_modules/.bin/expo', args, { stdio: 'inherit' });
if (build.status !== 0) process.exit(build.status ?? 1);
process.argv[2] = 'dist/web';
await import('../sandbox/main.ts');
