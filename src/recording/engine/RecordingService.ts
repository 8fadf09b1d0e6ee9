/*
 * Turns the passing of time into recorded seconds, and keeps those seconds, with laps and totals,
 * in storage. Timer ticks, sensor readings and position fixes can each move the clock on; the
 * seconds counted go through the live figures, which give a sample and sometimes a lap or a
 * workout cue. Samples then go to the writer, which flushes them in chunks, while listeners hear
 * of the change by events. A session is started, may be paused and resumed, and goes back to idle
 * once stop has read it back from storage.
 */
import { trackEvent } from '#/backend/services/analytics';
import { DebugLogger } from '#/backend/services/logger';
import { provideRecordingStatus } from '#/backend/services/restartHolds';
import { t } from '#/locale/translate';
import type { PositionFix } from '#/platform/positionWatch';
import { updateRecordingDiagnostics } from '../diagnostics/recordingDiagnostics';
import { StructuredWorkoutRunner } from '../plan/StructuredWorkoutRunner';
import { MotionTrack } from '../timeline/MotionTrack';
import type {
  FinishedRecording,
  RecordingLap,
  RecordingSport,
  RecordingStartOptions,
  RecordingState,
  RecordingStatus,
} from '../types';
import { type EngineParts, partsOfDevice } from './EngineParts';
import { EventEmitter } from './EventEmitter';
import { LiveFigures, type WorkoutCue } from './LiveFigures';
import { PositionKeeper } from './PositionKeeper';
import { SampleWriter } from './SampleWriter';

/** Longer gaps become one sample: the phone slept, and nobody knows what happened meanwhile. */
const LONGEST_GAP_SECONDS = 10;
/**
 * Counted in recorded seconds. A status change or a new workout step also writes diagnostics and
 * restarts the count: after a step at 22 the next are due at 37.
 */
const DIAGNOSTICS_SECONDS = 15;

export type RecordingEvents = {
  state: [RecordingState];
  status: [RecordingStatus];
  /** Closed by the lap button or by distance. */
  lap: [RecordingLap];
  workoutCue: [WorkoutCue];
  /** The phone takes no more samples: the recording has paused itself. */
  storagePause: [];
};

/** Records one workout at a time. */
export class RecordingServiceClass extends EventEmitter<RecordingEvents> {
  private status: RecordingStatus = 'idle';
  /**
   * Covers the wait for the storage claim, when the status is still 'idle' and a second start
   * would otherwise pass the check.
   */
  private starting = false;
  private sessionId: string | null = null;
  private userId = 0;
  private sportType: RecordingSport = 'cycling';
  private workoutTypeId: number | undefined;
  private startedAt = '';
  /** Up to when whole seconds have been counted. */
  private lastTickAt = 0;
  /**
   * Fixes from before this moment are dropped, so places visited before the start or during a
   * pause add no way.
   */
  private resumedAt = 0;
  private lastDiagnosticSecond = 0;
  private now: () => number;
  private stopTimer: (() => void) | null = null;
  private motion = new MotionTrack();
  /**
   * Reads the same MotionTrack that sensors and fixes write to, so the two must be replaced
   * together, as `begin` does.
   */
  private figures = new LiveFigures(this.motion);
  private writer: SampleWriter | null = null;
  private readonly positions: PositionKeeper;

  constructor(private readonly parts: EngineParts = partsOfDevice) {
    super();
    this.now = parts.startClock();
    this.positions = new PositionKeeper(
      parts.watchPosition,
      (fixes) => this.addFixes(fixes),
      () => this.loseFix(),
    );
    parts.onAppFront(() => this.positions.reopen(this.now()));
  }

  async start(options: RecordingStartOptions): Promise<string> {
    const { userId, workout } = options;
    if (this.status !== 'idle' || this.starting) throw new Error('Already recording');
    if (!Number.isInteger(userId) || userId <= 0) {
      throw new Error('Select an athlete before recording');
    }
    if (workout && workout.userId !== userId) throw new Error('Workout athlete mismatch');
    // Built before storage is claimed, so an error here leaves no claim behind.
    const runner = workout ? new StructuredWorkoutRunner(workout) : null;
    this.starting = true;
    try {
      if (!(await this.parts.storage.claim())) throw new Error(t('recording.otherTab'));
      return this.begin(options, runner);
    } catch (error) {
      this.parts.storage.release();
      throw error;
    } finally {
      this.starting = false;
    }
  }

