/*
 * Reads FIT files into samples and writes recordings and planned workouts as FIT files. Reading
 * checks the whole file first, then walks through it message by message, keeping the definitions
 * that tell how later data is laid out; `activityOf` picks the samples out of the result. Writing
 * goes through a `FitWriter`, which gathers bytes in memory and adds the header and checksums only
 * in `file()`. The message that names the file's type has to be added first. Both directions use
 * the same units and the same marks for missing values.
 */
import { streamOf } from './statistics.ts';
import type { Step, Structure } from './structures.ts';
import type { Recording } from './workouts.ts';

// Seconds from 1970 to the last day of 1989, where the clock of these files starts.
const EPOCH = 631_065_600;
/**
 * Positions are whole numbers in which half a turn is 2^31, so 90 degrees is stored as
 * 1,073,741,824.
 */
const SEMICIRCLES = 2 ** 31 / 180;

/** Sizes and number forms of the base types; texts and bytes are left alone. */
const READERS: Record<number, (view: DataView, at: number, little: boolean) => number> = {
  0: (view, at) => view.getUint8(at),
  1: (view, at) => view.getInt8(at),
  2: (view, at) => view.getUint8(at),
  3: (view, at, little) => view.getInt16(at, little),
  4: (view, at, little) => view.getUint16(at, little),
  5: (view, at, little) => view.getInt32(at, little),
  6: (view, at, little) => view.getUint32(at, little),
  10: (view, at) => view.getUint8(at),
  11: (view, at, little) => view.getUint16(at, little),
  12: (view, at, little) => view.getUint32(at, little),
};

/**
 * What a field holds when nothing was measured: the largest value of its type. The reader drops
 * fields with it, and the writer puts it in for undefined.
 */
const INVALID: Record<number, number> = {
  0: 0xff,
  1: 0x7f,
  2: 0xff,
  3: 0x7fff,
  4: 0xffff,
  5: 0x7fffffff,
  6: 0xffffffff,
};

/** Continues from `start`, the checksum of what came before. */
export function checksum(bytes: Uint8Array, start = 0): number {
  // A 16-bit CRC that takes the lowest bit first; the single byte 1 gives 0xc0c1. Running it over
  // data followed by its own checksum, low byte first, gives 0, which `readFit` uses to test a
  // file in one pass.
  let crc = start;
  for (const byte of bytes) {
    crc ^= byte;
    for (let bit = 0; bit < 8; bit++) crc = crc & 1 ? (crc >> 1) ^ 0xa001 : crc >> 1;
  }
  return crc;
}

/**
 * The layout of the data messages that follow under one local number. `skipped` is the total size
 * of the developer fields, which are stepped over unread.
 */
interface Definition {
  message: number;
  little: boolean;
  fields: { id: number; size: number; base: number }[];
  skipped: number;
}

/**
 * Raw values by field number, not yet scaled. A field that is missing, marked invalid or of an
 * unread type has no entry.
 */
interface FitMessage {
  message: number;
  fields: Map<number, number>;
}

