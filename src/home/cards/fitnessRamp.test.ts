/*
 * Checks the comparison of fitness over 7 and 28 days and the line drawn from it. Histories are
 * written as days from a fixed `TODAY`, so the results don't depend on the clock.
 */
import { expect, it } from 'vitest';
import { addDays } from '#/locale/serverDay';
import { fitnessProgress, fitnessSparkline } from './fitnessRamp';

const TODAY = '2024-05-20';
const figures = (calculation_date: string, ctl: number | string | null, id = 1) => ({
  today: { id, calculation_date, ctl },
});
/**
 * Flattens a result to the last known day, the weekly rate over 7 days and the one over 28.
 */
const ratesOf = (history: ReturnType<typeof figures>[]) => {
  const { asOf, windows } = fitnessProgress(history, TODAY);
  return [asOf, ...windows.map(({ rate }) => rate)];
};

// In the first case 60 − 53 is 7 within a week, and 60 − 50 over 28 days is 10 × 7 / 28 = 2.5 a
// week. In the second, day −6 doesn't stand in for day −7, so that rate is null.
it.each([
  [
    'both stretches',
    [
      [0, 60],
      [-7, 53],
      [-28, 50],
    ],
    [TODAY, 7, 2.5],
  ],
  [
    'no neighbour for a missing day',
    [
      [0, 60],
      [-6, 53],
      [-28, 70],
    ],
    [TODAY, null, -2.5],
  ],
  [
    'the last day known',
    [
      [-2, 55],
      [-9, 55.4],
    ],
    [addDays(TODAY, -2), -0.4, null],
  ],
  [
    'nothing from tomorrow',
    [
      [1, 60],
      [-6, 53],
    ],
    [addDays(TODAY, -6), null, null],
  ],
  ['nothing at all', [], [null, null, null]],
] as const)('reckons with %s', (_, days, expected) => {
  const found = ratesOf(days.map(([ago, ctl]) => figures(addDays(TODAY, ago), ctl)));
  // Rounded because 55 − 55.4 isn't exactly −0.4 in floating point.
  expect(found.map((each) => (typeof each === 'number' ? Number(each.toFixed(3)) : each))).toEqual(
    expected,
  );
});

it('takes what the server writes, and leaves out what is no figure', () => {
  // Of two entries for 13 May the later wins, so the change is 60 − 53.5 = 6.5. The blank, the
  // negative figure and the entry with id 0 come after the 60 and would replace it if they
  // counted.
  const history = [
    figures('2024-05-13 06:00:00', 50),
    figures('2024-05-13', '53.5'),
    figures(TODAY, 60),
    figures(TODAY, ' '),
    figures(TODAY, -1),
    figures(TODAY, 99, 0),
    { today: null },
  ];
  expect(fitnessProgress(history, TODAY).windows[0]?.delta).toBe(6.5);
});

it('draws a line that breaks where days are missing', () => {
  const line = (...values: (number | null)[]) => fitnessSparkline(values.map((ctl) => ({ ctl })));
  // Eight points share 116 units of width, about 16.6 a step, and a rise of 1 in 7 lifts the line
  // by 4.
  expect(line(50, 51, 52, 53, 54, 55, 56, 57)).toBe(
    'M2.0,30.0 L18.6,26.0 L35.1,22.0 L51.7,18.0 L68.3,14.0 L84.9,10.0 L101.4,6.0 L118.0,2.0',
  );
  // A missing day leaves an empty piece, hence the doubled spaces, and the next known day starts
  // anew with M.
  expect(line(50, null, 52, 53, null, null, 56, 57)).toBe(
    'M2.0,30.0  M35.1,22.0 L51.7,18.0   M101.4,6.0 L118.0,2.0',
  );
  // Without any change the line lies at the bottom, since the span counts as at least 1.
  expect(line(50, 50)).toBe('M2.0,30.0 L118.0,30.0');
  expect(line(null)).toBe('');
});
