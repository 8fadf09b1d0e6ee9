import { registerSignOutStep } from '#/backend/session/signOutSteps';
import { createHeld, useHeld } from '#/backend/store/held';
import type { Id } from '#/backend/types';

/**
 * What the user has read since signing in. An answer that was asked for before the server heard of it
 * still calls such a notice unread.
 */
const marks = createHeld<ReadonlySet<Id>>(new Set());
registerSignOutStep('store', () => marks.set(new Set()));

export const addReadMarks = (ids: readonly Id[]): void =>
  marks.set(new Set([...marks.get(), ...ids]));

export const removeReadMark = (id: Id): void =>
  marks.set(new Set([...marks.get()].filter((each) => each !== id)));

export const useReadMarks = (): ReadonlySet<Id> => useHeld(marks);
