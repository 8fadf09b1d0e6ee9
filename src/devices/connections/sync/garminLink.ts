/*
 * Describes Garmin to the sync engine and opens its connections. Each connection gets a transport
 * of its own, which the returned link wraps for listing, downloading and sending until close
 * disconnects it. An attempt that fails is disconnected here before its error goes on to the
 * caller.
 */
import { createGarminTransport } from '#/devices/protocols/garmin/garminTransport';
import type { GarminConnectionState } from '#/shell/chrome/deviceConnections';
import type { ConnectDevice } from './deviceLink';
import { syncGarminPlannedWorkouts } from './plannedWorkouts';
import type { DeviceFamily } from './syncRun';

const WORTH_A_NEW_LINK = [
  'GARMIN_PROTOBUF_TIMEOUT',
  'GARMIN_CONTROL_CLOSED',
  'GARMIN_RELIABLE_TIMEOUT',
];

export const GARMIN: DeviceFamily = {
  kind: 'garmin',
  tag: 'GarminSync',
  pushWorkouts: syncGarminPlannedWorkouts,
  asksForWorkouts: false,
  // The message has to equal one of the listed codes; a thrown value that isn't an Error earns no
  // new link.
  deservesNewLink: (error) => error instanceof Error && WORTH_A_NEW_LINK.includes(error.message),
};

/** Connects a user's watches, and tells what each one is. */
export const connectGarmin =
  (owner: number, tell: (news: Pick<GarminConnectionState, 'info'>) => void): ConnectDevice =>
  async (device, signal, lost) => {
    const transport = createGarminTransport(String(owner));
    try {
      const info = await transport.connect(device.reconnectId ?? device.id, signal, lost);
      tell({ info });
      // A newly told address wins over the remembered one, and without either the field is left
      // off.
      const reconnectId = info.reconnectAddress ?? device.reconnectId;
      return {
        device: { ...device, ...(reconnectId && { reconnectId }) },
        identity: `${info.product}/${info.unit}`,
        list: (cancel) => transport.listWorkouts(cancel),
        download: (item, cancel, progress) => transport.download(item, cancel, progress),
        sendWorkout: (file, fileId, cancel, progress) =>
          transport.uploadWorkout(file, fileId, cancel, progress),
        async close(finished) {
          // A failed finish is ignored so that the disconnect still runs.
          if (finished) await transport.finishSync().catch(() => undefined);
          await transport.disconnect();
        },
      };
    } catch (error) {
      await transport.disconnect().catch(() => undefined);
      throw error;
    }
  };
