import { answerPart } from '../api/readers';
import { knownAuthToken } from '../session/authSession';
import { amendCopy, offlineEntryName } from '../storage/offlineReads';
import type { Answer, Id, WorkoutRecord } from '../types';

type Listener = (id: Id, saved: Partial<WorkoutRecord>) => void;

const listeners = new Set<Listener>();

/**
 * Tells what the server has confirmed of a workout: that is shown, also by the phone's copy, until
 * the next read has it.
 */
export function noteWorkoutSaved(id: Id, fields: Partial<WorkoutRecord>): void {
  // What is undefined wasn't sent.
  const sent = Object.entries(fields).filter(([, value]) => value !== undefined);
  const saved: Partial<WorkoutRecord> = Object.fromEntries(sent);
  const copy = offlineEntryName(`workout:${id}`);
  amendCopy<Answer<{ workout?: WorkoutRecord }>>(knownAuthToken(), copy, (answer) => {
    Object.assign(answerPart(answer, 'workout') ?? {}, saved);
  });
  for (const listener of [...listeners]) listener(id, saved);
}

export function subscribeSavedWorkouts(listener: Listener): () => void {
  listeners.add(listener);
  return () => void listeners.delete(listener);
}
