/*
 * Works out what the analytics sheet shows for a metric, a period and an offset into the past.
 * `ringWindow` derives the first and last midnight, picks single readings or daily values, and
 * from these builds the figures, the chart's span and the labels. It reads the trends without
 * changing them and keeps no state. Days are addressed by their midnight on the ring's clock, and
 * both ends of a period belong to it.
 */
import { chartDate } from '#/charts/render/kit/days';
import { RING_DAY, RING_MINUTE } from '#/devices/protocols/ring/clock';
import { RING_HISTORY_DAYS } from '#/devices/protocols/ring/history';
import type { RingNight, RingTrendPoint, RingTrends } from '#/devices/protocols/ring/trends';
import { twoDigits } from '#/locale/digits';
import { groupOf, type RingMetric, ringValue } from './ringMetrics';

/**
 * Lengths in days. The month is as long as the history that can be paged through, so it has no
 * earlier page.
 */
export const RING_ANALYTICS_PERIODS = { day: 1, week: 7, month: RING_HISTORY_DAYS };

export type RingPeriod = keyof typeof RING_ANALYTICS_PERIODS;

/**
 * A week with an offset of 7 ends seven days before today and begins thirteen days before.
 */
export interface RingSelection {
  metric: RingMetric;
  period: RingPeriod;
  /** How many days before today the period ends. */
  offset: number;
}

type FigureName = 'total' | 'asleep' | 'average' | 'inBed' | 'minimum' | 'maximum';

export interface RingWindow {
  /** The first and the last midnight of the period. */
  start: number;
  end: number;
  /**
   * Single readings for one day where the metric has them, otherwise one point for each day with a
   * value.
   */
  points: RingTrendPoint[];
  nights: RingNight[];
  /** Days with readings. */
  coverage: number;
  /** What the chart spans, and the longest time that its line bridges. */
  chart: { start: number; end: number; maxGap: number };
  figures: { name: FigureName; value: string }[];
  /** Below the chart; empty where it has none. */
  axis: string[];
  label: string;
  emptyText: 'noData' | 'noSleep';
}

/** The time of day of the ring's clock. */
export function timeLabel(time: number): string {
  // The remainder is the time since midnight. For 195 minutes the hour is passed on as 3.25 and
  // the label is "03:15".
  const minutes = Math.floor((time % RING_DAY) / RING_MINUTE);
  return `${twoDigits(minutes / 60)}:${twoDigits(minutes % 60)}`;
}

/** The sheet opens on the latest night where it begins with sleep, else on today. */
export function firstOffset({ today, series }: RingTrends, metric: RingMetric): number {
  // Relies on the series running from old to new, so that the last entry is the latest night.
  const latest = series.sleep.at(-1);
  return groupOf(metric) === 'sleepGroup' && latest ? (today - latest.time) / RING_DAY : 0;
}

/**
 * For weeks in a history of 30 days, offset 21 gives 28 and allows one more step; offset 28 gives
 * 35 and is the last.
 */
export const hasEarlier = ({ period, offset }: RingSelection): boolean =>
  offset + RING_ANALYTICS_PERIODS[period] < RING_HISTORY_DAYS;

const isIn = (time: number, start: number, end: number): boolean => time >= start && time <= end;

/** The readings of one day, or of the night that ends on it, where the ring tells of each. */
function readingsOf(trends: RingTrends, metric: RingMetric, day: number, night?: RingNight) {
  // Undefined means that there are no single readings to tell of, and the caller falls back to
  // daily values. An empty list means that the day has none, and stays empty. A reading at the
  // next midnight belongs to the next day.
  if (metric in trends.samples) {
    const samples = trends.samples[metric as keyof RingTrends['samples']];
    return samples.filter(({ time }) => time >= day && time < day + RING_DAY);
  }
  return night && isNightly(metric) ? trends.duringSleep(metric, night) : undefined;
}

type Nightly = Parameters<RingTrends['duringSleep']>[0];

/**
 * The compiler takes this list on trust, so a metric that `duringSleep` newly accepts has to be
 * added here as well.
 */
