/*
 * Turns the stored length and first target of a step into short texts. Both exported functions
 * return an empty string when there is nothing to say, and callers rely on that to leave the line
 * out.
 */
import type { StructureStep } from '#/backend/types';
import type { TextKey } from '#/locale/texts';
import { t } from '#/locale/translate';
import { SECONDS_PER_UNIT, stepLengthSecs } from '#/workout-model/structure/steps';
import type { IntensityThresholds } from '#/workout-model/targets/metrics';
import { hasTargetValue } from '#/workout-model/targets/storedTargets';
import { formatIntensityTargetLabel } from '../../../planning/builder/targetLabels';

/**
 * The metrics under which a length without a unit counts as time.
 */
const TIME_METRICS = new Set(['duration', 'time', 'second']);

function durationText(seconds: number): string {
  // Rounded before it is split, so 59.6 seconds reads as 1 minute and not as 60 seconds. Negative
  // lengths become 0.
  const whole = Math.max(0, Math.round(seconds));
  const parts: [TextKey, number][] = [
    ['workoutCurve.hours', Math.floor(whole / 3600)],
    ['workoutCurve.minutes', Math.floor(whole / 60) % 60],
    ['workoutCurve.seconds', whole % 60],
  ];
  // Empty parts are dropped: 5400 seconds splits into 1, 30 and 0, and only the hour and the
  // minutes are shown.
  const shown = parts.filter(([, count]) => count > 0);
  if (shown.length === 0) return t('workoutCurve.minutes', { count: 0 });
  return shown.map(([key, count]) => t(key, { count })).join(' ');
}

/** How long a step is: "1 hr 30 min", or a distance as it is stored. */
export function fmtStepLength(
  { length }: StructureStep,
  primaryLengthMetric?: string | null,
): string {
  if (!length) return '';
  const unit = length.unit ?? '';
  // The unit is compared in lower case, since it may be stored as "Minute". The metric is asked
  // only when there is no unit.
  const inTime = unit
    ? SECONDS_PER_UNIT.has(unit.toLowerCase())
    : !primaryLengthMetric || TIME_METRICS.has(primaryLengthMetric);
  if (inTime) return durationText(stepLengthSecs(length));
  return [length.value, unit].filter((part) => part !== '' && part != null).join(' ');
}

/** How hard a step is, by its first target; empty without one. */
export function fmtStepTargets(
  { targets }: StructureStep,
  primaryIntensityMetric?: string | null,
  thresholds?: IntensityThresholds | null,
): string {
  const target = targets?.[0];
  if (!target || !hasTargetValue(target)) return '';
  const { minValue, maxValue, unit, type } = target;
  const metric = type?.startsWith('percentOf') ? type : primaryIntensityMetric;
  return formatIntensityTargetLabel(minValue, maxValue, metric, {
    ...thresholds,
    targetUnit: unit,
  });
}
