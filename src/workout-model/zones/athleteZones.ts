import { ApiService } from '#/backend/api/apiService';
import type { Read } from '#/backend/api/read';
import { answerField, listIn, textOf } from '#/backend/api/readers';
import type { Answer, AthleteZones, Id, ZoneRange, ZoneSet } from '#/backend/types';
import { serverNumber } from '../numbers';
import { buildIntensityThresholds } from '../targets/intensityThresholds';
import { fromPercent, type IntensityThresholds, metricThreshold } from '../targets/metrics';

/** An athlete's zones and the methods that make some, for whoever needs them. */
export const zonesOf = (athleteId: Id): Read<AthleteZones> => ({
  name: `zones:${athleteId}`,
  athleteId,
  ask: (options) => ApiService.getAthleteZones(athleteId, options),
  kept: () => ApiService.keptAthleteZones(athleteId),
  find: readZones,
});

export function readZones(answer: Answer<AthleteZones>): AthleteZones | undefined {
  const zones = answerField(answer, 'zones');
  const types = answerField(answer, 'types');
  if (!zones) return types && { types };
  const thresholds = buildIntensityThresholds(null, zones);
  return {
    types,
    zones: {
      ...zones,
      power_zones: readSet(zones.power_zones, 'percentOfFtp', thresholds),
      heart_rate_zones: readSet(zones.heart_rate_zones, 'percentOfLTHR', thresholds),
      speed_zones: readSet(zones.speed_zones, 'percentOfThresholdSpeed', thresholds),
    },
  };
}

/** Where the server has a kind's zones in percent alone, the threshold makes values of them. */
function readSet(
  set: ZoneSet | null | undefined,
  metric: string,
  thresholds: IntensityThresholds,
): ZoneSet {
  const known = listIn<ZoneRange>(set?.zones);
  const rows = known ?? listIn<ZoneRange>(set?.range_percent) ?? [];
  const in_percent = !known && metricThreshold(metric, thresholds) === null;
  const bound = (value: unknown) => {
    const number = serverNumber(value);
    if (number === null || known) return number;
    return fromPercent(number, metric, thresholds) ?? number;
  };
  // One that can't be read keeps its place: zones are known by their numbers.
  const zones = rows.map((row) => ({
    label: row?.label == null ? null : textOf(row.label),
    minimum: bound(row?.minimum),
    maximum: bound(row?.maximum),
  }));
  return { ...set, zones, in_percent };
}
