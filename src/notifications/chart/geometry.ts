import { isRecord, recordsOf } from '#/backend/api/readers';
import type { WorkoutRecord } from '#/backend/types';
import { positiveNumber, serverNumber } from '#/workout-model/numbers';
import { parseStreamData } from '#/workout-model/streams/parse';
import { isUnixTime, type StreamPoint } from '#/workout-model/streams/points';
import { buildStructureTimeline, type StructureSegment } from '#/workout-model/structure/timeline';
import {
  getCategoryFromPrimaryMetric,
  type IntensityThresholds,
} from '#/workout-model/targets/metrics';

export interface TrendPoint {
  /** Seconds. */
  time: number;
  value?: number | null;
}

/** A scale that a line of power shares with the planned steps behind it. */
export interface PowerDomain {
  min: number;
  /** Watts. */
  max: number;
  ftp: number;
}

export interface MetricPaths {
  line: string;
  fill: string;
  /** The seconds that the whole width stands for. */
  timeEnd: number;
}

/** The units of the drawings, which are stretched to their views. */
export const CHART = { width: 180, height: 76 };
export const STRIP = { width: 180, height: 22 };
const EDGE = 6;
const PLOT_WIDTH = CHART.width - 2 * EDGE;
const PLOT_HEIGHT = CHART.height - 2 * EDGE;
const [RIGHT, BOTTOM] = [CHART.width - EDGE, CHART.height - EDGE];
const MOST_POINTS = 72;
/** The spacing of samples that carry no time at all. */
const SPACING = 5;
/** A target of so many percent has no upper end. */
const OPEN_END = 1000;

/** The samples of a recording, each with the seconds since its beginning. */
export function parseNotificationStream(raw: unknown): StreamPoint[] {
  const points = parseStreamData(raw);
  const held = isRecord(raw) ? raw.data : raw;
  const samples = recordsOf(Array.isArray(held) ? (held as Record<string, unknown>[]) : []);
  if (samples.length === 0) return points;

  const stampOf = (sample: Record<string, unknown> | undefined) =>
    sample?.timestamp ?? sample?.time_stamp;
  const first = serverNumber(stampOf(samples.find((sample) => stampOf(sample) != null)));
  const base = isUnixTime(first) ? Number(first) : null;
  return points.map((point, i) => {
    const sample = samples[i] ?? {};
    const stamp = base === null ? null : serverNumber(stampOf(sample));
    const timeSeconds =
      serverNumber(sample.elapsed_time) ??
      serverNumber(sample.time_seconds) ??
      (stamp === null ? i * SPACING : stamp - Number(base));
    return { ...point, timeSeconds };
  });
}

const isDrawn = (point: TrendPoint): point is Required<TrendPoint> & { value: number } =>
  Number.isFinite(point.time) && Number.isFinite(point.value) && Number(point.value) >= 0;

/** All points of a long recording count: each that is left stands for its neighbours. */
export function notificationTrendRuns(
  points: readonly TrendPoint[],
  limit = MOST_POINTS,
): { time: number; value: number }[][] {
  const valid = points.filter(isDrawn);
  if (valid.length === 0) return [];
  if (valid.length <= limit) return [valid];
  const step = valid.length / limit;
  return [
    Array.from({ length: limit }, (_, bucket) => {
      const from = Math.floor(bucket * step);
      const to = Math.max(from + 1, Math.floor((bucket + 1) * step));
      const sum = { time: 0, value: 0 };
      for (let at = from; at < to; at += 1) {
        sum.time += valid[at]?.time ?? 0;
        sum.value += valid[at]?.value ?? 0;
      }
      return { time: sum.time / (to - from), value: sum.value / (to - from) };
    }),
  ];
}

const largest = (values: readonly number[], least: number): number =>
  values.reduce((most, value) => (Number.isFinite(value) ? Math.max(most, value) : most), least);

/** Rounds what is halfway up, whatever its binary form. */
const oneDecimal = (value: number): string => (Math.round(value * 10) / 10).toFixed(1);

