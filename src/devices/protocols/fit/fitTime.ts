/** Seconds from 1970 to the last day of 1989, where the clock of FIT files and devices begins. */
export const FIT_EPOCH = 631_065_600;

/** A device's time as ISO text; empty for 0, which stands for none. */
export const fitTimeText = (seconds: number): string =>
  seconds === 0 ? '' : new Date((seconds + FIT_EPOCH) * 1000).toISOString();
