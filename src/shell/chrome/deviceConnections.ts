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
  /** Of the transfer under way. */
  bytes?: number;
  size?: number;
}

const busyPhases = new Set(['connecting', 'sending', 'receiving', 'uploading', 'processing']);

export const deviceSyncBusy = (phase: string | undefined): boolean =>
  phase !== undefined && busyPhases.has(phase);

/** A whole number; only a complete job shows 100. */
export function deviceSyncPercent(job: DeviceSyncJob): number {
  const { phase, plannedTotal = 0, sent = 0, total, received, queued, done } = job;
  if (phase === 'complete') return 100;
  const steps = plannedTotal + 3 * total;
  if (steps === 0) return 0;
  const moving = phase === 'sending' || phase === 'receiving';
  const part = moving && job.size ? clamp((job.bytes ?? 0) / job.size, 0, 1) : 0;
  const percent = Math.floor((100 * (sent + received + queued + done + part)) / steps);
  return clamp(percent, 0, 99);
}

export interface SavedDevice {
  id: string;
  name: string;
}

export interface GarminConnectionState {
  savedDevices: SavedDevice[];
  saved?: SavedDevice | null;
  /** The device that `job` belongs to. */
  target?: SavedDevice | null;
  job: DeviceSyncJob;
  deviceJobs: Record<string, DeviceSyncJob>;
  /** The athlete whom the sync uploads for. */
  recipient?: { id: Id; name?: string } | null;
  connect(device: SavedDevice): Promise<unknown>;
  /** Writes a planned workout to the saved device, even when it was sent before. */
  sendWorkout(workoutId: Id): Promise<unknown>;
}

export interface IgpConnectionState {
  saved?: SavedDevice | null;
  job: DeviceSyncJob;
  workoutSupport: 'unknown' | 'supported' | 'unsupported';
  /** A saved device takes workouts, and no other athlete's are on their way to it. */
  canSendWorkouts: boolean;
  syncAll(): Promise<unknown>;
  sendWorkout(workoutId: Id): Promise<unknown>;
}

export interface RingConnectionState {
  saved?: SavedDevice | null;
  /** The id of the ring being connected. */
  connecting?: string | null;
  connected: boolean;
  syncing: boolean;
  syncProgress?: number;
  syncFailed: boolean;
  /** The history is being sent to the server. */
  processing: boolean;
  /** When the last upload was finished. */
  processedAt?: string | null;
  connect(ring: SavedDevice): Promise<unknown>;
  syncHistory(): Promise<unknown>;
}

/** The account's devices, for every screen below the device hub; nothing elsewhere. */
export const GarminConnection = createContext<GarminConnectionState | null>(null);
export const IgpConnection = createContext<IgpConnectionState | null>(null);
const RingConnection = createContext<RingConnectionState | null>(null);

export const useAccountGarmin = () => useContext(GarminConnection);
export const useAccountIgp = () => useContext(IgpConnection);
export const useAccountRing = () => useContext(RingConnection);
