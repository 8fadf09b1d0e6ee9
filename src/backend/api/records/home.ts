/*
 * Describes what the home gets from the server: an athlete's own day, and a coach's overview of
 * his athletes. Both build on the same load and readiness types. Nearly all fields may be missing
 * or null, so a reader has to check at each level.
 */
import type { DayText, Id, Numeric } from './answer';
import type { CalendarEvent } from './calendar';
import type { WorkoutRecord } from './workouts';

/** Form, fitness and fatigue. */
export interface TrainingLoad {
  /**
   * Figures may come as text and must be converted before they are added: '5' + 1 gives '51'.
   */
  tsb?: Numeric | null;
  ctl?: Numeric | null;
  atl?: Numeric | null;
}

interface ReadinessFactor {
  available?: boolean | null;
  value?: Numeric | null;
}

export interface Readiness {
  /** A percentage. */
  score?: Numeric | null;
  level?: 'optimal' | 'good' | 'fair' | 'poor' | null;
  /**
   * The map, a factor in it and the factor's value can each be missing.
   */
  factors?: Partial<
    Record<'tsb' | 'hrv' | 'sleep' | 'fatigue' | 'soreness', ReadinessFactor | null>
  > | null;
}

/**
 * The figure lies deep, as in `summary.total_tss.actual`, and each step on the way may be null.
 */
export interface TrendDay {
  date?: DayText | null;
  summary?: Partial<
    Record<'total_time' | 'total_distance' | 'total_tss', { actual?: Numeric | null } | null>
  > | null;
}

export interface HealthReading {
  value?: Numeric | null;
  unit?: string | null;
  recorded_at?: string | null;
  measurement_type?: string | null;
}

export interface LinkedDevice {
  provider?: string | null;
  connected?: boolean | null;
  device_name?: string | null;
  sleep?: HealthReading | null;
  hrv?: HealthReading | null;
}

/** An athlete's day as the home shows it. */
export interface AthleteHomeSnapshot {
  has_training_history?: boolean | null;
  workouts?: WorkoutRecord[] | null;
  events?: CalendarEvent[] | null;
  up_coming_events?: CalendarEvent[] | null;
  today_trends?: TrainingLoad | null;
  /**
   * Today's readiness lies one level down, under `today`; a coached athlete holds it directly.
   */
  readiness?: { today?: Readiness | null; history?: unknown[] | null } | null;
  trend_daily?: TrendDay[] | null;
  current_week_summary?: { daily?: TrendDay[] | null } | null;
  devices?: {
    user_id?: Id | null;
    cycling?: LinkedDevice[] | null;
    recovery?: LinkedDevice[] | null;
  } | null;
  whoop_health?: {
    provider?: string | null;
    connected?: boolean | null;
    latest_at?: string | null;
    /**
     * The names are open, so the type makes a reader reckon with undefined for any of them.
     */
    metrics?: Record<string, HealthReading | null | undefined> | null;
  } | null;
}

interface CoachedAthleteToday {
  id: Id;
  training_load?: TrainingLoad | null;
  readiness?: Readiness | null;
  daily_checkin_report?: { status?: string | null } | null;
}

export interface CoachDashboardOverview {
  athletes?: CoachedAthleteToday[] | null;
}
