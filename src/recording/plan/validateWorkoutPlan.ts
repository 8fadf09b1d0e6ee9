/*
 * Checks a plan's owner, sport and number of steps, then each step, and returns a new plan with
 * overlong texts cut. The first thing that doesn't fit throws, so a caller gets either a whole
 * plan or none. Members that aren't checked are carried over unchanged.
 */
import type { WorkoutPlan, WorkoutPlanStep } from '../types';

export const MOST_STEPS = 1000;
const LONGEST_NAME = 200;
const LONGEST_UNIT = 12;

/** A copy that the recorder can rely on; plans also come out of storage. */
export function validateWorkoutPlan(plan: WorkoutPlan): WorkoutPlan {
  const { userId, sport, steps } = plan ?? {};
  const fits =
    Number.isInteger(userId) &&
    userId > 0 &&
    ['running', 'cycling', 'heartRate'].includes(sport) &&
    Array.isArray(steps) &&
    steps.length >= 1 &&
    steps.length <= MOST_STEPS;
  if (!fits) throw new Error('Invalid workout plan');
  return {
    ...plan,
    title: String(plan.title ?? 'Workout').slice(0, LONGEST_NAME),
    steps: steps.map(validateStep),
  };
}

function validateStep(step: WorkoutPlanStep): WorkoutPlanStep {
  const { duration, distance, metric, low, high } = step ?? {};
  const isLength = (value: number | null) =>
    value === null || (Number.isFinite(value) && value > 0);
  // Number.isFinite doesn't convert, so null and numbers kept as text fail. Equal bounds pass: 200
  // to 200 is a fixed target.
  const inRange =
    Number.isFinite(low) &&
    Number.isFinite(high) &&
    Number(low) >= 0 &&
    Number(high) >= Number(low);
  // Duration and distance may both be null, which is an open step, but never both set.
  const fits =
    isLength(duration) &&
    isLength(distance) &&
    (duration === null || distance === null) &&
    (metric === null || (['power', 'hr', 'speed'].includes(metric) && inRange));
  if (!fits) throw new Error('Invalid workout step');
  return {
    ...step,
    name: String(step.name ?? 'Step').slice(0, LONGEST_NAME),
    unit: String(step.unit ?? '').slice(0, LONGEST_UNIT),
  };
}
