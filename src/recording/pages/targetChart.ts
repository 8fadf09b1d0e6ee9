import { decimals } from '../display/format';
import type { RecordingState, WorkoutHistoryPoint, WorkoutPlanStep } from '../types';

export const CHART_HEIGHT = 170;
const LEFT = 8;
/** What the labels of the target take at the right. */
const LABELS = 56;
const TOP = 18;
const DEPTH = 126;
const WINDOW_S = 120;
/** A longer silence than this breaks the line. */
const LONGEST_GAP_S = 3;

type Target = Pick<WorkoutPlanStep, 'metric' | 'low' | 'high'>;

export const valueLabel = (value: number | null, { metric }: Pick<Target, 'metric'>): string =>
  decimals(value, metric === 'speed' ? 1 : 0);

export interface TargetChart {
  from: number;
  width: number;
  band: { y: number; height: number };
  /** The edges of the target, one where they are the same. */
  edges: { value: number; y: number }[];
  /** Points of the unbroken stretches, as an SVG polyline takes them. */
  lines: string[];
  newest: { x: number; y: number } | null;
  empty: boolean;
}

function stretches(points: readonly WorkoutHistoryPoint[]): WorkoutHistoryPoint[][] {
  const found: WorkoutHistoryPoint[][] = [];
  let before: WorkoutHistoryPoint | undefined;
  for (const point of points) {
    if (point.value !== null) {
      const goesOn =
        before !== undefined &&
        point.t - before.t <= LONGEST_GAP_S &&
        point.ts - before.ts <= LONGEST_GAP_S * 1000;
      if (goesOn) found.at(-1)?.push(point);
      else found.push([point]);
    }
    before = point.value === null ? undefined : point;
  }
  return found;
}

/** The last two minutes of the step in progress against its target, drawn so many points wide. */
export function targetChart(
  { low, high }: Target,
  step: number,
  { workoutHistory, elapsedTime }: Pick<RecordingState, 'workoutHistory' | 'elapsedTime'>,
  width: number,
): TargetChart {
  const history = workoutHistory.filter(({ index }) => index === step);
  const values = history.flatMap(({ value }) => (value === null ? [] : [value]));
  const [bottom, top] = [low ?? 0, high ?? 0];
  const air = Math.max(5, 0.12 * top);
  const lowest = Math.max(0, Math.min(bottom, ...values) - air);
  const highest = Math.max(top, lowest + 1, ...values) + air;
  const from = Math.max(0, elapsedTime - WINDOW_S);
  const plot = Math.max(1, width - LEFT - LABELS);
  const y = (value: number) => TOP + ((highest - value) / (highest - lowest)) * DEPTH;
  const x = (t: number) => LEFT + ((t - from) / WINDOW_S) * plot;
  const place = ({ t, value }: WorkoutHistoryPoint) => ({ x: x(t), y: y(value ?? 0) });
  const last = history.at(-1);
  return {
    from,
    width: plot,
    band: { y: y(top), height: Math.max(2, y(bottom) - y(top)) },
    edges: [...new Set([bottom, top])].map((value) => ({ value, y: y(value) })),
    lines: stretches(history).map((points) =>
      points
        .map(place)
        .map((point) => `${point.x},${point.y}`)
        .join(' '),
    ),
    newest: last && last.value !== null ? place(last) : null,
    empty: values.length === 0,
  };
}

export const chartEdges = { left: LEFT, labels: LABELS };