/** Reads the messages of a file, or refuses it when it isn't whole. */
export function readFit(bytes: Uint8Array): FitMessage[] {
  // The offset matters when `bytes` is a window on a larger buffer; without it the view would
  // start at the wrong place.
  const view = new DataView(bytes.buffer, bytes.byteOffset, bytes.byteLength);
  const header = bytes[0] ?? 0;
  const marked = bytes.length >= 14 && new TextDecoder().decode(bytes.subarray(8, 12)) === '.FIT';
  // The order protects short input: `marked` is false below 14 bytes, so the length is never read
  // past the end. A header of 14 with 100 bytes of data must make 116 in all, with the two of the
  // checksum.
  if (!marked || header + view.getUint32(4, true) + 2 !== bytes.length || checksum(bytes)) {
    throw new Error('Not a complete FIT file.');
  }
  const definitions = new Map<number, Definition>();
  const messages: FitMessage[] = [];
  let clock = 0;
  let at = header;
  const end = bytes.length - 2;
  while (at < end) {
    // The top bit marks a data message with a short time in this very byte. Otherwise 0x40 marks a
    // definition, 0x20 says that it has developer fields, and the low four bits are the local
    // number.
    const kind = view.getUint8(at++);
    const compressed = (kind & 0x80) !== 0;
    if (!compressed && kind & 0x40) {
      // `at` stands on a reserved byte, with the byte order after it. That must be known before
      // the message number, which is two bytes long.
      const little = view.getUint8(at + 1) === 0;
      const fields = [];
      const count = view.getUint8(at + 4);
      const message = view.getUint16(at + 2, little);
      at += 5;
      for (let index = 0; index < count; index++, at += 3) {
        // The low five bits are the key into `READERS`: 0x84 becomes 4, 0x86 becomes 6.
        const base = view.getUint8(at + 2) & 0x1f;
        fields.push({ id: view.getUint8(at), size: view.getUint8(at + 1), base });
      }
      let skipped = 0;
      if (kind & 0x20) {
        const own = view.getUint8(at++);
        for (let index = 0; index < own; index++, at += 3) skipped += view.getUint8(at + 1);
      }
      // A local number may be defined again; the new layout then holds for the messages after it.
      definitions.set(kind & 0x0f, { message, little, fields, skipped });
      continue;
    }
    // The short form has only two bits for the local number, so it reaches definitions 0 to 3.
    const definition = definitions.get(compressed ? (kind >> 5) & 3 : kind & 0x0f);
    if (!definition) throw new Error('A FIT message without a definition.');
    const fields = new Map<number, number>();
    for (const { id, size, base } of definition.fields) {
      // Reads one number at the start of the field, so of a field with several only the first is
      // kept.
      const value = READERS[base]?.(view, at, definition.little);
      if (value !== undefined && value !== INVALID[base]) fields.set(id, value);
      // Moves by the declared size even if nothing was read; otherwise every later field would be
      // read from the wrong place.
      at += size;
    }
    at += definition.skipped;
    if (compressed) {
      // The message carries only the low five bits of its time. With the clock at 29 in those bits
      // and 2 in the message, (2 - 29) & 31 moves it on by 5, across the wrap at 32.
      clock += ((kind & 0x1f) - (clock & 0x1f)) & 0x1f;
      fields.set(253, clock);
    }
    // A full timestamp in any message becomes the base for the short ones after it.
    clock = fields.get(253) ?? clock;
    messages.push({ message: definition.message, fields });
  }
  return messages;
}

/**
 * `startsAt` is in seconds since 1970, and each sample's `second` counts from the first sample,
 * not from the start of a session.
 */
export interface Samples {
  sport: number | null;
  startsAt: number;
  samples: Record<string, number | undefined>[];
}

/**
 * Divides first, then takes off the offset: a raw altitude of 8500 is 8500 / 5 - 500 = 1200
 * metres. Missing values stay undefined instead of turning into NaN.
 */
const scaled = (value: number | undefined, by: number, offset = 0) =>
  value === undefined ? undefined : value / by - offset;

/** The recorded samples of an activity file. */
export function activityOf(bytes: Uint8Array): Samples {
  const messages = readFit(bytes);
  const records = messages.filter(({ message, fields }) => message === 20 && fields.has(253));
  const first = records[0]?.fields.get(253);
  if (first === undefined) throw new Error('The file holds no recorded samples.');
  // The sport stands in a session message, which may follow the samples, so it is looked up in the
  // full list. For speed and altitude the wider fields 73 and 78 win over 6 and 2.
  return {
    sport: messages.find(({ message }) => message === 18)?.fields.get(5) ?? null,
    startsAt: first + EPOCH,
    samples: records.map(({ fields }) => ({
      second: (fields.get(253) ?? first) - first,
      power: fields.get(7),
      heart_rate: fields.get(3),
      cadence: fields.get(4),
      speed: scaled(fields.get(73) ?? fields.get(6), 1000 / 3.6),
      altitude: scaled(fields.get(78) ?? fields.get(2), 5, 500),
      latitude: scaled(fields.get(0), SEMICIRCLES),
      longitude: scaled(fields.get(1), SEMICIRCLES),
    })),
  };
}

