/*
 * Provides a constant in the full shape of a ring connection, so that its readers need no special
 * case: nothing is ever in progress, and its actions do nothing.
 */
import type { RingConnectionState } from '#/shell/chrome/deviceConnections';
import '../provider/ringState';

const nothing = async () => undefined;
/**
 * Resolves to false, so callers of `forget` and `saveStepGoal` aren't told of a success.
 */
const no = async () => false;

/** For whom this phone remembers no ring and connects none. */
export const noRing: RingConnectionState = {
  devices: [],
  saved: null,
  recalled: true,
  scanning: false,
  connecting: null,
  reaching: false,
  connected: false,
  battery: null,
  checkedAt: null,
  error: null,
  reading: false,
  history: null,
  syncing: false,
  syncProgress: 0,
  syncFailed: false,
  processing: false,
  processedAt: null,
  stepGoal: null,
  scan: nothing,
  stopScan: () => undefined,
  connect: nothing,
  readBattery: nothing,
  syncHistory: nothing,
  forget: no,
  saveStepGoal: no,
};