const isNightly = (metric: RingMetric): metric is Nightly =>
  ['sleepPulse', 'hrv', 'sleepOxygen', 'sleepTemperature'].includes(metric);

function figuresOf(
  { metric, period }: RingSelection,
  points: readonly RingTrendPoint[],
  night: RingNight | undefined,
): RingWindow['figures'] {
  // Without points the average would divide by zero and the minimum would be infinite.
  if (points.length === 0) return [];
  const sum = points.reduce((total, { value }) => total + value, 0);
  const figure = (name: FigureName, value: number) => ({ name, value: ringValue(metric, value) });
  // Divides by the points that exist and not by the days of the period: 600 steps on two days of a
  // week average 300.
  const average = figure('average', sum / points.length);
  const byDay = period === 'day';
  if (groupOf(metric) === 'activity') {
    return byDay ? [figure('total', sum)] : [figure('total', sum), average];
  }
  if (metric === 'sleep' && byDay && night) {
    return [figure('asleep', sum), figure('inBed', (night.end - night.start) / RING_MINUTE)];
  }
  // Where points carry a `high`, their `value` is the low end. An average of low ends would
  // mislead, so only the extremes are given: 95–98 and 93–99 become 93 and 99.
  const isRange = points.some(({ high }) => high !== undefined);
  return [
    ...(isRange ? [] : [average]),
    figure('minimum', Math.min(...points.map(({ value }) => value))),
    figure('maximum', Math.max(...points.map(({ value, high }) => high ?? value))),
  ];
}

/** What the sheet shows of one metric over one period. */
export function ringWindow(trends: RingTrends, selection: RingSelection): RingWindow {
  const { metric, period, offset } = selection;
  const days = RING_ANALYTICS_PERIODS[period];
  const byDay = period === 'day';
  const end = trends.today - offset * RING_DAY;
  const start = end - (days - 1) * RING_DAY;
  const daily = trends.series[metric].filter(({ time }) => isIn(time, start, end));
  const night = trends.nights.get(end);
  const readings = byDay ? readingsOf(trends, metric, end, night) : undefined;
  // Only undefined falls through to the daily values; an empty list of readings is kept.
  const points = readings ?? daily;
  const midnight = end + RING_DAY;
  // Metrics measured in sleep span the night itself, which may begin before midnight. Other
  // metrics span the full day, and longer periods run from the first midnight to the last.
  const [from, to] = !byDay
    ? [start, end]
    : night && isNightly(metric)
      ? [night.start, night.end]
      : [end, midnight];
  // Minutes, used for a single day. Over longer periods the limit is one day, so a day without a
  // value breaks the line.
  const gap = groupOf(metric) === 'activity' ? 15 : 60;

  // The end of a full day is the next midnight, which `timeLabel` would write as "00:00".
  const hours = () => [
    timeLabel(from),
    timeLabel((from + to) / 2),
    to === midnight ? '24:00' : timeLabel(to),
  ];
  // The middle label is rounded down to a whole day: three days after the start for a week, 14 for
  // 30 days.
  const dates = () =>
    [start, start + Math.floor((days - 1) / 2) * RING_DAY, end].map((time) => chartDate(time));
  // A single day that has only its daily value gets no hours, since that value has no time of day.
  const hasAxis = points.length > 0 && (!byDay || readings !== undefined);
  return {
    start,
    end,
    points,
    nights: [...trends.nights.values()]
      .filter(({ date }) => isIn(date, start, end))
      .sort((one, other) => one.date - other.date),
    coverage: daily.length,
    chart: { start: from, end: to, maxGap: byDay ? gap * RING_MINUTE : RING_DAY },
    figures: figuresOf(selection, points, night),
    axis: hasAxis ? (byDay ? hours() : dates()) : [],
    label: byDay ? chartDate(end, true) : [start, end].map((time) => chartDate(time)).join('  –  '),
    emptyText: isNightly(metric) ? 'noSleep' : 'noData',
  };
}
