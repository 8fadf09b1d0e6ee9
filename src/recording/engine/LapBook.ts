import { LiveRecordingStats } from '../statistics/LiveRecordingStats';
import type { RecordingLap } from '../types';

/** In metres; 0 for none. */
export const autoLaps = [0, 500, 1000, 5000, 10_000] as const;

/** The laps of a recording, and the one under way. */
export class LapBook {
  laps: RecordingLap[] = [];
  startT = 0;
  startDistance = 0;
  statistics = new LiveRecordingStats();
  readonly autoLapMeters: number;
  private nextAutoLapDistance: number;

  constructor(autoLapMeters = 0) {
    this.autoLapMeters = autoLaps.find((meters) => meters === autoLapMeters) ?? 0;
    this.nextAutoLapDistance = this.autoLapMeters;
  }

  isDue(distance: number): boolean {
    return this.autoLapMeters > 0 && distance >= this.nextAutoLapDistance;
  }

  /** Ends the lap under way and begins the next one; nothing when no time has passed in it. */
  close(trigger: RecordingLap['trigger'], endT: number, distance: number): RecordingLap | null {
    if (endT <= this.startT) return null;
    const lap: RecordingLap = {
      index: this.laps.length + 1,
      startT: this.startT,
      endT,
      trigger,
      summary: {
        distance: Math.max(0, distance - this.startDistance),
        statistics: this.statistics.snapshot(),
      },
    };
    this.laps.push(lap);
    this.startT = endT;
    this.startDistance = distance;
    this.statistics = new LiveRecordingStats();
    this.nextAutoLapDistance = distance + this.autoLapMeters;
    return lap;
  }
}
