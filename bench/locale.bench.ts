/*
 * Compares the app's calendar conversion and text look-up with the plainest way to do the same on
 * the platform. All calls go through one timer that repeats them many times, since a single one is
 * too short for the clock. Mind the direction: the calendar figure says how many times faster the
 * app's code is, so higher is better, while the look-ups say how many times longer they take.
 */
import { gregorianToJalali } from '#/locale/jalali';
import { addTexts } from '#/locale/texts';
import { textFor } from '#/locale/translate';
import type { Figure } from './figure';

const CALLS = 50_000;

/** Nanoseconds for a call, from the fastest of several rounds: the others were disturbed. */
function time(call: (at: number) => unknown): number {
  let fastest = Number.POSITIVE_INFINITY;
  for (let round = 0; round < 9; round += 1) {
    // Keeps the last result that is not null or undefined, so the calls have a visible use and are
    // harder to optimize away. If none of them returned anything, as with keys that match no text,
    // the round throws instead of reporting a time.
    let kept: unknown;
    const start = performance.now();
    for (let at = 0; at < CALLS; at += 1) kept = call(at) ?? kept;
    fastest = Math.min(fastest, performance.now() - start);
    if (kept === undefined) throw new Error('Nothing was measured');
  }
  // From milliseconds for a round to nanoseconds for a call: 5 ms over 50,000 calls are 100 ns.
  return (fastest / CALLS) * 1e6;
}

function calendar() {
  const formatter = new Intl.DateTimeFormat('en-u-ca-persian-nu-latn', { timeZone: 'UTC' });
  // All days of a leap year. Date.UTC carries days past the end of January into the following
  // months, so day 32 becomes 1 February.
  const dates = Array.from({ length: 366 }, (_, at) => new Date(Date.UTC(2024, 0, 1 + at)));
  const days = dates.map((date) => ({
    year: date.getUTCFullYear(),
    month: date.getUTCMonth() + 1,
    day: date.getUTCDate(),
  }));
  const platform = time((at) => formatter.formatToParts(dates[at % 366]));
  // The index stays below 366, so the fallback only satisfies the type.
  const own = time((at) => gregorianToJalali(days[at % 366] ?? { year: 2024, month: 1, day: 1 }));
  return platform / own;
}

function lookUps() {
  // Odd entries are plain and even ones hold two placeholders, 1250 of each, spread over 70
  // groups: entry 71 is group1.text71.
  const texts = Object.fromEntries(
    Array.from({ length: 2500 }, (_, at) => [
      `group${at % 70}.text${at}`,
      at % 2 ? `Workout ${at}` : `Workout {{p0}} of {{p1}}, ${at}`,
    ]),
  );
  addTexts('fa', [texts]);
  const keys = Object.keys(texts);
  const plain = keys.filter((_, at) => at % 2);
  const filled = keys.filter((_, at) => at % 2 === 0);
  const params = { p0: 3, p1: 'seven' };
  // Used on both sides of each ratio, so the cost of picking a key is in the reference as well.
  const key = (list: string[], at: number) => list[at % list.length] ?? '';
  const bare = time((at) => texts[key(plain, at)]);
  const bareFilled = time((at) =>
    texts[key(filled, at)]?.replace('{{p0}}', '3').replace('{{p1}}', 'seven'),
  );
  return {
    plain: time((at) => textFor(key(plain, at))) / bare,
    filled: time((at) => textFor(key(filled, at), params)) / bareFilled,
  };
}

export async function bench(): Promise<Figure[]> {
  const texts = lookUps();
  return [
    {
      name: 'Gregorian to Jalali: times faster than the parts of the platform’s formatter',
      ratio: calendar(),
      aim: 'at least 20',
    },
    { name: 't, plain text: times as long as reading the dictionary', ratio: texts.plain },
    { name: 't, two placeholders: times as long as two bare replacements', ratio: texts.filled },
  ];
}
