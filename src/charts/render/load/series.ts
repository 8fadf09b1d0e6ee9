/*
 * Turns a load report and its settings into one list of series to draw. The days are read once
 * into lists by metric, then joined by the bars of at most one metric, intensity, body metrics,
 * nutrition and best peaks. The metric chosen for the bars also decides whether the summary's
 * intensities join the intensity series. Series without points are dropped at the very end, so
 * earlier steps may return empty ones.
 */
import { recordsOf } from '#/backend/api/readers';
import { t } from '#/locale/translate';
import { positiveNumber, serverNumber } from '#/workout-model/numbers';
import { type ChartGrouping, chartDay, chartGrouping, chartTime } from '../kit/days';
import {
  BLUE,
  BLUEL,
  CYAN,
  EMBER,
  GOLD,
  GREEN,
  GREENL,
  METRIC_COLORS,
  PINK,
  PINKL,
  VIOLET,
} from '../palette';
import { bestPeakLines } from './peakLines';
import { inOrder, type PeriodicPoint, type PeriodicSeries, pointsOn } from './points';
import { type ChartRow, windowDays } from './report';
import type { PartialPmcSettings } from './settings';
import { buildPmcSummary, type LoadData } from './summary';

/**
 * A flag hides its line only when it is false; unset or null leaves the line shown. Each key is
 * also the name of a list in DayPoints.
 */
const LINES = [
  { key: 'ctl', flag: 'show_CTL', label: 'native.n91104c52a7f6', color: BLUEL },
  { key: 'atl', flag: 'show_ATL', label: 'native.n0588c689fe9a', color: PINKL },
  { key: 'tsb', flag: 'show_form_TSB', label: 'native.na0f441d4d350', color: GREENL, dashed: true },
] as const;

/**
 * Intensity is left out because it is drawn as dots, not bars. In a Map, a stored metric such as
 * 'constructor' finds nothing, where a plain object would return an inherited member.
 */
const BARS = new Map(
  (
    [
      ['tss_actual', 'TSS'],
      ['distance', 'Distance (km)'],
      ['total_ascent', 'Ascent (m)'],
      ['total_descent', 'Descent (m)'],
      ['work', 'Work (KJ)'],
      ['total_time', 'Time (h)'],
      ['calories', 'Calories (KCal)'],
    ] as const
  ).map(([key, label]) => [key as string, { key, label, color: METRIC_COLORS[key] }]),
);

/**
 * The first row of colours is for the first block of best peaks, the second for the other.
 */
const PEAK_COLORS = [
  [CYAN, BLUE, VIOLET, GREEN],
  [PINK, EMBER, GOLD, PINKL],
] as const;

type DayPoints = Record<'ctl' | 'atl' | 'tsb' | 'intensity', PeriodicPoint[]>;

/**
 * Adds a point only to the lists whose value the day has, so the lists may differ in length. A day
 * without a readable date adds nothing.
 */
function readDay(into: DayPoints, date: unknown, day: ChartRow): void {
  const x = chartTime(date);
  if (Number.isNaN(x)) return;
  const startDate = chartDay(x);
  const add = (key: keyof DayPoints, y: number | null) => {
    if (y !== null) into[key].push({ x, y, startDate, endDate: startDate });
  };
  add('ctl', serverNumber(day.ctl));
  add('atl', serverNumber(day.atl));
  add('tsb', serverNumber(day.tsb));
  // An intensity of 0 counts as missing, unlike a load of 0, which is a real value and gets its
  // point.
  add('intensity', positiveNumber(day.if_actual));
}

/** Fitness, fatigue, form and intensity of the days, or of a window where the days have none. */
function dayPoints(data: NonNullable<LoadData>): DayPoints {
  const points: DayPoints = { ctl: [], atl: [], tsb: [], intensity: [] };
  for (const day of recordsOf<ChartRow>(data.pmc)) readDay(points, day.calculation_date, day);
  // Intensity isn't asked about here: days that have nothing else still lead to a window, and
  // their intensities stay in the list beside what the window adds.
  if (LINES.every(({ key }) => points[key].length === 0)) {
    // Longest first. The first window that was sent wins even if it holds no days, because an
    // empty list is truthy.
    const windows = ([365, 90, 28, 7] as const).map((days) => windowDays(data, days));
    for (const [date, day] of windows.find(Boolean) ?? []) readDay(points, day.date ?? date, day);
  }
  // The sort works in place, so its result needn't be kept.
  for (const each of Object.values(points)) inOrder(each);
  return points;
}