type Field = [id: number, type: keyof typeof WIDTHS, value: number | string | undefined];

/**
 * The base type as written in a definition, and its size in bytes. Masked with 0x1f, the first
 * number is also the key into `INVALID`.
 */
const WIDTHS = {
  enum: [0, 1],
  byte: [2, 1],
  int: [0x85, 4],
  short: [0x84, 2],
  long: [0x86, 4],
} as const;
const NAME_BYTES = 24;

/** Writes messages one after another, each with its own definition when its shape is new. */
class FitWriter {
  readonly #bytes: number[] = [];
  /**
   * Every message uses local number 0, so only the latest definition is in force and a change of
   * shape needs a new one.
   */
  #shape = '';

  add(message: number, fields: Field[]): void {
    // Holds ids and types but not whether a value is text. A field must therefore stay text or
    // stay a number in all messages of one shape.
    const shape = `${message} ${fields.map(([id, type]) => `${id}${type}`)}`;
    if (shape !== this.#shape) {
      this.#shape = shape;
      // A definition for local number 0, a reserved byte, 0 for low byte first, the message number
      // in that order, and the number of fields.
      this.#bytes.push(0x40, 0, 0, message & 0xff, message >> 8, fields.length);
      for (const [id, type, value] of fields) {
        const [base, size] = WIDTHS[type];
        const named = typeof value === 'string';
        this.#bytes.push(id, named ? NAME_BYTES : size, named ? 7 : base);
      }
    }
    this.#bytes.push(0);
    for (const [, type, value] of fields) {
      if (typeof value === 'string') {
        const name = new Uint8Array(NAME_BYTES);
        // Leaves the last byte zero to close the text. `encodeInto` writes only whole characters,
        // so a long Persian title is cut after 11 two-byte letters, not in the middle of one.
        new TextEncoder().encodeInto(value, name.subarray(0, NAME_BYTES - 1));
        this.#bytes.push(...name);
        continue;
      }
      const [base, size] = WIDTHS[type];
      const known = value === undefined ? (INVALID[base & 0x1f] ?? 0) : Math.round(value);
      // Low byte first, as the definition says: 1000 in a short becomes 0xe8, 0x03. The shifts
      // also give negative positions in two's complement.
      for (let byte = 0; byte < size; byte++) this.#bytes.push((known >>> (byte * 8)) & 0xff);
    }
  }

