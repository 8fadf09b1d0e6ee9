/*
 * Shows the sign-up connections, the hub as seen for another person, and the ring's details in
 * every state listed here. Ring states are partial objects laid over `noRing`, and the press
 * handlers passed in do nothing.
 */
import { SafeAreaProvider } from 'react-native-safe-area-context';
import { connectionApps } from '#/devices/connections/accounts/catalogue';
import { RegisterConnectionsPanel } from '#/devices/connections/accounts/RegisterConnectionsPanel';
import { DeviceConnectionsHub } from '#/devices/connections/hub/DeviceConnectionsHub';
import { RingDetails } from '#/devices/connections/hub/RingDetails';
import { noRing } from '#/devices/connections/ring/noRing';
import type { RingConnectionState } from '#/shell/chrome/deviceConnections';
import { Sample } from './Sample';

const nothing = () => undefined;
const saved = { id: 'C0:00:00:00:00:21', name: 'R02_1A2B' };
/**
 * `satisfies` checks the shape but keeps the literal's own type, so `syncedAt` can be read
 * directly for the connected state's `checkedAt`. There are failures of both forms, a bare key and
 * a key with a day, and no records.
 */
const history = {
  deviceId: saved.id,
  syncedAt: '2027-01-01T08:12:00.000Z',
  requestedDays: 7,
  records: [],
  failures: [
    { key: 'sleep', reason: 'timeout' },
    { key: 'heart_rate:2026-12-31', reason: 'timeout' },
  ],
  deviceInfo: {},
  compatibility: 'requires-device-validation',
} satisfies RingConnectionState['history'];

/** What the sheet of the ring shows. */
const rings: Record<string, Partial<RingConnectionState>> = {
  none: {},
  found: { devices: [saved, { id: 'C0:00:00:00:00:22', name: 'R06_77FE' }], connecting: saved.id },
  'not allowed': { error: 'permission' },
  'no location': { error: 'location' },
  saved: { saved, syncFailed: true },
  reading: { saved, connected: true, syncing: true, syncProgress: 40 },
  connected: {
    saved,
    history,
    connected: true,
    battery: { level: 80, charging: true },
    checkedAt: history.syncedAt,
  },
};

/** The connections where no screen of the tabs is around them. */
export function ConnectionsGallery() {
  // Because each entry is spread after `noRing`, it needs to name only the fields that differ. In
  // `found`, `connecting` holds the id of the first of the two devices, so one row is busy and the
  // other is not.
  return (
    <SafeAreaProvider>
      <Sample title="sign-up">
        <RegisterConnectionsPanel userId={1} />
      </Sample>
      <Sample title="another person">
        <DeviceConnectionsHub
          apps={connectionApps}
          connectedApps={{ strava: true }}
          ring={noRing}
          allowBluetooth={false}
          onConnect={nothing}
          onDisconnect={nothing}
        />
      </Sample>
      {Object.entries(rings).map(([name, ring]) => (
        <Sample key={name} title={`ring: ${name}`}>
          <RingDetails allowBluetooth ring={{ ...noRing, ...ring }} onOpenTrends={nothing} />
        </Sample>
      ))}
    </SafeAreaProvider>
  );
}
