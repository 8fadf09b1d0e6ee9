import { sealedTexts } from '#/backend/storage/sealedTexts';
import type { Id } from '#/backend/types';
import type { RingHistory } from '#/devices/protocols/ring/history';
import { asyncStore } from '#/platform/kv';
import type { SavedRing } from '#/shell/chrome/deviceConnections';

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
      const { id, name } = JSON.parse((await asyncStore.get(key)) ?? '{}') ?? {};
      return typeof id === 'string' && typeof name === 'string' ? { id, name, rssi: null } : null;
    },
    keepRing: ({ id, name }: SavedRing) => asyncStore.set(key, JSON.stringify({ id, name })),
    dropRing: () => asyncStore.remove(key),
    async stepGoal(): Promise<number | null> {
      const steps = Number(await asyncStore.get(stepsKey));
      return isStepGoal(steps) ? steps : null;
    },
    keepStepGoal: (steps: number) => asyncStore.set(stepsKey, String(steps)),
    async history(ring: string): Promise<RingHistory | null> {
      const text = await asyncStore.get(historyKey(ring));
      return JSON.parse((text && (await sealedTexts.unseal(text))) || 'null');
    },
    async keepHistory(ring: string, history: RingHistory): Promise<void> {
      await asyncStore.set(historyKey(ring), await sealedTexts.seal(JSON.stringify(history)));
    },
  };
}
