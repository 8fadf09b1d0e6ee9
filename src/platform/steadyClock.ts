import { monotonicNow, platformName } from './device';

/** What smaller differences between two clocks come from: both are read, and corrected, in turn. */
const TOLERANCE_MS = 500;

interface Clocks {
  date: () => number;
  /** Can't be set, but may stand still while the device sleeps. */
  steady: () => number;
  steadyInSleep: boolean;
}

const ofDevice: Clocks = {
  date: Date.now,
  steady: monotonicNow,
  steadyInSleep: platformName === 'ios',
};

/**
 * A clock that begins with the device's date and time and never goes back. When the device's clock
 * is set, it goes on as before; where no clock runs on in sleep, time set forward counts as slept.
 */
export function startSteadyClock({ date, steady, steadyInSleep }: Clocks = ofDevice): () => number {
  let lastDate = date();
  let lastSteady = steady();
  let latest = lastDate;
  let correction = 0;
  return () => {
    const nextDate = date();
    const nextSteady = steady();
    const jump = nextDate - lastDate - (nextSteady - lastSteady);
    const isSetRight = Math.abs(jump - correction) <= TOLERANCE_MS;
    if (jump < -TOLERANCE_MS || (jump > TOLERANCE_MS && (steadyInSleep || isSetRight))) {
      correction -= jump;
    }
    lastDate = nextDate;
    lastSteady = nextSteady;
    latest = Math.max(latest, Math.round(nextDate + correction));
    return latest;
  };
}
