/*
 * Shows the panel of nearby devices once for each entry in a table of named states. An entry lists
 * only what differs from noDevices, and the small builders watchAt, bikeAt and ringAt add what a
 * known device of that family has in common. NearbyGallery merges the two for each sample, then
 * hands the garmin and igp parts to their connection wrappers and the ring part to the panel as a
 * prop.
 */
import { SafeAreaProvider } from 'react-native-safe-area-context';
import { noDevices } from '#/devices/connections/nearby/devices.fixture';
import type { Devices } from '#/devices/connections/nearby/figures';
import { ScannableDevicesPanel } from '#/devices/connections/nearby/ScannableDevicesPanel';
import { GarminConnection, IgpConnection } from '#/shell/chrome/deviceConnections';
import { Sample } from './Sample';

/**
 * Base for jobs without counts: a state spreads it and then overrides the phase, which must come
 * after the spread to win.
 */
const job = { phase: 'idle', total: 0, received: 0, queued: 0, done: 0 } as const;
const watch = { id: 'w', name: 'Forerunner 965', kind: 'garmin' } as const;
const edge = { id: 'e', name: 'Edge 540', kind: 'garmin' } as const;
const bike = { id: 'i', name: 'iGS800', kind: 'igp' } as const;
const saved = { id: 'r', name: 'R02_1A2B' };
const recipient = { id: 1, name: 'Sara Ahmadi' };

/**
 * Optional at two levels: a state may leave out a whole family, or give just some fields of one.
 */
type Changes = { [Family in keyof Devices]?: Partial<Devices[Family]> };

/**
 * The argument is spread last, so a state can replace any default given here. The target is the
 * second of the two saved devices.
 */
const watchAt = (garmin: Changes['garmin']): Changes => ({
  garmin: { savedDevices: [edge, watch], target: watch, recipient, ...garmin },
});
const bikeAt = (igp: Changes['igp']): Changes => ({ igp: { saved: bike, recipient, ...igp } });
const ringAt = (ring: Changes['ring']): Changes => ({ ring: { saved, ...ring } });
/**
 * Counts of a job that is under way, 2 of 4 received. It has no phase, so each state that spreads
 * it names its own.
 */
const filesAt = { total: 4, received: 2, queued: 1, done: 0, bytes: 1536, size: 90_000 };

/** Each state of a device, to be looked at in the panel and, by a press, on its screen. */
const states: Record<string, Changes> = {
  none: {},
  watch: watchAt({}),
  'watch receiving': watchAt({
    phase: 'connected',
    info: { name: 'Forerunner 965', model: 'Forerunner 965', firmware: '21.19' },
    job: { phase: 'receiving', ...filesAt, plannedTotal: 3, sent: 3 },
  }),
  'watch done': watchAt({ job: { ...job, phase: 'complete' } }),
  'watch failed': watchAt({
    phase: 'error',
    error: 'GARMIN_RELIABLE_TIMEOUT',
    restorable: true,
    job: { phase: 'error', ...filesAt, error: 'GARMIN_RELIABLE_TIMEOUT', failedStage: 'receive' },
  }),
  bike: bikeAt({}),
  'bike processing': bikeAt({
    connected: true,
    workoutSupport: 'unsupported',
    job: { phase: 'processing', total: 4, received: 4, queued: 4, done: 1 },
  }),
  'bike paused': bikeAt({
    restorable: true,
    pendingDevices: [{ id: 'p', name: 'BSC100S', kind: 'igp' }],
    job: { phase: 'paused', ...filesAt },
  }),
  'bike failed': bikeAt({
    job: { ...job, phase: 'error', error: 'DEVICE_HTTP_503', failedStage: 'connect' },
  }),
  ring: ringAt({ connected: true, battery: { level: 80, charging: false } }),
  'ring reading': ringAt({ connected: true, syncing: true, syncProgress: 50 }),
  'ring done': ringAt({ connected: true, processedAt: '2027-01-01T08:00:00.000Z' }),
  'ring failed': ringAt({ syncFailed: true }),
};

export function NearbyGallery() {
  // The merge is shallow: a state's job replaces the whole job of noDevices, so it has to be
  // complete. A missing family spreads as undefined and adds nothing, which leaves 'none' with the
  // plain defaults.
  const samples = Object.entries(states).map(([name, changes]) => (
    <Sample key={name} title={name}>
      <GarminConnection value={{ ...noDevices.garmin, ...changes.garmin }}>
        <IgpConnection value={{ ...noDevices.igp, ...changes.igp }}>
          <ScannableDevicesPanel ring={{ ...noDevices.ring, ...changes.ring }} />
        </IgpConnection>
      </GarminConnection>
    </Sample>
  ));
  return <SafeAreaProvider>{samples}</SafeAreaProvider>;
}
