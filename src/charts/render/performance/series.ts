/** The colours of the charts that compare a plan with what came of it. */
export const PERFORMANCE = {
  ctl: '#4DA5FF',
  atl: '#F45399',
  short: '#36D9E2',
  long: '#B38AF5',
  planned: '#B38AF5',
} as const;

export interface PerformancePoint {
  /** In milliseconds. */
  x: number;
  /** Null where the line breaks. */
  y: number | null;
  /** What the point was made of; it may say that its time isn't over. */
  source?: { incomplete?: boolean };
}

export interface PerformanceSeries {
  key: string;
  label: string;
  color: string;
  /** In order of time. */
  points: readonly PerformancePoint[];
  /** Read on the right axis. */
  right?: boolean;
  /** Bars in place of a line. */
  bars?: boolean;
  /** Hollow bars. */
  outline?: boolean;
  /** A dashed line. */
  dashed?: boolean;
}
