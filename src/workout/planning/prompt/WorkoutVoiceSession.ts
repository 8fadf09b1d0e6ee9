/*
 * Runs a recording through requesting, recording and transcribing, and reports each step through
 * callbacks. The owner calls start, then stop, or lets the time limit stop it; cancel may come at
 * any point. Steps that wait compare a generation number afterwards, so work that was overtaken
 * ends without a report.
 */
import { monotonicNow } from '#/platform/device';
import type { AudioCapture } from './audioCapture';

export type VoiceSessionStatus = 'idle' | 'requesting' | 'recording' | 'transcribing' | 'error';

interface VoiceSessionOptions {
  createCapture: () => AudioCapture;
  transcribe: (form: FormData) => Promise<string>;
  onStatus: (status: VoiceSessionStatus) => void;
  /** Whole seconds of the recording. */
  onElapsed: (seconds: number) => void;
  onTranscript: (text: string) => void;
  onError: (failure: unknown) => void;
}

const LONGEST_SECONDS = 60;

/** Turns one recording after the other into text. What was cancelled reports nothing any more. */
export class WorkoutVoiceSession {
  private status: VoiceSessionStatus = 'idle';
  /**
   * Raised by start and cancel. Work that began under a smaller number finds a mismatch after its
   * wait and falls silent.
   */
  private generation = 0;
  /**
   * Set while a recording holds the microphone or awaits its text; start does nothing until it is
   * released.
   */
  private capture?: AudioCapture;
  private timer?: ReturnType<typeof setInterval>;

  constructor(private readonly options: VoiceSessionOptions) {}

  state(status: VoiceSessionStatus): void {
    this.status = status;
    this.options.onStatus(status);
  }

  clearTimer(): void {
    clearInterval(this.timer);
  }

  /** Ends all that goes on; silently where nobody listens any more. */
  async cancel(report = true): Promise<void> {
    this.generation += 1;
    this.clearTimer();
    this.status = 'idle';
    if (report) {
      this.state('idle');
      this.options.onElapsed(0);
    }
    await this.release();
  }

  async start(): Promise<void> {
    if (this.capture) return;
    this.generation += 1;
    const { generation } = this;
    const capture = this.options.createCapture();
    // Stored before the first wait, so a second press during the permission question finds it and
    // returns.
    this.capture = capture;
    this.state('requesting');
    this.options.onElapsed(0);
    try {
      await capture.start();
    } catch (failure) {
      if (generation === this.generation) this.fail(failure);
      return;
    }
    // A cancel during the wait has already released the capture; going on would start a timer that
    // nothing clears.
    if (generation !== this.generation) return;
    this.state('recording');
    const begun = monotonicNow();
    this.timer = setInterval(() => {
      // Measured from the clock rather than by counting ticks, so late ticks don't lose time: 59.9
      // s gives 59, and 61.2 s gives 60. The cap makes the equality test below hold even if the
      // tick at 60 was missed.
      const seconds = Math.min(LONGEST_SECONDS, Math.floor((monotonicNow() - begun) / 1000));
      this.options.onElapsed(seconds);
      if (seconds === LONGEST_SECONDS) void this.stop();
    }, 250);
  }

  async stop(): Promise<void> {
    const { capture, generation } = this;
    if (!capture || this.status !== 'recording') return;
    const isCurrent = () => generation === this.generation;
    this.clearTimer();
    this.state('transcribing');
    try {
      const form = await capture.stop();
      if (!isCurrent()) return;
      const text = (await this.options.transcribe(form)).trim();
      if (!isCurrent()) return;
      if (!text) throw new Error('empty');
      // The capture is let go synchronously before its disposal is awaited, so a new start is
      // possible by the time idle is reported.
      void this.release();
      this.options.onTranscript(text);
      this.state('idle');
    } catch (failure) {
      if (isCurrent()) this.fail(failure);
    }
  }

  private fail(failure: unknown): void {
    void this.release();
    this.state('error');
    this.options.onError(failure);
  }

  /** Let go first: the next recording may begin while this one is cleared away. */
  private async release(): Promise<void> {
    const { capture } = this;
    this.capture = undefined;
    await capture?.dispose();
  }
}
