import { useState } from 'react';
import { addToStorage, getFromStorage } from '#/backend/storage/durableStore';
import { useKept } from '#/shell/requests/useKept';
import { positiveNumber } from '#/workout-model/numbers';

const goalIn = (stored: unknown): number | null =>
  typeof stored === 'number' ? positiveNumber(stored) : null;

/** The goal that this phone keeps under a key; undefined until it has been read. */
export function useRecordGoal(key: string) {
  const [goal, choose, { ready }] = useKept({
    key,
    read: async () => goalIn(await getFromStorage({ key })),
    usual: null,
  });
  const [saving, setSaving] = useState(false);

  /** Null removes it. Tells whether the phone has kept it. */
  const save = async (value: number | null): Promise<boolean> => {
    setSaving(true);
    const kept = await addToStorage({ key, value }).then(
      () => true,
      () => false,
    );
    if (kept) choose(() => value);
    setSaving(false);
    return kept;
  };
  return { goal: ready ? goal : undefined, saving, save };
}
