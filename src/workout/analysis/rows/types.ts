import type { Numeric, WorkoutLap } from '#/backend/types';
import type { StreamIndexRange } from '#/workout-model/streams/ranges';

/** The lists that stretches are chosen from. */
export const LAPS_TAB = 0;
export const POWER_TAB = 1;
export const HEART_RATE_TAB = 2;
export const SPEED_TAB = 3;
export const CADENCE_TAB = 4;
export const ELEVATION_TAB = 5;
export type PickerTab = 0 | 1 | 2 | 3 | 4 | 5;

type Value = Numeric | null;

/** Times are wall-clock seconds or seconds from the start; the first lap tells by its size. */
export interface LapRecord extends WorkoutLap {
  start_time?: Value;
  timestamp?: Value;
  begin?: Value;
  time_stamp?: Value;
  end?: Value;
  end_time?: Value;
}

export interface LapModalRow extends LapRecord {
  /** Counted from 0. */
  lap: Numeric;
}

export interface PeakModalRow {
  value: number;
  /** Seconds; 0 marks the highest value at all. */
  interval: number;
  wkg?: number;
  label?: string;
  title?: string;
  begin?: number;
  end?: number;
  start_time?: number;
  time_stamp?: number;
}

/** A row with the samples that it covers; none when the recording has nothing there. */
export interface ListedRow<Row> {
  row: Row;
  range: StreamIndexRange | null;
}
