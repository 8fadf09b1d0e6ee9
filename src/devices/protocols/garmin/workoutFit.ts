import { viewOf } from '#/platform/viewOf';
import { validateFit } from '../fit/validateFit';

const LARGEST_WORKOUT = 2 * 1024 * 1024;
const FILE_ID = 0;
const TYPE_FIELD = 0;
const WORKOUT_TYPE = 5;
const CHECKSUM = 2;

interface Definition {
  message: number;
  fields: { id: number; size: number }[];
}

/** Fails unless the file is a planned workout that a device can take. */
export function validateGarminWorkoutFit(bytes: Uint8Array): void {
  if (bytes.length > LARGEST_WORKOUT) throw new Error('GARMIN_WORKOUT_SIZE');
  validateFit(bytes);
  const type = fitFileType(bytes);
  if (type === undefined) throw new Error('GARMIN_WORKOUT_FIT');
  if (type !== WORKOUT_TYPE) throw new Error('GARMIN_WORKOUT_TYPE');
}

/** What a FIT file says it is; nothing where it doesn't, or is damaged. */
export const fitFileType = (bytes: Uint8Array): number | undefined =>
  fileType(bytes.subarray(bytes[0], -CHECKSUM));

/** What the records say the file is; nothing when they don't, or can't be read that far. */
function fileType(records: Uint8Array): number | undefined {
  const definitions = new Map<number, Definition>();
  let at = 0;
  while (at < records.length) {
    const header = records[at++] as number;
    const compressed = (header & 0x80) !== 0;
    if (!compressed && header & 0x40) {
      const read = readDefinition(records, at, (header & 0x20) !== 0);
      if (!read) return undefined;
      definitions.set(header & 0x0f, read.definition);
      at = read.end;
      continue;
    }
    const definition = definitions.get(compressed ? (header >> 5) & 3 : header & 0x0f);
    if (!definition) return undefined;
    for (const { id, size } of definition.fields) {
      if (at + size > records.length) return undefined;
      if (definition.message === FILE_ID && id === TYPE_FIELD && size === 1) return records[at];
      at += size;
    }
  }
  return undefined;
}

function readDefinition(
  records: Uint8Array,
  from: number,
  hasOwnFields: boolean,
): { definition: Definition; end: number } | undefined {
  if (from + 5 > records.length) return undefined;
  const bigEndian = records[from + 1] === 1;
  const message = viewOf(records).getUint16(from + 2, !bigEndian);
  const fields: Definition['fields'] = [];
  let at = from + 4;
  for (const own of hasOwnFields ? [false, true] : [false]) {
    const count = records[at++];
    if (count === undefined || at + 3 * count > records.length) return undefined;
    for (const end = at + 3 * count; at < end; at += 3) {
      // Fields that a maker added are numbered by themselves.
      fields.push({ id: own ? -1 : (records[at] as number), size: records[at + 1] as number });
    }
  }
  return { definition: { message, fields }, end: at };
}
