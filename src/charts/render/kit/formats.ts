import { clockText } from '#/locale/clockText';
import { MISSING } from '#/locale/digits';
import { roundTo } from '#/workout-model/numbers';
import { axisDateFormat, chartTime, formatTimestampDayMonth, singleDateFormat } from './days';
import { decimalsOf } from './ticks';

/** "time" comes in seconds. "intensity" is near 1, so its second decimal counts. */
export type ChartUnit = 'number' | 'time' | 'kcal' | 'km' | 'intensity';

/** One of so many labels along an axis is shown. */
export function chartXLabelStep(count: number): number {
  if (count <= 10) return 1;
  if (count <= 18) return 2;
  return count <= 30 ? 4 : Math.ceil(count / 8);
}

export const shouldShowChartXLabel = (at: number, count: number, step: number): boolean =>
  at === 0 || at === count - 1 || at % step === 0;

/** Seconds as minutes, and from an hour on as 1:05. */
export function fmtMin(seconds: number): string {
  if (!Number.isFinite(seconds)) return MISSING;
  const minutes = Math.max(0, Math.round(seconds / 60));
  return minutes < 60 ? String(minutes) : clockText(minutes);
}

/** Hours always with their minutes, such as 0:05. */
export const formatZoneHours = (hours: number): string =>
  Number.isFinite(hours) ? clockText(Math.max(0, Math.round(hours * 60))) : MISSING;

/** Thousands as 1.5k. */
export function fmtK(value: number): string {
  if (!Number.isFinite(value)) return MISSING;
  return value < 1000 ? String(Math.round(value)) : `${(value / 1000).toFixed(1)}k`;
}

/** What a value counts is read differently in few units; nothing for the plain ones. */
const formatted = (value: number, unit: ChartUnit): string | undefined => {
  if (!Number.isFinite(value)) return MISSING;
  if (unit === 'time') return fmtMin(value);
  return unit === 'kcal' ? fmtK(value) : undefined;
};

/** The label of a tick; the step between ticks decides how many decimals tell them apart. */
export const formatAxisValue = (value: number, unit: ChartUnit, step = 1): string =>
  formatted(value, unit) ?? value.toFixed(unit === 'intensity' ? 2 : decimalsOf(step));

/** Ticks that needn't be round, with a decimal where whole numbers would repeat or hide the steps. */
export function tickLabels(ticks: readonly number[]): string[] {
  const [first = 0, second = Number.NaN] = ticks;
  const decimals = Math.abs(second - first) < 5 ? 1 : 0;
  return ticks.map((tick) => String(roundTo(tick, decimals)));
}

function barDecimals(value: number, unit: ChartUnit): number {
  if (unit === 'intensity') return 2;
  return unit === 'km' && value >= 10 ? 0 : 1;
}

export const formatBarValue = (value: number, unit: ChartUnit): string =>
  formatted(value, unit) ?? value.toFixed(barDecimals(value, unit));

/** The day and month of a date label, in the user's calendar; other labels as far as there is room. */
export function formatChartDayMonth(label: string): string {
  const time = chartTime(label);
  if (!Number.isNaN(time)) return formatTimestampDayMonth(time);
  const [day, month] = label.split(/[-/]/).filter(Boolean).map(Number).reverse();
  if (Number.isInteger(day) && Number.isInteger(month)) return `${day}/${month}`;
  return label.length > 8 ? label.slice(5) : label;
}

/** The dates of bars, as they stand along the axis and as one is read alone. */
export function barDates(labels: readonly string[]): Record<'axis' | 'single', readonly string[]> {
  const times = labels.map(chartTime);
  const written = (write: (time: number) => string) =>
    times.map((time, at) =>
      Number.isNaN(time) ? formatChartDayMonth(labels[at] ?? '') : write(time),
    );
  return { axis: written(axisDateFormat(times)), single: written(singleDateFormat(times)) };
}