/** The line of a metric and the area under it; nothing for less than two points. */
export function notificationMetricPaths(
  points: readonly TrendPoint[],
  totalSeconds = 0,
  structureEnd = 0,
  domain?: PowerDomain,
): MetricPaths | undefined {
  const drawn = notificationTrendRuns(points)
    .filter(({ length }) => length > 1)
    .flat();
  if (drawn.length < 2) return undefined;
  const values = drawn.map(({ value }) => value);
  const { min, max } = domain ?? { min: Math.min(...values), max: Math.max(...values) };
  const span = Math.max(1, max - min);
  const timeEnd = largest([totalSeconds, structureEnd, ...points.map(({ time }) => time)], 1);
  const line = drawn
    .map(({ time, value }, at) => {
      const x = EDGE + (time / timeEnd) * PLOT_WIDTH;
      const y = EDGE + (1 - (value - min) / span) * PLOT_HEIGHT;
      return `${at === 0 ? 'M' : 'L'}${oneDecimal(x)},${oneDecimal(y)}`;
    })
    .join(' ');
  return { line, fill: `${line} L${RIGHT},${BOTTOM} L${EDGE},${BOTTOM} Z`, timeEnd };
}

const topOf = ({ minPct, maxPct }: StructureSegment): number =>
  maxPct >= OPEN_END ? minPct : maxPct;

export function notificationPowerDomain(
  points: readonly TrendPoint[],
  segments: readonly StructureSegment[],
  ftp: number | null | undefined,
): PowerDomain | undefined {
  if (!ftp || ftp <= 0 || segments.length === 0) return undefined;
  const ridden = notificationTrendRuns(points).flatMap((run) => run.map(({ value }) => value));
  const planned = segments.map((segment) => (topOf(segment) * ftp) / 100);
  return { min: 0, max: largest([...ridden, ...planned], 1), ftp };
}

/** Whether the plan can share a scale with the power that was ridden. */
export const isPowerPlan = (workout: Partial<WorkoutRecord>): boolean =>
  getCategoryFromPrimaryMetric(workout.structure?.primaryIntensityMetric) === 'power';

/** The plan as steps on the workout's time; targets in watts or beats need the thresholds. */
export function notificationStructure(
  workout: Partial<WorkoutRecord>,
  thresholds?: IntensityThresholds,
): StructureSegment[] {
  const planned = positiveNumber(workout.total_time_planned);
  return buildStructureTimeline(workout.structure, planned, thresholds).filter(
    ({ startSec, endSec }) =>
      Number.isFinite(startSec) && Number.isFinite(endSec) && endSec > startSec,
  );
}

/** One path for each step: on the chart's scale of power, or by itself in the strip. */
export function notificationStructurePaths(
  segments: readonly StructureSegment[],
  timeEnd = 0,
  height = STRIP.height,
  domain?: PowerDomain,
): string[] {
  const end = largest([timeEnd, ...segments.map(({ endSec }) => endSec)], 1);
  const strip = height === STRIP.height;
  const base = strip ? height - 1 : height - EDGE;
  const most = strip ? 18 : height - 2 * EDGE;
  const heightOf = (percent: number) =>
    domain
      ? (((percent * domain.ftp) / 100 - domain.min) / Math.max(1, domain.max - domain.min)) * most
      : 3 + (Math.min(160, Math.max(0, percent)) / 160) * (most - 3);
  const x = (seconds: number) => EDGE + (seconds / end) * PLOT_WIDTH;
  return segments.map((segment) => {
    const low = heightOf(segment.minPct);
    const high = heightOf(domain ? topOf(segment) : segment.maxPct);
    const [left, right] = !segment.isRamp
      ? [(low + high) / 2, (low + high) / 2]
      : segment.falls
        ? [high, low]
        : [low, high];
    const [from, to] = [x(segment.startSec), x(segment.endSec)];
    return `M${from} ${base} L${from} ${base - left} L${to} ${base - right} L${to} ${base} Z`;
  });
}
