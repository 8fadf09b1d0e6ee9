import { contentOf, discardFiles } from '#/backend/files/ownFiles';
import { captureAuthSessionScope } from '#/backend/session/authSession';
import { fitFileType } from '#/devices/protocols/garmin/workoutFit';
import { t } from '#/locale/translate';
import { fileRides, noteOther, type RideFile, rideId, sendFile } from '#/rides/fileRides';
import { outbox } from '#/rides/outbox';
import { copyFitFileToCache, type DeviceFitFile, safeName } from './usbBridge';

const GONE =
  /i\/o error|transport error|hardware error|eio|broken pipe|disconnected|cannot open input stream|empty file/i;

/** As what rides are marked; some devices set no mark, or write it where nobody finds it. */
const RIDE_TYPES: readonly unknown[] = [4, 0xff, undefined];

export const rideFileOf = ({ name, size }: DeviceFitFile, athleteId: number): RideFile => ({
  athleteId,
  name: safeName(name),
  size: Number(size) || 0,
});

/**
 * Brings a ride of the device onto the phone, from where it goes on by itself; fails with what to tell.
 * Null for a file that holds none: devices keep their settings and much else in such files, too.
 */
export async function fetchRide(file: DeviceFitFile, athleteId: number): Promise<string | null> {
  const id = rideId(rideFileOf(file, athleteId));
  const known = fileRides.read(id);
  // One that was deleted from the calendar is sent anew.
  if (known && known.stage !== 'saved') {
    outbox.push(fileRides, id);
    return id;
  }
  const isSameSession = captureAuthSessionScope();
  try {
    const copy = await copyFitFileToCache(file.uri, file.name);
    const bytes = await contentOf(copy).finally(() => discardFiles([copy]));
    // It would wait among the rides of whoever is signed in by now.
    if (!isSameSession()) throw new Error();
    if (!RIDE_TYPES.includes(fitFileType(bytes))) {
      noteOther(id);
      return null;
    }
    return await sendFile({ ...rideFileOf(file, athleteId), size: bytes.length }, bytes);
  } catch (error) {
    const message = error instanceof Error ? error.message : '';
    if (GONE.test(message)) throw new Error(t('native.n0ed740a076fe'));
    throw new Error(message || t('native.n34ba6142072f'));
  }
}
