/*
 * Holds the vocabulary between loaders and store: the action names, the shape of an action and the
 * helpers that empty a part of the store. It also keeps two counters in module state, one for
 * notifications and one for the opened workout. A read notes the counter when it begins and
 * compares it before dispatching, so raising the counter is enough to make running reads drop
 * their answers; nothing is aborted.
 */
import type { Id } from '#/backend/types';

export const GET_ME = 'get_me';
export const ME_ERROR = 'me_error';
export const ME_USER_ERROR = 'me_user_error';
export const RESET_ME = 'reset_me';
export const GET_PROFILE = 'get_profile';
export const PROFILE_ERROR = 'profile_error';
export const PROFILE_USER_ERROR = 'profile_user_error';
export const RESET_HEADER = 'reset_header';
export const GET_ATHLETE = 'get_athlete';
export const RESET_ATHLETE = 'reset_athlete';
/** What was saved of a person: an `id` and the new fields. */
export const PROFILE_SAVED = 'profile_saved';
export const GET_REFRESH = 'get_refresh';
export const WORKOUT_READ_STARTED = 'WORKOUT_READ_STARTED';
export const GET_WORKOUT = 'get_workout';
export const GET_WORKOUT_DETAILS = 'get_workout_details';
export const WORKOUT_ERROR = 'workout_error';
export const WORKOUT_USER_ERROR = 'workout_user_error';
/** The new fields of the workout that `meta` names. */
export const WORKOUT_SAVED = 'workout_saved';
export const RESET_WORKOUT = 'reset_workout';
export const GET_NOTIFICATION = 'get_notification';
export const NOTIFICATION_ERROR = 'notification_error';
export const RESET_NOTIFICATION = 'reset_notification';
export const GET_NOTE = 'get_note';
export const NOTE_ERROR = 'note_error';
export const NOTE_USER_ERROR = 'note_user_error';
export const RESET_NOTE = 'reset_note';
export const GET_CALENDAR = 'get_calendar';
export const PURGE_CALENDAR = 'purge_calendar';
export const RESET_METRICS = 'reset_metrics';
export const RECORDING_UPDATE_STATE = 'recording_update_state';
export const RECORDING_UPDATE_PAIRED = 'recording_update_paired';

export interface StoreAction {
  type: string;
  payload?: unknown;
  /**
   * Tells how to apply the payload, for instance whether a page of notifications joins the list
   * (`append`) or which workout new fields belong to.
   */
  meta?: {
    workoutId?: Id;
    append?: boolean;
    countOnly?: boolean;
    asCoach?: boolean;
    renew?: boolean;
  };
}

export type Dispatch = (action: StoreAction) => unknown;

const reset = async (dispatch: Dispatch, type: string): Promise<true> => {
  dispatch({ type, payload: null });
  return true;
};

export const resetMe = (dispatch: Dispatch) => reset(dispatch, RESET_ME);
export const resetAthlete = (dispatch: Dispatch) => reset(dispatch, RESET_ATHLETE);
export const resetAthletes = (dispatch: Dispatch) => reset(dispatch, RESET_HEADER);
export const resetMetrics = (dispatch: Dispatch) => reset(dispatch, RESET_METRICS);
export const resetNotes = (dispatch: Dispatch) => reset(dispatch, RESET_NOTE);

export const resetWorkout = (dispatch: Dispatch) => {
  // Raised before the reset goes out, so that a read still under way can't fill the emptied slice
  // again.
  workoutGeneration += 1;
  return reset(dispatch, RESET_WORKOUT);
};

export const resetNotification = (dispatch: Dispatch) => {
  // Without this, a page asked for before the reset would still be stored after it.
  invalidateNotificationRequests();
  return reset(dispatch, RESET_NOTIFICATION);
};

export async function purgeCalendar(dispatch: Dispatch): Promise<never[]> {
  // Unlike the resets, which send null, this leaves an empty list.
  dispatch({ type: PURGE_CALENDAR, payload: [] });
  return [];
}

// Reads remember the generation they began under; their answers are dropped once it moved on.
let notificationGeneration = 0;
let workoutGeneration = 0;

export const notificationRequestGeneration = (): number => notificationGeneration;
/**
 * Returns the raised number, so a first page can invalidate older requests and take its own
 * generation in one step.
 */
export const invalidateNotificationRequests = (): number => (notificationGeneration += 1);
export const workoutRequestGeneration = (): number => workoutGeneration;
