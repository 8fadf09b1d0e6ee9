import type { WorkoutStructure } from '#/backend/types';
import { positiveNumber } from '#/workout-model/numbers';
import { buildStructureTimeline } from '#/workout-model/structure/timeline';
import {
  fromPercent,
  getCategoryFromPrimaryMetric,
  type IntensityThresholds,
  metricThreshold,
} from '#/workout-model/targets/metrics';

/** A step as it is drawn; in a ramp the value goes from the first to the second. */
export interface PlannedBlock {
  /** Seconds on the planned timeline. */
  startSec: number;
  endSec: number;
  from: number;
  to: number;
  isRamp: boolean;
}

/** What was planned, in the unit of the line that it is drawn behind. */
export interface PlannedTargets {
  series: 'power' | 'hr' | 'speed';
  blocks: PlannedBlock[];
}

/** In watts, for riders who don't know theirs. */
const USUAL_FTP = 250;

/** Nothing where no step can be drawn, such as heart rates without a known threshold. */
export function plannedTargets(
  structure: WorkoutStructure | null | undefined,
  thresholds: IntensityThresholds,
): PlannedTargets | null {
  const known = { ...thresholds, ftp: positiveNumber(thresholds.ftp) ?? USUAL_FTP };
  const metric = structure?.primaryIntensityMetric;
  const series = getCategoryFromPrimaryMetric(metric);
  if (!series || metricThreshold(metric, known) === null) return null;
  // Speeds are drawn in km/h.
  const scale = series === 'speed' ? 3.6 : 1;
  const drawn = (percent: number) =>
    Math.max(0, (fromPercent(percent, metric, known) ?? 0) * scale);
  // However long it took: a plan that was stretched to it would show other intervals.
  const blocks = buildStructureTimeline(structure, null, known).map((segment) => {
    const [low, high] = [drawn(segment.minPct), drawn(segment.maxPct)];
    const [from, to] = segment.falls ? [high, low] : [low, high];
    return { startSec: segment.startSec, endSec: segment.endSec, from, to, isRamp: segment.isRamp };
  });
  return blocks.length > 0 ? { series, blocks } : null;
}
