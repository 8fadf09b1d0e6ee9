import type { Id, Numeric } from './answer';

export interface ZoneRange {
  label?: string | null;
  minimum?: number | null;
  maximum?: number | null;
}

export interface ZoneMethod {
  id: Id;
  name?: string | null;
  calculation_type_id?: Numeric | null;
}

/** The saved zones of one kind: watts, beats per minute or metres per second. */
export interface ZoneSet {
  calculation_method_id?: Id | { id?: Id } | null;
  calculation_method?: Id | { id?: Id } | null;
  method_id?: Id | { id?: Id } | null;
  zones?: ZoneRange[] | null;
  range_percent?: ZoneRange[] | null;
  /** The app's: `zones` are percent of a threshold that nobody knows. */
  in_percent?: boolean;
  threshold?: Numeric | null;
  pace_seconds_per_km?: Numeric | null;
}

export interface ZoneSettings {
  ftp?: Numeric | null;
  lt_hr?: Numeric | null;
  max_hr?: Numeric | null;
  rest_hr?: Numeric | null;
  heart_rate_zones?: ZoneSet | null;
  power_zones?: ZoneSet | null;
  speed_zones?: ZoneSet | null;
}

export interface AthleteZones {
  zones?: ZoneSettings | null;
  /** Type 1 is heart rate, 2 power, 3 speed. */
  types?: { type?: Numeric; methods?: ZoneMethod[] | null }[] | null;
}
