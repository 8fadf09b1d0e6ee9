import type { MetricRange, RunningMetrics } from '#/backend/types';

/** What the phone itself knows of a stretch. */
export interface SelectionStats {
  /** Seconds, pauses included. */
  total_time: number;
  /** Metres. */
  distance?: number;
  /** Kilojoules. */
  work?: number;
  min_max_avg: Partial<Record<'power' | 'heart_rate' | 'cadence' | 'speed', MetricRange>>;
}

export interface SelectionRunningMetrics extends RunningMetrics {
  version?: string;
  cadence_unit?: string;
  duration_seconds?: number;
}

export interface WorkoutPeakEntry {
  /** Seconds; 0 marks the highest value at all. */
  interval: number;
  value: number;
  label: string;
  /** Wall-clock seconds where the samples have them, else seconds from the start. */
  begin: number;
  end: number;
}

/** Entries by the names that the server gave them. */
export type PeakMap = Record<string, unknown>;

export const PEAK_TYPES = ['pw_peak', 'hr_peak', 'cd_peak', 'sd_peak'] as const;
export type PeakType = (typeof PEAK_TYPES)[number];
export type WorkoutPeaks = Partial<Record<PeakType | 'eg_peak', PeakMap>>;
