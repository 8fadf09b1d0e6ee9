/** The sandbox and the bundler side by side: the page reloads as files change. */
import { spawn } from 'node:child_process';

const children = [
  spawn('node_modules/.bin/node', ['--watch', 'sandbox/main.ts'], { stdio: 'inherit' }),
  spawn('node_modules/.bin/expo', ['start', '--web'], {
    stdio: 'inherit',
    env: { ...process.env, EXPO_PUBLIC_GALLERY: '1' },
  }),
];
const stop = () => {
  for (const child of children) child.kill();
};
process.on('SIGINT', stop);
process.on('SIGTERM', stop);
for (const child of children) child.on('exit', stop);
