import type { Id } from '#/backend/types';
import { dateTextOfDay, dayOfDateKey, type ServerDay } from '#/locale/serverDay';
import { athleteOfForm, isTypingInScreen } from './unsavedForms';

interface WorkoutParams {
  id?: unknown;
  data?: unknown;
}

/**
 * A workout takes the place of the one before, as do its comments. While something typed would go
 * with that one, the new one lies on it.
 */
export const workoutOfScreen = ({ params }: { params?: WorkoutParams }): string | undefined =>
  isTypingInScreen() ? String(params?.id ?? params?.data) : undefined;

interface FormParams {
  eventId?: unknown;
  data?: {
    date?: string;
    eventId?: unknown;
    exerciseId?: unknown;
    id?: unknown;
    /** The folder of a new exercise. */
    libraryId?: unknown;
    workoutType?: unknown;
    assistantDraft?: { id: unknown };
  };
}

/** The record that a form changes; nothing for a new entry. */
function storedRecord({ eventId, data = {} }: FormParams): string | undefined {
  if (data.exerciseId !== undefined) return `exercise ${data.exerciseId}`;
  // The form of an event is told its sport as `id`.
  const record = eventId ?? data.eventId ?? data.id ?? undefined;
  return record === undefined ? undefined : String(record);
}

/** What sets a new entry apart from another one: where it is to stand, or the draft that it comes from. */
function newEntry(params: FormParams): string {
  const { assistantDraft, workoutType, date, libraryId } = params.data ?? {};
  if (assistantDraft) return `draft ${assistantDraft.id}`;
  return `new ${workoutType} ${dayOfDateKey(date)} ${libraryId} ${athleteOfForm(params)}`;
}

/**
 * A form takes the place of the one before. While something typed would go with that one, it lies on it,
 * unless both are about the same.
 */
export const formOfScreen = ({ params = {} }: { params?: FormParams }): string =>
  isTypingInScreen() ? (storedRecord(params) ?? newEntry(params)) : 'any';

/**
 * The athlete for whom a new entry is being typed. A draft has one of its own, and an exercise of the library
 * has none.
 */
export function typedFor(params: FormParams, key: string): Id | undefined {
  const { assistantDraft, libraryId } = params.data ?? {};
  const isOpen = storedRecord(params) === undefined && !assistantDraft && libraryId === undefined;
  return isOpen && isTypingInScreen(key) ? athleteOfForm(params) : undefined;
}

/** What a new entry for one day is opened with on another; nothing for one that isn't new or for that day. */
export function movedEntry(params: FormParams, from: ServerDay, to: ServerDay): object | undefined {
  const { data } = params;
  const isMoved = storedRecord(params) === undefined && dayOfDateKey(data?.date) === from;
  return isMoved ? { data: { ...data, date: dateTextOfDay(to) } } : undefined;
}
