/*
 * Drives the workout runner with small plans and made-up times, distances and readings. The runner
 * has no clock of its own, so the expected step ends and alerts can be counted from the numbers
 * passed in.
 */
import { expect, it } from 'vitest';
import type { WorkoutPlan, WorkoutPlanStep } from '../types';
import { StructuredWorkoutRunner } from './StructuredWorkoutRunner';

const open = { duration: null, distance: null, metric: null, low: null, high: null };
/**
 * Steps start without a length or target and take only what a case gives. An empty object is
 * therefore a step that ends only when it is advanced by hand.
 */
const plan = (...steps: Partial<WorkoutPlanStep>[]): WorkoutPlan => ({
  id: 1,
  userId: 2,
  title: 'Test',
  sport: 'cycling',
  steps: steps.map((step) => ({ ...open, name: 'x', unit: 'W', ...step })),
});
const power = (value: number | null) => ({ power: value, hr: null, speed: null });
const none = () => undefined;

it('ends all steps that a gap has passed, each where it was planned to end', () => {
  const runner = new StructuredWorkoutRunner(plan({ duration: 300 }, { duration: 300 }, {}));
  const ends: number[] = [];
  // One jump to 650 passes two steps. The second end is 600, not 650, because that step is counted
  // from the first one's planned end.
  const { progress } = runner.update(650, 0, power(null), (time) => ends.push(time));
  expect(ends).toEqual([300, 600]);
  expect(progress).toMatchObject({ index: 2, remaining: null, fraction: 0, direction: 'open' });
  runner.advance(700, 0);
  expect(runner.update(701, 0, power(9), none).progress).toMatchObject({
    complete: true,
    step: null,
  });
});

it('measures a distance from where the step before was done', () => {
  const runner = new StructuredWorkoutRunner(plan({ distance: 1000 }, { distance: 500 }));
  expect(runner.update(100, 400, power(null), none).progress).toMatchObject({
    remaining: 600,
    fraction: 0.4,
  });
  // The second step starts at the planned 1000 m, not at the 1100 m where the end was noticed, so
  // 100 of its 500 m are already done.
  expect(runner.update(200, 1100, power(null), none).progress).toMatchObject({
    index: 1,
    remaining: 400,
  });
});

it('alerts after 3 seconds off the target, and every 10 seconds', () => {
  const target = { duration: 900, metric: 'power', low: 200, high: 250 } as const;
  const runner = new StructuredWorkoutRunner(plan(target));
  const alerts: number[] = [];
  const directions = new Set<string>();
  for (let time = 1; time <= 140; time += 1) {
    // On the edge of the target, then below it, above it, without a reading, and below it again.
    const value = time < 100 ? 250 : time < 105 ? 199 : time < 120 ? 251 : time < 130 ? null : 100;
    const { alert, progress } = runner.update(time, 0, power(value), none);
    if (alert) alerts.push(time);
    directions.add(progress.direction);
  }
  // Off the target from 100, so the first alert is at 103. Crossing from below to above at 105
  // doesn't restart the count, and the next follows ten seconds on. The missing reading from 120
  // clears it, so being low from 130 alerts at 133.
  expect(alerts).toEqual([103, 113, 133]);
  expect([...directions]).toEqual(['in', 'low', 'high', 'missing']);
});

it.each([
  ['two lengths', { duration: 1, distance: 1 }],
  ['a target upside down', { metric: 'power', low: 9, high: 8 } as const],
  ['a missing field', { duration: undefined }],
])('refuses a plan that has a step with %s', (_, step) => {
  // The cast lets malformed steps past the compiler. The error comes from the constructor, so no
  // runner exists for such a plan.
  expect(() => new StructuredWorkoutRunner(plan(step as never))).toThrow('Invalid workout step');
});
