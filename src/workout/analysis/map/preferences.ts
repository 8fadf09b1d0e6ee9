/*
 * Keeps the map's switches and the shift of the planned structure in the phone's store. Reads fall
 * back to a default and writes swallow their failure, so callers needn't catch a rejected promise.
 */
import { asyncStore } from '#/platform/kv';
import { shortClock } from '#/workout-model/clock';
import { serverNumber } from '#/workout-model/numbers';

export const AUTO_ZOOM_ON_SELECTION_KEY = 'xelto_wm_auto_zoom_selection';
export const SHOW_STRUCTURE_KEY = 'xelto_wm_show_structure';
export const structureOffsetKey = (workoutId: number | string): string =>
  `xelto_wm_structure_offset_${workoutId}`;

/** What is chosen counts while the app runs, also when the phone can't keep it. */
const attempt = (write: Promise<void>): Promise<void> => write.catch(() => undefined);

/**
 * Null means never written and gives the default, as does a failing read; any text but '1' is off.
 */
async function readSwitch(key: string, unknown: boolean): Promise<boolean> {
  try {
    const text = await asyncStore.get(key);
    return text === null ? unknown : text === '1';
  } catch {
    return unknown;
  }
}

const keepSwitch = (key: string, on: boolean) => attempt(asyncStore.set(key, on ? '1' : '0'));

export const readAutoZoomOnSelection = () => readSwitch(AUTO_ZOOM_ON_SELECTION_KEY, false);
export const persistAutoZoomOnSelection = (on: boolean) =>
  keepSwitch(AUTO_ZOOM_ON_SELECTION_KEY, on);

/**
 * Shown unless switched off, whereas the automatic zoom is off until chosen.
 */
export const readShowStructure = () => readSwitch(SHOW_STRUCTURE_KEY, true);
export const persistShowStructure = (on: boolean) => keepSwitch(SHOW_STRUCTURE_KEY, on);

/** By how many seconds the planned structure is shifted over what was recorded. */
export const readStructureOffset = (workoutId: number | string): Promise<number> =>
  asyncStore.get(structureOffsetKey(workoutId)).then(
    (text) => serverNumber(text) ?? 0,
    () => 0,
  );

/**
 * A missing key already reads as 0, so a shift of 0 removes it and leaves no entry behind for that
 * workout.
 */
export const persistStructureOffset = (workoutId: number | string, seconds: number) => {
  const key = structureOffsetKey(workoutId);
  return attempt(seconds === 0 ? asyncStore.remove(key) : asyncStore.set(key, String(seconds)));
};

/** As in "+1:30" or "−1:02:05". */
export const formatStructureOffset = (seconds: number): string =>
  `${seconds >= 0 ? '+' : '−'}${shortClock(Math.abs(Math.round(seconds)))}`;
