import { execFileSync } from 'node:child_process';
import type { Figure } from './figure';

/** The way to the sign-in screen, and to the home of who has been there, in a browser of its own. */
export async function bench(): Promise<Figure[]> {
  const printed = execFileSync('node_modules/.bin/node', ['bench/measureStart.ts'], {
    encoding: 'utf8',
  });
  const { blank, app, noSignUp, home } = JSON.parse(printed.trim().split('\n').at(-1) ?? '');
  const kilobytes = (bytes: number) => `${Math.round(bytes / 1024)} kB`;
  return [
    {
      name: `scripts before the sign-in screen, ${kilobytes(app.bytes)} against a blank page's ${kilobytes(blank.bytes)}`,
      ratio: app.bytes / blank.bytes,
      aim: 'at most 1.6',
    },
    {
      name: 'the same with and without the sign-up',
      ratio: app.bytes / noSignUp.bytes,
      aim: '1',
    },
    {
      // It draws three times as many components as the blank page, and each for the first time.
      name: `time until the sign-in screen shows, ${Math.round(app.milliseconds)} ms against a blank page's ${Math.round(blank.milliseconds)} ms`,
      ratio: app.milliseconds / blank.milliseconds,
      aim: 'at most 1.8',
    },
    {
      name: `time until the home's first card, ${Math.round(home.first)} ms, against a blank page's text, ${Math.round(home.blank)} ms`,
      ratio: home.first / home.blank,
      aim: 'at most 3',
    },
    {
      name: `time until the home's first screen can be read, ${Math.round(home.last)} ms, against its first card`,
      ratio: home.last / home.first,
      aim: 'at most 1.5',
    },
    {
      name: "bytes asked for at the first visit before the home is scrolled, against the home's own answer",
      ratio: home.bytes,
      aim: 'at most 3',
    },
    {
      name: 'cards that load again when the home has the same answer',
      ratio: home.again,
      aim: 'none',
    },
    {
      name: 'processor time of the resting home, against one moving view',
      ratio: home.resting,
      aim: 'at most 1.5',
    },
  ];
}
