import { captureAuthSessionScope } from '#/backend/session/authSession';
import { fitTimeText } from '#/devices/protocols/fit/fitTime';
import { files } from '#/platform/files';
import { hexText } from '#/platform/hash';
import { takeTurns } from '#/platform/turns';
import {
  openFileStages,
  prepareFileRides,
  type RideFile,
  rideId,
  sendFile,
} from '#/rides/fileRides';
import { importName, isImported, KnownImports } from '#/rides/importRows';
import { outbox } from '#/rides/outbox';
import { athletesToRecordFor } from '#/workout-model/recordingRights';

/** The name under which a file was sent: it stands in its folder or, for bike computers, in its number. */
function nameOf(folder: string, file: string): string {
  const device = hexText(folder.replace('ble-', ''));
  return device.startsWith('garmin/') ? (device.split('/').at(-1) ?? '') : `igpsport-${file}`;
}

/** When the ride began, as far as the name says it: in seconds of the device's own clock. */
function startOfName(name: string): string {
  const [, watch, computer] = /^(?:garmin-(\d+)(?:-\d+){3}|igpsport-(\d+))\.fit$/.exec(name) ?? [];
  return fitTimeText(Number(watch ?? computer ?? 0));
}

async function moveFile(path: string, about: RideFile, isCurrent: () => boolean): Promise<void> {
  // Hardly any phone has such files left.
  const { validateFitInTurns } = await import('#/devices/protocols/fit/validateFit');
  const bytes = await files.readBytes(path);
  const isWhole = await validateFitInTurns(bytes).then(
    () => true,
    () => false,
  );
  // It would wait among the rides of whoever is signed in by now.
  if (!isCurrent()) throw new Error('Authentication session changed.');
  if (isWhole) await sendFile(about, bytes, true);
}

async function moveFiles(folder: string, athleteId: number): Promise<void> {
  const isCurrent = captureAuthSessionScope();
  const imports = await outbox.importsFor(athleteId);
  const known = new KnownImports(imports);
  // The import of a workout that was deleted stays, without it.
  const processed = new Set(
    imports.filter(({ status }) => status === 'processed').map((row) => importName(row)),
  );
  const nextTurn = takeTurns();
  const found: { path: string; about: RideFile; isThere: boolean }[] = [];
  const done: string[] = [];
  let isEmptied = true;
  for (const device of await files.list(folder)) {
    for (const file of await files.list(`${folder}/${device}`)) {
      await nextTurn();
      const path = `${folder}/${device}/${file}`;
      const name = nameOf(device, file);
      const startedAt = startOfName(name);
      const about = { athleteId, name, startedAt, size: await files.size(path) };
      const row = known.find({ ...about, filename: name });
      if (row && !isImported(row)) {
        // The server may still fail to make a workout of it.
        isEmptied = false;
        continue;
      }
      const isDone = row !== undefined || processed.has(name.toLowerCase());
      if (isDone) done.push(rideId(about));
      // Devices write so many bytes a second: the size alone counts where nothing tells the start.
      const isThere = isDone || (!startedAt && known.hasSize(about.size));
      found.push({ path, about, isThere });
    }
  }
  // Their devices still have them, and the server's list can't always be read.
  openFileStages(athleteId).finish(done);
  for (const { path, about, isThere } of found) {
    await nextTurn();
    if (!isThere && path.endsWith('.fit')) await moveFile(path, about, isCurrent);
    await files.remove(path);
  }
  if (isEmptied) await files.remove(folder);
}

let moving = false;

/**
 * Former versions kept every file of a device for good, as it was. Those that never reached the server
 * are sent, and none stays. What can't be looked up now waits for the next time.
 */
export async function moveArchive(): Promise<void> {
  const root = files.documents && `${files.documents}/device-workouts`;
  if (moving || !root) return;
  moving = true;
  try {
    await prepareFileRides();
    for (const folder of await files.list(root).catch(() => [])) {
      const athleteId = Number(folder);
      // Those of others wait until somebody is signed in who may add workouts for them.
      if (!athletesToRecordFor().has(athleteId)) continue;
      await moveFiles(`${root}/${folder}`, athleteId).catch(() => undefined);
    }
  } finally {
    moving = false;
  }
}
