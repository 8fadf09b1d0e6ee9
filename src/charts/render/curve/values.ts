import { mean } from '#/workout-model/numbers';
import type { PeakCurvePoint } from './peakCurve';

/** By how many percent a value is above the one it is compared with; null where there is none. */
export const intervalDeltaPct = (value: number, reference: number): number | null =>
  reference > 0 ? ((value - reference) / reference) * 100 : null;

/** The mean over the lengths that both curves have. */
export function computeAverageCompareDeltaPct(
  current: readonly PeakCurvePoint[],
  compared: readonly PeakCurvePoint[],
): number | null {
  const references = new Map(compared.map(({ interval, value }) => [interval, value]));
  const deltas = current.flatMap(
    ({ interval, value }) => intervalDeltaPct(value, references.get(interval) ?? 0) ?? [],
  );
  return deltas.length > 0 ? mean(deltas) : null;
}

export function formatDeltaPct(percent: number): string {
  const whole = Math.round(percent);
  return `${whole > 0 ? '+' : ''}${whole}%`;
}

/** Watts, beats and the like are whole. */
const DECIMALS = new Map([
  ['km/h', 1],
  ['W/kg', 2],
]);

export const fmtPdcValue = (value: number, unit: string): string =>
  value.toFixed(DECIMALS.get(unit) ?? 0);

/** Watts per kilogram where they are wanted; nothing without a weight. */
export function scaleSeriesPoints(
  points: readonly PeakCurvePoint[],
  peakType: string,
  unitMode: string,
  weight: number | null | undefined,
): readonly PeakCurvePoint[] {
  if (unitMode !== 'perKg' || peakType !== 'pw_peak') return points;
  return weight && weight > 0
    ? points.map((point) => ({ ...point, value: point.value / weight }))
    : [];
}
