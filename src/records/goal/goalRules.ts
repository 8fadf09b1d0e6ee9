import type { PeakRecord } from '#/backend/types';
import { foldDigits } from '#/locale/digits';
import { typedNumber } from '#/locale/typedNumber';
import { amountOf, positiveNumber, roundTo } from '#/workout-model/numbers';
import { isRunningWorkout } from '#/workout-model/running';
import type { RecordMetric } from '../query/values';

/** The goal that was typed, in the unit of the metric; null when it is none. */
export function parseRecordGoal(text: string, metric: RecordMetric): number | null {
  if (metric === 'heart_rate') return null;
  if (metric !== 'pace') return positiveNumber(typedNumber(text));
  const [, minutes, seconds] = /^(\d+):([0-5]\d)$/.exec(foldDigits(text).trim()) ?? [];
  return positiveNumber(Number(minutes) * 60 + Number(seconds));
}

interface GoalProgress {
  achieved: boolean;
  /** How much of the way is done, up to 1. */
  fraction: number;
  remaining: number;
}

export function recordGoalProgress(
  value: number,
  goal: number,
  metric: RecordMetric,
): GoalProgress | null {
  if (metric === 'heart_rate' || !positiveNumber(value) || !positiveNumber(goal)) return null;
  if (metric === 'pace') {
    const pace = Math.round(value);
    return {
      achieved: pace <= goal,
      fraction: Math.min(1, goal / pace),
      remaining: Math.max(0, pace - goal),
    };
  }
  return {
    achieved: value >= goal,
    fraction: Math.min(1, value / goal),
    remaining: Math.max(0, goal - value),
  };
}

/** A value as it is read, so that 320 W shown are 320 W reached. */
export const asShown = (value: number, metric: RecordMetric): number =>
  roundTo(value, metric === 'wkg' ? 2 : 0);

/** By how many percent a record is better than the one before it; null when it isn't. */
export function recordImprovement(
  value: number,
  previous: unknown,
  metric: RecordMetric,
): number | null {
  const before = positiveNumber(previous);
  if (metric === 'heart_rate' || metric === 'wkg' || !positiveNumber(value) || !before) return null;
  const gain = metric === 'pace' ? before - value : value - before;
  return positiveNumber((gain / before) * 100);
}

/** About two percent beyond the record. */
export function suggestedRecordGoal(
  value: number | null | undefined,
  metric: RecordMetric,
): number | null {
  const record = positiveNumber(value);
  if (record === null || metric === 'heart_rate') return null;
  if (metric === 'pace') return record > 1 ? Math.max(1, Math.floor(record * 0.98)) : null;
  const step = metric === 'wkg' ? 0.01 : 5;
  // Without the hair's breadth an exact step would become the next one.
  return roundTo(Math.ceil((record * 1.02) / step - 1e-8) * step, 2);
}

export function recordsForProgressMetric<Item extends Pick<PeakRecord, 'workout'>>(
  records: readonly Item[],
  runningOnly: boolean,
): readonly Item[] {
  if (!runningOnly) return records;
  return records.filter(({ workout }) => isRunningWorkout(workout));
}

/** Whole kilometres. */
export function roundedRecordDistance(metres: unknown): number | null {
  const distance = amountOf(metres);
  return distance === null ? null : Math.round(distance / 1000);
}
