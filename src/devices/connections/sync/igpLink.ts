import { createIgpTransport } from '#/devices/protocols/igpsport/transport';
import type { IgpConnectionState } from '#/shell/chrome/deviceConnections';
import type { ConnectDevice } from './deviceLink';
import { syncIgpPlannedWorkouts } from './plannedWorkouts';
import type { DeviceFamily } from './syncRun';

export const IGP: DeviceFamily = {
  kind: 'igp',
  tag: 'DeviceSync',
  pushWorkouts: syncIgpPlannedWorkouts,
  asksForWorkouts: true,
  deservesNewLink: () => false,
};

type News = Partial<Pick<IgpConnectionState, 'items' | 'workoutSupport'>>;

/** Connects a user's bike computers, and tells what they have and can. */
export const connectIgp =
  (owner: number, tell: (news: News) => void): ConnectDevice =>
  async (device, signal, lost) => {
    const transport = createIgpTransport(String(owner));
    try {
      const gone = () => lost(new Error('DEVICE_DISCONNECTED'));
      const link = await transport.connect(device.id, gone, device.name, signal);
      // Whether this is the way to talk to it shows when it lists its files.
      const items = await link.list(signal);
      tell({ items });
      return {
        device,
        list: async () => items,
        async takesWorkouts(cancel) {
          const takes = await link.supportsWorkouts(cancel);
          tell({ workoutSupport: takes ? 'supported' : 'unsupported' });
          return takes;
        },
        download: (item, cancel, progress) => link.download(item, cancel, progress),
        sendWorkout: (file, _, cancel, progress, { id, name }) =>
          link.uploadWorkout(file, id, name, cancel, progress),
        async close() {
          await link.disconnect();
          transport.dispose();
        },
      };
    } catch (error) {
      transport.dispose();
      throw error;
    }
  };