  private begin(options: RecordingStartOptions, runner: StructuredWorkoutRunner | null): string {
    const { userId, sportType } = options;
    const { storage } = this.parts;
    this.resetListenerFailures();
    this.now = this.parts.startClock();
    const now = this.now();
    // A start at 1700000000000 by athlete 7 gives '1700000000000_7'.
    const id = `${now}_${userId}`;
    const startedAt = new Date(now).toISOString();
    const workoutTypeId = options.workoutTypeId ?? runner?.plan.workoutTypeId;
    storage.createSession({
      id,
      userId,
      startedAt,
      sportType,
      workoutTypeId,
      status: 'recording',
      workout: runner?.plan,
    });
    // Must come before the assignment below, as it wipes the session id, the start time and the
    // workout type.
    this._clearCounters();
    Object.assign(this, { sessionId: id, userId, sportType, workoutTypeId, startedAt });
    this.motion = new MotionTrack();
    this.figures = new LiveFigures(this.motion, runner, options.autoLapMeters);
    this.writer = new SampleWriter(storage, id);
    this.lastTickAt = now;
    this.resumedAt = now;
    // A heart rate session has no way to measure, so positions are not watched.
    if (sportType !== 'heartRate') this.positions.start(now);
    this._setStatus('recording');
    this._startTimer();
    trackEvent('workout_recording_started', { mode: runner ? 'structured' : 'free' });
    return id;
  }

  pause(): void {
    if (this.status !== 'recording') return;
    // Counts while the status is still 'recording'; afterwards `countUntil` would refuse. The
    // started second is lost: a pause at 3.4 seconds keeps 3, as `resume` sets the clock anew.
    this._tick();
    this._stopTimer();
    this._setStatus('paused');
    this._flushPersistedData();
    try {
      this.parts.storage.updateSessionStatus(this.sessionId ?? '', 'paused');
    } catch {
      // The pause holds even if its status can't be stored; the failure only shows in the state.
      if (this.writer) this.writer.storageError = true;
    }
    // `_setStatus` spoke before the flush, so this second message carries the storage error as it
    // is now.
    this.tellState();
  }

  /** Throws while the phone can't take what waits. */
  resume(): void {
    if (this.status !== 'paused') return;
    this._flushPersistedData();
    if (this.writer?.isFull) throw new Error(t('recording.noRoom'));
    // Not caught, unlike in `pause`: if it throws, the status is still 'paused' and no timer runs.
    this.parts.storage.updateSessionStatus(this.sessionId ?? '', 'recording');
    // A pause is never bridged: neither its time nor its way counts.
    this.motion.forgetPosition();
    this.lastTickAt = this.now();
    this.resumedAt = this.lastTickAt;
    this._setStatus('recording');
    this._startTimer();
  }

  lap(): void {
    if (this.status !== 'recording') return;
    // Seconds already passed belong to the lap and the workout step that are about to end.
    this._tick();
    if (this.figures.endWorkoutStep()) {
      this._diagnose();
      this.emit('workoutCue', 'step');
    }
    const lap = this.figures.closeLap();
    // Without a closed lap there is no lap event, though a step cue may already have gone out.
    if (!lap) return;
    this._schedulePersist();
    this.emit('lap', lap);
    this.tellState();
  }

