import { isRecord } from '#/backend/api/readers';
import { asyncStore } from '#/platform/kv';
import { useKept } from '#/shell/requests/useKept';
import { type HealthMetric, healthMetrics } from './healthMetrics';

/** The id of the chosen series, by metric. */
export type HealthSourcePreferences = Partial<Record<HealthMetric, string>>;

const keyOf = (owner: number) => `xelto:health:sources:v1:${owner}`;

/** Fails where the phone has something that can't be read. */
function readChoices(text: string | null): HealthSourcePreferences {
  const stored: unknown = JSON.parse(text ?? '{}');
  if (!isRecord(stored)) return {};
  const known = healthMetrics.filter((metric) => typeof stored[metric] === 'string');
  return Object.fromEntries(known.map((metric) => [metric, stored[metric]]));
}

const storedChoices = async (owner: number) => readChoices(await asyncStore.get(keyOf(owner)));

/** Adds a choice to those that the phone has by now. */
async function keepChoice(owner: number, metric: HealthMetric, id: string): Promise<void> {
  const text = await asyncStore.get(keyOf(owner));
  let before: HealthSourcePreferences = {};
  try {
    before = readChoices(text);
  } catch {
    // Nothing can be saved of it: the choices begin anew.
  }
  await asyncStore.set(keyOf(owner), JSON.stringify({ ...before, [metric]: id }));
}

const none: HealthSourcePreferences = {};

/** The sources that the user has chosen on this phone. */
export function useSourceChoices(owner: number | undefined) {
  const [preferences, choose, { ready, failed }] = useKept({
    key: owner === undefined ? undefined : keyOf(owner),
    read: async () => (owner === undefined ? none : storedChoices(owner)),
    usual: none,
  });
  return {
    preferences,
    preferencesReady: ready,
    saveError: failed,
    choose(metric: HealthMetric, id: string) {
      if (owner === undefined) return;
      choose(
        (before) => ({ ...before, [metric]: id }),
        () => keepChoice(owner, metric, id),
      );
    },
  };
}
