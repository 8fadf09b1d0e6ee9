import { isRecord } from '#/backend/api/readers';
import { PEAK_TYPES, type PeakType } from '#/charts/dashboard/curve/peakTypes';
import type { PeakCurvePoint } from '#/charts/render/curve/peakCurve';
import { normalizePeakCurve } from '#/workout/analysis/ranges/peakCurve';

export type PeakMaps = Readonly<Record<string, unknown>>;

/** The peak tables of a workout, of its details, or alone. */
export function extractPeaks(record: unknown): PeakMaps {
  if (!isRecord(record)) return {};
  const { details, peaks } = record;
  if (isRecord(details) && isRecord(details.peaks)) return details.peaks;
  return isRecord(peaks) ? peaks : record;
}

export type PeakCurves = Record<PeakType, PeakCurvePoint[]>;

/** The curves of a workout, by kind; one without peaks is empty. */
export function peakCurves(record: unknown): PeakCurves {
  const maps = extractPeaks(record);
  return Object.fromEntries(
    PEAK_TYPES.map((type) => [type, normalizePeakCurve(maps[type])]),
  ) as PeakCurves;
}

export const hasPeaks = (curves: PeakCurves): boolean =>
  PEAK_TYPES.some((type) => curves[type].length > 0);
