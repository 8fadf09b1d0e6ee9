/*
 * Provides the state of a user who has no devices, for tests to start from. The Garmin and `igp`
 * parts share idle defaults whose actions do nothing, and the ring part comes from its own
 * fixture.
 */
import { noRing } from '../ring/noRing';
import type { Devices } from './figures';

const done = async () => undefined;
const job = { phase: 'idle', total: 0, received: 0, queued: 0, done: 0 } as const;
/**
 * Spread first in both parts below, so a field written after it wins.
 */
const shared = {
  busy: false,
  reaching: false,
  job,
  restorable: false,
  resume: done,
  pause: () => undefined,
  sendWorkout: done,
  sync: done,
  connect: done,
  // Resolves to false, unlike the other actions, which resolve to undefined.
  forget: async () => false,
};

/** The states of a user without devices. */
export const noDevices: Devices = {
  garmin: {
    ...shared,
    phase: 'idle',
    automatic: true,
    savedDevices: [],
    deviceJobs: {},
    disconnect: done,
  },
  igp: {
    ...shared,
    connected: false,
    items: [],
    pendingDevices: [],
    followsOnly: false,
    backgroundSupported: false,
    autoSync: false,
    workoutSupport: 'unknown',
    canSendWorkouts: false,
    syncAll: done,
    syncAutomatically: done,
  },
  ring: noRing,
};
