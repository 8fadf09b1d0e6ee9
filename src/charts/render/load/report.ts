import { isRecord, listIn, recordsOf } from '#/backend/api/readers';
import type { ChartEntry } from '#/backend/types';
import { serverDay } from '#/locale/serverDay';
import { positiveNumber } from '#/workout-model/numbers';
import type { PmcChartSettings } from './settings';

/** A row of the server's, whose values are read where they are used. */
export type ChartRow = Readonly<Record<string, unknown>>;

export interface BestPeakGroup {
  peak_type?: string | null;
  points?: readonly ChartRow[] | null;
}

/** What a report holds beside its days. */
interface ReportLists {
  training_metrics?: unknown;
  best_peaks_1?: readonly BestPeakGroup[] | null;
  best_peaks_2?: readonly BestPeakGroup[] | null;
  /** A row for each workout. */
  workout_summery?: readonly ChartRow[] | null;
  training_summary?: { daily?: readonly ChartRow[] | null } | null;
  metrics?: readonly ChartRow[] | null;
  nutrition?: readonly ChartRow[] | null;
}

/** The windows that the server sends, each with the longest range that it is shown for. */
const WINDOWS = [
  [7, 7],
  [28, 30],
  [90, 90],
  [180, 180],
  [365, 365],
  [730, Number.POSITIVE_INFINITY],
] as const;

type WindowDays = (typeof WINDOWS)[number][0];

/** The days up to today, under their dates. */
interface LoadWindow {
  default?: Readonly<Record<string, ChartRow>> | null;
}

/** A load chart as the server sends it. */
export type PmcReport = ReportLists & { pmc?: readonly ChartRow[] | null } & {
  [Days in WindowDays as `last_${Days}_days`]?: LoadWindow | null;
};

/** What the rows are where a chart holds nothing but a list of them. */
const BARE_ROWS = new Map<unknown, keyof PmcReport>([
  ['pmc_report', 'pmc'],
  ['periodic_chart', 'workout_summery'],
]);

/** Rows that stand alone may name but a period and a value: that of what the chart adds up. */
function periodRows(rows: unknown, summary: unknown): ChartRow[] {
  const { workout_summery_types: metric = 'tss_actual' } = isRecord(summary) ? summary : {};
  return recordsOf(rows as ChartRow[]).map((row) => ({
    workout_day: row.week_start ?? row.week ?? row.label,
    [String(metric)]: row.value ?? row.total,
    ...row,
  }));
}

/** What a chart holds. The rows of a report stand in one place, wherever the server put them. */
export function readReport({ chart_type, setting, data }: ChartEntry): unknown {
  const rows = BARE_ROWS.get(chart_type);
  if (!rows) return data;
  if (listIn(data)) {
    const isLoad = rows === 'pmc';
    return { [rows]: isLoad ? data : periodRows(data, setting?.workout_summery) };
  }
  if (!isRecord(data) || data.workout_summary == null) return data;
  return { ...data, workout_summery: data.workout_summery ?? data.workout_summary };
}

/** Fitness, fatigue and form of one day, with its stress and intensity. */
type LoadDay = Readonly<
  Partial<Record<'calculation_date' | 'ctl' | 'atl' | 'tsb' | 'tss_actual' | 'if_actual', unknown>>
>;

/** The same for a range, its days in order. */
export type PeriodicData = ReportLists & { pmc: readonly LoadDay[] };

/** The days of a window under their dates; nothing where the server sent none. */
export function windowDays(
  report: PmcReport | null | undefined,
  days: WindowDays,
): [date: string, day: ChartRow][] | undefined {
  const window = report?.[`last_${days}_days`]?.default;
  return isRecord(window)
    ? Object.entries(window).filter((entry): entry is [string, ChartRow] => isRecord(entry[1]))
    : undefined;
}

/** The window shown for a range of days, the whole one when there is no such range. */
export const windowFor = (days: number, longestWeek = 7): WindowDays =>
  days <= longestWeek ? 7 : (WINDOWS.find(([, longest]) => days <= longest)?.[0] ?? 730);

const loadDay = (date: unknown, day: ChartRow, tss_actual: unknown): LoadDay => ({
  calculation_date: date,
  ctl: day.ctl,
  atl: day.atl,
  tsb: day.tsb,
  tss_actual,
  if_actual: day.if_actual,
});

function reportDays(report: PmcReport | null | undefined, days: number): LoadDay[] {
  const rows = recordsOf(report?.pmc);
  if (rows.length > 0) {
    return rows.map((row) =>
      loadDay(row.calculation_date ?? row.date, row, row.tss_actual ?? row.tss),
    );
  }
  const window = windowDays(report, windowFor(days)) ?? [];
  return window.map(([date, day]) => loadDay(day.date ?? date, day, day.tss ?? day.tss_actual));
}

/** The intensity of each day that has one. */
function dailyIntensity(report: PmcReport | null | undefined): Map<string, number> {
  const byDay = new Map<string, number>();
  for (const { workout_day, if_actual } of recordsOf(report?.training_summary?.daily)) {
    const intensity = positiveNumber(if_actual);
    const day = serverDay(workout_day);
    if (intensity !== null && day) byDay.set(day, intensity);
  }
  return byDay;
}

const dateText = ({ calculation_date }: LoadDay): string => String(calculation_date ?? '');

const byDate = (a: LoadDay, b: LoadDay): number => {
  const [first, second] = [dateText(a), dateText(b)];
  return first < second ? -1 : first > second ? 1 : 0;
};

/** The days of a report for a range of so many days, with what else it holds. */
export function pmcReportToPeriodicData(
  report: PmcReport | null | undefined,
  days: number,
): PeriodicData {
  const intensity = dailyIntensity(report);
  const found = reportDays(report, days);
  const pmc: LoadDay[] =
    found.length > 0
      ? found.map((day) => {
          const if_actual = intensity.get(dateText(day).slice(0, 10));
          return if_actual === undefined ? day : { ...day, if_actual };
        })
      : Array.from(intensity, ([calculation_date, if_actual]) => ({ calculation_date, if_actual }));
  return {
    pmc: pmc.sort(byDate),
    training_metrics: report?.training_metrics,
    best_peaks_1: report?.best_peaks_1,
    best_peaks_2: report?.best_peaks_2,
    workout_summery: report?.workout_summery,
    training_summary: report?.training_summary,
    metrics: report?.metrics,
    nutrition: report?.nutrition,
  };
}

/** Borrows from the periodic chart beside it what a load chart shows but wasn't sent. */
export function mergePeakData(
  data: PeriodicData,
  periodic: PmcReport | PeriodicData | null | undefined,
  { pmc, workout_summery, ...settings }: Partial<PmcChartSettings>,
): PeriodicData {
  if (!periodic) return data;
  const merged = { ...data };
  const borrow = <Name extends keyof ReportLists>(name: Name) => {
    merged[name] ??= periodic[name] as (typeof merged)[Name];
  };
  if (settings.best_peaks_1?.show_best_peaks === true) borrow('best_peaks_1');
  if (settings.best_peaks_2?.show_best_peaks === true) borrow('best_peaks_2');
  if (workout_summery?.show_workout_summery !== false || pmc?.show_TSS !== false) {
    borrow('training_summary');
    borrow('workout_summery');
  }
  return merged;
}
