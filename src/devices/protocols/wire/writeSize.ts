import { clamp } from '#/platform/clamp';

/** What Bluetooth reserves of every write. */
const OVERHEAD = 3;
/** Newer phones agree to more, and then drop what is longer. */
const LONGEST_VALUE = 512;
const DEFAULT_MTU = 23;

/** The most bytes that one write to a device may have, whatever leads them included. */
export const writeSize = (mtu: number | null | undefined): number =>
  clamp((mtu || DEFAULT_MTU) - OVERHEAD, DEFAULT_MTU - OVERHEAD, LONGEST_VALUE);
