import { positiveNumber } from '#/workout-model/numbers';
import type { SampledWorkout } from '../samples/sampledWorkout';
import type { StreamHoverData } from './hover';
import {
  cadenceUnit,
  formatSeriesValue,
  type PowerUnit,
  SERIES,
  type SeriesKey,
  type StreamVisibility,
  seriesLabel,
} from './series';

/** What watts are divided by; none where they are shown as they are. */
export const powerDivisor = (unit: PowerUnit, weightKg: number | null | undefined) =>
  unit === 'wkg' ? positiveNumber(weightKg) : null;

interface ReadoutOptions {
  samples: SampledWorkout;
  index: number;
  visible: StreamVisibility;
  powerUnit: PowerUnit;
  weightKg?: number | null;
}

/** What was recorded at a sample, of the lines that are drawn. */
export function streamReadout({
  samples,
  index,
  visible,
  powerUnit,
  weightKg,
}: ReadoutOptions): StreamHoverData | null {
  const point = samples.points[index];
  if (!point) return null;
  const divisor = powerDivisor(powerUnit, weightKg);
  const unit = cadenceUnit(samples);
  const text = (key: SeriesKey, value: number) =>
    formatSeriesValue(key, value, divisor ? 'wkg' : 'w', unit, samples.running);
  const rows = SERIES.flatMap(({ key, metric, color }) => {
    const value = point[metric];
    if (!visible[key] || value === null || !Number.isFinite(value)) return [];
    const shown = key === 'power' ? value / (divisor ?? 1) : value;
    return [{ key, label: seriesLabel(key, samples), value: text(key, shown), color }];
  });
  return { timeSeconds: point.timeSeconds, rows };
}
