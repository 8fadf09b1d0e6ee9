import { graphite } from '#/design/theme/tokens';
import type { TextKey } from '#/locale/texts';
import { parseJson } from '#/platform/parseJson';
import { roundTo } from '#/workout-model/numbers';
import type { StreamPoint } from '#/workout-model/streams/points';
import { normalizeWorkoutStreamTimeline } from '#/workout-model/streams/timeAxis';
import type { StructureSegment } from '#/workout-model/structure/timeline';
import {
  type MetricPaths,
  notificationMetricPaths,
  notificationPowerDomain,
  notificationTrendRuns,
  type PowerDomain,
  parseNotificationStream,
  type TrendPoint,
} from './geometry';

/** All that a card keeps of a recording. */
export interface WorkoutLine {
  metric: 'power' | 'heartRate';
  points: TrendPoint[];
  /** When the recording ends, in seconds. */
  end: number;
}

/** A device without a power meter may send zeros for it. */
const FEWEST_WITH_POWER = 3;

const pulse = ({ heartRate }: StreamPoint) => heartRate || null;

/** The power of a workout, else the heart rate; null when neither makes a line. */
export function readWorkoutLine(raw: unknown, totalSeconds: number): WorkoutLine | null {
  const samples = normalizeWorkoutStreamTimeline(parseNotificationStream(raw), totalSeconds);
  let powered = 0;
  let end = 0;
  for (const { power, timeSeconds } of samples) {
    if (power !== null && power > 0) powered += 1;
    if (timeSeconds > end) end = timeSeconds;
  }
  const metric = powered >= FEWEST_WITH_POWER ? 'power' : 'heartRate';
  const read = metric === 'power' ? ({ power }: StreamPoint) => power : pulse;
  const trend = samples.map((sample) => ({ time: sample.timeSeconds, value: read(sample) }));
  const points = notificationTrendRuns(trend).flat();
  return points.length > 1 ? { metric, points, end } : null;
}

/** Finer than anybody sees in a card. */
const DECIMALS = 1;

export const textOfLine = ({ metric, points, end }: WorkoutLine): string =>
  JSON.stringify([
    ...[metric, end],
    ...points.map(({ time, value }) => [roundTo(time, DECIMALS), roundTo(Number(value), DECIMALS)]),
  ]);

export function lineOfText(text: string | undefined): WorkoutLine | undefined {
  const parts = parseJson(text) as
    | [metric: WorkoutLine['metric'], end: number, ...points: [time: number, value: number][]]
    | null;
  if (!parts) return undefined;
  const [metric, end, ...points] = parts;
  return { metric, end, points: points.map(([time, value]) => ({ time, value })) };
}

export interface MiniChartSeries extends MetricPaths {
  color: string;
  /** The key of the metric's name. */
  label: TextKey;
  domain: PowerDomain | undefined;
}

const looks = {
  power: { color: '#148C4E', label: 'native.n191408bbdf45' },
  heartRate: { color: '#BE1553', label: 'native.na85ad6426b58' },
} as const;

/** The line as it is drawn; on the scale of the plan where that is one of power. */
export function chartSeries(
  { metric, points, end }: WorkoutLine,
  dark: boolean,
  totalSeconds: number,
  segments: readonly StructureSegment[],
  ftp: number | null | undefined,
): MiniChartSeries | undefined {
  const domain = metric === 'power' ? notificationPowerDomain(points, segments, ftp) : undefined;
  const planEnd = Math.max(0, ...segments.map(({ endSec }) => endSec));
  const paths = notificationMetricPaths(points, Math.max(totalSeconds, end), planEnd, domain);
  const { color, label } = looks[metric];
  return paths && { ...paths, color: dark ? graphite.accentText : color, label, domain };
}
