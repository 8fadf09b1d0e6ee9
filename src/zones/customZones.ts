import type { TextKey } from '#/locale/texts';
import { readThresholds, type ThresholdForm } from '#/workout-model/zones/thresholdForm';
import type { ZoneKind } from '#/workout-model/zones/zoneKinds';
import {
  type CustomZoneMode,
  customZoneBounds,
  typedBounds,
  type ZoneBounds,
} from './customBounds';

/** A zone that was typed, but isn't saved yet: its bounds follow the threshold until then. */
export interface CustomZoneEntry {
  label: string;
  minimum: string;
  maximum: string;
  mode: CustomZoneMode;
}

export function entryBounds(
  kind: ZoneKind,
  entry: Omit<CustomZoneEntry, 'label'>,
  form: ThresholdForm,
): ZoneBounds | null {
  if (kind === 'speed') return typedBounds(entry.minimum, entry.maximum);
  const threshold = kind === 'power' ? form.ftp : form.lt_hr;
  return customZoneBounds(entry.minimum, entry.maximum, entry.mode, threshold);
}

export function validateCustomZone(
  name: string,
  minimum: string,
  maximum: string,
): 'nameRequired' | 'boundsRequired' | 'badBounds' | null {
  if (name.trim() === '') return 'nameRequired';
  if (minimum === '' || maximum === '') return 'boundsRequired';
  return typedBounds(minimum, maximum) ? null : 'badBounds';
}

/** The zones to save with their threshold, or the key of the text that says what is wrong. */
export function customZonesBody(
  kind: ZoneKind,
  form: ThresholdForm,
  entries: readonly CustomZoneEntry[],
): { body: object } | { error: TextKey } {
  const read = readThresholds(kind, form);
  if ('error' in read) return read;
  if (entries.length === 0) return { error: 'athleteSettings.trainingEditor.addFirst' };
  const zones = entries.flatMap((entry) => {
    const bounds = entryBounds(kind, entry, form);
    return bounds ? { label: entry.label, ...bounds } : [];
  });
  if (zones.length < entries.length)
    return { error: 'athleteSettings.trainingEditor.customInputReview' };
  return { body: { zone_type: kind, ...read.thresholds, zones } };
}
