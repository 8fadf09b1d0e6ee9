import type { Id, Numeric } from './answer';

/** Saved whole: members that a screen does not know must survive its change. */
export type ChartSetting = Record<string, unknown>;

/** A chart of the user's dashboard. */
export interface ChartEntry {
  chart_id: number;
  chart_type?: string | null;
  priority?: number | null;
  setting?: ChartSetting | null;
  /** Differs by type. */
  data?: unknown;
}

/** What a new chart is made from. */
export interface ChartTemplate {
  id: number;
  chart_type?: string | null;
  fa_name?: string | null;
  en_name?: string | null;
  name?: string | null;
  setting?: ChartSetting | null;
}

/** The best value over one duration. */
export interface PowerCurvePoint {
  key?: string | null;
  interval?: Numeric | null;
  label?: string | null;
  value?: Numeric | null;
  workout_id?: Id | null;
}

export interface ComparisonSegmentBounds {
  start_sec: number;
  end_sec: number;
}

export interface ComparisonBody {
  name: string;
  workout_a_id: number;
  workout_b_id?: number | null;
  segment_a?: ComparisonSegmentBounds | null;
  segment_b?: ComparisonSegmentBounds | null;
  config: { mode: string; metric: string; alignment: string; viewMode: string };
  sparkline_a?: unknown;
  sparkline_b?: unknown;
}
