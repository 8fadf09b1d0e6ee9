import { useEffect, useState } from 'react';
import { isRecord } from '#/backend/api/readers';
import { createQueue } from '#/backend/storage/queue';
import { asyncStore } from '#/platform/kv';
import { type HealthMetric, healthMetrics } from './healthMetrics';

/** The id of the chosen series, by metric. */
export type HealthSourcePreferences = Partial<Record<HealthMetric, string>>;

const keyOf = (owner: number) => `xelto:health:sources:v1:${owner}`;

/** Each choice is added to those before it, so they are written in their order. */
const inTurn = createQueue();

/** Fails where the phone has something that can't be read. */
function readChoices(text: string | null): HealthSourcePreferences {
  const stored: unknown = JSON.parse(text ?? '{}');
  if (!isRecord(stored)) return {};
  const known = healthMetrics.filter((metric) => typeof stored[metric] === 'string');
  return Object.fromEntries(known.map((metric) => [metric, stored[metric]]));
}

const storedChoices = async (owner: number) => readChoices(await asyncStore.get(keyOf(owner)));

const keepChoice = (owner: number, metric: HealthMetric, id: string): Promise<void> =>
  inTurn(async () => {
    const text = await asyncStore.get(keyOf(owner));
    let before: HealthSourcePreferences = {};
    try {
      before = readChoices(text);
    } catch {
      // Nothing can be saved of it: the choices begin anew.
    }
    await asyncStore.set(keyOf(owner), JSON.stringify({ ...before, [metric]: id }));
  });

interface Held {
  owner: number;
  preferences: HealthSourcePreferences;
  failed: boolean;
}

const none: HealthSourcePreferences = {};

/** The sources that the user has chosen on this phone. */
export function useSourceChoices(owner: number | undefined) {
  const [last, setHeld] = useState<Held>();
  const held = last?.owner === owner ? last : undefined;

  useEffect(() => {
    if (owner === undefined) return undefined;
    let isCurrent = true;
    // What was chosen meanwhile is newer.
    const show = (stored: HealthSourcePreferences, failed: boolean) =>
      isCurrent &&
      setHeld((before) =>
        before?.owner === owner
          ? { ...before, preferences: { ...stored, ...before.preferences } }
          : { owner, preferences: stored, failed },
      );
    storedChoices(owner).then(
      (stored) => show(stored, false),
      () => show(none, true),
    );
    return () => {
      isCurrent = false;
    };
  }, [owner]);

  return {
    preferences: held?.preferences ?? none,
    preferencesReady: held !== undefined,
    saveError: held?.failed ?? false,
    choose(metric: HealthMetric, id: string) {
      if (owner === undefined) return;
      setHeld((before) => {
        const chosen = before?.owner === owner ? before.preferences : none;
        return { owner, preferences: { ...chosen, [metric]: id }, failed: false };
      });
      keepChoice(owner, metric, id).catch(() =>
        setHeld((before) => (before?.owner === owner ? { ...before, failed: true } : before)),
      );
    },
  };
}
