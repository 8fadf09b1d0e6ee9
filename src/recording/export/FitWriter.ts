import { crc16 } from '#/devices/protocols/wire/crc16';

const HEADER_BYTES = 14;
const CRC_BYTES = 2;

/** The base types that are used here: their number in the file, their size and what none is. */
const TYPES = {
  enum: { code: 0x00, bytes: 1, invalid: 0xff },
  uint8: { code: 0x02, bytes: 1, invalid: 0xff },
  uint16: { code: 0x84, bytes: 2, invalid: 0xffff },
  sint32: { code: 0x85, bytes: 4, invalid: 0x7fffffff },
  uint32: { code: 0x86, bytes: 4, invalid: 0xffffffff },
} as const;

type FieldType = (typeof TYPES)[keyof typeof TYPES];
type Field = readonly [number: number, type: keyof typeof TYPES];

/** A kind of message: its number in the protocol and what it holds. */
export interface FitMessage {
  number: number;
  fields: readonly Field[];
}

const definitionBytes = ({ fields }: FitMessage): number => 6 + 3 * fields.length;
const messageBytes = ({ fields }: FitMessage): number =>
  fields.reduce((sum, [, type]) => sum + TYPES[type].bytes, 1);

/** Writes a FIT file whose messages are counted beforehand. */
export class FitWriter {
  private readonly bytes: Uint8Array;
  private readonly view: DataView;
  private readonly defined: FitMessage[] = [];
  private readonly types: FieldType[][] = [];
  private at = HEADER_BYTES;

  constructor(counts: readonly (readonly [message: FitMessage, count: number])[]) {
    const size = counts.reduce(
      (sum, [message, count]) => sum + definitionBytes(message) + messageBytes(message) * count,
      HEADER_BYTES + CRC_BYTES,
    );
    this.bytes = new Uint8Array(size);
    this.view = new DataView(this.bytes.buffer);
  }

  /** The values stand in the order of the fields; NaN is written as missing. */
  write(message: FitMessage, values: ArrayLike<number>): void {
    const { bytes, view } = this;
    let local = this.defined.indexOf(message);
    if (local < 0) local = this.define(message);
    const types = this.types[local] ?? [];
    let at = this.at + 1;
    bytes[this.at] = local;
    for (let index = 0; index < types.length; index += 1) {
      const type = types[index] as FieldType;
      const value = values[index] as number;
      const written = Number.isFinite(value) ? Math.round(value) : type.invalid;
      if (type.bytes === 4) view.setUint32(at, written, true);
      else if (type.bytes === 2) view.setUint16(at, written, true);
      else bytes[at] = written;
      at += type.bytes;
    }
    this.at = at;
  }

  /** The whole file. */
  finish(): Uint8Array {
    const { bytes, view } = this;
    // The header's size and the version of the protocol.
    bytes.set([HEADER_BYTES, 0x20]);
    view.setUint32(4, bytes.length - HEADER_BYTES - CRC_BYTES, true);
    bytes.set(new TextEncoder().encode('.FIT'), 8);
    view.setUint16(12, crc16(bytes.subarray(0, 12)), true);
    view.setUint16(this.at, crc16(bytes.subarray(0, this.at)), true);
    return bytes;
  }

  private define(message: FitMessage): number {
    const local = this.defined.push(message) - 1;
    this.bytes.set([0x40 | local, 0, 0], this.at);
    this.view.setUint16(this.at + 3, message.number, true);
    this.bytes[this.at + 5] = message.fields.length;
    message.fields.forEach(([number, type], index) => {
      const { code, bytes } = TYPES[type];
      this.bytes.set([number, bytes, code], this.at + 6 + 3 * index);
    });
    this.types.push(message.fields.map(([, type]) => TYPES[type]));
    this.at += definitionBytes(message);
    return local;
  }
}
