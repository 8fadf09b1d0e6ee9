import { t } from '#/locale/translate';
import {
  type DeviceSyncJob,
  deviceSyncBusy,
  deviceSyncPercent,
  type GarminConnectionState,
  type IgpConnectionState,
  type RingConnectionState,
} from './deviceConnections';

export interface DeviceRow {
  id: string;
  name: string;
  phase: DeviceSyncJob['phase'];
  percent: number;
  details?: string;
  retry: () => void;
}

/** A sync reports its failure through its job; what it rejects with is of no use to a button. */
const start = (sync: () => Promise<unknown>) => () => void sync().catch(() => undefined);

/** A device that the app only looks for by itself rests, as long as it isn't there. */
const progressOf = (
  job: DeviceSyncJob | undefined,
  isLookedFor: boolean,
): Pick<DeviceRow, 'phase' | 'percent'> => ({
  phase: job && !isLookedFor ? job.phase : 'idle',
  percent: job ? deviceSyncPercent(job) : 0,
});

function detailsOf(job: DeviceSyncJob | undefined, addition: string | undefined) {
  if (!job) return undefined;
  const { sent = 0, plannedTotal: planned = 0, done, total } = job;
  const counts = t('deviceSync.details', { sent, planned, done, total });
  return addition ? `${counts} · ${addition}` : counts;
}

function garminRows(garmin: GarminConnectionState): DeviceRow[] {
  const { savedDevices, saved, target, recipient } = garmin;
  const devices = savedDevices.length > 0 ? savedDevices : saved ? [saved] : [];
  return devices.map((device) => {
    const isTarget = target?.id === device.id;
    const job = isTarget ? garmin.job : garmin.deviceJobs[device.id];
    return {
      id: `garmin:${device.id}`,
      name: device.name,
      ...progressOf(job, isTarget && garmin.reaching),
      details: detailsOf(job, recipient?.name),
      retry: start(() => garmin.connect(device)),
    };
  });
}

function igpRow({
  saved,
  job,
  workoutSupport,
  reaching,
  syncAll,
}: IgpConnectionState): DeviceRow[] {
  if (!saved) return [];
  const sendsNone = workoutSupport === 'unsupported' && t('deviceSync.sendingUnavailable');
  return [
    {
      id: `igp:${saved.id}`,
      name: saved.name,
      ...progressOf(job, reaching),
      details: detailsOf(job, sendsNone || undefined),
      retry: start(syncAll),
    },
  ];
}

function ringPhase(ring: RingConnectionState): DeviceRow['phase'] {
  if (ring.connecting && !ring.reaching) return 'connecting';
  if (ring.syncing || ring.processing) return 'receiving';
  if (ring.syncFailed) return 'error';
  return ring.processedAt ? 'complete' : 'idle';
}

function ringRow(ring: RingConnectionState): DeviceRow[] {
  const { saved, connected, processedAt, syncing, syncProgress = 0 } = ring;
  if (!saved) return [];
  return [
    {
      id: `ring:${saved.id}`,
      name: saved.name,
      phase: ringPhase(ring),
      percent: processedAt && !syncing ? 100 : Math.min(99, syncProgress),
      retry: start(() => (connected ? ring.syncHistory() : ring.connect(saved))),
    },
  ];
}

export const deviceRows = (
  garmin: GarminConnectionState | null,
  igp: IgpConnectionState | null,
  ring: RingConnectionState | null,
): DeviceRow[] => [
  ...(garmin ? garminRows(garmin) : []),
  ...(igp ? igpRow(igp) : []),
  ...(ring ? ringRow(ring) : []),
];

export const phaseLabel = (phase: DeviceRow['phase']): string => t(`deviceSync.phase.${phase}`);

export interface SyncSummary {
  phase: DeviceRow['phase'];
  percent: number;
  busy: boolean;
}

/** What one line says of all devices: the one at work, else the one that needs attention. */
export function summarise(rows: readonly DeviceRow[]): SyncSummary | undefined {
  const busy = rows.find(({ phase }) => deviceSyncBusy(phase));
  const headline =
    busy ??
    rows.find(({ phase }) => phase === 'error') ??
    rows.find(({ phase }) => phase !== 'complete') ??
    rows[0];
  return headline && { phase: headline.phase, percent: headline.percent, busy: Boolean(busy) };
}
