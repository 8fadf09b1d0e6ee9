import type { Id } from '#/backend/types';
import type { DeviceWorkoutItem } from '#/devices/protocols/deviceWorkout';
import { cancelled } from '#/devices/protocols/wire/deviceRequest';
import type { DeviceSyncJob, SyncRecipient, SyncStage } from '#/shell/chrome/deviceConnections';
import { type ActivitiesOutcome, bringActivities, countsOf } from './activities';
import type { DeviceSyncCheckpoint } from './checkpoint';
import type { LinkKeeper } from './deviceLink';
import { failureAt } from './failures';
import type { FileFaults } from './fileFaults';
import type { PushWorkouts } from './plannedWorkouts';

/** What distinguishes the families of devices. */
export interface DeviceFamily {
  kind: 'garmin' | 'igp';
  /** Under what its failures are logged. */
  tag: string;
  pushWorkouts: PushWorkouts;
  /** Only some of its devices take workouts: each has to be asked. */
  asksForWorkouts: boolean;
  /** Whether a new link may do what this one failed to begin. */
  deservesNewLink(error: unknown): boolean;
}

export interface RunParts {
  family: DeviceFamily;
  owner: number;
  recipient: SyncRecipient;
  checkpoint: DeviceSyncCheckpoint;
  links: LinkKeeper;
  faults: FileFaults;
  active(): boolean;
  signal: AbortSignal;
  save(text: string): Promise<void>;
  show(patch: Partial<DeviceSyncJob>): void;
}

const ATTEMPTS = 3;
const REPORT_EVERY_MS = 100;
/** A device that refuses something is there, and can be asked for something else. */
const REFUSED = /_REJECTED/;

/** Sends the planned workouts. The answer is what went wrong; activities don't depend on it. */
export async function pushWorkouts(parts: RunParts, workoutIds?: readonly Id[]): Promise<unknown> {
  const { family, owner, recipient, checkpoint, links, active, signal, show } = parts;
  try {
    if (family.asksForWorkouts) {
      const link = await links.open();
      const takes = await link.takesWorkouts?.(signal);
      if (!active()) throw cancelled();
      if (!takes && workoutIds) throw new Error('IGP_WORKOUT_UNSUPPORTED');
      if (!takes) return null;
    }
    // Known as late as the planned workouts, they would set the progress back.
    const counts = countsOf(checkpoint, owner);
    await family.pushWorkouts({
      account: owner,
      athlete: recipient.id,
      device: checkpoint.device.id,
      active,
      signal,
      workoutIds,
      async upload(...workout) {
        const link = await links.open();
        try {
          await link.sendWorkout(...workout);
        } catch (error) {
          const reason = links.reasonOf(error);
          if (!REFUSED.test(String(reason))) links.release();
          throw reason;
        }
      },
      progress: ({ total, ...progress }) =>
        show({ ...counts, phase: 'sending', plannedTotal: total, ...progress }),
    });
    return null;
  } catch (error) {
    if (!active()) throw error;
    return links.reasonOf(error);
  }
}

/** Brings the activities of the checkpoint to the server, those first that need the device. */
export function syncActivities({ recipient, ...parts }: RunParts): Promise<ActivitiesOutcome> {
  const { family, links, active, signal, show } = parts;
  let received = -1;

  async function receive(item: DeviceWorkoutItem): Promise<Uint8Array> {
    for (let attempt = 1; ; attempt += 1) {
      let stage: SyncStage = 'connect';
      let bytes = 0;
      try {
        const link = await links.open();
        stage = 'receive';
        show({ phase: 'receiving', bytes: 0, size: item.size });
        let reportedAt = 0;
        return await link.download(item, signal, (count) => {
          bytes = count;
          if (count < item.size && Date.now() - reportedAt < REPORT_EVERY_MS) return;
          reportedAt = Date.now();
          show({ bytes: Math.min(count, item.size) });
        });
      } catch (error) {
        const reason = links.reasonOf(error);
        if (stage === 'receive' && !REFUSED.test(String(reason))) links.release();
        const again = attempt < ATTEMPTS && bytes === 0 && family.deservesNewLink(reason);
        if (!active() || !again) throw failureAt(reason, stage);
        links.retry();
        show({ phase: 'connecting', bytes: 0 });
      }
    }
  }

  show({ bytes: 0, size: 0 });
  return bringActivities({
    ...parts,
    athleteId: recipient.id,
    receive,
    progress(patch) {
      const isNext = patch.received !== received;
      received = patch.received;
      show({ ...patch, ...(isNext && { bytes: 0, size: 0 }) });
      // The device is free as soon as its last file is on the phone.
      if (patch.phase !== 'receiving') links.release(true);
    },
  });
}
