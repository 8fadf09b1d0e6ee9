/*
 * Walks through a validated plan as time and distance come in, and reports the progress of the
 * current step, how the reading lies to its target and whether to alert. An update first ends the
 * steps that are over and only then judges the reading, so it is measured against the step now in
 * progress. Callers pass running totals, not differences, because the runner remembers the totals
 * at which the current step began.
 */
import type { TargetMetric, WorkoutPlan, WorkoutPlanStep, WorkoutProgress } from '../types';
import { validateWorkoutPlan } from './validateWorkoutPlan';

const ALERT_AFTER_SECONDS = 3;
const SECONDS_BETWEEN_ALERTS = 10;

/** Follows a plan step by step and says how the athlete's readings lie to the target. */
export class StructuredWorkoutRunner {
  readonly plan: WorkoutPlan;
  index = 0;
  private startTime = 0;
  private startDistance = 0;
  private outSince: number | null = null;
  /**
   * Starts at minus infinity so that the first alert needn't wait out the pause between alerts. It
   * isn't reset when a step ends, so the pause also holds across steps.
   */
  private lastAlert = Number.NEGATIVE_INFINITY;

  constructor(plan: WorkoutPlan) {
    this.plan = validateWorkoutPlan(plan);
  }

  /** Ends the current step here. */
  advance(time: number, distance: number): void {
    // Once the index is past the last step the plan is complete, and a further call changes
    // nothing.
    if (!this.step) return;
    this.index += 1;
    this.startTime = time;
    this.startDistance = distance;
    this.outSince = null;
  }

  /** Several steps may end at once, after seconds that the clock skipped. */
  update(
    time: number,
    distance: number,
    readings: Record<TargetMetric, number | null>,
    onStepEnd: (time: number) => void,
  ): { progress: WorkoutProgress; alert: boolean } {
    for (let step = this.step; step && this.isDone(step, time, distance); step = this.step) {
      // A timed step ends when it was planned to, not when that was noticed: a 300 s step seen at
      // 650 ends at 300, and the next one is counted from there. The same goes for a planned
      // distance below.
      const endsAt = step.duration === null ? time : this.startTime + step.duration;
      this.advance(endsAt, step.distance === null ? distance : this.startDistance + step.distance);
      onStepEnd(endsAt);
    }
    const direction = directionOf(this.step, readings);
    return {
      progress: this.progress(time, distance, direction),
      alert: this.isAlert(time, direction),
    };
  }

  private get step(): WorkoutPlanStep | null {
    return this.plan.steps[this.index] ?? null;
  }

  private isDone({ duration, distance: metres }: WorkoutPlanStep, time: number, distance: number) {
    return (
      (duration !== null && time - this.startTime >= duration) ||
      (metres !== null && distance - this.startDistance >= metres)
    );
  }

  /**
   * Changes the alert state, so it must run once per update. A missing reading, an open step or a
   * return to the target clears the count, while a swing from low to high keeps it.
   */
  private isAlert(time: number, direction: WorkoutProgress['direction']): boolean {
    if (direction !== 'low' && direction !== 'high') {
      this.outSince = null;
      return false;
    }
    this.outSince ??= time;
    const due =
      time - this.outSince >= ALERT_AFTER_SECONDS &&
      time - this.lastAlert >= SECONDS_BETWEEN_ALERTS;
    if (due) this.lastAlert = time;
    return due;
  }

  private progress(
    time: number,
    distance: number,
    direction: WorkoutProgress['direction'],
  ): WorkoutProgress {
    const { step } = this;
    const length = step?.duration ?? step?.distance ?? null;
    // The loose comparison covers a null distance as well as no step at all. For 400 of 1000 m,
    // 600 remain and the fraction is 0.4.
    const done = step?.distance == null ? time - this.startTime : distance - this.startDistance;
    return {
      index: this.index,
      total: this.plan.steps.length,
      step,
      remaining: length === null ? null : Math.max(0, length - done),
      fraction: length === null ? 0 : Math.min(1, Math.max(0, done / length)),
      complete: step === null,
      direction,
    };
  }
}

function directionOf(
  step: WorkoutPlanStep | null,
  readings: Record<TargetMetric, number | null>,
): WorkoutProgress['direction'] {
  if (!step?.metric) return 'open';
  const value = readings[step.metric];
  if (value === null || !Number.isFinite(value)) return 'missing';
  // Both bounds belong to the target: with 200 to 250, a reading of 250 is in and 199 is low.
  // Without an upper bound nothing is too high.
  if (value < (step.low ?? 0)) return 'low';
  return value > (step.high ?? Number.POSITIVE_INFINITY) ? 'high' : 'in';
}
