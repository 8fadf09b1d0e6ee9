/*
 * Builds the frames that ask a device about workouts and carry a workout to it, and reads its
 * replies. A workout travels either whole, through igpWorkoutPacket, or in blocks that the caller
 * requests one by one with the offset the previous block returned. The result readers return
 * undefined for frames that answer something else, so they can be tried on whatever arrives, and
 * throw when a matching reply is malformed or a refusal. Nothing is kept between calls.
 */
import { joinBytes } from '#/platform/joinBytes';
import { viewOf } from '#/platform/viewOf';
import { validateGarminWorkoutFit } from '../garmin/workoutFit';
import {
  bytesField,
  bytesIn,
  firstField,
  HEADER,
  igpCommand,
  igpFields,
  igpHeader,
  isHeaderSound,
  Kind,
  Marker,
  numberField,
  numberIn,
  payloadOf,
  Sequence,
  sealHeader,
} from './frame';

const TRAINING_COMMAND = 15;
const PUSH_COMMAND = 21;
const PUSH = 3;
const ABILITIES = 17;
/** The device's name for workouts, among its abilities and in their blocks. */
const WORKOUTS = 33;
const BLOCK = 4096;
/**
 * Counted in UTF-16 units before encoding, so the encoded name can take up to 144 bytes.
 */
const LONGEST_NAME = 48;

const text = (value: string): Uint8Array => new TextEncoder().encode(value);

/**
 * Control characters and slashes become spaces, and the ends are trimmed before the cut. A name
 * with nothing left falls back to the id, so " \t\n" with id 9 gives "XELTO-9" and the field is
 * never empty.
 */
function workoutName(name: string, id: number): Uint8Array {
  const plain = [...name].map((each) => (each < ' ' || '/\\'.includes(each) ? ' ' : each)).join('');
  // Half a character at the end would arrive as a question mark.
  const cut = plain
    .trim()
    .slice(0, LONGEST_NAME)
    .replace(/[\uD800-\uDBFF]$/, '');
  return text(cut || `XELTO-${id}`);
}

export const igpTrainingProbe = (): Uint8Array =>
  igpCommand(TRAINING_COMMAND, 2, payloadOf(TRAINING_COMMAND, 2, numberField(3, ABILITIES)));

/** Whether the device takes workouts; nothing when the frame doesn't answer that. */
export function igpTrainingCapability(frame: Uint8Array): boolean | undefined {
  // This comes before the header check, so a damaged frame of another command is ignored here and
  // doesn't throw.
  if (frame[1] !== TRAINING_COMMAND) return undefined;
  if (!isHeaderSound(frame)) throw new Error('IGP_WORKOUT_RESPONSE');
  // A status other than zero in byte 7 is a refusal. Zero says just that the question was heard,
  // and the answer is still to come in a data frame.
  if (frame[0] === Kind.acknowledgement && frame[4] === 2) return frame[7] ? false : undefined;
  if (frame[0] !== Kind.data || frame[3] !== Marker.plain) return undefined;
  const fields = igpFields(frame.subarray(HEADER));
  const numberAt = (id: number) => numberIn(firstField(fields, id));
  if (numberAt(1) !== TRAINING_COMMAND || numberAt(3) !== ABILITIES) return undefined;
  const step = numberAt(2);
  const abilities = bytesIn(firstField(fields, 13));
  // The step stands both in the payload and in byte 4 of the header, and the two must agree.
  if ((step !== 1 && step !== 2) || step !== frame[4] || !abilities) {
    throw new Error('IGP_WORKOUT_RESPONSE');
  }
  return igpFields(abilities).some((field) => {
    if (field.id !== 1) return false;
    if ('number' in field) return field.number === WORKOUTS;
    // Packed numbers below 0x80 take one byte each, so a byte 33 is the number 33. With larger
    // ones it could be part of another number: A1 21 contains 33 but means 4257.
    return field.bytes.includes(WORKOUTS) && field.bytes.every((each) => each < 0x80);
  });
}

/**
 * Whatever the validator throws becomes one error code. igp520WorkoutBlock doesn't call this, so
 * whoever sends blocks checks the file beforehand.
 */
