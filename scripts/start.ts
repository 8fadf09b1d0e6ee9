/** Builds the web preview and serves it with the sandbox. Browser tests have a build of their own. */
import { spawnSync } from 'node:child_process';
import { once } from 'node:events';
import { createServer } from 'node:net';
import { port } from '../sandbox/port.ts';
import { previewSettings } from './previewSettings.ts';

// The build takes its time: whoever can't have the port learns it before.
const trial = createServer().listen(port, '127.0.0.1');
await once(trial, 'listening').catch((error: NodeJS.ErrnoException) => {
  if (error.code !== 'EADDRINUSE') throw error;
  console.error(`Port ${port} is taken. Take another one: PORT=${port + 1} npm start`);
  process.exit(1);
});
trial.close();

const folder = 'dist/preview';
const args = ['export', '-p', 'web', '--output-dir', folder];
const build = spawnSync('node_modules/.bin/expo', args, {
  stdio: 'inherit',
  env: { ...process.env, ...previewSettings },
});
if (build.status !== 0) process.exit(build.status ?? 1);
process.argv[2] = folder;
await import('../sandbox/main.ts');
