import type { Numeric, ZoneMethod } from '#/backend/types';
import { MISSING } from '#/locale/digits';
import { clamp } from '#/platform/clamp';
import { roundTo, serverNumber } from '../numbers';
import { formatPaceFromSpeedMps } from '../pace';

export const DISTANCE_5K_M = 5000;
export const DISTANCE_10K_M = 10_000;

export interface RaceResult {
  /** Metres. */
  distance: number;
  timeSeconds: number;
}

/** Seconds from minutes and seconds ("5:15") or from seconds alone. */
export function parseRaceTimeString(text: string): number | null {
  const written = text.trim();
  if (/^\d+$/.test(written)) return Number(written);
  const [, minutes, seconds] = /^(\d+):([0-5]?\d)$/.exec(written) ?? [];
  return minutes && seconds ? Number(minutes) * 60 + Number(seconds) : null;
}

const inverse = (value: number): number => (value > 0 ? 1000 / value : 0);

export const speedMpsFromPaceSecondsPerKm = inverse;
export const paceSecondsPerKmFromSpeedMps = inverse;

/** How much of a race's average speed counts as threshold speed, by the race's metres. */
export const RACE_DISTANCE_FRACTIONS: Readonly<Record<number, number>> = {
  1609: 0.92,
  [DISTANCE_5K_M]: 0.943,
  [DISTANCE_10K_M]: 0.971,
  21097.5: 0.985,
  42195: 1,
};

const knownDistances = Object.keys(RACE_DISTANCE_FRACTIONS)
  .map(Number)
  .sort((one, other) => one - other);

/** With both races the longer one tells more about the threshold. */
const RACE_DISTANCE_WEIGHTS = new Map([
  [DISTANCE_5K_M, 0.35],
  [DISTANCE_10K_M, 0.65],
]);

/** Between two known distances the fraction grows with the logarithm of the distance. */
export function fractionForDistance(distance: number): number {
  const shortest = knownDistances[0] ?? distance;
  const longest = knownDistances.at(-1) ?? distance;
  const wanted = clamp(distance, shortest, longest);
  const longer = knownDistances.find((known) => known >= wanted) ?? longest;
  const shorter = knownDistances.findLast((known) => known <= wanted) ?? shortest;
  const from = RACE_DISTANCE_FRACTIONS[shorter] ?? 1;
  const to = RACE_DISTANCE_FRACTIONS[longer] ?? 1;
  if (shorter === longer) return from;
  return from + (Math.log(wanted / shorter) / Math.log(longer / shorter)) * (to - from);
}

/** Metres per second. */
export function thresholdSpeedFromRace(distance: number, timeSeconds: number): number {
  if (!(distance > 0 && timeSeconds > 0)) return 0;
  return roundTo((distance / timeSeconds) * fractionForDistance(distance), 4);
}

export function thresholdSpeedFromRaces(races: readonly RaceResult[]): number {
  let speeds = 0;
  let weights = 0;
  for (const { distance, timeSeconds } of races) {
    const speed = thresholdSpeedFromRace(distance, timeSeconds);
    const weight = speed > 0 ? (RACE_DISTANCE_WEIGHTS.get(distance) ?? 1) : 0;
    speeds += speed * weight;
    weights += weight;
  }
  return weights > 0 ? roundTo(speeds / weights, 4) : 0;
}

const FROM_RACES = 7;

/** Such a method takes race times; every other one takes a threshold pace. */
export const isDistanceTimeMethod = (calculationTypeId: unknown): boolean =>
  serverNumber(calculationTypeId) === FROM_RACES;

interface SpeedZoneBody {
  calculation_method: ZoneMethod['id'];
  zone_type: 'speed';
  race_5k_time?: string;
  race_10k_time?: string;
  /** Metres per second; without it the input gives no threshold. */
  speed?: number;
  pace_seconds_per_km?: number;
}

export function applyLegacySpeedApiFields(
  body: Pick<SpeedZoneBody, 'speed' | 'pace_seconds_per_km'>,
  speed: number,
  pace?: number,
): void {
  if (!(speed > 0)) return;
  body.speed = speed;
  if (pace && pace > 0) body.pace_seconds_per_km = pace;
}

/** What the server calculates speed zones from, out of the texts of the form. */
export function buildSpeedZoneCalculatePayload(
  method: ZoneMethod,
  race5: string,
  race10: string,
  paceText: string,
): SpeedZoneBody {
  const body: SpeedZoneBody = { calculation_method: method.id, zone_type: 'speed' };
  if (!isDistanceTimeMethod(method.calculation_type_id)) {
    const pace = parseRaceTimeString(paceText) ?? 0;
    applyLegacySpeedApiFields(body, speedMpsFromPaceSecondsPerKm(pace), pace);
    return body;
  }
  if (race5.trim()) body.race_5k_time = race5.trim();
  if (race10.trim()) body.race_10k_time = race10.trim();
  const speed = thresholdSpeedFromRaces([
    { distance: DISTANCE_5K_M, timeSeconds: parseRaceTimeString(race5) ?? 0 },
    { distance: DISTANCE_10K_M, timeSeconds: parseRaceTimeString(race10) ?? 0 },
  ]);
  applyLegacySpeedApiFields(body, speed);
  return body;
}

/** The paces between two speeds in metres per second, the slower one first. */
export function formatZonePaceRange(
  minimum: Numeric | null | undefined,
  maximum: Numeric | null | undefined,
): string {
  if (!serverNumber(minimum) || !serverNumber(maximum)) return MISSING;
  return `${formatPaceFromSpeedMps(minimum)} – ${formatPaceFromSpeedMps(maximum)} /km`;
}
