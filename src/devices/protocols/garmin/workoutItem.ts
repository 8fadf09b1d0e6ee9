import { fromBase64 } from '#/platform/base64';
import type { DeviceWorkoutItem } from '../deviceWorkout';
import { FIT_EPOCH, fitTimeText } from '../fit/fitTime';
import { garminReferenceUuid } from './protobuf';

export const LARGEST_ACTIVITY = 20 * 1024 * 1024;
const SMALLEST_ACTIVITY = 14;
const LONGEST_REFERENCE = 4096;

type Place = Required<Pick<DeviceWorkoutItem, 'fileIndex' | 'fileNumber' | 'wireTime' | 'size'>>;

const timestampOf = ({ wireTime, fileIndex }: Place) =>
  (wireTime + FIT_EPOCH) * 0x10000 + fileIndex;
const nameOf = ({ wireTime, fileIndex, fileNumber, size }: Place) =>
  `garmin-${wireTime}-${fileIndex}-${fileNumber}-${size}.fit`;

/** An activity as the watch's directory has it. */
export const directoryItem = (place: Place): DeviceWorkoutItem => ({
  ...place,
  timestamp: timestampOf(place),
  startedAt: fitTimeText(place.wireTime),
  filename: nameOf(place),
});

export const nameOfUuid = (uuid: string): string => `garmin-${uuid}.fit`;

const within = (value: unknown, least: number, most: number): value is number =>
  Number.isInteger(value) && (value as number) >= least && (value as number) <= most;

function refersTo(reference: unknown, uuid: string): boolean {
  if (typeof reference !== 'string' || reference.length > LONGEST_REFERENCE) return false;
  try {
    return garminReferenceUuid(fromBase64(reference)) === uuid;
  } catch {
    return false;
  }
}

/** Whether a watch can be asked for this file, which may have lain in storage since it was listed. */
export function validGarminWorkout(item: unknown): item is DeviceWorkoutItem {
  const file = (item ?? {}) as Partial<DeviceWorkoutItem>;
  const { size, uuid } = file;
  if (!within(size, SMALLEST_ACTIVITY, LARGEST_ACTIVITY)) return false;
  if (uuid !== undefined) {
    return (
      /^[0-9a-f]{32}$/.test(uuid) &&
      within(file.timestamp, 1, 0xffff) &&
      file.filename === nameOfUuid(uuid) &&
      refersTo(file.reference, uuid)
    );
  }
  const { fileIndex, fileNumber, wireTime } = file;
  if (!within(fileIndex, 1, 0xffff) || !within(fileNumber, 0, 0xffff)) return false;
  if (!within(wireTime, 0, 0xffffffff)) return false;
  const place = { fileIndex, fileNumber, wireTime, size };
  return file.timestamp === timestampOf(place) && file.filename === nameOf(place);
}