  /** Throws while the phone can't keep all of it; the recording is then paused and can go on. */
  stop(): FinishedRecording {
    const { sessionId, writer } = this;
    const { storage } = this.parts;
    if (!sessionId || !writer) throw new Error('No active recording');
    this._tick();
    // Checked before anything is stopped, so a recording that is too short simply goes on.
    if (this.figures.elapsedTime < 1) throw new Error(t('recording.tooShort'));
    this._stopTimer();
    // Set before the steps that may fail, so that an error below leaves a paused session which
    // `resume` can take up.
    this._setStatus('paused');
    // Closes the last lap before the flush, which writes the laps along with the samples.
    this.figures.closeLap();
    this._flushPersistedData();
    if (writer.storageError) throw new Error(t('recording.notSaved'));
    // The samples come from storage, since the writer drops its own copy of each chunk once that
    // is stored.
    const { samples, whole } = storage.readWhatIsLeft(sessionId);
    if (samples.length === 0) throw new Error(t('recording.notRead'));
    storage.finishSession(sessionId);
    // Session fields, laps and totals are taken now because `_clearCounters` resets or replaces
    // their sources.
    const { userId, sportType, workoutTypeId, startedAt } = this;
    const { laps } = this.figures.lapBook;
    const summary = this.figures.totals();
    this.positions.stop();
    // Listeners get 'finished' while the session id is still set. The change to 'idle' right after
    // it sends no event.
    this._setStatus('finished');
    this._clearCounters();
    storage.release();
    trackEvent('workout_recording_completed');
    return {
      sessionId,
      userId,
      samples,
      laps,
      startedAt,
      sportType,
      workoutTypeId,
      summary,
      ...(!whole && { incomplete: true }),
    };
  }

  /** To be called whenever the app leaves or comes back: it may not get another chance. */
  checkpoint(): void {
    if (!this.sessionId) return;
    // While paused this counts nothing, but the flush still tries again to store what waits.
    this._tick();
    this._flushPersistedData();
    this.tellState();
  }

  reset(): void {
    if (this.status !== 'idle' || this.starting) return;
    this._clearCounters();
    this.tellState();
  }

  getStatus(): RecordingStatus {
    return this.status;
  }

  getState(): RecordingState {
    const { motion } = this;
    return {
      status: this.status,
      sessionId: this.sessionId,
      userId: this.userId,
      sportType: this.sportType,
      ...this.figures.snapshot(this.now()),
      lastSample: { ...motion.buf },
      gpsHasFix: motion.gpsHasFix,
      gpsAccuracy: motion.gpsAccuracy,
      storageError: this.writer?.storageError ?? false,
    };
  }

  // Every reading also moves the clock: behind a locked screen no timer may do it.

  setHr(value: number | null): void {
    // Ticks first, so seconds already passed are recorded with the earlier reading and not with
    // this one.
    this._tick();
    this.motion.setSensor('hr', value, this.now());
  }

  setPower(value: number | null): void {
    this.setMotion((now) => this.motion.setSensor('power', value, now));
  }

  setCadence(value: number | null): void {
    this.setMotion((now) => this.motion.setSensor('cadence', value, now));
  }

  setSpeed(value: number | null): void {
    this.setMotion((now) => this.motion.setWheelSpeed(value, now));
  }

  getWheelSpeed(): number | null {
    return this.motion.wheelSpeedAt(this.now());
  }

  private setMotion(set: (now: number) => void): void {
    if (this.sportType === 'heartRate') return;
    this._tick();
    set(this.now());
  }

  /** The newest fix is as old as its arrival, the others as much older as their stamps say. */
  private addFixes(fixes: PositionFix[]): void {
    const newest = fixes.at(-1);
    if (!this.sessionId || !newest) return;
    const now = this.now();
    const hadFix = this.motion.gpsHasFix;
    let counted = false;
    let added = false;
    for (const fix of fixes) {
      // With the newest stamp at 10000 and this one at 7000, the fix counts as three seconds old.
      // The lower limit of zero keeps a fix stamped later than the last one from landing in the
      // future.
      const at = now - Math.max(0, newest.stamp - fix.stamp);
      if (at < this.resumedAt) continue;
      // Seconds up to the fix are counted before its way is added, so the way falls into the right
      // second. The call stands before `||` because it must run for every fix that gets here.
      counted = this.countUntil(at) || counted;
      added = this.motion.addFix(fix, at, this.status === 'recording') || added;
    }
    if (counted) this.tellSecond();
    else if (added && (!hadFix || this.status !== 'recording')) this.tellState();
  }

  private loseFix(): void {
    if (!this.motion.gpsHasFix) return;
    this.motion.gpsHasFix = false;
    this.tellState();
  }

  private _startTimer(): void {
    // Ends an earlier timer first, so two never run side by side.
    this._stopTimer();
    this.stopTimer = this.parts.everySecond(() => this._tick());
  }

  private _stopTimer(): void {
    this.stopTimer?.();
    this.stopTimer = null;
  }

