/*
 * Turns each step of the recording clock into a sample and adds it to the totals, statistics,
 * laps, recent readings and workout progress. The motion track supplies readings and distance, the
 * runner judges the planned workout, and the lap book holds the laps. addStep does the counting,
 * in an order that matters, for the sample and the laps read totals updated just before. snapshot
 * gathers the results for display without changing them.
 */
import type { StructuredWorkoutRunner } from '../plan/StructuredWorkoutRunner';
import { LiveRecordingStats, READINGS_LAST_SECONDS } from '../statistics/LiveRecordingStats';
import { PowerRecordingAnalytics } from '../statistics/PowerRecordingAnalytics';
import { SLOWEST_KMH } from '../statistics/recordingTotals';
import type { MotionTrack } from '../timeline/MotionTrack';
import type {
  LiveReadings,
  RecordingLap,
  RecordingSample,
  RecordingTotals,
  WorkoutHistoryPoint,
  WorkoutProgress,
} from '../types';
import { LapBook } from './LapBook';
import { RecentReadings } from './RecentReadings';

const HISTORY_SECONDS = 120;
const SAMPLE_KEYS = ['hr', 'power', 'cadence', 'speed', 'lat', 'lng', 'alt'] as const;

export type WorkoutCue = 'step' | 'low' | 'high';

/** All that is counted up in the course of one recording. */
export class LiveFigures {
  elapsedTime = 0;
  workoutProgress: WorkoutProgress | undefined;
  readonly lapBook: LapBook;
  private movingTime = 0;
  private readonly recent = new RecentReadings();
  private readonly statistics = new LiveRecordingStats();
  private readonly power = new PowerRecordingAnalytics();
  private workoutHistory: WorkoutHistoryPoint[] = [];

  constructor(
    private readonly motion: MotionTrack,
    readonly runner: StructuredWorkoutRunner | null = null,
    autoLapMeters?: number,
  ) {
    // The steps of a workout are laps by themselves.
    this.lapBook = new LapBook(runner ? 0 : autoLapMeters);
    // Gives the first step of a workout at time 0, before the clock has moved.
    this.workoutProgress = this.followWorkout(motion.buf)?.progress;
  }

  /** Counts one step of the clock that ends now, and says what it led to. */
  addStep(
    at: number,
    seconds: number,
  ): { sample: RecordingSample; lap: RecordingLap | null; cue: WorkoutCue | null } {
    const { motion, lapBook } = this;
    // After a long gap the last readings vouch for only part of it: moving time and wheel distance
    // grow by this capped span, while elapsedTime takes the whole gap.
    const counted = Math.min(seconds, READINGS_LAST_SECONDS);
    const readings = motion.readingsAt(at);
    this.elapsedTime += seconds;
    if ((readings.speed ?? 0) >= SLOWEST_KMH) this.movingTime += counted;
    // Must come before the sample is made and before the lap check, as both read the distance.
    motion.addWheelDistance(at - counted * 1000, at);
    this.recent.add(readings, at);
    const sample = this.makeSample(at, readings);
    this.statistics.add(sample, seconds);
    // Added before the lap may close, so the sample that reaches the lap's distance still counts
    // in that lap.
    lapBook.statistics.add(sample, seconds);
    this.power.add(sample.power, seconds);
    const isLap = lapBook.isDue(motion.distance);
    const lap = isLap ? lapBook.close('auto', this.elapsedTime, motion.distance) : null;
    return { sample, lap, cue: this.stepWorkout(at, readings) };
  }

  /** The athlete ends the workout's step; false when there is none. */
  endWorkoutStep(): boolean {
    // A completed workout has no step left to end, so pressing again has no effect.
    if (!this.runner || this.workoutProgress?.complete) return false;
    this.runner.advance(this.elapsedTime, this.motion.distance);
    // Fetches the progress after the advance; without a callback, this call closes no lap.
    this.workoutProgress = this.followWorkout(this.motion.buf)?.progress;
    return true;
  }

  closeLap(): RecordingLap | null {
    return this.lapBook.close('manual', this.elapsedTime, this.motion.distance);
  }

  totals(): RecordingTotals {
    const { elapsedTime, movingTime } = this;
    return { elapsedTime, movingTime, distance: this.motion.distance };
  }

  snapshot(now: number) {
    const { lapBook, recent, motion } = this;
    // Without a current power reading the averages are null, even if recent powers are still kept.
    const hasPower = motion.buf.power !== null;
    return {
      ...this.totals(),
      lapCount: lapBook.laps.length,
      laps: [...lapBook.laps],
      lapStartTime: lapBook.startT,
      lapStartDistance: lapBook.startDistance,
      autoLapMeters: lapBook.autoLapMeters,
      statistics: this.statistics.snapshot(),
      lapStatistics: lapBook.statistics.snapshot(),
      powerInsights: this.power.snapshot(),
      avgPower3s: hasPower ? recent.averagePower(3000, now) : null,
      avgPower30s: hasPower ? recent.averagePower(30_000, now) : null,
      hrHistory: [...recent.hr],
      powerHistory: [...recent.power],
      speedHistory: [...recent.speed],
      workout: this.workoutProgress,
      workoutHistory: [...this.workoutHistory],
    };
  }

  private makeSample(at: number, readings: LiveReadings): RecordingSample {
    const sample: RecordingSample = {
      t: this.elapsedTime,
      ts: at,
      clock: 1,
      distance: this.motion.distanceAt(at),
      movingTime: this.movingTime,
    };
    for (const key of SAMPLE_KEYS) {
      // A missing reading leaves its key out of the sample, so it can't be mistaken for a measured
      // 0.
      const value = readings[key];
      if (value !== null) sample[key] = value;
    }
    return sample;
  }

  private followWorkout(readings: LiveReadings, onStepEnd: (time: number) => void = () => {}) {
    return this.runner?.update(this.elapsedTime, this.motion.distance, readings, onStepEnd);
  }

  private stepWorkout(at: number, readings: LiveReadings): WorkoutCue | null {
    let changed = false;
    // The runner tells when a step ended, and the lap is closed at that time. Such laps go into
    // the book but not into the lap result of addStep; the cue "step" announces them instead.
    const update = this.followWorkout(readings, (endT) => {
      this.lapBook.close('auto', endT, this.motion.distance);
      changed = true;
    });
    if (!update) return null;
    const { progress, alert } = update;
    const { index, step, direction } = progress;
    this.workoutProgress = progress;
    // A step without a metric still gets a point in the history, with null as its value.
    const value = step?.metric ? readings[step.metric] : null;
    this.workoutHistory.push({ t: this.elapsedTime, ts: at, index, value });
    // Measured in recorded time, so pauses don't use up the window: at 200 s, points from 80 s on
    // remain.
    const oldest = this.elapsedTime - HISTORY_SECONDS;
    this.workoutHistory = this.workoutHistory.filter(({ t }) => t >= oldest);
    // One clock step gives one cue at most, and the end of a step outranks a warning about the
    // range.
    if (changed) return 'step';
    return alert && (direction === 'low' || direction === 'high') ? direction : null;
  }
}
