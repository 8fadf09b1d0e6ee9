import { captureAuthSessionScope } from '#/backend/session/authSession';
import { files } from '#/platform/files';
import { hexText } from '#/platform/hash';
import {
  openFileStages,
  prepareFileRides,
  type RideFile,
  rideId,
  sendFile,
} from '#/rides/fileRides';
import { isImported, KnownImports } from '#/rides/importRows';
import { outbox } from '#/rides/outbox';

/** The name under which a file was sent: it stands in its folder or, for bike computers, in its number. */
function nameOf(folder: string, file: string): string {
  const device = hexText(folder.replace('ble-', ''));
  return device.startsWith('garmin/') ? (device.split('/').at(-1) ?? '') : `igpsport-${file}`;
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
  const known = new KnownImports(await outbox.importsFor(athleteId));
  const stages = openFileStages(athleteId);
  for (const device of await files.list(folder)) {
    for (const file of await files.list(`${folder}/${device}`)) {
      const path = `${folder}/${device}/${file}`;
      const about = { athleteId, name: nameOf(device, file), size: await files.size(path) };
      const row = known.find({ ...about, filename: about.name });
      // Its device still has it, and the server's list can't always be read.
      if (row && isImported(row)) stages.finish([rideId(about)]);
      const isThere = row || known.hasSize(about.size);
      if (!isThere && file.endsWith('.fit')) await moveFile(path, about, isCurrent);
      await files.remove(path);
    }
  }
  await files.remove(folder);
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
    const athletes = await files.list(root).catch(() => []);
    for (const athlete of athletes) {
      await moveFiles(`${root}/${athlete}`, Number(athlete)).catch(() => undefined);
    }
  } finally {
    moving = false;
  }
}
