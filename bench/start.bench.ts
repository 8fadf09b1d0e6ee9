import { execFileSync } from 'node:child_process';
import type { Figure } from './figure';

/** The way to the sign-in screen, in a browser of its own. */
export async function bench(): Promise<Figure[]> {
  const printed = execFileSync('node_modules/.bin/node', ['bench/measureStart.ts'], {
    encoding: 'utf8',
  });
  const { blank, app } = JSON.parse(printed.trim().split('\n').at(-1) ?? '');
  const kilobytes = (bytes: number) => `${Math.round(bytes / 1024)} kB`;
  return [
    {
      name: `scripts before the sign-in screen, ${kilobytes(app.bytes)} against a blank page's ${kilobytes(blank.bytes)}`,
      ratio: app.bytes / blank.bytes,
      aim: 'at most 1.6',
    },
    {
      name: `time until the sign-in screen shows, ${Math.round(app.milliseconds)} ms against a blank page's ${Math.round(blank.milliseconds)} ms`,
      ratio: app.milliseconds / blank.milliseconds,
      aim: 'at most 1.6',
    },
  ];
}
