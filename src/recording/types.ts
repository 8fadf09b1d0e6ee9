import type { Ride } from '#/rides/ride';
import type { RecordingStatistics } from './statistics/LiveRecordingStats';
import type { PowerInsights } from './statistics/PowerRecordingAnalytics';

/** What is recorded; by heart rate alone there is no route, power, cadence or speed. */
export type RecordingSport = 'cycling' | 'running' | 'heartRate';

export type RecordingStatus = 'idle' | 'recording' | 'paused' | 'finished';

export type TargetMetric = 'power' | 'hr' | 'speed';

/** One step of the recording's clock. What was not measured is left out. */
export interface RecordingSample {
  /** Seconds recorded so far; never decreases. */
  t: number;
  /** When, in milliseconds as dates count them. */
  ts: number;
  /** Says that the recorder's one-second clock made it. */
  clock: 1;
  /** Metres and seconds in motion so far. */
  distance: number;
  movingTime: number;
  hr?: number;
  power?: number;
  cadence?: number;
  /** In km/h. */
  speed?: number;
  lat?: number;
  lng?: number;
  /** In metres. */
  alt?: number;
}

/** The latest value of each reading; null where there is none. */
export interface LiveReadings {
  hr: number | null;
  power: number | null;
  cadence: number | null;
  speed: number | null;
  lat: number | null;
  lng: number | null;
  alt: number | null;
}

export interface RecordingLap {
  /** From 1, in the order in which laps closed. */
  index: number;
  /** Recorded seconds; the end is later than the start. */
  startT: number;
  endT: number;
  trigger: 'manual' | 'auto';
  summary: { distance: number; statistics: RecordingStatistics };
}

/** Seconds and metres. */
export interface RecordingTotals {
  elapsedTime: number;
  movingTime: number;
  distance: number;
}

export interface WorkoutPlanStep {
  name: string;
  /** In seconds or metres, one of them at most. Without both the step ends with the lap button. */
  duration: number | null;
  distance: number | null;
  metric: TargetMetric | null;
  /** The target's range in the metric's unit. */
  low: number | null;
  high: number | null;
  unit: string;
}

/** A planned workout as it is followed: repetitions written out, targets in absolute values. */
export interface WorkoutPlan {
  id: number;
  userId: number;
  title: string;
  sport: RecordingSport;
  workoutTypeId?: number;
  steps: WorkoutPlanStep[];
}

export interface WorkoutProgress {
  /** The number of steps once all are done. */
  index: number;
  total: number;
  step: WorkoutPlanStep | null;
  /** Seconds or metres; null for an open step. */
  remaining: number | null;
  /** From 0 to 1. */
  fraction: number;
  complete: boolean;
  /** The reading against the target; open where there is no target. */
  direction: 'low' | 'in' | 'high' | 'missing' | 'open';
}

export interface WorkoutHistoryPoint {
  t: number;
  ts: number;
  /** The step's place in the plan. */
  index: number;
  value: number | null;
}

export interface RecordingStartOptions {
  userId: number;
  sportType: RecordingSport;
  workoutTypeId?: number;
  workout?: WorkoutPlan;
  autoLapMeters?: number;
}

/** What the engine tells its listeners; the lists are theirs to keep. */
export interface RecordingState extends RecordingTotals {
  status: RecordingStatus;
  sessionId: string | null;
  userId: number;
  sportType: RecordingSport;
  lapCount: number;
  laps: RecordingLap[];
  lapStartTime: number;
  lapStartDistance: number;
  /** 0 when laps don't close by themselves. */
  autoLapMeters: number;
  statistics: RecordingStatistics;
  lapStatistics: RecordingStatistics;
  powerInsights: PowerInsights;
  lastSample: LiveReadings;
  avgPower3s: number | null;
  avgPower30s: number | null;
  /** The newest 60 values of each, oldest first. */
  hrHistory: number[];
  powerHistory: number[];
  speedHistory: number[];
  workout?: WorkoutProgress;
  workoutHistory: WorkoutHistoryPoint[];
  gpsHasFix: boolean;
  /** In metres. */
  gpsAccuracy: number | null;
  /** The phone could not take the latest samples; they wait in memory. */
  storageError: boolean;
}

/** A recording as it is kept on the phone. */
export interface RecordingSession {
  id: string;
  userId: number;
  /** ISO 8601. */
  startedAt: string;
  sportType: RecordingSport;
  workoutTypeId?: number;
  status: 'recording' | 'paused' | 'finished' | 'uploaded';
  workout?: WorkoutPlan;
  summary?: RecordingTotals;
  uploadJobId?: string;
  uploadedWorkoutId?: number;
  /** Set from the finish until the server has taken the recording. */
  awaitsUpload?: true;
  /** What has become of its uploads so far. */
  upload?: Pick<
    Ride,
    | 'tries'
    | 'refusals'
    | 'triedAt'
    | 'lostAt'
    | 'retryAt'
    | 'problem'
    | 'message'
    | 'failedImports'
  > & {
    /** The athlete knows of the last refusal. */
    isSeen?: true;
  };
}

export interface RecordingExportInput {
  sessionId: string;
  startedAt: string;
  sportType: RecordingSport;
  samples: RecordingSample[];
  laps: RecordingLap[];
  summary?: RecordingTotals;
}

export interface FinishedRecording extends RecordingExportInput {
  userId: number;
  workoutTypeId?: number;
  summary: RecordingTotals;
  /** Some of what was stored can't be read any more; the rest is here. */
  incomplete?: true;
}
