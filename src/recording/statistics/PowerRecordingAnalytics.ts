import { isReading, READINGS_LAST_SECONDS } from './LiveRecordingStats';

export interface PowerInsights {
  /** In watts. */
  normalizedPower: number | null;
  workKj: number | null;
  /** Seconds with a power reading. */
  powerSeconds: number;
}

const WINDOW_SECONDS = 30;

/** Work, and normalized power over every unbroken half minute. */
export class PowerRecordingAnalytics {
  private window: number[] = [];
  private windowSum = 0;
  private fourthPowerSum = 0;
  private windows = 0;
  private joules = 0;
  private powerSeconds = 0;

  add(power: number | null | undefined, seconds: number): void {
    const counts = isReading(power) && seconds > 0;
    if (counts) {
      const lasted = Math.min(seconds, READINGS_LAST_SECONDS);
      this.joules += power * lasted;
      this.powerSeconds += lasted;
    }
    if (!counts || seconds !== 1) {
      this.window = [];
      this.windowSum = 0;
      return;
    }
    this.window.push(power);
    this.windowSum += power;
    if (this.window.length > WINDOW_SECONDS) this.windowSum -= this.window.shift() ?? 0;
    if (this.window.length < WINDOW_SECONDS) return;
    this.fourthPowerSum += (this.windowSum / WINDOW_SECONDS) ** 4;
    this.windows += 1;
  }

  snapshot(): PowerInsights {
    const { fourthPowerSum, windows, joules, powerSeconds } = this;
    return {
      normalizedPower: windows > 0 ? (fourthPowerSum / windows) ** 0.25 : null,
      workKj: powerSeconds > 0 ? joules / 1000 : null,
      powerSeconds,
    };
  }
}
