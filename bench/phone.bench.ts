import { execFileSync } from 'node:child_process';
import type { Figure } from './figure';
import type { Round } from './measurePhone';

const OPEN = 'at most 1';
const OTHER = 'at most 3';
const FIRST = 'at most 10';

const presses: {
  [Press in keyof Round['presses']]: { name: string; picture: string; stands?: string };
} = {
  calendar: { name: 'the calendar, first opened', picture: OTHER, stands: FIRST },
  day: { name: 'another day', picture: OPEN },
  month: { name: 'the month in place of the week', picture: OPEN },
  earlier: { name: 'the month before', picture: OPEN, stands: FIRST },
  workout: { name: 'a workout, first opened', picture: OTHER, stands: FIRST },
  analysis: { name: 'its analysis, first opened', picture: OTHER, stands: FIRST },
  home: { name: 'the home, open already', picture: OTHER },
  back: { name: 'the calendar, open already', picture: OTHER },
  theme: { name: 'the other theme', picture: OPEN },
  notices: { name: 'the notices, first opened', picture: OTHER, stands: FIRST },
};

/** The main presses on a slow phone, against writing and measuring 400 plain rows there. */
export async function bench(): Promise<Figure[]> {
  const printed = execFileSync('node_modules/.bin/node', ['bench/measurePhone.ts'], {
    encoding: 'utf8',
  });
  const rounds: Round[] = JSON.parse(printed.trim().split('\n').at(-1) ?? '');
  const least = (of: (round: Round) => number) => Math.min(...rounds.map(of));
  const rows = least((round) => round.rows);
  return Object.entries(presses).flatMap(([key, { name, ...aims }]) =>
    (['picture', 'stands'] as const).flatMap((what) => {
      const taken = least((round) => round.presses[key as keyof Round['presses']][what]);
      const until = what === 'picture' ? 'next picture' : 'content stands';
      const aim = aims[what];
      return aim
        ? {
            name: `press on ${name}, until the ${until}, ${Math.round(taken)} ms`,
            ratio: taken / rows,
            aim,
          }
        : [];
    }),
  );
}
