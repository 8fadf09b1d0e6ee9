/*
 * Plays sequences of user actions against the pace functions and compares the duration, distance
 * and shown pace at the end. Each change returns a new tie and a partial entry, and both are
 * carried into the next action, because the tie remembers which measure was derived and what stood
 * there before.
 */
import { expect, test } from 'vitest';
import { choosePace, enterMeasure, type PaceTie, shownPace } from './runningPace';

type Act = [what: 'pace' | 'minutes' | 'kilometers', value: number];

/** What a run has become after the acts, with the pace that is shown. */
function run(minutes: number, kilometers: number, acts: Act[]) {
  let tie: PaceTie = {};
  let measures = { minutes, kilometers };
  for (const [what, value] of acts) {
    const change =
      what === 'pace' ? choosePace(tie, measures, value) : enterMeasure(tie, measures, what, value);
    tie = change.tie;
    // A change names only the measures it touches, so it is merged over the others.
    measures = { ...measures, ...change.entry };
  }
  const { minutes: long, kilometers: far } = measures;
  // Distance is rounded for comparison only: 30 minutes at 390 seconds a kilometre are 4.615… km,
  // shown as 4.62.
  return [long, Number(far.toFixed(2)), shownPace(tie, measures)];
}

// In the case with 4, 0.1 and 0 km, the duration follows to 24 and then 0.6 minutes, while the tie
// keeps the entered 30. Clearing the distance brings that 30 back and drops the pace, so 300 shows
// again.
test.each<[string, [number, number], Act[], [number, number, number]]>([
  ['has five minutes a kilometre at first', [0, 0], [], [0, 0, 300]],
  ['shows the pace of what is entered', [50, 10], [], [50, 10, 300]],
  ['keeps an entered distance at another pace', [50, 10], [['pace', 240]], [40, 10, 240]],
  ['gets its distance from a duration', [30, 0], [['pace', 360]], [30, 5, 360]],
  [
    'keeps an entered duration while both wheels turn',
    [30, 0],
    [
      ['pace', 360],
      ['pace', 390],
    ],
    [30, 4.62, 390],
  ],
  [
    'gets its duration from a distance once the pace is chosen',
    [0, 0],
    [
      ['pace', 360],
      ['kilometers', 10],
    ],
    [60, 10, 360],
  ],
  [
    'gets another distance from another duration',
    [30, 0],
    [
      ['pace', 360],
      ['minutes', 60],
      ['pace', 300],
    ],
    [60, 12, 300],
  ],
  [
    'is saved without a distance again, and as long as it was',
    [30, 0],
    [
      ['pace', 360],
      ['kilometers', 4],
      ['kilometers', 0.1],
      ['kilometers', 0],
    ],
    [30, 0, 300],
  ],
  [
    'is saved without a duration again',
    [0, 10],
    [
      ['pace', 360],
      ['minutes', 1],
      ['minutes', 0],
    ],
    [0, 10, 300],
  ],
])('a run %s', (_, [minutes, kilometers], acts, expected) => {
  expect(run(minutes, kilometers, acts)).toEqual(expected);
});
