import type { AthleteSetting, ZoneSettings } from '#/backend/types';
import { positiveNumber, serverNumber } from '../numbers';
import type { IntensityThresholds } from './metrics';

/** The first one that is known; 0 is how the server says that a threshold isn't set. */
const firstKnown = (...sources: unknown[]): number =>
  sources.map(serverNumber).find((value) => value !== null) ?? 0;

function thresholdSpeed(speed: ZoneSettings['speed_zones']): number {
  const pace = positiveNumber(speed?.pace_seconds_per_km);
  return positiveNumber(speed?.threshold) ?? (pace === null ? 0 : 1000 / pace);
}

/** An athlete's thresholds, from the zones where they say, else from the athlete's record. */
export function buildIntensityThresholds(
  owner: { setting?: AthleteSetting | null } | null | undefined,
  zones?: ZoneSettings | null,
): Required<Record<keyof IntensityThresholds, number>> {
  const setting = owner?.setting;
  return {
    ftp: firstKnown(zones?.ftp, zones?.power_zones?.threshold, setting?.ftp),
    ltHr: firstKnown(zones?.lt_hr, zones?.heart_rate_zones?.threshold, setting?.lt_hr),
    maxHr: firstKnown(zones?.max_hr, setting?.max_hr),
    thresholdSpeedMps: thresholdSpeed(zones?.speed_zones),
  };
}
