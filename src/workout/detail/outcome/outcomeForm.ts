import equal from 'fast-deep-equal';
import type { OutcomeBody } from '#/backend/api/workoutCalls';
import type { WorkoutRecord } from '#/backend/types';
import type { TextKey } from '#/locale/texts';
import type { Join } from '#/shell/requests/joinChanges';
import { isRestDay } from '#/workout-model/days/restDay';
import { workoutOutcomeState } from '#/workout-model/outcomes/outcome';
import {
  type ActualEntry,
  actualEntryDraft,
  actualEntryFromWorkout,
} from '../../planning/entry/actualEntry';

/** What the sheet shows: the ways to report a workout, or one of them. */
export type OutcomeMode = 'menu' | 'quick' | 'manual' | 'link' | 'not_done' | 'rest';

export interface OutcomeForm {
  mode: OutcomeMode;
  note: string;
  entry: ActualEntry;
  rest: 'rest_respected' | 'rest_active';
  /** The key of what went wrong. */
  message: TextKey | '';
}

function firstMode(workout: Partial<WorkoutRecord>): OutcomeMode {
  const { method, status } = workout.athlete_outcome ?? {};
  if (method === 'manual') return 'manual';
  if (method === 'linked_activity') return 'link';
  if (status === 'not_done') return 'not_done';
  return isRestDay(workout) || workoutOutcomeState(workout).recorded ? 'menu' : 'manual';
}

/** The sheet as it opens, filled with the report that there is. */
export function outcomeForm(workout: Partial<WorkoutRecord>): OutcomeForm {
  const report = workout.athlete_outcome;
  return {
    mode: firstMode(workout),
    note: report?.note ?? '',
    entry: actualEntryFromWorkout(workout),
    rest: report?.status === 'rest_active' ? 'rest_active' : 'rest_respected',
    message: '',
  };
}

/** Whether something was entered since the sheet was opened. */
export const isFilledIn = ({ note, entry }: OutcomeForm, opened: OutcomeForm): boolean =>
  note.trim() !== opened.note.trim() || !equal(entry, opened.entry);

/** The effort is one answer: a load or a rating, of which the server reckons the load itself. */
const answersOf = ({ note, entry }: OutcomeForm) => {
  const { load, rpe, loadMethod, ...others } = entry;
  const told = loadMethod === 'rpe' ? { load: '', rpe } : { load, rpe: '' };
  return { note, ...others, effort: { ...told, loadMethod } };
};

/** The form over what a report of the same kind, or the workout itself, has said since it was opened. */
export function joinForms(
  form: OutcomeForm,
  opened: OutcomeForm,
  newest: OutcomeForm,
  join: Join,
): OutcomeForm {
  const joined = join(answersOf(form), answersOf(opened), answersOf(newest));
  const isOther = ({ mode }: OutcomeForm) => mode !== form.mode && mode !== 'menu';
  if (isOther(opened) || isOther(newest)) return form;
  const { note, effort, ...others } = joined;
  return { ...form, note, entry: { ...others, ...effort } };
}

export const linkedOutcome = (activityId: number, note: string): OutcomeBody => ({
  method: 'linked_activity',
  status: 'completed',
  activity_id: activityId,
  note: note.trim(),
});

export const sportIdOf = ({ workout_type_id, workout_type }: Partial<WorkoutRecord>) =>
  workout_type_id ?? workout_type?.id;

/**
 * The report that the form makes; an activity is linked by choosing it. Numbers that can't be saved
 * fail with the key of a text that says why.
 */
export function outcomeBody(form: OutcomeForm, workout: Partial<WorkoutRecord>): OutcomeBody {
  const { mode, entry, rest } = form;
  const note = form.note.trim();
  if (mode === 'manual') return actualEntryDraft(sportIdOf(workout), entry, note);
  if (mode === 'rest') return { method: 'rest', status: rest, note };
  return { method: 'quick', status: mode === 'not_done' ? 'not_done' : 'completed', note };
}
