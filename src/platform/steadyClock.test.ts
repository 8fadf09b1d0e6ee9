/*
 * Drives the clock with two sources set by hand and checks how much time it counts when the device
 * is set, corrected or asleep.
 */
import { expect, it } from 'vitest';
import { startSteadyClock } from './steadyClock';

// Each row holds its name, whether the steady source can be relied on in sleep, the jump of both
// sources, and the milliseconds that the clock should take over from it.
it.each([
  ['set back an hour', false, { date: -3_600_000, steady: 0 }, 0],
  ['set forward an hour', true, { date: 3_600_000, steady: 0 }, 0],
  ['corrected by a little', false, { date: -200, steady: 0 }, -200],
  ['asleep for an hour, one clock too', false, { date: 3_600_000, steady: 0 }, 3_600_000],
  ['asleep for an hour', true, { date: 3_600_000, steady: 3_600_000 }, 3_600_000],
])('goes on when the device is %s', (_, isSteady, jump, expected) => {
  const time = { date: 1_700_000_000_000, steady: 5 };
  const clock = startSteadyClock({
    date: () => time.date,
    steady: () => time.steady,
    isSteady: () => isSteady,
  });
  const start = clock();
  const pass = (date: number, steady = date) => {
    time.date += date;
    time.steady += steady;
    return clock() - start;
  };
  expect(pass(1000)).toBe(1000);
  // The clock never goes back: corrected by -200 it stays at 1000 here, and a second later shows
  // 1800.
  expect(pass(jump.date, jump.steady)).toBe(Math.max(1000, 1000 + expected));
  expect(pass(1000)).toBe(2000 + expected);
});

it('counts no hour when the device is set back by one and right again', () => {
  const time = { date: 1_700_000_000_000, steady: 5 };
  const clock = startSteadyClock({
    date: () => time.date,
    steady: () => time.steady,
    isSteady: () => false,
  });
  const start = clock();
  // The first jump leaves a correction of 3,600,000 ms and the second one cancels it. Taken for
  // sleep, the second would make it 3,602,000 instead of 2000.
  for (const set of [-3_600_000, 3_600_000]) {
    time.date += set + 1000;
    time.steady += 1000;
    clock();
  }
  expect(clock() - start).toBe(2000);
});
