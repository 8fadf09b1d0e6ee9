/*
 * Measures a sync in which the server already knows each file of the device, as a multiple of
 * writing its checkpoint once. Each run gets a new checkpoint and matching server rows, passes
 * them to bringActivities with stubs around it, and keeps the fastest time. The text saved by the
 * last run then becomes the reference.
 */
import { ApiService } from '#/backend/api/apiService';
import type { SyncedFitFile } from '#/backend/types';
import { bringActivities } from '#/devices/connections/sync/activities';
import type { DeviceSyncCheckpoint } from '#/devices/connections/sync/checkpoint';
import { FileFaults } from '#/devices/connections/sync/fileFaults';
import { prepareFileRides } from '#/rides/fileRides';
import { type Figure, fastest } from './figure';

const FILES = 1000;
const RUNS = 50;

/** A device whose rides have all been workouts for long, as at nearly every opening of the app. */
function knownDevice(): { checkpoint: DeviceSyncCheckpoint; rows: SyncedFitFile[] } {
  // One ride a day, in two clocks: wireTime moves on by 86,400 seconds and startedAt by as many
  // milliseconds times a thousand. The file name repeats the numbers of its item, so item 0 is
  // garmin-1100000000-1-0-80000.fit.
  const items = Array.from({ length: FILES }, (_, at) => ({
    timestamp: at + 1,
    size: 80_000 + at,
    filename: `garmin-${1_100_000_000 + 86_400 * at}-${at + 1}-${at}-${80_000 + at}.fit`,
    startedAt: new Date(1.7e12 + 8.64e7 * at).toISOString(),
    fileIndex: at + 1,
    fileNumber: at,
    wireTime: 1_100_000_000 + 86_400 * at,
  }));
  // The server's side of the same files, with equal name and size, already processed and tied to a
  // workout.
  const rows = items.map(({ filename, size, timestamp }) => ({
    id: timestamp,
    filename,
    normalized_filename: filename,
    file_size: size,
    start_time: null,
    status: 'processed',
    workout_id: timestamp,
    source: 'fit',
    error_message: null,
  }));
  const device = { id: 'watch', name: 'Watch', kind: 'garmin' } as const;
  return { checkpoint: { version: 1, device, items, processed: [] }, rows };
}

export async function bench(): Promise<Figure[]> {
  // The cast lets one stub fit whatever type of reply is expected from receive.
  const nothing = async () => undefined as never;
  // Awaited ahead of the loop, so this preparation is not charged to the first run.
  await prepareFileRides();
  let least = Number.POSITIVE_INFINITY;
  let written = '';
  for (let run = 0; run < RUNS; run += 1) {
    // Built anew and before the clock starts, so that nothing a run changes in its checkpoint
    // shortens the next.
    const { checkpoint, rows } = knownDevice();
    ApiService.getSyncedFitFiles = async () => rows;
    const start = performance.now();
    await bringActivities({
      checkpoint,
      athleteId: 1,
      faults: new FileFaults(),
      active: () => true,
      signal: new AbortController().signal,
      receive: nothing,
      // Only keeps the text, so the time holds no storage work. Later saves replace earlier ones.
      async save(text) {
        written = text;
      },
      progress: () => undefined,
    });
    least = Math.min(least, performance.now() - start);
  }
  const checkpoint = JSON.parse(written);
  return [
    {
      name: `sync of ${FILES} known files, against writing its checkpoint once`,
      ratio: least / fastest(() => JSON.stringify(checkpoint)),
      aim: '≤ 5',
    },
  ];
}
