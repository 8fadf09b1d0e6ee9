import type { KeyBelow } from '#/locale/texts';
import { t } from '#/locale/translate';
import type { PowerProfileGroup } from '../data/powerProfile';
import { POWER_CLASSES, type PowerInterval } from '../data/powerProfileRanges';

/** In the order in which they are always shown. */
export const POWER_PROFILE_INTERVALS: readonly PowerInterval[] = [
  'power5sec',
  'power1min',
  'power5min',
  'power20min',
];

/** The classes on the scale of the scores, the lowest first. */
export const POWER_PROFILE_CLASS_BANDS = [
  { key: 'untrained', min: 0, max: 15 },
  { key: 'fair', min: 15, max: 27 },
  { key: 'moderate', min: 27, max: 38 },
  { key: 'good', min: 38, max: 50 },
  { key: 'veryGood', min: 50, max: 64 },
  { key: 'excellent', min: 64, max: 76 },
  { key: 'exceptional', min: 76, max: 87 },
  { key: 'worldClass', min: 87, max: 100 },
] as const;

/** The same as the server names them. */
export const POWER_PROFILE_CATEGORY_NAMES: readonly string[] = [...POWER_CLASSES].reverse();

export const classLabel = (key: KeyBelow<'charts.powerProfile.zones'>): string =>
  t(`charts.powerProfile.zones.${key}`);

/** A class that the app doesn't know keeps the server's name. */
export function categoryLabel(category: string): string {
  const band = POWER_PROFILE_CLASS_BANDS[POWER_PROFILE_CATEGORY_NAMES.indexOf(category)];
  return band ? classLabel(band.key) : category;
}

export const intervalLabel = (interval: PowerInterval): string =>
  t(`charts.powerProfile.intervals.${interval}`);

export const orderedGroups = (groups: readonly PowerProfileGroup[]): PowerProfileGroup[] =>
  POWER_PROFILE_INTERVALS.flatMap(
    (interval) => groups.find(({ intervalKey }) => intervalKey === interval) ?? [],
  );
