import type { DayText, Id, Numeric } from './answer';
import type { SavedAttachment, WorkoutRecord } from './workouts';

/** A sport of the server's tree. Its ids are not those of the workout types. */
export interface SportTypeNode {
  id: number;
  name?: string | null;
  title?: string | null;
  persian_name?: string | null;
  child?: SportTypeNode[] | null;
}

/** A race or another dated goal. */
export interface CalendarEvent {
  id: number;
  user_id?: Id | null;
  name?: string | null;
  title?: string | null;
  event_date?: DayText | null;
  sport_type_id?: Id | SportTypeNode | null;
  sport_type?: SportTypeNode | string | null;
  description?: string | null;
  participation_status?: '' | 'participated' | 'did_not_participate' | null;
  result_rank?: Numeric | null;
  result_text?: string | null;
  athlete_feedback?: string | null;
  /** 1, 2 and 3 are the A, B and C races of the annual plan. */
  atp_priority?: Numeric | null;
}

export interface MetricTypeItem {
  id: number;
  fa_name?: string | null;
  en_name?: string | null;
  persian_name?: string | null;
  arabic_name?: string | null;
  ar_name?: string | null;
  english_name?: string | null;
  name?: string | null;
}

/** A day's set of body metrics (its summary), or one metric with its value in such a set. */
export interface BodyMetricEntry {
  unique_code?: string | null;
  metric_type_name?: string | null;
  value?: Numeric | null;
  item_count?: Numeric | null;
  created_at?: string | null;
  date?: DayText | null;
  metric_type_id?: number;
  name?: string | null;
  data_type?: string | null;
  user_metric_data_id?: number | null;
  metricTypeItems?: MetricTypeItem[] | null;
  metric_type_items?: MetricTypeItem[] | null;
}

/** A body metric that an athlete can choose to follow. */
export interface MetricOption {
  id: Id;
  name?: string | null;
  persian_name?: string | null;
  data_type?: string | null;
}

export interface CalendarNote {
  id: number;
  user_id?: Id | null;
  note_date?: DayText | null;
  title?: string | null;
  description?: string | null;
  is_visible_to_athlete?: boolean | Numeric | null;
  files?: SavedAttachment[] | null;
}

export interface HealthDocument {
  id: number;
  original_filename?: string | null;
  test_type?: string | null;
  /** "completed", "partial" and "failed" end the analysis. */
  status?: string | null;
  unique_code?: string | null;
  saved_metrics_count?: number | null;
  has_file?: boolean | null;
  saved_metrics?: { key?: string; label?: string; value?: Numeric; unit?: string }[] | null;
  test_date?: DayText | null;
  error_message?: string | null;
}

/** What the server knows of one calendar day. */
export interface CalendarDayExtra {
  day?: DayText | null;
  workouts?: WorkoutRecord[] | null;
  events?: CalendarEvent[] | null;
  notes?: Pick<CalendarNote, 'id' | 'title' | 'description'>[] | null;
  userMetrics?: BodyMetricEntry[] | null;
  healthDocuments?: HealthDocument[] | null;
  today?: {
    id?: number;
    calculation_date?: DayText | null;
    ctl?: Numeric | null;
    atl?: Numeric | null;
    tsb?: Numeric | null;
    readiness?: Numeric | null;
    recovery?: Numeric | null;
    form?: Numeric | null;
    fatigue?: Numeric | null;
  } | null;
}

/** One cell of the calendar: a Jalali day, or "-" in a blank cell before the first of a month. */
export interface CalendarDayItem {
  year: number;
  month: number;
  day: number | '-';
  /** 0 is Sunday. */
  dayOfWeek?: number;
  extra?: CalendarDayExtra;
  /** The day stands in for one that is still being loaded. */
  calendarPending?: boolean;
}
