import {
  type DeviceKind,
  type DeviceSyncJob,
  deviceSyncBusy,
  type GarminConnectionState,
  type IgpConnectionState,
  type NearbyDevice,
  type RingConnectionState,
} from '#/shell/chrome/deviceConnections';

export interface Devices {
  garmin: GarminConnectionState;
  igp: IgpConnectionState;
  ring: RingConnectionState;
}

/** What the panel and its screen go by. An attempt of the app's own that any press replaces is no work. */
export interface Figures {
  garminConnecting: boolean;
  garminBusy: boolean;
  /** A watch or a bike computer. */
  jobBusy: boolean;
  ringBusy: boolean;
  anyBusy: boolean;
  /** Of the chosen family; that of bike computers where none or the ring is chosen. */
  job: DeviceSyncJob;
  /** Every file has left the device. */
  transferDone: boolean;
  /** A device needs the radio for itself. */
  scanLocked: boolean;
  finished: boolean;
}

/** Planned workouts go to the device before its files come off it, and all of those may be known. */
const isTransferred = ({ phase, total, received }: DeviceSyncJob): boolean =>
  total > 0 && received >= total && phase !== 'connecting' && phase !== 'sending';

export function figuresOf({ garmin, igp, ring }: Devices, kind: DeviceKind | null): Figures {
  const garminConnecting = garmin.phase === 'connecting' && !garmin.reaching;
  const garminBusy = deviceSyncBusy(garmin.job.phase) && !garmin.reaching;
  const igpBusy = deviceSyncBusy(igp.job.phase) && !igp.reaching;
  const ringBusy = Boolean(ring.connecting || ring.syncing) && !ring.reaching;
  const job = kind === 'garmin' ? garmin.job : igp.job;
  const jobBusy = garminBusy || igpBusy;
  return {
    garminConnecting,
    garminBusy,
    jobBusy,
    ringBusy,
    anyBusy: jobBusy || ringBusy || garminConnecting,
    job,
    transferDone: isTransferred(job),
    scanLocked:
      ringBusy ||
      garminConnecting ||
      (garminBusy && !isTransferred(garmin.job)) ||
      (igpBusy && !isTransferred(igp.job)),
    finished: job.phase === 'complete' || ring.processedAt !== null,
  };
}

/** The remembered device of a family: the one in use. */
export function savedDevice(devices: Devices, kind: DeviceKind): NearbyDevice | undefined {
  if (kind === 'garmin') return devices.garmin.target;
  if (kind === 'igp') return devices.igp.saved;
  const { saved } = devices.ring;
  return saved ? { ...saved, kind: 'ring' } : undefined;
}

export function isConnected({ garmin, igp, ring }: Devices, { kind, id }: NearbyDevice): boolean {
  if (kind === 'garmin') return garmin.phase === 'connected' && garmin.target?.id === id;
  return kind === 'igp' ? igp.connected : ring.connected;
}

/** All that can be removed, the parked ones included. */
const removableDevices = ({
  garmin,
  igp,
  ring,
}: Devices): Record<DeviceKind, { id: string }[]> => ({
  garmin: [...garmin.savedDevices, ...(garmin.target ? [garmin.target] : [])],
  igp: [...igp.pendingDevices, ...(igp.saved ? [igp.saved] : [])],
  ring: ring.saved ? [ring.saved] : [],
});

export const isRemembered = (devices: Devices, { kind, id }: NearbyDevice): boolean =>
  removableDevices(devices)[kind].some((device) => device.id === id);

export type RemovalHindrance = 'running' | 'unfinished' | 'gone';

/** Why a device can't be removed now. */
export function removalHindrance(
  devices: Devices,
  { anyBusy }: Figures,
  device: NearbyDevice,
): RemovalHindrance | undefined {
  const { kind, id } = device;
  const { ring } = devices;
  if (anyBusy || ring.reading || ring.processing) return 'running';
  if (!isRemembered(devices, device)) return 'gone';
  if (kind === 'ring' || savedDevice(devices, kind)?.id !== id) return undefined;
  const { restorable, job } = devices[kind];
  // Files that only this phone has would be lost with the device's record.
  return restorable && job.received > job.queued ? 'unfinished' : undefined;
}

/** Which family the notice about the sync opens. */
export function noticeKind(
  { garmin, igp, ring }: Devices,
  { garminBusy, ringBusy, jobBusy, job }: Figures,
  chosen: DeviceKind | null,
): DeviceKind {
  const garminDone = chosen === 'garmin' && garmin.job.phase === 'complete';
  if (garminBusy || garmin.restorable || garminDone) return 'garmin';
  if (ringBusy) return 'ring';
  if (jobBusy || igp.restorable || job.phase === 'complete') return 'igp';
  return ring.processedAt ? 'ring' : 'igp';
}
