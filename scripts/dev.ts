/** The sandbox and the bundler side by side: the page reloads as files change. */
import { spawn } from 'node:child_process';
import { previewSettings } from './previewSettings.ts';

const children = [
  spawn('node_modules/.bin/node', ['--watch', 'sandbox/main.ts'], { stdio: 'inherit' }),
  spawn('node_modules/.bin/expo', ['start', '--web', '--localhost'], {
    stdio: 'inherit',
    env: { ...process.env, ...previewSettings },
  }),
];
const stop = () => {
  for (const child of children) child.kill();
};
process.on('SIGINT', stop);
process.on('SIGTERM', stop);
for (const child of children) child.on('exit', stop);
