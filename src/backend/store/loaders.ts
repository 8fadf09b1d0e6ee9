import { ApiService } from '#/backend/api/apiService';
import type { CallOptions } from '#/backend/api/calls';
import { answerRecord, isRecord, listIn, withRecords } from '#/backend/api/readers';
import { detailsIn } from '#/backend/api/workoutReads';
import { isDefinitelyOffline } from '#/backend/http/connectivity';
import { isRefused } from '#/backend/http/errors';
import { invalidateReadResources, isCancelledRead } from '#/backend/http/readCache';
import {
  captureAuthSessionScope,
  getStoredAuthToken,
  isUnauthorizedError,
} from '#/backend/session/authSession';
import { isStoredCopy } from '#/backend/storage/offlineReads';
import type {
  Answer,
  CalendarDayItem,
  Id,
  Me,
  Roster,
  WorkoutDetails,
  WorkoutRecord,
} from '#/backend/types';
import { fetchNetwork } from '#/platform/network';
import {
  type Dispatch,
  GET_CALENDAR,
  GET_ME,
  GET_NOTE,
  GET_NOTIFICATION,
  GET_PROFILE,
  GET_REFRESH,
  GET_WORKOUT,
  GET_WORKOUT_DETAILS,
  invalidateNotificationRequests,
  ME_ERROR,
  ME_USER_ERROR,
  NOTE_ERROR,
  NOTE_USER_ERROR,
  NOTIFICATION_ERROR,
  notificationRequestGeneration,
  PROFILE_ERROR,
  PROFILE_USER_ERROR,
  RESET_WORKOUT,
  WORKOUT_ERROR,
  WORKOUT_READ_STARTED,
  WORKOUT_USER_ERROR,
  workoutRequestGeneration,
} from './actions';
import { withDistinctNames } from './distinctNames';
import { forgetFormerAthletes } from './formerAthletes';
import { sameId } from './ids';
import type { NotesSlice } from './slices';
import { getState } from './store';
import type { WorkoutAnswer } from './workoutSlice';

type Check = () => boolean;
const always: Check = () => true;

/** The record of an answer that holds the field: its `data`, the `data` in that, or the body. */
function payloadWith<T>(answer: Answer<T> | null | undefined, field: keyof T): T | undefined {
  type Holder = (T & { data?: T | null }) | null | undefined;
  const data = answer?.data as Holder;
  const places = [data, data?.data, answer as Holder];
  const holder = places.find((place) => place?.[field] != null) ?? data;
  return typeof holder === 'object' && holder !== null ? holder : undefined;
}

/** Asks once whether the phone is to blame, and tells the store if the read is still wanted. */
function reportFailure(
  dispatch: Dispatch,
  failure: unknown,
  isCurrent: Check,
  [whenConnected, whenOffline]: [string, string],
): void {
  if (isCancelledRead(failure)) return;
  fetchNetwork()
    .then(({ connected }) => {
      if (isCurrent()) dispatch({ type: connected ? whenConnected : whenOffline });
    })
    .catch(() => undefined);
}

/**
 * Puts a record that the whole app shares into the store. The phone's older copy only fills a gap:
 * the store may have learnt more since.
 */
function keeper<T>(
  payloadOf: (answer: Answer<T>) => T | undefined,
  held: () => T | null,
  type: string,
) {
  return (dispatch: Dispatch, answer: Answer<T> | null | undefined): T | undefined => {
    const payload = answer ? payloadOf(answer) : undefined;
    const known = payload && isStoredCopy(answer) ? held() : null;
    if (payload && !known) dispatch({ type, payload });
    return known ?? payload;
  };
}

export const keepMe = keeper<Me>(
  (answer) => {
    const me = payloadWith(answer, 'user');
    return isRecord(me?.user) ? me : undefined;
  },
  () => (getState().Me?.user ? getState().Me : null),
  GET_ME,
);

/** Without a list there is no roster in the answer, which is not the same as an empty one. */
export const keepRoster = keeper<Roster>(
  (answer) => {
    const roster = payloadWith(answer, 'athletes');
    if (!roster || !listIn(roster.athletes)) return undefined;
    const { athletes, ...others } = withRecords(roster, 'athletes');
    return { ...others, athletes: withDistinctNames(athletes ?? []) };
  },
  () => (getState().header?.athletes ? getState().header : null),
  GET_PROFILE,
);

