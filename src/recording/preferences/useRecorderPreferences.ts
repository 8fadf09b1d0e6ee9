/*
 * Gives a component the recorder preferences of one sport and a way to change them. All sports are
 * stored together as one JSON record, so each write carries every profile, though a change touches
 * only the given sport.
 */
import { useEffect, useEffectEvent } from 'react';
import { asyncStore } from '#/platform/kv';
import { useKept } from '#/shell/requests/useKept';
import type { RecordingSport } from '../types';
import {
  parseRecorderPreferences,
  parseRecorderProfiles,
  type RecorderPreferences,
  type RecorderProfiles,
} from './preferences';

const KEY = 'XELTO_RECORDER_PROFILES_V1';

const usual = parseRecorderProfiles(null);

async function read(): Promise<RecorderProfiles> {
  try {
    return parseRecorderProfiles(JSON.parse((await asyncStore.get(KEY)) ?? 'null'));
  } catch {
    // A failed read and damaged JSON both end here, so reading never rejects.
    return usual;
  }
}

const write = (profiles: RecorderProfiles) => asyncStore.set(KEY, JSON.stringify(profiles));

/** The preferences of a sport. They are kept on this phone, for each sport apart. */
export function useRecorderPreferences(sport: RecordingSport) {
  const [profiles, choose, { ready, failed }] = useKept({ key: KEY, read, usual });

  // Chooses the profiles as they are, which writes the repaired form back once reading is done.
  const keepRepaired = useEffectEvent(() => choose((all) => all, write));
  useEffect(() => {
    if (ready) keepRepaired();
  }, [ready]);

  const update = (patch: Partial<RecorderPreferences>): void => {
    // Before the stored ones are known they would be overwritten.
    if (!ready) return;
    // The patch goes through the parser as well, so an impossible value falls back to its default
    // before it is kept.
    choose(
      (all) => ({ ...all, [sport]: parseRecorderPreferences({ ...all[sport], ...patch }, sport) }),
      write,
    );
  };
  return { preferences: profiles[sport], update, ready, saveError: failed };
}
