import type { WorkoutStructure } from '#/backend/types';
import { positiveNumber } from '#/workout-model/numbers';
import { buildStructureTimeline } from '#/workout-model/structure/timeline';
import {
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
  const threshold = metricThreshold(metric, known);
  if (!series || threshold === null) return null;
  // Speeds are stored in metres a second and drawn in km/h.
  const percent = (threshold / 100) * (series === 'speed' ? 3.6 : 1);
  // However long it took: a plan that was stretched to it would show other intervals.
  const blocks = buildStructureTimeline(structure, null, known).map((segment) => {
    const [low, high] = [segment.minPct, segment.maxPct].map((pct) => Math.max(0, pct * percent));
    const [from = 0, to = 0] = segment.falls ? [high, low] : [low, high];
    return { startSec: segment.startSec, endSec: segment.endSec, from, to, isRamp: segment.isRamp };
  });
  return blocks.length > 0 ? { series, blocks } : null;
}