/** A loader of a record that the whole app shares. */
function sharedLoader<T>(
  read: (options: CallOptions<T>) => Promise<Answer<T>>,
  keep: (dispatch: Dispatch, answer: Answer<T>) => T | undefined,
  failed: [string, string],
) {
  let reads = 0;
  let newestAnswered = 0;
  return async (
    dispatch: Dispatch,
    rethrow = false,
    options: CallOptions<T> = {},
  ): Promise<T | undefined> => {
    const number = (reads += 1);
    const sameSession = captureAuthSessionScope();
    // A slow answer must not put back what a later read has already replaced.
    const isCurrent = () => sameSession() && number >= newestAnswered;
    const store = (answer: Answer<T>) => (isCurrent() ? keep(dispatch, answer) : undefined);
    try {
      const payload = store(await read({ ...options, onCached: store }));
      if (payload) newestAnswered = number;
      return payload;
    } catch (error) {
      if (!sameSession()) return undefined;
      reportFailure(dispatch, error, isCurrent, failed);
      if (rethrow || isUnauthorizedError(error)) throw error;
      return undefined;
    }
  };
}

/** Loads the signed-in user. A 401 always reaches the caller, other failures on request. */
export const getMe = sharedLoader<Me>((options) => ApiService.getMe(options), keepMe, [
  ME_ERROR,
  ME_USER_ERROR,
]);

/** Loads a coach's roster; fails as `getMe` does. */
export const getAthletes = sharedLoader<Roster>(
  (options) => ApiService.getAthletes(options),
  (dispatch, answer) => {
    const roster = keepRoster(dispatch, answer);
    if (roster && !isStoredCopy(answer)) forgetFormerAthletes(roster);
    return roster;
  },
  [PROFILE_ERROR, PROFILE_USER_ERROR],
);

/** Asks the screens that watch it to reload; the token is a number not sent before. */
export function Refresher(dispatch: Dispatch, token: number): void {
  dispatch({ type: GET_REFRESH, payload: token });
}

/**
 * Loads a page of the coach's or the athlete's notifications, or only the unread count. The first page
 * begins the list anew, or with `renew` only brings its news.
 */
export async function getNotification(
  dispatch: Dispatch,
  asCoach = false,
  page = 1,
  countOnly = false,
  renew = false,
) {
  const fromStart = page === 1 && !countOnly;
  // The first page begins the list anew: what was asked for before no longer fits it.
  const generation = fromStart ? invalidateNotificationRequests() : notificationRequestGeneration();
  const append = page > 1;
  const token = await getStoredAuthToken();
  if (!token) return undefined;
  const isCurrent = async () =>
    (await getStoredAuthToken()) === token && generation === notificationRequestGeneration();
  try {
    if (fromStart && !isDefinitelyOffline()) {
      invalidateReadResources(true, (key) => key.includes('/notification'));
    }
    const read = asCoach ? ApiService.getCoachNotifications : ApiService.getNotification;
    const answer = await read(page, countOnly);
    if (!(await isCurrent())) return undefined;
    const payload = answerRecord(answer) ?? {};
    dispatch({ type: GET_NOTIFICATION, payload, meta: { append, countOnly, asCoach, renew } });
    return payload;
  } catch (failure) {
    // A badge without its number is no reason to replace the list by an error.
    if (!countOnly && (await isCurrent())) {
      dispatch({ type: NOTIFICATION_ERROR, payload: failure, meta: { append, asCoach } });
    }
    return undefined;
  }
}

let noteReads = 0;

/** Loads a note; only an answer about the one asked for last gets into the store. */
export async function getNotes(
  dispatch: Dispatch,
  noteId: Id,
  rethrow = false,
): Promise<NotesSlice | undefined> {
  const number = (noteReads += 1);
  const sameSession = captureAuthSessionScope();
  const isCurrent = () => sameSession() && number === noteReads;
  try {
    const payload = payloadWith(await ApiService.getNotes(noteId), 'note');
    if (isCurrent()) dispatch({ type: GET_NOTE, payload });
    return payload;
  } catch (error) {
    reportFailure(dispatch, error, isCurrent, [NOTE_ERROR, NOTE_USER_ERROR]);
    if (rethrow) throw error;
    return undefined;
  }
}

