import type { ZoneSettings } from '#/backend/types';
import { positiveNumber, roundTo } from '#/workout-model/numbers';
import {
  FTP_PERCENT_MAX,
  getCategoryFromPrimaryMetric,
  HR_PERCENT_MAX,
  type IntensityThresholds,
  metricRule,
  metricThreshold,
} from '#/workout-model/targets/metrics';
import { hasOpenPowerCeiling } from '#/workout-model/zones/openCeiling';
import { trainingZoneNumber } from './zoneLabels';

/** A zone as the workout builder offers it, in percent of the metric's threshold. */
export interface BuilderZoneRange {
  label: string;
  number: number;
  minimum: number;
  maximum: number;
}

/** Where an athlete's settings keep the zones of each kind of target. */
export const ZONE_SETS = {
  power: 'power_zones',
  hr: 'heart_rate_zones',
  speed: 'speed_zones',
} as const;

/** What turns a row's values into percent of the metric's threshold; null when nothing can. */
function percentFactor(
  absolute: boolean,
  metric: string | null | undefined,
  thresholds: IntensityThresholds,
): number | null {
  const threshold = metricThreshold(metric, thresholds);
  if (absolute) return threshold && 100 / threshold;
  // Heart-rate zones are kept in percent of the threshold heart rate.
  if (metricRule(metric)?.threshold !== 'maxHr') return 1;
  const ltHr = positiveNumber(thresholds.ltHr);
  return threshold && ltHr && ltHr / threshold;
}

export function getBuilderZoneRanges(
  settings: ZoneSettings | null | undefined,
  metric: string | null | undefined,
  thresholds: IntensityThresholds,
): BuilderZoneRange[] {
  const category = getCategoryFromPrimaryMetric(metric);
  const set = category && settings?.[ZONE_SETS[category]];
  const rows = set?.zones ?? [];
  const absolute = !set?.in_percent;
  const factor = percentFactor(absolute, metric, thresholds);
  if (factor === null) return [];

  const highest = category === 'hr' ? HR_PERCENT_MAX : FTP_PERCENT_MAX;
  return rows.flatMap(({ label, minimum: from, maximum: to }, index) => {
    if (from == null || to == null || from < 0 || to < from) return [];
    const open =
      category === 'power' &&
      index === rows.length - 1 &&
      hasOpenPowerCeiling(to, absolute ? thresholds.ftp : 100);
    const maximum = open ? highest : roundTo(to * factor, 6);
    if (maximum > highest) return [];
    return {
      label: label || `Z${index + 1}`,
      number: trainingZoneNumber(label ?? '') ?? index + 1,
      minimum: roundTo(from * factor, 6),
      maximum,
    };
  });
}
