import { DebugLogger } from '#/backend/services/logger';
import type { PositionFix, PositionListener } from '#/platform/positionWatch';

const RETRY_MS = 10_000;

/** Keeps a position watch going, also when location is switched on late or fails on the way. */
export class PositionKeeper {
  private end: (() => void) | null = null;
  private wanted = false;
  private triedAt = 0;
  /** Late answers of an earlier watch carry an older number. */
  private generation = 0;

  constructor(
    private readonly watch: (listener: PositionListener) => () => void,
    private readonly onFixes: (fixes: PositionFix[]) => void,
    private readonly onLost: () => void,
  ) {}

  start(now: number): void {
    this.stop();
    this.wanted = true;
    this.open(now);
  }

  stop(): void {
    this.wanted = false;
    this.close();
  }

  /** To be called while recording: a watch that failed is tried again every ten seconds. */
  keep(now: number): void {
    if (now - this.triedAt >= RETRY_MS) this.reopen(now);
  }

  /** Tries at once, such as when the user may have come back from the settings. */
  reopen(now: number): void {
    if (this.wanted && !this.end) this.open(now);
  }

  private open(now: number): void {
    this.triedAt = now;
    this.generation += 1;
    const { generation } = this;
    const isCurrent = () => generation === this.generation;
    try {
      const end = this.watch({
        onFixes: (fixes) => isCurrent() && this.onFixes(fixes),
        onFailure: () => {
          if (!isCurrent()) return;
          this.close();
          this.onLost();
        },
      });
      // It may have failed before it was handed over.
      if (isCurrent()) this.end = end;
      else end();
    } catch {
      // Without a route now; the next try may bring one.
    }
  }

  private close(): void {
    this.generation += 1;
    const { end } = this;
    this.end = null;
    try {
      end?.();
    } catch (error) {
      DebugLogger.exception('RecordingGps', error);
    }
  }
}
