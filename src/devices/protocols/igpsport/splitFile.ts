/*
 * Rebuilds the file of one activity from frames pushed in their order. Each frame must carry the
 * file command, the file step and the expected timestamp before its piece is kept, and the frame
 * marked as last joins and validates the whole. One instance serves one file.
 */
import { joinBytes } from '#/platform/joinBytes';
import { validateFit } from '../fit/validateFit';
import type { WireField } from '../wire/protobuf';
import { FILE_COMMAND, FileStep, IGP_MAX_FILE } from './file';
import { bytesIn, HEADER, igpFields, numberIn, Sequence } from './frame';

/** The file of one activity, which an iGS520 sends in many frames. */
export class Igp520File {
  private pieces: Uint8Array[] = [];
  private length = 0;

  constructor(private readonly timestamp: number) {}

  get receivedBytes(): number {
    return this.length;
  }

  /** The whole file after its last frame, nothing before. */
  push(frame: Uint8Array): Uint8Array | undefined {
    const fields = igpFields(frame.subarray(HEADER));
    if (numberIn(only(fields, 1)) !== FILE_COMMAND) throw new Error('IGP_FILE_TYPE');
    if (numberIn(only(fields, 2)) !== FileStep.file) throw new Error('IGP_FILE_TYPE');
    const about = bytesIn(only(fields, 3));
    if (!about) throw new Error('IGP_FILE_METADATA');
    // The timestamp must be there exactly once; a second one is refused even if it is equal.
    const [time, second] = igpFields(about).filter(({ id }) => id === 1);
    if (second || numberIn(time) !== this.timestamp) throw new Error('IGP_FILE_ID');
    const piece = bytesIn(only(fields, 4));
    // Checked before the piece is kept, so the total can't pass the limit.
    if (!piece?.length || this.length + piece.length > IGP_MAX_FILE) {
      throw new Error('IGP_FILE_SIZE');
    }
    this.pieces.push(piece);
    this.length += piece.length;
    if (frame[10] !== Sequence.last) return undefined;
    const file = joinBytes(this.pieces);
    validateFit(file);
    // Frees the pieces; `length` stays, so `receivedBytes` still tells the full size.
    this.pieces = [];
    return file;
  }
}

/**
 * Refuses a field that is missing as well as one that comes twice.
 */
function only(fields: WireField[], id: number): WireField | undefined {
  const found = fields.filter((field) => field.id === id);
  if (found.length !== 1) throw new Error('IGP_FILE_METADATA');
  return found[0];
}
