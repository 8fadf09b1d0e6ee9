import { viewOf } from '#/platform/viewOf';
import { validateFitInTurns } from '../fit/validateFit';
import { firstField, HEADER, igpFields, Kind, Marker, numberIn } from './frame';

export const FILE_COMMAND = 6;
export const FileStep = { askList: 1, list: 2, askFile: 3, file: 4 } as const;

/** No FIT file is shorter. */
export const SMALLEST_FILE = 14;
export const IGP_MAX_FILE = 20 * 1024 * 1024;
const LARGEST_META = 4096;
/** Behind the header comes the length of what is said about the file. */
export const META = HEADER + 4;

export const isFileFrame = (frame: Uint8Array): boolean =>
  frame[0] === Kind.data &&
  frame[1] === FILE_COMMAND &&
  frame[3] === Marker.file &&
  frame[4] === FileStep.file;

/** Where the file begins in its frame, as far as the frame is there. */
export function fileStart(frame: Uint8Array): number {
  const length = viewOf(frame).getUint32(HEADER);
  if (length === 0 || length > LARGEST_META) throw new Error('IGP_META_LENGTH');
  return META + length;
}

export function readMeta(frame: Uint8Array): { size: number; timestamp: number | undefined } {
  const fields = igpFields(frame.subarray(META, fileStart(frame)));
  return {
    size: numberIn(firstField(fields, 1)) ?? 0,
    timestamp: numberIn(firstField(fields, 3)),
  };
}

/** The activity file in a frame. Fails when the frame is about another activity than this one. */
export async function decodeIgpFile(frame: Uint8Array, expected?: number): Promise<Uint8Array> {
  if (!isFileFrame(frame)) throw new Error('IGP_FILE_TYPE');
  if (frame.length < META) throw new Error('IGP_TRUNCATED');
  const start = fileStart(frame);
  if (start > frame.length) throw new Error('IGP_META_LENGTH');
  const { size, timestamp } = readMeta(frame);
  if (expected !== undefined && timestamp !== undefined && timestamp !== expected) {
    throw new Error('IGP_FILE_ID');
  }
  const file = frame.slice(start);
  if (size === 0 || size > IGP_MAX_FILE || size !== file.length) throw new Error('IGP_FILE_SIZE');
  await validateFitInTurns(file);
  return file;
}
