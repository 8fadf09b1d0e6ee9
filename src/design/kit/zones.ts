import { twoDigits } from '#/locale/digits';
import { zoneGradient } from '../theme/accents';
import { isFiniteNumber } from './plot';
import type { PercentBarItem } from './XeltoHorizontalBarList';

/** A training zone as the server reports the time spent in it. */
export interface ZoneTimeRecord {
  label: string;
  percent_in_zone: number;
  time_in_seconds: number;
  minimum?: number | null;
  maximum?: number | null;
}

/** "raw" keeps the server's names, "index" counts the zones, "name" keeps only real names. */
export type ZoneLabelMode = 'name' | 'index' | 'raw';

/** Some zones are only named after their bounds, as in "Zone 120-140". */
const NAMED_BY_BOUNDS = /^zone\s*[\d.]+\s*[-–]\s*[\d.]+$/i;

export function zoneBarLabel(label: string, at: number, mode: ZoneLabelMode): string {
  const counted = mode === 'index' || (mode === 'name' && NAMED_BY_BOUNDS.test(label.trim()));
  return counted ? `Z${at + 1}` : label;
}

/** Hours come first only where there are any. */
export function zoneDuration(seconds: number): string {
  const whole = isFiniteNumber(seconds) ? Math.max(0, seconds) : 0;
  const hours = whole >= 3600 ? `${twoDigits(whole / 3600)}:` : '';
  return `${hours}${twoDigits((whole % 3600) / 60)}:${twoDigits(whole % 60)}`;
}

function boundsText(...bounds: (number | null | undefined)[]): string | undefined {
  const known = bounds.filter((bound) => bound !== null && bound !== undefined);
  return known.length === bounds.length ? known.join(' – ') : undefined;
}

export const zoneBars = (zones: readonly ZoneTimeRecord[], mode: ZoneLabelMode): PercentBarItem[] =>
  zones.map((zone, at) => ({
    label: zoneBarLabel(zone.label, at, mode),
    value: zone.percent_in_zone,
    valueLabel: zoneDuration(zone.time_in_seconds),
    tooltip: boundsText(zone.minimum, zone.maximum),
    ...zoneGradient(at),
  }));
