import type { DayText, Id, Numeric } from './answer';
import type { AthleteSetting, Person } from './people';
import type { WorkoutStructure } from './structure';

/** The athlete's report on a workout. */
export interface AthleteOutcome {
  method?: 'quick' | 'manual' | 'linked_activity' | 'rest' | null;
  status?: 'completed' | 'partial' | 'not_done' | 'rest_respected' | 'rest_active' | null;
  note?: string | null;
  load_method?: 'manual' | 'rpe' | null;
  duration_seconds?: Numeric | null;
  distance_meters?: Numeric | null;
  tss_actual?: Numeric | null;
  rpe?: Numeric | null;
  details?: Record<string, string> | null;
  linked_activity?: { id: number; title?: string | null; workout_day?: DayText | null } | null;
}

export interface WorkoutTypeRef {
  id?: Id;
  name?: string | null;
  english_name?: string | null;
}

export interface WorkoutComment {
  id: number;
  workout_id?: number;
  /** 1 is the planner's note saved with the workout, 2 a comment of the discussion. */
  comment_type?: Numeric;
  description?: string | null;
  created_at?: string | null;
  user?: { full_name?: string | null; profile_image?: string | null } | null;
}

/** A stored file of a workout or a note. */
export interface SavedAttachment {
  id: number;
  file_name?: string | null;
  file_path?: string | null;
  mime_type?: string | null;
  private?: boolean | null;
  file_size?: number | null;
}

export interface MetricRange {
  min?: Numeric | null;
  avg?: Numeric | null;
  max?: Numeric | null;
}

/** Of a run, of one of its laps or of a range selected in it. */
export interface RunningMetrics {
  steps?: Numeric | null;
  avg_pace_seconds_per_km?: Numeric | null;
  equivalent_pace_seconds_per_km?: Numeric | null;
  /** How the load was reckoned: the threshold speed in m/s, and whether slopes were counted. */
  load?: { threshold_value?: Numeric | null; grade_adjusted?: boolean | null } | null;
  rtss?: Numeric | null;
  intensity_factor?: Numeric | null;
  calories?: Numeric | null;
  ascent_m?: Numeric | null;
  descent_m?: Numeric | null;
  aerobic_training_effect?: Numeric | null;
  anaerobic_training_effect?: Numeric | null;
  /** Reckoned from speed and cadence, not measured. */
  stride_length_estimated?: boolean | null;
  raw_cadence_unit?: string | null;
  distance_m?: Numeric | null;
  cadence?: MetricRange | null;
  stride_length?: MetricRange | null;
  heart_rate?: MetricRange | null;
  power?: MetricRange | null;
  ground_contact_time?: MetricRange | null;
  ground_contact_balance?: MetricRange | null;
  vertical_oscillation?: MetricRange | null;
  vertical_ratio?: MetricRange | null;
  respiration_rate?: MetricRange | null;
  temperature?: MetricRange | null;
}

export interface AnnualRecordEntry {
  year?: number;
  peak_type?: string;
  value?: Numeric | null;
  previous_value?: Numeric | null;
  improvement_percentage?: Numeric | null;
  sport?: string | null;
  unit?: string | null;
}

/** Distances in kilometres. Older records use other names for the same figures. */
export interface WorkoutLap {
  /** Counted from 0. */
  lap?: Numeric | null;
  running_metrics?: RunningMetrics | null;
  total_timer_time?: Numeric | null;
  total_elapsed_time?: Numeric | null;
  elapsed_time?: Numeric | null;
  total_distance?: Numeric | null;
  distance?: Numeric | null;
  avg_speed?: Numeric | null;
  enhanced_avg_speed?: Numeric | null;
  average_speed?: Numeric | null;
  speed?: Numeric | null;
  avg_cadence?: Numeric | null;
  average_cadence?: Numeric | null;
  cadence?: Numeric | null;
  cadence_unit?: string | null;
  cadenceUnit?: string | null;
  avg_fractional_cadence?: Numeric | null;
  fractional_cadence?: Numeric | null;
  avg_heart_rate?: Numeric | null;
  average_heart_rate?: Numeric | null;
  heart_rate?: Numeric | null;
  avg_power?: Numeric | null;
  average_power?: Numeric | null;
  power?: Numeric | null;
  tss_actual?: Numeric | null;
  tss?: Numeric | null;
}

export type MetricRanges = Record<string, MetricRange | null | undefined>;

/** What the server reckons for a stretch of a workout. */
export interface RangeCalculation {
  /** In metres, or in kilometres from older devices. */
  distance?: Numeric | null;
  tss?: Numeric | null;
  tss_actual?: Numeric | null;
  if?: Numeric | null;
  work?: Numeric | null;
  vi?: Numeric | null;
  normalizedPower?: Numeric | null;
  ef?: Numeric | null;
  pwhr?: Numeric | null;
  wKg?: Numeric | null;
  vam?: Numeric | null;
  grade?: Numeric | null;
  /** The left leg's share in percent. */
  leftBalance?: Numeric | null;
  total_ascent?: Numeric | null;
  total_descent?: Numeric | null;
  elevationGainLost?: { gain?: Numeric | null; lost?: Numeric | null } | null;
  min_max_avg?: MetricRanges | null;
  running_metrics?: RunningMetrics | null;
}

export interface WorkoutDetails {
  min_max_avg?: MetricRanges | null;
  /** Where some answers have them. */
  data?: { min_max_avg?: MetricRanges | null } | null;
  lap_data?: WorkoutLap[] | null;
  zones?: Record<string, unknown> | null;
  peaks?: Record<string, unknown> | null;
}

