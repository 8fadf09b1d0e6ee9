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

/** All templates, in a list for each category; the categories may lack names. */
export type ChartCategories = Record<string, ChartTemplate[]> | ChartTemplate[][];

/** The best value over one duration. */
export interface PowerCurvePoint {
  key?: string | null;
  interval?: Numeric | null;
  label?: string | null;
  value?: Numeric | null;
  /** The workout that it comes from, under either name. */
  workout_id?: Id | null;
  workoutId?: Id | null;
}

/** Each part is there as far as the training allows it. */
interface PerformanceBlock {
  /** "ready" where there are figures. */
  status?: string | null;
  /** Why there are none. */
  reason?: string | null;
}

/** What the server makes of an athlete's powers over a range. */
export interface AdvancedPerformance {
  estimated_ftp?:
    | (PerformanceBlock & {
        configured_ftp_watts?: Numeric | null;
        eftp_watts?: Numeric | null;
        mftp_watts?: Numeric | null;
        delta_from_configured_watts?: Numeric | null;
        confidence?: { level?: string | null; score?: Numeric | null } | null;
        evidence?: { estimated_ftp_watts?: Numeric | null }[] | null;
      })
    | null;
  durability?:
    | (PerformanceBlock & {
        duration_seconds?: Numeric | null;
        buckets?: { power_watts?: Numeric | null }[] | null;
      })
    | null;
  power_model?:
    | (PerformanceBlock & {
        cp_watts?: Numeric | null;
        w_prime_kj?: Numeric | null;
        p_max_watts?: Numeric | null;
        r_squared?: Numeric | null;
      })
    | null;
  w_prime_balance?:
    | (PerformanceBlock & { points?: { balance_percent?: Numeric | null }[] | null })
    | null;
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
