/*
 * Validates a quick entry and turns it into the fields of a workout. Both steps ask the sport's
 * profile what it takes and read the typed load the same way, but they are independent: building
 * the fields reports no error and writes null for what it can't use. A caller that wants the user
 * to hear of a mistake has to ask for the error first.
 */
import {
  enteredLoad,
  estimatedEntryLoad,
  isDuration,
  isLoad,
} from '#/workout-model/entries/entryNumbers';
import { sportEntryProfile } from '#/workout-model/entries/sportProfile';

export interface ManualEntryOptions {
  mode: 'planned' | 'completed';
  /** "rpe" has the load estimated from the duration and the effort. */
  loadMethod: 'manual' | 'rpe';
  /** As typed. */
  load: string;
  /**
   * Counts only for a completed entry whose load method is "rpe"; otherwise it is written as null.
   */
  rpe: number | null;
  status?: 'completed' | 'partial';
  details?: Record<string, string>;
}

type ManualEntryError = 'future' | 'duration' | 'distance' | 'load' | 'rpe';

/** The first thing wrong with a quick entry. `future` tells that its day is yet to come. */
export function manualEntryError(
  sportId: unknown,
  minutes: number,
  kilometres: number,
  options: ManualEntryOptions,
  future = false,
): ManualEntryError | undefined {
  const takes = sportEntryProfile(sportId);
  const completed = options.mode === 'completed';
  // A sport without a duration, such as a rest day, can't be completed on any day and gives the
  // same answer.
  if (completed && (future || !takes.duration)) return 'future';
  if (!takes.duration) return undefined;
  if (!isDuration(minutes)) return 'duration';
  if (takes.distance && !(Number.isFinite(kilometres) && kilometres >= 0)) return 'distance';
  // The typed load isn't looked at here, so a leftover mistake in it doesn't block an entry by
  // effort.
  if (completed && options.loadMethod === 'rpe')
    return estimatedEntryLoad(minutes, options.rpe) === null ? 'rpe' : undefined;
  const load = enteredLoad(options.load);
  // Null means that no load was entered. A load that is there decides alone, so a completed entry
  // with 0 minutes and a load of 40 passes.
  if (load !== null) return isLoad(load) ? undefined : 'load';
  const nothingDone = minutes === 0 && !(takes.distance && kilometres > 0);
  return completed && nothingDone ? 'load' : undefined;
}

/** The workout fields that a quick entry writes; what it leaves empty is cleared. */
export function manualEntryMetrics(
  sportId: unknown,
  minutes: number,
  kilometres: number,
  options: ManualEntryOptions,
) {
  const takes = sportEntryProfile(sportId);
  // Zero, negative and non-finite values become null, as does a measure that the sport lacks. 5.5
  // km with a scale of 1000 give 5500.
  const whole = (value: number, scale: number, taken: boolean) =>
    taken && Number.isFinite(value) && value > 0 ? Math.round(value * scale) : null;
  const seconds = whole(minutes, 60, takes.duration);
  const metres = whole(kilometres, 1000, takes.distance);
  const typedLoad = enteredLoad(options.load);
  const load = takes.duration && isLoad(typedLoad) ? typedLoad : null;
  const completed = options.mode === 'completed' && takes.duration;
  const byEffort = completed && options.loadMethod === 'rpe';
  const rpe = byEffort && estimatedEntryLoad(minutes, options.rpe) !== null ? options.rpe : null;
  // Both sides are always returned, the unused one as null, so an entry switched from planned to
  // completed leaves no old plan values behind.
  return {
    completed,
    total_time_planned: completed ? null : seconds,
    distance_planned: completed ? null : metres,
    tss_planned: completed ? null : load,
    total_time: completed ? seconds : null,
    distance: completed ? metres : null,
    tss_actual: completed && !byEffort ? load : null,
    rpe,
    training_load_method: rpe === null ? null : 'rpe',
    if_planned: null,
    calories_planned: null,
    if_actual: null,
    training_load_raw: null,
    training_load_coverage: null,
    training_load_details: null,
  };
}
