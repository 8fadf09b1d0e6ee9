import { chartDay, chartTime } from '../kit/days';

export interface PeriodicPoint {
  /** In milliseconds, at midnight in UTC. */
  x: number;
  y: number;
  /** The first and the last day that the value stands for. */
  startDate: string;
  endDate: string;
  workoutId?: number;
  /** Some of those days weren't read: a bar is no whole one. */
  cut?: boolean;
}

export interface PeriodicSeries {
  /** What it shows, whatever the language of its label. */
  key: string;
  label: string;
  color: string;
  points: PeriodicPoint[];
  /** A dotline has a dot for each point, joined by a thin line. */
  kind: 'line' | 'bar' | 'dotline';
  /** Lines are read on the left, bars on the right. */
  axis: 'left' | 'right';
  dashed?: boolean;
}

/** The value of a day: nothing without a day, and nothing in place of a value that is missing. */
export function pointsOn(date: unknown, y: number | null): PeriodicPoint[] {
  const x = chartTime(date);
  if (y === null || Number.isNaN(x)) return [];
  const day = chartDay(x);
  return [{ x, y, startDate: day, endDate: day }];
}

export const inOrder = (points: PeriodicPoint[]): PeriodicPoint[] =>
  points.sort((a, b) => a.x - b.x);
