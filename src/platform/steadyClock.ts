import { monotonicNow, platformName } from './device';
import { isKeptAwake } from './foregroundService';

/** What smaller differences between two clocks come from: both are read, and corrected, in turn. */
const TOLERANCE_MS = 500;

interface Clocks {
  date: () => number;
  /** Can't be set, but may stand still while the device sleeps. */
  steady: () => number;
  /** Whether it goes on all the same, or there is no sleep. */
  isSteady: () => boolean;
}

const ofDevice: Clocks = {
  date: Date.now,
  steady: monotonicNow,
  // That of iPhones goes on in sleep, Android's doesn't.
  isSteady: () => platformName === 'ios' || isKeptAwake(),
};

/**
 * A clock that begins with the device's date and time and never goes back. When the device's clock
 * is set, it goes on as before; where no clock runs on in sleep, time set forward counts as slept.
 */
export function startSteadyClock({ date, steady, isSteady }: Clocks = ofDevice): () => number {
  let lastDate = date();
  let lastSteady = steady();
  let latest = lastDate;
  let correction = 0;
  return () => {
    const nextDate = date();
    const nextSteady = steady();
    const jump = nextDate - lastDate - (nextSteady - lastSteady);
    const isSetRight = Math.abs(jump - correction) <= TOLERANCE_MS;
    if (jump < -TOLERANCE_MS || (jump > TOLERANCE_MS && (isSteady() || isSetRight))) {
      correction -= jump;
    }
    lastDate = nextDate;
    lastSteady = nextSteady;
    latest = Math.max(latest, Math.round(nextDate + correction));
    return latest;
  };
}