/** Stores the calendar's days again. */
export async function getCalendar(
  dispatch: Dispatch,
  _user: unknown,
  _athlete: unknown,
  days: CalendarDayItem[],
  _useAsIs: true,
): Promise<CalendarDayItem[]> {
  dispatch({ type: GET_CALENDAR, payload: days });
  return days;
}

type Opened = { workout?: WorkoutRecord };

interface WorkoutReadOptions extends CallOptions<Opened> {
  /** Whether the caller still wants this read. */
  isCurrent?: Check;
}

/** Passes until the caller loses interest or the opened workout is put away. */
function whileOpen(isCurrent: Check): Check {
  const generation = workoutRequestGeneration();
  return () => generation === workoutRequestGeneration() && isCurrent();
}

const workoutOf = (answer: Answer<Opened>): WorkoutAnswer =>
  (payloadWith(answer, 'workout') ?? answer) as WorkoutAnswer;

/** Reads a workout's record, the phone's copy first when there is one. */
export async function fetchWorkoutMeta(
  dispatch: Dispatch,
  workoutId: Id,
  options: CallOptions<Opened> = {},
  isCurrent: Check = always,
): Promise<WorkoutAnswer> {
  const isWanted = whileOpen(isCurrent);
  const meta = { workoutId };
  const store = (answer: Answer<Opened>) => {
    if (!isWanted()) return;
    // After a save on a bad line, the phone's copy would bring back what was there before.
    const known = sameId(getState().workout?.workout?.id, workoutId);
    if (!known || !isStoredCopy(answer)) {
      dispatch({ type: GET_WORKOUT, payload: workoutOf(answer), meta });
    }
    options.onCached?.(answer);
  };
  if (isWanted()) dispatch({ type: WORKOUT_READ_STARTED, meta });
  try {
    const answer = await ApiService.getWorkoutDay(workoutId, { ...options, onCached: store });
    store(answer);
    return workoutOf(answer);
  } catch (error) {
    if (isWanted()) {
      if (isRefused(error)) dispatch({ type: RESET_WORKOUT });
      reportFailure(dispatch, error, isWanted, [WORKOUT_ERROR, WORKOUT_USER_ERROR]);
    }
    throw error;
  }
}

export async function fetchWorkoutDetails(
  dispatch: Dispatch,
  workoutId: Id,
  options: CallOptions<{ workoutDetails?: WorkoutDetails }> = {},
  isCurrent: Check = always,
): Promise<WorkoutDetails> {
  const isWanted = whileOpen(isCurrent);
  const answer = await ApiService.getWorkoutDetails(workoutId, options);
  const details = detailsIn(answer) ?? {};
  if (isWanted()) dispatch({ type: GET_WORKOUT_DETAILS, payload: details, meta: { workoutId } });
  return details;
}

/** Opens a workout: its record and its details side by side. Never fails; see `diagnostics`. */
export async function getWorkout(
  dispatch: Dispatch,
  workoutId: Id,
  { isCurrent = always, ...options }: WorkoutReadOptions = {},
): Promise<{
  payload?: WorkoutAnswer;
  /** The failure is why there is no record. */
  diagnostics: { error: string | null; failure?: unknown; detailsFailure?: unknown };
}> {
  const sameSession = captureAuthSessionScope();
  const isWanted = () => sameSession() && isCurrent();
  const { onCached: _, ...detailOptions } = options;
  const [meta, details] = await Promise.allSettled([
    fetchWorkoutMeta(dispatch, workoutId, options, isWanted),
    fetchWorkoutDetails(dispatch, workoutId, detailOptions, isWanted),
  ]);
  return {
    payload: meta.status === 'fulfilled' ? meta.value : undefined,
    diagnostics: {
      error: messageOf(meta, 'Meta fetch failed') ?? messageOf(details, 'Details fetch failed'),
      failure: meta.status === 'rejected' ? meta.reason : undefined,
      detailsFailure: details.status === 'rejected' ? details.reason : undefined,
    },
  };
}

const messageOf = (outcome: PromiseSettledResult<unknown>, fallback: string): string | null =>
  outcome.status === 'rejected' ? outcome.reason?.message || fallback : null;
