/*
 * Writes a step's length and target as short texts for display. Lengths come in a compact form and
 * a table form, both from the same stored value and unit. The target is first brought to percent
 * by stepPercentRange and then scaled by the athlete's threshold, so targets stored in percent and
 * in watts end up in the same wording.
 */
import type { StructureStep } from '#/backend/types';
import { t } from '#/locale/translate';
import { SecToHMS } from '#/workout-model/clock';
import { roundTo } from '#/workout-model/numbers';
import { formatPaceFromSpeedMps } from '#/workout-model/pace';
import { isOpenDurationStep, stepLength } from '#/workout-model/structure/steps';
import {
  fromPercent,
  getCategoryFromPrimaryMetric,
  type IntensityThresholds,
} from '#/workout-model/targets/metrics';
import { primaryTarget, stepPercentRange } from './stepEdits';

/** "1.5 km", "400 m", "10′" or "1′ 30″". */
export function compactStepLength(step: StructureStep): string {
  const value = stepLength(step);
  if (step.length?.unit === 'meter') {
    return value >= 1000 ? `${roundTo(value / 1000, 2)} km` : `${value} m`;
  }
  // 90 leaves 30 here and 1 minute below; a remainder of 0 is not written, so 600 is just 10′.
  const seconds = roundTo(value % 60, 2);
  const minutes = `${Math.floor(value / 60)}′`;
  return seconds === 0 ? minutes : `${minutes} ${seconds}″`;
}

/** The length in a table of steps: "00:10:00", "5000 m" or what an open step is called. */
export function describeStepDuration(step: StructureStep): string {
  // Comes first, since an open step may still carry a length that must not be shown.
  if (isOpenDurationStep(step.openDuration)) return t('native.n424a8f82124a');
  const value = stepLength(step);
  const unit = step.length?.unit ?? '';
  if (unit.startsWith('second')) return SecToHMS(value);
  return unit === 'meter' ? `${value} m` : `${value}×`;
}

/** The target in watts, beats or pace; empty without a target or a threshold. */
export function stepIntensityAbsoluteLabel(
  step: StructureStep,
  metric: string | null | undefined,
  thresholds: IntensityThresholds,
): string {
  const { min, max } = stepPercentRange(step, metric, thresholds);
  const low = fromPercent(min, metric, thresholds);
  const high = fromPercent(max, metric, thresholds);
  // An open target reads as 0 to 0 percent, which a known threshold would turn into "0 W"; asking
  // for the target itself prevents that.
  if (low === null || high === null || !primaryTarget(step)) return '';
  // Compares the ends as they will be shown, so 200 and 200.25 W, both rounded to 200, give one
  // number.
  const range = (one: string | number, other: string | number, unit: string) =>
    `${one === other ? one : `${one}–${other}`} ${unit}`;
  const category = getCategoryFromPrimaryMetric(metric);
  if (category === 'speed') {
    // The faster pace is the smaller number.
    const [fast, slow] = [formatPaceFromSpeedMps(high), formatPaceFromSpeedMps(low)];
    // A speed of 0 has no finite pace, so a range from 0 % gets no label at all.
    return low > 0 ? range(fast, slow, '/km') : '';
  }
  return range(Math.round(low), Math.round(high), category === 'power' ? 'W' : 'bpm');
}
