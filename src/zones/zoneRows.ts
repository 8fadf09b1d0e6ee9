import type { ZoneRange } from '#/backend/types';
import { MISSING } from '#/locale/digits';
import { getLocale, t } from '#/locale/translate';
import { leftToRight, normalizeZoneInput } from '#/workout-model/digits';
import { positiveNumber } from '#/workout-model/numbers';
import { formatPaceFromSpeedMps } from '#/workout-model/pace';
import { zoneLabel } from '#/workout-model/zones/methodName';
import { hasOpenPowerCeiling } from '#/workout-model/zones/openCeiling';
import {
  powerZonePercentRange,
  powerZoneScale,
  powerZoneSegment,
  trainingZoneFill,
  trainingZoneScale,
} from '#/workout-model/zones/scales';
import { formatZonePaceRange } from '#/workout-model/zones/speedZones';
import type { ZoneKind } from '#/workout-model/zones/zoneKinds';
import type { EditableZones } from './editableZones';

export type ShownZones = Pick<EditableZones, 'zones' | 'ftp' | 'inPercent'>;

/** A saved zone as the list shows it. */
export interface ZoneRow {
  name: string;
  range: string;
  /** A power zone in percent of the FTP. */
  hint: string | null;
  /** How far its bar reaches, in percent of the track. */
  fill: number;
  color: string;
  /** Without an upper limit. */
  open: boolean;
}

/** "Zone 2", alone or with its bounds, is no name of its own. */
const NUMBERED = /^zone\s+\d+[\s:\-\d%]*$/i;

function zoneName(label: string | null | undefined, index: number): string {
  if (NUMBERED.test(normalizeZoneInput(label ?? '').trim()))
    return t('athleteSettings.powerEditor.zone', { number: index + 1 });
  return zoneLabel(label, getLocale());
}

function rangeText(kind: ZoneKind, { minimum, maximum }: ZoneRange, open: boolean): string {
  if (minimum == null || maximum == null) return MISSING;
  // Those that were known in percent needn't be whole.
  const [from, to] = [Math.round(minimum), Math.round(maximum)];
  if (kind === 'power') {
    return open
      ? t('athleteSettings.powerZoneFrom', { value: from })
      : t('athleteSettings.powerEditor.range', { minimum: from, maximum: to });
  }
  if (kind === 'heart_rate')
    return `${leftToRight(`${from} – ${to}`)} ${t('athleteSettings.trainingEditor.bpm')}`;
  if (minimum === 0 && maximum > 0) {
    const slower = t('athleteSettings.trainingEditor.slowerPace', { pace: '' }).trim();
    return `${leftToRight(formatPaceFromSpeedMps(maximum))} ${slower}`;
  }
  const paces = formatZonePaceRange(minimum, maximum).replace('/km', '').trim();
  return `${leftToRight(paces)} ${t('athleteSettings.trainingEditor.perKm')}`;
}

function percentText(zones: readonly ZoneRange[], index: number, ftp: number): string | null {
  const percent = powerZonePercentRange(zones, index, ftp);
  if (!percent) return null;
  return percent.open
    ? t('athleteSettings.powerEditor.percentGreater', { value: percent.low })
    : t('athleteSettings.powerEditor.percentRange', {
        minimum: percent.low,
        maximum: percent.high,
      });
}

/** From green for the easiest zone to red for the hardest. */
const zoneHue = (index: number, count: number): number =>
  100 - (index / Math.max(1, count - 1)) * 96;

export function zoneRows(kind: ZoneKind, { zones, ftp, inPercent }: ShownZones): ZoneRow[] {
  // Percents are drawn like the watts of somebody whose threshold is 100.
  const power = kind === 'power' || inPercent;
  const threshold = inPercent ? 100 : ftp;
  const powerScale = powerZoneScale(zones, threshold);
  const scale = trainingZoneScale(kind === 'speed' ? 'pace' : 'heart', zones);
  return zones.map((zone, index) => {
    const { minimum, maximum } = zone;
    const open = power && index === zones.length - 1 && hasOpenPowerCeiling(maximum, threshold);
    const segment = powerZoneSegment(minimum, maximum, threshold, powerScale, open);
    const percent = power ? percentText(zones, index, threshold) : null;
    return {
      name: zoneName(zone.label, index),
      range: inPercent ? (percent ?? MISSING) : rangeText(kind, zone, open),
      hint: inPercent ? null : percent,
      fill: power
        ? segment.start + segment.width
        : trainingZoneFill(maximum, scale.factor, scale.maximum),
      color: `hsl(${zoneHue(index, zones.length)}, 78%, 64%)`,
      open,
    };
  });
}

/** The threshold pace that the form comes to; null where it is the saved one. */
export function estimatedPace(speed: number | undefined, savedPace: string): string | null {
  const pace = positiveNumber(speed) === null ? null : formatPaceFromSpeedMps(speed);
  return pace === savedPace ? null : pace;
}