  file(): Uint8Array<ArrayBuffer> {
    const size = this.#bytes.length;
    const file = new Uint8Array(14 + size + 2);
    const view = new DataView(file.buffer);
    file.set([14, 0x20, 0x54, 0x08]);
    view.setUint32(4, size, true);
    file.set(new TextEncoder().encode('.FIT'), 8);
    view.setUint16(12, checksum(file.subarray(0, 12)), true);
    file.set(this.#bytes, 14);
    // Has to come last, because it covers the header with its own checksum and all the data.
    view.setUint16(14 + size, checksum(file.subarray(0, 14 + size)), true);
    return file;
  }
}

const header = (writer: FitWriter, type: number, created: number) =>
  writer.add(0, [
    [0, 'enum', type],
    [1, 'short', 255],
    [4, 'long', created - EPOCH],
  ]);

export function activityFile(recording: Recording, sport: number) {
  const writer = new FitWriter();
  header(writer, 4, recording.startsAt);
  const samples = streamOf(recording);
  for (const sample of samples) {
    const latitude = sample.position_lat;
    const longitude = sample.position_long;
    // Missing values are passed as undefined rather than left out, which keeps the shape the same,
    // so one definition serves all samples.
    writer.add(20, [
      [253, 'long', sample.timestamp - EPOCH],
      [0, 'int', latitude === undefined ? undefined : latitude * SEMICIRCLES],
      [1, 'int', longitude === undefined ? undefined : longitude * SEMICIRCLES],
      [2, 'short', sample.altitude === undefined ? undefined : (sample.altitude + 500) * 5],
      [3, 'byte', sample.heart_rate],
      [4, 'byte', sample.cadence],
      [5, 'long', sample.distance === undefined ? undefined : sample.distance * 100],
      [6, 'short', sample.speed === undefined ? undefined : (sample.speed / 3.6) * 1000],
      [7, 'short', sample.power],
    ]);
  }
  // Counts one second for each sample; the durations below, in milliseconds, rest on the same
  // rule.
  const end = recording.startsAt + samples.length - EPOCH;
  writer.add(18, [
    [253, 'long', end],
    [2, 'long', recording.startsAt - EPOCH],
    [5, 'enum', sport],
    [7, 'long', samples.length * 1000],
    [8, 'long', samples.length * 1000],
    [9, 'long', (samples.at(-1)?.distance ?? 0) * 100],
  ]);
  writer.add(34, [
    [253, 'long', end],
    [0, 'long', samples.length * 1000],
    [1, 'short', 1],
    [2, 'enum', 0],
  ]);
  return writer.file();
}

const INTENSITIES: Record<string, number> = { warmup: 2, cooldown: 3, recovery: 1, rest: 1 };
/**
 * Targets above 1000 mean watts, lower ones a percentage of FTP. With a threshold of 250, 80
 * percent is written as 1200.
 */
const POWER_OFFSET = 1000;

/** A plan for a device to follow, with targets in watts, or in millimetres a second on foot. */
export function workoutFile(title: string, structure: Structure, threshold: number, sport: number) {
  const writer = new FitWriter();
  // A fixed time of creation, so the same plan gives the same bytes each time.
  header(writer, 5, EPOCH + 1_000_000_000);
  const blocks = structure.structure;
  const repeats = blocks.filter((block) => block.type === 'repetition').length;
  // A repetition takes a step of its own after the steps it repeats. A warm-up, a repetition of
  // two steps and a cool-down make 4 + 1 = 5, and this must equal the number of steps written
  // below.
  const steps = blocks.reduce((sum, block) => sum + block.steps.length, 0);
  writer.add(26, [
    [4, 'enum', sport],
    [6, 'short', steps + repeats],
    [8, 'byte', title || 'Xelto'],
  ]);
  let index = 0;
  const running = sport === 1;
  // On foot the threshold is in metres a second: 90 percent of 4 gives 3600.
  const target = (percent: number) =>
    running ? (percent / 100) * threshold * 1000 : POWER_OFFSET + (percent / 100) * threshold;
  const write = (
    values: [type: number, length: number, goal: number, value: number],
    step?: Step,
  ) => {
    // Only the first target of a step is used. Without one, and for the step that repeats, both
    // limits are 0.
    const range = step?.targets[0];
    writer.add(27, [
      [254, 'short', index++],
      [1, 'enum', values[0]],
      [2, 'long', values[1]],
      [3, 'enum', values[2]],
      [4, 'long', values[3]],
      [5, 'long', range ? target(range.minValue) : 0],
      [6, 'long', range ? target(range.maxValue) : 0],
      [7, 'enum', INTENSITIES[step?.intensityClass ?? ''] ?? 0],
    ]);
  };
  for (const block of blocks) {
    // Kept before the steps are written, because the repetition has to name the step it goes back
    // to.
    const first = index;
    for (const step of block.steps) {
      const inTime = step.length.unit === 'second';
      // Milliseconds for time, centimetres for distance; every unit other than `second` is taken
      // as metres.
      const length = step.length.value * (inTime ? 1000 : 100);
      write([inTime ? 0 : 1, length, running ? 0 : 4, 0], step);
    }
    // After a warm-up at 0 and steps 1 and 2, this becomes step 3, going back to 1. The last value
    // is how many times the block is done.
    if (block.type === 'repetition') write([6, first, 2, block.length.value]);
  }
  return writer.file();
}
