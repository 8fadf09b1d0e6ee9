import { useEffect, useState } from 'react';
import { addToStorage, getFromStorage } from '#/backend/storage/durableStore';
import { positiveNumber } from '#/workout-model/numbers';

const goalIn = (stored: unknown): number | null =>
  typeof stored === 'number' ? positiveNumber(stored) : null;

/** The goal that this phone keeps under a key; undefined until it has been read. */
export function useRecordGoal(key: string) {
  const [goal, setGoal] = useState<number | null>();
  const [saving, setSaving] = useState(false);
  useEffect(() => {
    let left = false;
    const show = (stored: unknown) => !left && setGoal(goalIn(stored));
    getFromStorage({ key }).then(show, () => show(null));
    return () => {
      left = true;
    };
  }, [key]);

  /** Null removes it. Tells whether the phone has kept it. */
  const save = async (value: number | null): Promise<boolean> => {
    setSaving(true);
    try {
      await addToStorage({ key, value });
      setGoal(value);
      return true;
    } catch {
      return false;
    } finally {
      setSaving(false);
    }
  };
  return { goal, saving, save };
}
