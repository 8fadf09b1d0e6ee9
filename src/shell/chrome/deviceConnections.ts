import { createContext, useContext } from 'react';
import type { Id } from '#/backend/types';
import { clamp } from '#/platform/clamp';

type SyncPhase =
  | 'idle'
  | 'connecting'
  | 'sending'
  | 'receiving'
  | 'uploading'
  | 'processing'
  | 'waiting'
  | 'paused'
  | 'complete'
  | 'error';

/** What a sync was doing when it failed. */
export type SyncStage = 'connect' | 'receive' | 'archive' | 'processing' | 'send';

/** How far a sync has come: workouts go to the device, then its files come off it. */
export interface DeviceSyncJob {
  phase: SyncPhase;
  plannedTotal?: number;
  sent?: number;
  total: number;
  /** Files past each stage: off the device, uploaded, turned into workouts. */
  received: number;
  queued: number;
  done: number;
  /** Files that couldn't be saved for their own sake; `error` says why. */
  refused?: number;
  /** Of the transfer under way. */
  bytes?: number;
  size?: number;
  /** The percentage that it had: more work than was known doesn't set it back. */
  least?: number;
  /** The code of the failure that ended the sync, and the stage at which it happened. */
  error?: string;
  failedStage?: SyncStage;
}

const busyPhases = new Set(['connecting', 'sending', 'receiving', 'uploading', 'processing']);

export const deviceSyncBusy = (phase: string | undefined): boolean =>
  phase !== undefined && busyPhases.has(phase);

/** A whole number; only a complete job shows 100. */
export function deviceSyncPercent(job: DeviceSyncJob): number {
  const { phase, plannedTotal = 0, sent = 0, total, received, queued, done, least = 0 } = job;
  if (phase === 'complete') return 100;
  const steps = plannedTotal + 3 * total;
  if (steps === 0) return least;
  const moving = phase === 'sending' || phase === 'receiving';
  const part = moving && job.size ? clamp((job.bytes ?? 0) / job.size, 0, 1) : 0;
  const percent = Math.floor((100 * (sent + received + queued + done + part)) / steps);
  return clamp(percent, least, 99);
}

export type DeviceKind = 'garmin' | 'igp' | 'ring';

/** A device that was found, or that is remembered from then. */
export interface NearbyDevice {
  /** The phone's name for it, or "classic:" and an address where only Bluetooth Classic found it. */
  id: string;
  name: string;
  rssi?: number | null;
  kind: DeviceKind;
  transport?: 'classic';
  /** Where a watch is reached from now on, once it has said so. */
  reconnectId?: string;
}

/** The athlete whom a sync uploads for. */
export interface SyncRecipient {
  id: number;
  name: string;
}

export interface SyncOptions {
  /** Nobody asked for it: a device that isn't there is no error, and any press takes its place. */
  automatic?: boolean;
}

interface DeviceJobState {
  /** From the first step to the last, the closing of the link included. */
  busy: boolean;
  /** The app began by itself and hasn't reached the device yet: a press takes the attempt's place. */
  reaching: boolean;
  job: DeviceSyncJob;
  recipient?: SyncRecipient;
  /** An unfinished sync is kept and can be resumed. */
  restorable: boolean;
  resume(): Promise<unknown>;
  pause(): void;
  /** Writes a planned workout to the saved device, even when it was sent before. */
  sendWorkout(workoutId: Id): Promise<unknown>;
}

export interface GarminConnectionState extends DeviceJobState {
  /** Of the link. */
  phase: 'idle' | 'connecting' | 'connected' | 'error';
  info?: { name: string; model: string; firmware: string };
  error?: string;
  /** The device hub syncs by itself. */
  automatic: boolean;
  /** The one connected last comes last. */
  savedDevices: NearbyDevice[];
  saved?: NearbyDevice;
  /** The device that `job` belongs to. */
  target?: NearbyDevice;
  deviceJobs: Record<string, DeviceSyncJob>;
  connect(device: NearbyDevice, options?: SyncOptions): Promise<unknown>;
  sync(): Promise<unknown>;
  disconnect(): Promise<unknown>;
  /** False when it has to stay, as with files that wait on this phone; the current one if none is named. */
  forget(deviceId?: string): Promise<boolean>;
}

export interface IgpConnectionState extends DeviceJobState {
  saved?: NearbyDevice;
  connected: boolean;
  /** What the device listed last. */
  items: { timestamp: number; size: number; startedAt: string }[];
  /** Others whose sync is unfinished. */
  pendingDevices: NearbyDevice[];
  /** Only the server's work on earlier uploads is being followed: the device wasn't asked. */
  followsOnly: boolean;
  /** The phone syncs it in the background, also without the app. */
  backgroundSupported: boolean;
  /** The background sync began by itself. */
  autoSync: boolean;
  workoutSupport: 'unknown' | 'supported' | 'unsupported';
  /** A saved device takes workouts, and no other athlete's are on their way to it. */
  canSendWorkouts: boolean;
  connect(device: NearbyDevice, options?: SyncOptions): Promise<unknown>;
  syncAll(): Promise<unknown>;
  syncAutomatically(): Promise<unknown>;
  sync(): Promise<unknown>;
  /** As with watches. */
  forget(deviceId?: string): Promise<boolean>;
}

export interface SavedRing {
  id: string;
  name: string;
  rssi?: number | null;
}

/** `devices/connections/provider/ringState` adds what was read from the ring. */
export interface RingConnectionState {
  /** Rings found by the current scan. */
  devices: SavedRing[];
  saved: SavedRing | null;
  /** What the phone keeps of a ring has been read: before that there may be one. */
  recalled: boolean;
  scanning: boolean;
  /** The id of the ring being connected. */
  connecting: string | null;
  connected: boolean;
  /** As with the other families. */
  reaching: boolean;
  /** When the battery was last read. */
  checkedAt: string | null;
  error: string | null;
  /** The battery is being read. */
  reading: boolean;
  syncing: boolean;
  syncProgress: number;
  syncFailed: boolean;
  /** The history is being sent to the server. */
  processing: boolean;
  /** When the last upload was finished. */
  processedAt: string | null;
  stepGoal: number | null;
  scan(): Promise<void>;
  /** Also ends an attempt that the app began by itself. */
  stopScan(): void;
  connect(ring: SavedRing, options?: { sync?: boolean; automatic?: boolean }): Promise<void>;
  readBattery(): Promise<void>;
  syncHistory(): Promise<void>;
  forget(): Promise<boolean>;
  saveStepGoal(steps: number): Promise<boolean>;
}

/** The account's devices, for every screen below the device hub; nothing elsewhere. */
export const GarminConnection = createContext<GarminConnectionState | null>(null);
export const IgpConnection = createContext<IgpConnectionState | null>(null);
export const RingConnection = createContext<RingConnectionState | null>(null);

export const useAccountGarmin = () => useContext(GarminConnection);
export const useAccountIgp = () => useContext(IgpConnection);
export const useAccountRing = () => useContext(RingConnection);
