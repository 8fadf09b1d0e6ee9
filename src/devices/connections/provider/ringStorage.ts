/*
 * Stores a user's ring, its readings and the step goal, each under a key of its own that contains
 * the owner, so that users sharing a phone stay apart. The ring and the goal are checked when
 * read, and what doesn't fit gives null.
 */
import type { Id } from '#/backend/types';
import type { RingHistory } from '#/devices/protocols/ring/history';
import { asyncStore } from '#/platform/kv';
import { parseJson } from '#/platform/parseJson';
import type { SavedRing } from '#/shell/chrome/deviceConnections';
import { deviceTexts } from '../sync/deviceTexts';

const MOST_STEPS = 100_000;

export const isStepGoal = (steps: number): boolean =>
  Number.isInteger(steps) && steps >= 1 && steps <= MOST_STEPS;

/** What the phone keeps of a user's ring. Its readings lie encrypted. */
export function ringStorage(owner: Id) {
  const key = `xelto:ring:${owner}`;
  const stepsKey = `${key}:step-goal`;
  const historyKey = (ring: string) => `${key}:history:${ring}`;
  return {
    async ring(): Promise<SavedRing | null> {
      const { id, name } = (parseJson(await deviceTexts.get(key)) ?? {}) as Partial<SavedRing>;
      return typeof id === 'string' && typeof name === 'string' ? { id, name, rssi: null } : null;
    },
    keepRing: ({ id, name }: SavedRing) => deviceTexts.set(key, JSON.stringify({ id, name })),
    // The readings have a key of their own and stay, so the same ring finds them when it is
    // connected again.
    dropRing: () => deviceTexts.remove(key),
    async stepGoal(): Promise<number | null> {
      // A missing value becomes 0 here, which is out of range and so gives null.
      const steps = Number(await asyncStore.get(stepsKey));
      return isStepGoal(steps) ? steps : null;
    },
    keepStepGoal: (steps: number) => asyncStore.set(stepsKey, String(steps)),
    history: async (ring: string) =>
      parseJson(await deviceTexts.get(historyKey(ring))) as RingHistory | null,
    keepHistory: (ring: string, history: RingHistory) =>
      deviceTexts.set(historyKey(ring), JSON.stringify(history)),
  };
}
