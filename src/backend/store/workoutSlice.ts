import equal from 'fast-deep-equal';
import type { Id, WorkoutDetails, WorkoutRecord } from '#/backend/types';
import {
  GET_WORKOUT,
  GET_WORKOUT_DETAILS,
  RESET_WORKOUT,
  type StoreAction,
  WORKOUT_ERROR,
  WORKOUT_READ_STARTED,
  WORKOUT_SAVED,
  WORKOUT_USER_ERROR,
} from './actions';
import { OFFLINE_TEXT, READ_FAILED_TEXT } from './errorTexts';
import { sameId } from './ids';

/**
 * The opened workout. Its record and its details are read side by side and merged here in
 * whichever order they come; answers for a workout that is no longer wanted are ignored.
 */
export type WorkoutSlice = {
  _requestedWorkoutId?: Id;
  workout?: WorkoutRecord;
  /** Details that came before their workout. */
  _pendingDetails?: WorkoutDetails;
  _pendingWorkoutId?: Id;
  error?: string;
} | null;

export function workoutSlice(state: WorkoutSlice, { type, payload, meta }: StoreAction) {
  switch (type) {
    case WORKOUT_READ_STARTED:
      return { ...state, _requestedWorkoutId: meta?.workoutId };
    case GET_WORKOUT:
      return withWorkout(state, payload as WorkoutAnswer, meta?.workoutId);
    case GET_WORKOUT_DETAILS:
      return withDetails(state, payload as WorkoutDetails, meta?.workoutId);
    case WORKOUT_SAVED:
      return withSaved(state, payload as Partial<WorkoutRecord>, meta?.workoutId);
    case WORKOUT_ERROR:
      return { ...state, error: READ_FAILED_TEXT };
    case WORKOUT_USER_ERROR:
      return { ...state, error: OFFLINE_TEXT };
    case RESET_WORKOUT:
      return null;
    default:
      return state;
  }
}

export type WorkoutAnswer = WorkoutRecord | { workout: WorkoutRecord };

/** Whether an answer for this workout comes too late: another one has been asked for since. */
const outdated = (requested: Id | undefined, answered: Id | undefined): boolean =>
  Boolean(requested) && Boolean(answered) && !sameId(requested, answered);

function withWorkout(state: WorkoutSlice, answer: WorkoutAnswer | null, id?: Id): WorkoutSlice {
  const workout = answer && 'workout' in answer ? answer.workout : answer;
  if (!workout?.id || outdated(state?._requestedWorkoutId, id)) return state;
  const kept = sameId(state?.workout?.id, workout.id) ? state?.workout?.details : null;
  const pending = sameId(state?._pendingWorkoutId, workout.id) ? state?._pendingDetails : null;
  const next = { ...workout, details: { ...kept, ...pending } };
  return { _requestedWorkoutId: workout.id, workout: unlessEqual(state?.workout, next) };
}

/** The next read brings what else the server made of it. */
function withSaved(state: WorkoutSlice, saved: Partial<WorkoutRecord>, id?: Id): WorkoutSlice {
  const held = state?.workout;
  return held && sameId(held.id, id) ? { ...state, workout: { ...held, ...saved } } : state;
}

/** What was read again and holds the same stays the same record: its screen isn't drawn anew. */
const unlessEqual = (held: WorkoutRecord | undefined, next: WorkoutRecord): WorkoutRecord =>
  held && equal(held, next) ? held : next;

function withDetails(state: WorkoutSlice, details: WorkoutDetails, id?: Id): WorkoutSlice {
  const held = state?.workout;
  if (outdated(state?._requestedWorkoutId ?? held?.id, id)) return state;
  if (!held || (id && !sameId(held.id, id))) {
    return { ...state, _pendingDetails: details, _pendingWorkoutId: id };
  }
  const next = { ...held, details: { ...held.details, ...details } };
  return { ...state, workout: unlessEqual(held, next) };
}
