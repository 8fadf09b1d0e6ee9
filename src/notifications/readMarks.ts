import { useSyncExternalStore } from 'react';
import { registerSignOutStep } from '#/backend/session/signOutSteps';
import type { Id } from '#/backend/types';

/**
 * What the user has read since signing in. An answer that was asked for before the server heard of it
 * still calls such a notice unread.
 */
let marks: ReadonlySet<Id> = new Set();
const listeners = new Set<() => void>();

function change(next: ReadonlySet<Id>): void {
  marks = next;
  for (const listener of [...listeners]) listener();
}

export const addReadMarks = (ids: readonly Id[]): void => change(new Set([...marks, ...ids]));

export const removeReadMark = (id: Id): void =>
  change(new Set([...marks].filter((each) => each !== id)));

registerSignOutStep('store', () => change(new Set()));

function subscribe(listener: () => void): () => void {
  listeners.add(listener);
  return () => void listeners.delete(listener);
}

export const useReadMarks = (): ReadonlySet<Id> =>
  useSyncExternalStore(
    subscribe,
    () => marks,
    () => marks,
  );