export function validateIgp520Workout(file: Uint8Array): void {
  try {
    validateGarminWorkoutFit(file);
  } catch {
    throw new Error('IGP_WORKOUT_FIT');
  }
}

/**
 * Zero, fractions, NaN and anything beyond 32 bits are refused.
 */
function checkId(id: number): void {
  if (!Number.isInteger(id) || id < 1 || id > 0xffffffff) throw new Error('IGP_WORKOUT_ID');
}

/** A whole workout in one frame. */
export function igpWorkoutPacket(
  file: Uint8Array,
  id: number,
  name: string,
): { packet: Uint8Array; fileOffset: number } {
  validateIgp520Workout(file);
  checkId(id);
  const meta = payloadOf(
    PUSH_COMMAND,
    PUSH,
    numberField(3, 1),
    numberField(4, file.length),
    numberField(5, id),
    bytesField(6, workoutName(name, id)),
    bytesField(7, text('fit')),
  );
  const header = igpHeader(Kind.data, PUSH_COMMAND, Marker.workout, PUSH);
  // Set before sealHeader, because the seal has to match the final header bytes.
  header.set([0, 0, 0, 1], 7);
  const metaLength = new Uint8Array(4);
  // Big-endian, so 24 bytes of fields are written as 00 00 00 18.
  viewOf(metaLength).setUint32(0, meta.length);
  const packet = joinBytes([sealHeader(header), metaLength, meta, file]);
  return { packet, fileOffset: packet.length - file.length };
}

/** True once the device has taken the workout. */
export function igpWorkoutResult(frame: Uint8Array): true | undefined {
  if (frame[0] !== Kind.acknowledgement || frame[1] !== PUSH_COMMAND || frame[4] !== PUSH) {
    return undefined;
  }
  return accepted(frame, frame[2] === 0xff && frame[3] === Marker.plain);
}

/**
 * The form is checked before the status, so a damaged or overlong frame is never reported as the
 * device's refusal.
 */
function accepted(frame: Uint8Array, wellFormed: boolean): true {
  if (!wellFormed || frame.length !== HEADER || !isHeaderSound(frame)) {
    throw new Error('IGP_WORKOUT_RESPONSE');
  }
  if (frame[7] !== 0) throw new Error('IGP_WORKOUT_REJECTED');
  return true;
}

/** The piece of a workout that begins at the offset, for an iGS520, and where the next one does. */
export function igp520WorkoutBlock(
  file: Uint8Array,
  id: number,
  name: string,
  offset: number,
): { packet: Uint8Array; next: number } {
  checkId(id);
  // Offsets must be multiples of 4096 inside the file. The end of the file is refused too, so
  // callers stop once next equals the file's length; an empty file has no block at all.
  if (offset % BLOCK !== 0 || offset < 0 || offset >= file.length) {
    throw new Error('IGP_WORKOUT_ID');
  }
  const next = Math.min(offset + BLOCK, file.length);
  const block = joinBytes([
    numberField(1, id),
    bytesField(2, workoutName(name, id)),
    numberField(3, 3),
    numberField(4, 0),
    numberField(5, 1),
    numberField(7, 0),
    bytesField(13, file.subarray(offset, next)),
  ]);
  const payload = payloadOf(TRAINING_COMMAND, 3, numberField(3, WORKOUTS), bytesField(4, block));
  const packet = igpCommand(TRAINING_COMMAND, 3, payload);
  // igpCommand has already made the header, so this change requires sealing it again. For 10,000
  // bytes the blocks at 0 and 4096 say more, the one at 8192 last.
  packet[10] = next < file.length ? Sequence.more : Sequence.last;
  return { packet: sealHeader(packet), next };
}

/** True once an iGS520 has taken the block. */
export function igp520WorkoutResult(frame: Uint8Array): true | undefined {
  // Byte 5 tells replies about workouts from others to the same command, such as those about
  // abilities.
  if (frame[0] !== Kind.acknowledgement || frame[1] !== TRAINING_COMMAND || frame[5] !== WORKOUTS) {
    return undefined;
  }
  return accepted(frame, frame[4] === 3);
}
