import type { Numeric } from '#/backend/types';
import { MISSING } from '#/locale/digits';
import { kilometresText } from '#/locale/formatMeasure';
import { positiveNumber } from '../numbers';
import { oncePerStream, type Stream } from './points';
import { streamBreakSeconds } from './smoothing';

const kmh = (metres: number, seconds: number): number => (metres / seconds) * 3.6;
const plausible = (speed: number): boolean => speed >= 1 && speed <= 120;

/**
 * Devices record distances in metres or in kilometres and don't say which. The speed that each
 * reading means decides; where neither is one of a sport, a fraction is taken for kilometres,
 * unless nobody could be that fast.
 */
export function normalizeRangeDistanceToMeters(
  value: Numeric | null | undefined,
  seconds: Numeric | null | undefined = 0,
): number | null {
  const distance = positiveNumber(value);
  if (distance === null || distance >= 1000) return distance;
  const duration = positiveNumber(seconds);
  const whole = Number.isInteger(distance);
  const fromKilometres = Math.round(distance * 1000);
  if (duration === null) return whole ? distance : fromKilometres;

  if (plausible(kmh(distance, duration))) return distance;
  const speed = kmh(distance * 1000, duration);
  if (plausible(speed)) return fromKilometres;
  const kilometres = whole ? distance <= 300 && duration >= 300 : speed <= 120;
  return kilometres ? fromKilometres : distance;
}

/** How far the recorded distance moves between two samples, in its own unit. */
function distanceSpread(points: Stream, from: number, to: number): number {
  let lowest = Number.POSITIVE_INFINITY;
  let highest = Number.NEGATIVE_INFINITY;
  for (let i = from; i <= to; i++) {
    const distance = points[i]?.distanceM;
    if (typeof distance !== 'number' || !Number.isFinite(distance)) continue;
    if (distance < lowest) lowest = distance;
    if (distance > highest) highest = distance;
  }
  return Math.max(0, highest - lowest);
}

/** Decided by the whole recording: a slow lap alone would look like kilometres. */
const metresPerUnit = oncePerStream((points) => {
  const spread = distanceSpread(points, 0, points.length - 1);
  const duration = (points.at(-1)?.timeSeconds ?? 0) - (points[0]?.timeSeconds ?? 0);
  const metres = normalizeRangeDistanceToMeters(spread, duration) ?? spread;
  return metres > spread ? 1000 : 1;
});

/** The way that the recorded speeds add up to; pauses and gaps cover none. */
function distanceFromSpeed(points: Stream, from: number, to: number): number {
  const longestStep = streamBreakSeconds(points);
  let metres = 0;
  for (let i = from + 1; i <= to; i++) {
    const [before, point] = [points[i - 1], points[i]];
    if (!before || !point || point.paused) continue;
    const step = point.timeSeconds - before.timeSeconds;
    const speed = point.speed ?? before.speed ?? 0;
    if (step > 0 && step <= longestStep && speed > 0) metres += (speed / 3.6) * step;
  }
  return Math.round(metres);
}

/** Metres between two samples. */
export function computeRangeDistanceM(points: Stream, i: number, j: number): number | null {
  const from = Math.max(0, Math.min(i, j));
  const to = Math.min(points.length - 1, Math.max(i, j));
  if (to <= from) return null;
  const spread = distanceSpread(points, from, to);
  if (spread > 0) return metresPerUnit(points) === 1 ? spread : Math.round(spread * 1000);
  return distanceFromSpeed(points, from, to) || null;
}

export function formatWorkoutDistanceM(metres: Numeric | null | undefined): string {
  const distance = positiveNumber(metres);
  if (distance === null) return MISSING;
  if (distance < 1000) return `${Math.round(distance)} m`;
  return kilometresText(distance, distance < 10_000 ? 2 : 1);
}