/** One metric at most is drawn as bars, and the summary comes before the daily stress. */
function barMetric({ pmc, workout_summery: summary }: PartialPmcSettings): string | undefined {
  // Unset counts as shown, so empty settings give 'tss_actual'. Completed default settings switch
  // off both the summary and the stress, which gives no bars.
  if (summary?.show_workout_summery !== false)
    return summary?.workout_summery_types ?? 'tss_actual';
  return pmc?.show_TSS === false ? undefined : 'tss_actual';
}

/**
 * A metric without an entry in BARS gives no series. A known one without values gives a series
 * with no points, which the caller filters out.
 */
function summaryBars(data: LoadData, metric: string, group: ChartGrouping): PeriodicSeries[] {
  const bars = BARS.get(metric);
  const points = bars ? buildPmcSummary(data, metric, group).actual : [];
  return bars ? [{ ...bars, points, kind: 'bar', axis: 'right' }] : [];
}

/** Everything that a load chart can draw over time, as far as its settings ask for it. */
export function buildPeriodicLines(data: LoadData, settings: PartialPmcSettings): PeriodicSeries[] {
  if (!data) return [];
  const { pmc, workout_summery: summary, best_peaks_1, best_peaks_2 } = settings;
  const days = dayPoints(data);
  // The rest of each entry, with its key, colour and dashes, passes into the series as it is,
  // while the flag is taken out.
  const lines = LINES.map(
    ({ flag, label, ...line }): PeriodicSeries => ({
      ...line,
      label: t(label),
      points: pmc?.[flag] === false ? [] : days[line.key],
      kind: 'line',
      axis: 'left',
    }),
  );

  const metric = barMetric(settings);
  const group = chartGrouping(summary?.group_by);
  const bars = metric ? summaryBars(data, metric, group) : [];

  const intensity = pmc?.show_IF === true ? days.intensity : [];
  // The summary's means go in behind any daily intensities, which breaks the order of time; the
  // list is sorted again when its series is made below.
  if (metric === 'if_actual') intensity.push(...buildPmcSummary(data, metric, group).actual);

  const body = recordsOf<ChartRow>(data.metrics).flatMap(({ metric_date, value }) =>
    pointsOn(metric_date, serverNumber(value)),
  );
  const eaten = recordsOf<ChartRow>(data.nutrition).flatMap((day) =>
    pointsOn(day.workout_day, serverNumber(day.total_calories_expended)),
  );
  const dots = { kind: 'dotline', axis: 'left' } as const;
  // The position picks both the block's data and its colours. Best peaks need an explicit true,
  // whereas the load lines show unless they are switched off.
  const peaks = [best_peaks_1, best_peaks_2].map((block, at) =>
    block?.show_best_peaks === true
      ? bestPeakLines(
          at === 0 ? data.best_peaks_1 : data.best_peaks_2,
          block.peak_types ?? 'power',
          PEAK_COLORS[at] ?? [],
        )
      : [],
  );
  // The order is fixed whatever the settings: load lines, bars, intensity, body metrics,
  // nutrition, then best peaks. The filter removes whatever was hidden or had no values.
  return [
    ...lines,
    ...bars,
    {
      key: 'if_actual',
      label: 'IF',
      color: METRIC_COLORS.if_actual,
      points: inOrder(intensity),
      ...dots,
    },
    { key: 'metrics', label: 'Metrics', color: VIOLET, points: inOrder(body), ...dots },
    {
      key: 'nutrition',
      label: 'Calories',
      color: METRIC_COLORS.calories,
      points: inOrder(eaten),
      kind: 'bar',
      axis: 'right',
    } as const,
    ...peaks.flat(),
  ].filter(({ points }) => points.length > 0);
}
