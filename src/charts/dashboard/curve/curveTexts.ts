import type { PeakCurvePoint } from '#/charts/render/curve/peakCurve';
import { createDisplayNumberFormat, MISSING } from '#/locale/digits';
import type { TextKey } from '#/locale/texts';
import { getLocale, t } from '#/locale/translate';
import { roundTo } from '#/workout-model/numbers';
import { formatPaceSeconds } from '#/workout-model/pace';
import { formatAnnualRecord } from '#/workout-model/recordValues';
import { paceOf } from './geometry';
import { PDC_LABELS, type PeakType } from './peakTypes';

/** What a card of a peak curve shows. */
export interface CurveKind {
  peakType: PeakType;
  /** Of a run: cadence counts steps. */
  running: boolean;
  /** Speeds as paces. */
  pace: boolean;
  /** Over metres in place of seconds. */
  distance: boolean;
}

const number = (value: number, options?: Intl.NumberFormatOptions): string =>
  createDisplayNumberFormat(getLocale(), options).format(value);

export function curveMetric({ peakType, running, pace }: CurveKind): string {
  if (pace) return t('profileCurves.pace');
  return running && peakType === 'cd_peak' ? t('runningMetrics.cadence') : PDC_LABELS.tab(peakType);
}

export function curveUnit({ peakType, running, pace }: CurveKind): string {
  if (pace) return t('runningMetrics.paceUnit');
  if (peakType === 'pw_peak') return t('workoutCurve.watts');
  return running && peakType === 'cd_peak'
    ? t('runningMetrics.cadenceUnit')
    : PDC_LABELS.unit(peakType);
}

export function curveValue(value: number, { peakType, pace }: CurveKind): string {
  if (pace) return formatPaceSeconds(paceOf(value));
  if (peakType === 'eg_peak') return formatAnnualRecord(value, 'elevation_gain');
  return number(value, { maximumFractionDigits: peakType === 'sd_peak' ? 1 : 0 });
}

export interface CurveDifference {
  /** Above 0 where the current curve is better. */
  amount: number;
  text: string;
  percent?: string;
}

/** By how much the current value is better than the one it is compared with, as both are shown. */
export function curveDifference(
  current: number,
  compare: number,
  { peakType, pace }: CurveKind,
): CurveDifference {
  const decimals = peakType === 'sd_peak' || peakType === 'eg_peak' ? 1 : 0;
  const shown = (value: number) => (pace ? Math.round(paceOf(value)) : roundTo(value, decimals));
  const reference = shown(compare);
  const amount = (shown(current) - reference) * (pace ? -1 : 1);
  // Android puts the plus before a zero as well where it is asked for one.
  const signed = (value: number, maximumFractionDigits: number) => {
    const text = number(value, { maximumFractionDigits });
    return value > 0 && text !== '0' ? `+${text}` : text;
  };
  const sign = amount > 0 ? '+' : '−';
  return {
    amount,
    text: pace
      ? amount === 0
        ? MISSING
        : `${sign}${formatPaceSeconds(Math.abs(amount))}`
      : signed(amount, decimals),
    percent: reference === 0 ? undefined : `${signed((amount / reference) * 100, 0)}%`,
  };
}

export function paceDistanceParts(metres: number, locale: string = getLocale()) {
  const long = metres >= 1000;
  const format = createDisplayNumberFormat(locale, { maximumFractionDigits: 2 });
  const unit = t(long ? 'workoutCurve.kilometres' : 'workoutCurve.metres', null, locale);
  return { value: format.format(long ? metres / 1000 : metres), unit };
}

/** 2.5 km, or 800 m. */
export function formatPaceDistance(metres: number, locale?: string): string {
  const { value, unit } = paceDistanceParts(metres, locale);
  return `${value} ${unit}`;
}

/** The largest unit that the seconds are whole multiples of. */
function durationParts(seconds: number): [count: number, key: TextKey] {
  if (seconds >= 3600 && seconds % 3600 === 0) return [seconds / 3600, 'workoutCurve.hours'];
  if (seconds >= 60 && seconds % 60 === 0) return [seconds / 60, 'workoutCurve.minutes'];
  return [seconds, 'workoutCurve.seconds'];
}

/** "20 min", "Max", "5 km". */
export function axisLabel(interval: number, distance: boolean): string {
  if (distance) return formatPaceDistance(interval);
  if (interval === 0) return t('workoutCurve.maximum');
  const [count, key] = durationParts(interval);
  return t(key, { count: number(count) });
}

/** The same on two lines, for below the plot. */
export function axisLabelLines(interval: number, distance: boolean): [string, string] {
  if (distance) {
    const { value, unit } = paceDistanceParts(interval);
    return [value, unit];
  }
  if (interval === 0) return [t('workoutCurve.maximum'), ''];
  const [count, key] = durationParts(interval);
  return [number(count), t(key, { count: '' }).trim()];
}

export const valueTick = (value: number, step: number, pace: boolean): string =>
  pace ? formatPaceSeconds(value) : number(value, { maximumFractionDigits: step < 1 ? 1 : 0 });

/** By how much a curve rises around one of its points. */
export function slopeAt(points: readonly PeakCurvePoint[], interval: number): number {
  const at = points.findIndex((point) => point.interval === interval);
  const here = points[at]?.value ?? 0;
  return (points[at + 1]?.value ?? here) - (points[at - 1]?.value ?? here);
}

export const pointAt = (
  points: readonly PeakCurvePoint[],
  interval: number,
): PeakCurvePoint | undefined => points.find((point) => point.interval === interval);
