import { chartDateRange, chartTime } from '#/charts/render/kit/days';
import type { CurveDateRange } from '#/charts/render/kit/pickerDates';
import { addDays, daysBetween, phoneDay, type ServerDay, serverDay } from '#/locale/serverDay';
import { type ComparePreset, PDC_COMPARE_PRESET_DAYS } from './peakTypes';

type MaybeDay = string | null | undefined;

/** Earlier than any workout. */
const BEGINNING: ServerDay = '2000-01-01';

/** The days that a preset stands for, counted back from the end day, or from today without one. */
export function compareRangeForPreset(
  endDay: MaybeDay,
  preset: ComparePreset,
  customStart?: MaybeDay,
  customEnd?: MaybeDay,
): CurveDateRange {
  const end = serverDay(endDay) || phoneDay();
  if (preset === 'custom') {
    return { start: serverDay(customStart) || end, end: serverDay(customEnd) || end };
  }
  return { start: preset === 'all' ? BEGINNING : addDays(end, -preset), end };
}

/** The preset that gives these days. */
export function detectComparePreset(
  compareStart: string,
  compareEnd: string,
  rangeEndDate: string,
): ComparePreset {
  const [start, end] = [serverDay(compareStart), serverDay(compareEnd)];
  if (end !== serverDay(rangeEndDate)) return 'custom';
  const days = PDC_COMPARE_PRESET_DAYS.find((each) => addDays(end, -each) === start);
  return days ?? (start === BEGINNING ? 'all' : 'custom');
}

/** How many days back the dashboard compares with. */
export const DASHBOARD_CURVE_OFFSETS = [7, 14, 30, 90, 180, 365, 730] as const;

export type CurveOffset = 'previous' | (typeof DASHBOARD_CURVE_OFFSETS)[number];

/** The range moved into the past: by so many days, or until it ends where it began. */
export function dashboardCurveRange(
  start: string,
  end: string,
  offset: CurveOffset,
): CurveDateRange {
  const [first, last] = [serverDay(start), serverDay(end)];
  const shift = offset === 'previous' ? daysBetween(first, last) + 1 : offset;
  return { start: addDays(first, -shift), end: addDays(last, -shift) };
}

export const curveRangeLabel = ({ start, end }: CurveDateRange): string =>
  chartDateRange(chartTime(start), chartTime(end));