/** Times in seconds, distances in metres, speeds in km/h, power in watts. */
export interface WorkoutRecord {
  id: number;
  user_id?: Id | null;
  user?: (Partial<Person> & { id?: Id }) | null;
  athlete?: (Partial<Person> & { id?: Id }) | null;
  title?: string | null;
  name?: string | null;
  description?: string | null;
  workout_day?: DayText | null;
  workout_date?: DayText | null;
  date?: DayText | null;
  workout_type?: WorkoutTypeRef | null;
  workout_type_id?: Id | null;
  workout_subtype?: { name?: string | null } | null;
  sport_type?: { english_name?: string | null } | null;
  /** The sport number of the recorded file: 1 running, 2 cycling. */
  fit_sport?: Numeric | null;
  /** "manual" for a workout entered by hand. */
  source?: string | null;
  fit_file?: string | boolean | null;
  fit_file_id?: Id | null;
  garmin_activity_id?: Id | null;
  wahoo_activity_id?: Id | null;
  garmin_schedule_id?: Id | null;
  has_details?: boolean | null;
  completed?: boolean | Numeric | null;
  is_completed?: boolean | Numeric | null;
  is_created_by_athlete?: boolean | Numeric | null;

  start_time_planned?: string | null;
  total_time_planned?: Numeric | null;
  distance_planned?: Numeric | null;
  tss_planned?: Numeric | null;
  if_planned?: Numeric | null;
  calories_planned?: Numeric | null;

  total_time?: Numeric | null;
  distance?: Numeric | null;
  tss_actual?: Numeric | null;
  if_actual?: Numeric | null;
  /** Older records have it in place of the one above. */
  intensity_factor?: Numeric | null;
  /** The athlete's FTP on that day, in watts. */
  ftp_at_workout?: Numeric | null;
  ftp?: Numeric | null;
  calories?: Numeric | null;
  power_average?: Numeric | null;
  max_power?: Numeric | null;
  heart_rate_minimum?: Numeric | null;
  heart_rate_average?: Numeric | null;
  heart_rate_maximum?: Numeric | null;
  avg_cadence?: Numeric | null;
  max_cadence?: Numeric | null;
  avg_speed?: Numeric | null;
  max_speed?: Numeric | null;
  np?: Numeric | null;
  vi?: Numeric | null;
  ef?: Numeric | null;
  pwhr?: Numeric | null;
  wkg?: Numeric | null;
  vam?: Numeric | null;
  grade?: Numeric | null;
  /** Kilojoules. */
  work?: Numeric | null;
  /** The left leg's share in percent. */
  left_balance?: Numeric | null;
  total_ascent?: Numeric | null;
  total_descent?: Numeric | null;
  /** Of the athlete, in kilograms. */
  weight?: Numeric | null;
  athlete_weight?: Numeric | null;
  running_metrics?: RunningMetrics | null;
  training_load?: { method?: string | null } | null;
  /** "pwr_quarantined" while the recorded power is under review. */
  training_load_method?: string | null;

  structure?: WorkoutStructure | null;
  athlete_outcome?: AthleteOutcome | null;
  feeling?: Numeric | null;
  rpe?: Numeric | null;
  comments?: WorkoutComment[] | null;
  files?: SavedAttachment[] | null;
  annual_records?: AnnualRecordEntry[] | null;
  annual_records_count?: Numeric | null;
  setting?: AthleteSetting | null;
  /** Read with a call of its own and merged in by the store. */
  details?: WorkoutDetails | null;
}

/** What the server makes of a workout's power. Power that is in doubt counts nowhere. */
export interface PowerQualityStatus {
  /** Set aside until somebody has reviewed it. */
  quarantined?: boolean | Numeric | null;
  /** Confirmed, while what depends on it is still being reckoned anew. */
  restoration_pending?: boolean | Numeric | null;
  /** "source_changed", "power_duration_review" or another one. */
  reason?: string | null;
  review_requested?: boolean | Numeric | null;
  /** Goes back with a request for a review as it came. */
  version?: Numeric | null;
}

/** The recorded samples: a list of samples, or one list for each metric. */
export type StreamRaw = Record<string, unknown>[] | Record<string, unknown>;

/** A file that the server has imported or is importing. */
export interface SyncedFitFile {
  id: number | null;
  filename: string;
  /** In lower case. */
  normalized_filename: string;
  file_size: number;
  start_time: number | null;
  /** "queued", "processing", "processed" or "failed". */
  status: string;
  workout_id: number | null;
  source: string;
  error_message: string | null;
}

/** One of the app's own workout types, named in the current locale. */
export interface LocalWorkoutType {
  id: number;
  english_name: string;
  name: string;
}

export interface FtpRecommendation {
  status?: string | null;
  current_ftp_watts?: Numeric | null;
  previous_ftp_watts?: Numeric | null;
  proposed_ftp_watts?: Numeric | null;
}

/** A personal best over a fixed duration. */
export interface PeakRecord {
  id: number;
  peak_type?: string;
  record_date?: DayText | null;
  value?: Numeric | null;
  wkg?: Numeric | null;
  previous_value?: Numeric | null;
  workout_id?: number | null;
  workout?: Partial<WorkoutRecord> | null;
}

export interface SuggestedWorkoutType {
  id?: Id | null;
  /** Its English name. */
  title?: string | null;
  persian_title?: string | null;
}

/** A workout that the server wrote from a description. */
export interface GeneratedWorkout {
  structure?: WorkoutStructure | null;
  suggested_title?: string | null;
  suggested_workout_type?: SuggestedWorkoutType | null;
  planned_metrics?: Pick<
    WorkoutRecord,
    'total_time_planned' | 'distance_planned' | 'tss_planned' | 'if_planned'
  > | null;
  warnings?: string[] | null;
  /** To be sent along with the next wish. */
  conversation_id?: Id | null;
}
