/** What Bluetooth reserves of every write. */
const OVERHEAD = 3;
/** Newer phones agree to more, and then drop what is longer. */
const LONGEST_VALUE = 512;
const DEFAULT_MTU = 23;

/** The most bytes that one write to a device may have, whatever leads them included. */
export const writeSize = (mtu: number | null | undefined): number =>
  Math.max(DEFAULT_MTU - OVERHEAD, Math.min(LONGEST_VALUE, (mtu || DEFAULT_MTU) - OVERHEAD));
