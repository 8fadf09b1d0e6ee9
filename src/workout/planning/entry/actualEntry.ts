import type { WorkoutRecord } from '#/backend/types';
import type { TextKey } from '#/locale/texts';
import { t } from '#/locale/translate';
import {
  enteredLoad,
  estimatedEntryLoad,
  isDuration,
  isLoad,
  parseEntryNumber,
} from '#/workout-model/entries/entryNumbers';
import {
  DETAIL_LIMITS,
  type SportEntryProfile,
  sportEntryProfile,
} from '#/workout-model/entries/sportProfile';
import { roundTo, serverNumber } from '#/workout-model/numbers';
import type { ManualEntryOptions } from './manualEntry';

/** What was really done, as it stands in the form: every number is the text that was typed. */
export interface ActualEntry {
  minutes: string;
  /** In the sport's own unit. */
  distance: string;
  load: string;
  rpe: string;
  loadMethod: 'manual' | 'rpe';
  status: 'completed' | 'partial';
  details: Record<string, string>;
}

/** The report that an actual entry sends. */
export interface ManualOutcome {
  method: 'manual';
  status: ActualEntry['status'];
  note: string;
  load_method: ActualEntry['loadMethod'];
  duration_seconds?: number;
  distance_meters?: number;
  rpe?: number;
  tss_actual?: number;
  details: Record<string, string>;
}

const FARTHEST_METRES = 1_000_000;
export const LONGEST_DETAIL = 2000;

export const emptyActualEntry = (): ActualEntry => ({
  minutes: '',
  distance: '',
  load: '',
  rpe: '',
  loadMethod: 'manual',
  status: 'completed',
  details: {},
});

/** Fills the form from the athlete's manual report, or from a workout that was entered by hand. */
export function actualEntryFromWorkout(workout: Partial<WorkoutRecord>): ActualEntry {
  const outcome = workout.athlete_outcome;
  const status = outcome?.status === 'partial' ? 'partial' : 'completed';
  const source =
    outcome?.method === 'manual'
      ? {
          seconds: outcome.duration_seconds,
          metres: outcome.distance_meters,
          load: outcome.tss_actual,
          rpe: outcome.rpe,
          byEffort: outcome.load_method
            ? outcome.load_method === 'rpe'
            : serverNumber(outcome.rpe) !== null,
        }
      : !outcome && workout.source === 'manual'
        ? {
            seconds: workout.total_time,
            metres: workout.distance,
            load: workout.tss_actual,
            rpe: workout.rpe,
            byEffort: workout.training_load_method === 'rpe',
          }
        : null;
  if (!source) return { ...emptyActualEntry(), status };

  const text = (value: unknown, show: (number: number) => number) => {
    const number = serverNumber(value);
    return number === null ? '' : String(show(number));
  };
  const { distanceScale } = sportEntryProfile(workout.workout_type_id ?? workout.workout_type?.id);
  return {
    // Two decimals are enough to tell the second again.
    minutes: text(source.seconds, (seconds) => roundTo(seconds / 60, 2)),
    distance: text(source.metres, (metres) => metres / distanceScale),
    // The form takes whole numbers only, and must accept what it was filled with.
    load: text(source.load, Math.round),
    rpe: text(source.rpe, Math.round),
    loadMethod: source.byEffort ? 'rpe' : 'manual',
    status,
    details: { ...outcome?.details },
  };
}

/** Fails with what tells the athlete what to correct. */
function refuseUnless(valid: boolean, key: TextKey = 'actualEntry.invalid'): asserts valid {
  if (!valid) throw new Error(t(key));
}

function enteredDetails(profile: SportEntryProfile, entry: ActualEntry): Record<string, string> {
  const details: Record<string, string> = {};
  for (const name of profile.details) {
    const text = entry.details[name]?.trim();
    if (!text) continue;
    refuseUnless(text.length <= LONGEST_DETAIL);
    const limit = DETAIL_LIMITS[name];
    const number = limit === undefined ? null : parseEntryNumber(text);
    refuseUnless(number === null || (number > 0 && number <= Number(limit)));
    details[name] = number === null ? text : String(number);
  }
  return details;
}

/** The report to send for an actual entry. */
export function actualEntryDraft(
  sportId: unknown,
  entry: ActualEntry,
  note: string,
): ManualOutcome {
  const profile = sportEntryProfile(sportId);
  const minutes = parseEntryNumber(entry.minutes) ?? 0;
  const distance = parseEntryNumber(entry.distance) ?? 0;
  const metres = profile.distance ? Math.round(distance * profile.distanceScale) : 0;
  refuseUnless(profile.duration && isDuration(minutes));
  refuseUnless(distance >= 0 && distance <= FARTHEST_METRES / profile.distanceScale);
  refuseUnless(!profile.distance || distance === 0 || metres >= 1);

  const byEffort = entry.loadMethod === 'rpe';
  const rpe = byEffort ? parseEntryNumber(entry.rpe) : null;
  const load = byEffort ? null : enteredLoad(entry.load);
  if (byEffort) refuseUnless(estimatedEntryLoad(minutes, rpe) !== null, 'actualEntry.invalidRpe');
  else refuseUnless(load === null ? minutes > 0 || metres > 0 : isLoad(load));

  return {
    method: 'manual',
    status: entry.status,
    note: note.trim(),
    load_method: entry.loadMethod,
    ...(minutes > 0 && { duration_seconds: Math.round(minutes * 60) }),
    ...(metres > 0 && { distance_meters: metres }),
    ...(rpe !== null && { rpe }),
    ...(load !== null && { tss_actual: load }),
    details: enteredDetails(profile, entry),
  };
}

/** The report of a quick entry that was saved as done. */
export function creationActualDraft(
  sportId: unknown,
  minutes: number,
  kilometres: number,
  options: ManualEntryOptions,
  note: string,
): ManualOutcome {
  const { distanceScale } = sportEntryProfile(sportId);
  const entry: ActualEntry = {
    minutes: minutes ? String(minutes) : '',
    distance: kilometres ? String((kilometres * 1000) / distanceScale) : '',
    load: options.load,
    rpe: options.rpe === null ? '' : String(options.rpe),
    loadMethod: options.loadMethod,
    status: options.status ?? 'completed',
    details: options.details ?? {},
  };
  return actualEntryDraft(sportId, entry, note);
}
