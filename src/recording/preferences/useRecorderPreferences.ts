import { useEffect, useState } from 'react';
import { createQueue } from '#/backend/storage/queue';
import { asyncStore } from '#/platform/kv';
import type { RecordingSport } from '../types';
import {
  parseRecorderPreferences,
  parseRecorderProfiles,
  type RecorderPreferences,
} from './preferences';

const KEY = 'XELTO_RECORDER_PROFILES_V1';

/** One write after the other, so that the latest choice is what stays. */
const inTurn = createQueue();

async function storedProfiles() {
  try {
    const text = await asyncStore.get(KEY);
    return text === null ? undefined : parseRecorderProfiles(JSON.parse(text));
  } catch {
    // The defaults serve as well.
    return undefined;
  }
}

/** The preferences of a sport. They are kept on this phone, for each sport apart. */
export function useRecorderPreferences(sport: RecordingSport) {
  const [profiles, setProfiles] = useState(() => parseRecorderProfiles(null));
  const [ready, setReady] = useState(false);
  const [saveError, setSaveError] = useState(false);

  useEffect(() => {
    let open = true;
    void storedProfiles().then((stored) => {
      if (!open) return;
      if (stored) setProfiles(stored);
      setReady(true);
    });
    return () => {
      open = false;
    };
  }, []);

  useEffect(() => {
    if (!ready) return undefined;
    let latest = true;
    const ended = (failed: boolean) => () => {
      if (latest) setSaveError(failed);
    };
    inTurn(() => asyncStore.set(KEY, JSON.stringify(profiles))).then(ended(false), ended(true));
    return () => {
      latest = false;
    };
  }, [profiles, ready]);

  const update = (patch: Partial<RecorderPreferences>) =>
    setProfiles((all) => ({
      ...all,
      [sport]: parseRecorderPreferences({ ...all[sport], ...patch }, sport),
    }));

  return { preferences: profiles[sport], update, ready, saveError };
}
