/*
 * Builds recording states, plan steps and plans for tests, each complete by default so that a test
 * names only what matters to it. Given members replace the defaults whole: a partial `lastSample`
 * would not be filled up.
 */
import { LiveRecordingStats } from './statistics/LiveRecordingStats';
import type { RecordingState, WorkoutPlan, WorkoutPlanStep } from './types';

/**
 * One snapshot serves both the whole recording and the lap in every state built here, so tests
 * must not change it.
 */
const nothingMeasured = new LiveRecordingStats().snapshot();

/** A snapshot of the engine, idle unless the test says otherwise. */
export const recordingState = (given: Partial<RecordingState> = {}): RecordingState => ({
  status: 'idle',
  sessionId: null,
  userId: 1,
  sportType: 'cycling',
  elapsedTime: 0,
  movingTime: 0,
  distance: 0,
  lapCount: 0,
  laps: [],
  lapStartTime: 0,
  lapStartDistance: 0,
  autoLapMeters: 0,
  statistics: nothingMeasured,
  lapStatistics: nothingMeasured,
  powerInsights: { normalizedPower: null, workKj: null, powerSeconds: 0 },
  lastSample: {
    hr: null,
    power: null,
    cadence: null,
    speed: null,
    lat: null,
    lng: null,
    alt: null,
  },
  avgPower3s: null,
  avgPower30s: null,
  hrHistory: [],
  powerHistory: [],
  speedHistory: [],
  workoutHistory: [],
  gpsHasFix: false,
  gpsAccuracy: null,
  storageError: false,
  ...given,
});

export const planStep = (given: Partial<WorkoutPlanStep> = {}): WorkoutPlanStep => ({
  name: 'Step',
  duration: 300,
  distance: null,
  metric: 'power',
  low: 200,
  high: 250,
  unit: 'W',
  ...given,
});

/**
 * The defaults satisfy validateWorkoutPlan; the owner is user 1, so a test signed in as someone
 * else has to replace `userId`.
 */
export const workoutPlan = (steps: WorkoutPlanStep[] = [planStep()]): WorkoutPlan => ({
  id: 5,
  userId: 1,
  title: 'Intervals',
  sport: 'cycling',
  steps,
});
