/*
 * Turns the totals of a run into a flat list of tiles whose icons, labels, values and units are
 * ready to show. The builders inside runningTiles each settle a unit or a number format and end in
 * tile, which puts a dash where a figure is missing. An entry that doesn't apply becomes false and
 * is filtered out last, so the order in the array is the order of the tiles.
 */
import type { RunningMetrics } from '#/backend/types';
import { workoutMetricLabel } from '#/design/text/digits';
import type { IconName } from '#/design/text/Icon';
import type { KeyBelow, TextKey } from '#/locale/texts';
import { t } from '#/locale/translate';
import { serverNumber } from '#/workout-model/numbers';
import { formatPaceFromSpeedMps, formatPaceSeconds } from '#/workout-model/pace';
import { formatIntensityPercent } from '#/workout-model/running';
import { formatDecimalMetric } from './runningSensors';

export interface RunningTile {
  icon: IconName;
  label: string;
  value: string;
  unit: string;
}

const PACE = 'min/km';
const ASCENT = 'analysis.performanceGuide.metrics.ascent.label';
const DESCENT = 'analysis.performanceGuide.metrics.descent.label';

/**
 * Only a null value becomes the dash; an empty text would stay empty.
 */
const tile = (icon: IconName, label: string, value: string | null, unit = ''): RunningTile => ({
  icon,
  label,
  value: value ?? '—',
  unit,
});

/** The figures of a run that hold for all of it. */
export function runningTiles(metrics: RunningMetrics | null | undefined, withSteps: boolean) {
  const run = metrics ?? {};
  // Null is kept apart from 0 until the division below, so a missing distance gives a dash and not
  // 0 km. 16320 m becomes 16.32.
  const metres = serverNumber(run.distance_m);
  const pace = (icon: IconName, key: KeyBelow<'runningMetrics'>, value: string) =>
    tile(icon, t(`runningMetrics.${key}`), value, PACE);
  const amount = (icon: IconName, key: TextKey, value: unknown, unit?: string) =>
    tile(icon, t(key), formatDecimalMetric(value, 0), unit);
  // Unlike amount, this drops the tile when the value is null or undefined instead of showing a
  // dash. An effect of 0 passes the test and is shown with one decimal.
  const effect = (icon: IconName, key: KeyBelow<'runningMetrics'>, value: unknown) =>
    value != null && tile(icon, t(`runningMetrics.${key}`), formatDecimalMetric(value));
  return [
    pace('ion/speedometer-outline', 'pace', formatPaceSeconds(run.avg_pace_seconds_per_km)),
    pace(
      'ion/analytics-outline',
      'equivalentPace',
      formatPaceSeconds(run.equivalent_pace_seconds_per_km),
    ),
    pace('ion/flag-outline', 'threshold', formatPaceFromSpeedMps(run.load?.threshold_value)),
    tile('ion/fitness-outline', workoutMetricLabel('rTSS'), formatDecimalMetric(run.rtss)),
    tile(
      'ion/pulse-outline',
      workoutMetricLabel('IF'),
      formatIntensityPercent(run.intensity_factor),
    ),
    amount('ion/flame-outline', 'runningMetrics.calories', run.calories, 'kcal'),
    withSteps && amount('ion/footsteps-outline', 'runningMetrics.steps', run.steps),
    tile(
      'ion/trail-sign-outline',
      t('runningMetrics.distance'),
      formatDecimalMetric(metres === null ? null : metres / 1000, 2),
      'km',
    ),
    amount('ion/trending-up-outline', ASCENT, run.ascent_m, 'm'),
    amount('ion/trending-down-outline', DESCENT, run.descent_m, 'm'),
    effect('ion/heart-outline', 'aerobicEffect', run.aerobic_training_effect),
    effect('ion/flash-outline', 'anaerobicEffect', run.anaerobic_training_effect),
  ].filter((each) => each !== false);
}
