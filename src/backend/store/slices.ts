/*
 * Describes the state of the store and computes the next state from an action. rootReducer offers
 * the action to one function per slice, and a slice that ignores it hands back the value it was
 * given, by which the root tells what changed. One action may reach several slices: a saved
 * profile goes through withSaved into the header, the athlete and Me, and a failed profile read
 * marks the header and the athlete through withReadError.
 */
import type { Athlete, CalendarDayItem, CalendarNote, Id, Me, Roster } from '#/backend/types';
import {
  GET_ATHLETE,
  GET_CALENDAR,
  GET_ME,
  GET_NOTE,
  GET_PROFILE,
  GET_REFRESH,
  NOTE_ERROR,
  NOTE_USER_ERROR,
  PROFILE_ERROR,
  PROFILE_SAVED,
  PROFILE_USER_ERROR,
  PURGE_CALENDAR,
  RECORDING_UPDATE_PAIRED,
  RECORDING_UPDATE_STATE,
  RESET_ATHLETE,
  RESET_HEADER,
  RESET_ME,
  RESET_METRICS,
  RESET_NOTE,
  type StoreAction,
} from './actions';
import { OFFLINE_TEXT, READ_FAILED_TEXT } from './errorTexts';
import { sameId } from './ids';
import { type NotificationsSlice, notificationsSlice } from './notificationsSlice';
import { type WorkoutSlice, workoutSlice } from './workoutSlice';

export type HeaderSlice = (Roster & { error?: string }) | null;
/** After a failed read it may hold nothing but the error: ask for its id. */
export type AthleteSlice = (Partial<Athlete> & { error?: string }) | null;
export type MeSlice = Me | null;
export type MetricsSlice = null;
/** A new number asks the screens that watch it to reload. */
export type RefreshSlice = number | null;
export type NotesSlice = { note?: CalendarNote | null; error?: string } | null;
export type CalendarSlice = CalendarDayItem[] | null;

export interface PairedSensor {
  id: string;
  name: string;
  type: string;
}

/** The recorder's latest snapshot; other screens read whether it runs and for whom. */
export interface RecordingSnapshot {
  status?: string;
  userId?: Id | null;
  [field: string]: unknown;
}

export interface RecordingSlice {
  recordingState: RecordingSnapshot | null;
  pairedSensors: PairedSensor[];
}

export interface RootState {
  header: HeaderSlice;
  athlete: AthleteSlice;
  metrics: MetricsSlice;
  refresh: RefreshSlice;
  workout: WorkoutSlice;
  notifs: NotificationsSlice;
  Me: MeSlice;
  notes: NotesSlice;
  calendar: CalendarSlice;
  recording: RecordingSlice;
}

export const initialState: RootState = {
  header: null,
  athlete: null,
  metrics: null,
  refresh: null,
  workout: null,
  notifs: null,
  Me: null,
  notes: null,
  calendar: null,
  recording: { recordingState: null, pairedSensors: [] },
};

/**
 * Ties each reducer to the type of its own field: a field added to RootState doesn't compile until
 * it has a reducer here.
 */
type Slices = {
  [Name in keyof RootState]: (state: RootState[Name], action: StoreAction) => RootState[Name];
};

const slices: Slices = {
  header(state, { type, payload }) {
    // The answer replaces the slice whole, so the error of an earlier failed read goes with it.
    if (type === GET_PROFILE) return { ...(payload as Roster) };
    if (type === RESET_HEADER) return null;
    if (type === PROFILE_SAVED && Array.isArray(state?.athletes)) {
      // Only the list and the matching row are new objects; the rows of other athletes stay the
      // same.
      return { ...state, athletes: state.athletes.map((athlete) => withSaved(athlete, payload)) };
    }
    return withReadError(state, type);
  },
  athlete(state, { type, payload }) {
    if (type === GET_ATHLETE) return { ...(payload as Athlete) };
    if (type === RESET_ATHLETE) return null;
    if (type === PROFILE_SAVED) return withSaved(state, payload);
    return withReadError(state, type);
  },
  metrics: (state, { type }) => (type === RESET_METRICS ? null : state),
  refresh: (state, { type, payload }) => (type === GET_REFRESH ? (payload as RefreshSlice) : state),
  workout: workoutSlice,
  notifs: notificationsSlice,
  Me(state, { type, payload }) {
    if (type === GET_ME) return payload as Me;
    if (type === RESET_ME) return null;
    if (type !== PROFILE_SAVED) return state;
    const user = withSaved(state?.user, payload);
    // An unchanged user means that the save was somebody else's, or that nobody is held. Spreading
    // regardless would make a new object, and turn null into a record without a user.
    return user === state?.user ? state : { ...state, user };
  },
  notes(state, { type, payload }) {
    if (type === GET_NOTE) return payload as NotesSlice;
    if (type === NOTE_ERROR) return { ...state, error: READ_FAILED_TEXT };
    if (type === NOTE_USER_ERROR) return { ...state, error: OFFLINE_TEXT };
    return type === RESET_NOTE ? null : state;
  },
  calendar(state, { type, payload }) {
    if (type === GET_CALENDAR) return payload as CalendarSlice;
    return type === PURGE_CALENDAR ? null : state;
  },
  // No reset has a branch here, so the paired sensors stay through a sign-out. Each update
  // replaces one field and keeps the other.
  recording(state, { type, payload }) {
    if (type === RECORDING_UPDATE_STATE) {
      return { ...state, recordingState: payload as RecordingSnapshot };
    }
    if (type === RECORDING_UPDATE_PAIRED) {
      return { ...state, pairedSensors: payload as PairedSensor[] };
    }
    return state;
  },
};

/**
 * What was read before stays beside the error. Spreading null adds nothing, so an empty slice
 * becomes one with the error alone.
 */
function withReadError<Slice extends object | null>(state: Slice, type: string) {
  if (type === PROFILE_ERROR) return { ...state, error: READ_FAILED_TEXT };
  if (type === PROFILE_USER_ERROR) return { ...state, error: OFFLINE_TEXT };
  return state;
}

/** The person with what was saved, or the very same record when it is somebody else's. */
function withSaved<P extends Partial<Athlete> | null | undefined>(person: P, payload: unknown): P {
  // `id` is taken out so that the held one keeps its form: '6' stays text when the save says 6.
  // `setting` is taken out to be merged a level deeper: { ftp: 250 } and { weight: 61 } give both,
  // where a plain spread would lose the ftp.
  const { id, setting, ...saved } = payload as Athlete;
  if (!person || !sameId(person.id, id)) return person;
  return {
    ...person,
    ...saved,
    ...(setting && { setting: { ...person.setting, ...setting } }),
  };
}

/** A slice that an action doesn't concern stays the very same value, and so does the state. */
export function rootReducer(state: RootState, action: StoreAction): RootState {
  const changed: Partial<RootState> = {};
  const update = <Name extends keyof RootState>(name: Name) => {
    // Reads the state from before the action, not `changed`, so the slices can't see each other's
    // results and their order doesn't matter.
    const next = slices[name](state[name], action);
    if (next !== state[name]) changed[name] = next;
  };
  for (const name of Object.keys(slices) as (keyof RootState)[]) update(name);
  return Object.keys(changed).length > 0 ? { ...state, ...changed } : state;
}