  private _tick(): void {
    if (this.countUntil(this.now())) this.tellSecond();
  }

  /**
   * Runs once for a batch of counted seconds: after a gap of eight seconds there are eight samples
   * but one state event from here.
   */
  private tellSecond(): void {
    const now = this.now();
    if (this.writer?.isDue(now)) this._flushPersistedData();
    this.positions.keep(now);
    this.motion.refresh(now);
    this.tellState();
  }

  /** Counts the whole seconds up to then; false when none has passed. */
  private countUntil(time: number): boolean {
    // Rounded down: 3.7 seconds give 3, and the other 0.7 stay for the next call because
    // `lastTickAt` moves by whole seconds only.
    const due = Math.floor((time - this.lastTickAt) / 1000);
    if (this.status !== 'recording' || due <= 0) return false;
    // A gap of 10 seconds becomes ten steps of one second, a gap of 11 a single step of eleven.
    const steps = due <= LONGEST_GAP_SECONDS ? due : 1;
    // The status is asked before each step, since a full writer may pause the recording halfway;
    // the remaining steps are then not counted.
    for (let step = 0; step < steps && this.isRecording(); step += 1) this._recordTick(due / steps);
    return true;
  }

  /** A step of the clock may itself end the recording, which the type of `status` can't know. */
  private isRecording = (): boolean => this.status === 'recording';

  private _recordTick(seconds: number): void {
    // The sample is stamped with the second being counted, which can lie well before the present
    // when a gap is made up.
    this.lastTickAt += seconds * 1000;
    const { sample, lap, cue } = this.figures.addStep(this.lastTickAt, seconds);
    // Handed over before any event goes out, so a listener that causes a flush finds this sample
    // included.
    this.writer?.add(sample);
    if (lap) this.emit('lap', lap);
    if (cue === 'step' || sample.t - this.lastDiagnosticSecond >= DIAGNOSTICS_SECONDS) {
      this._diagnose();
    }
    if (cue) this.emit('workoutCue', cue);
    this._schedulePersist();
    if (this.writer?.isFull) this.pauseUnlessSaved();
  }

  /**
   * Only pauses if a last flush leaves the writer full. Calling `pause` instead would tick again
   * from inside a tick.
   */
  private pauseUnlessSaved(): void {
    this._flushPersistedData();
    if (!this.writer?.isFull) return;
    this._stopTimer();
    this._setStatus('paused');
    this.emit('storagePause');
    DebugLogger.error(
      'RecordingStorage',
      'Recording paused because durable storage is unavailable',
    );
  }

  private _schedulePersist(): void {
    this.writer?.schedule(this.now(), this.parts.after, () => this._flushPersistedData());
  }

  private _flushPersistedData(): void {
    // Laps and totals go along with each flush, so the stored summary keeps up with the stored
    // samples.
    this.writer?.flush(this.figures.lapBook.laps, this.figures.totals());
  }

  private _setStatus(status: RecordingStatus): void {
    // Changed before the events, so a listener that asks `getStatus` gets the new value.
    this.status = status;
    this._diagnose();
    this.emit('status', status);
    this.tellState();
  }

  private _diagnose(): void {
    const { runner, workoutProgress, elapsedTime } = this.figures;
    this.lastDiagnosticSecond = elapsedTime;
    updateRecordingDiagnostics({
      u: this.userId,
      s: this.sessionId,
      r: this.status,
      w: runner?.plan.id,
      i: workoutProgress?.index,
      t: elapsedTime,
    });
  }

  private tellState(): void {
    this.emit('state', this.getState());
  }

  private _clearCounters(): void {
    // A flush timer left running would fire into the writer of the next session. Samples still
    // waiting in this writer are dropped.
    this.writer?.cancel();
    this.writer = null;
    this.sessionId = null;
    this.status = 'idle';
    this.startedAt = '';
    this.workoutTypeId = undefined;
    this.lastDiagnosticSecond = 0;
    this.motion.clear();
    this.figures = new LiveFigures(this.motion);
  }
}

export const RecordingService = new RecordingServiceClass();
// Passed as a function, so each question gets the status of that moment.
provideRecordingStatus(() => RecordingService.getStatus());
