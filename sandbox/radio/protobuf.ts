/** A number, a nested message or bytes, under its field number. */
export type Field = [id: number, value: number | Uint8Array];

export function joined(...parts: Uint8Array[]): Uint8Array {
  const all = new Uint8Array(parts.reduce((sum, part) => sum + part.length, 0));
  let at = 0;
  for (const part of parts) {
    all.set(part, at);
    at += part.length;
  }
  return all;
}

/**
 * Seven bits to a byte, the lowest first, with 128 added to all but the last: 300 becomes 172, 2.
 * Division, unlike shifting, also works beyond 32 bits.
 */
function varint(value: number): number[] {
  const bytes: number[] = [];
  let left = value;
  while (left > 127) {
    bytes.push((left % 128) + 128);
    left = Math.floor(left / 128);
  }
  return [...bytes, left];
}

/**
 * The key is the field number times 8, plus 0 for a number or 2 for bytes with their length in
 * front. Bytes in field 4 thus begin with 34.
 */
export const writeMessage = (...fields: Field[]): Uint8Array =>
  joined(
    ...fields.map(([id, value]) =>
      typeof value === 'number'
        ? Uint8Array.from([...varint(id * 8), ...varint(value)])
        : joined(Uint8Array.from([...varint(id * 8 + 2), ...varint(value.length)]), value),
    ),
  );

/** Numbers and byte strings are all that phones send. Anything else throws. */
export function readMessage(bytes: Uint8Array): Field[] {
  let at = 0;
  const number = () => {
    let value = 0;
    for (let scale = 1; ; scale *= 128) {
      const byte = bytes[at++];
      if (byte === undefined) throw new Error('A message that ends in a number');
      value += (byte % 128) * scale;
      if (byte < 128) return value;
    }
  };
  const fields: Field[] = [];
  while (at < bytes.length) {
    const key = number();
    const id = Math.floor(key / 8);
    if (key % 8 === 0) {
      fields.push([id, number()]);
      continue;
    }
    const length = number();
    // Without the check of the length, slice would quietly return fewer bytes than announced.
    if (key % 8 !== 2 || at + length > bytes.length) throw new Error('A broken message');
    fields.push([id, bytes.slice(at, at + length)]);
    at += length;
  }
  return fields;
}

/**
 * The first field with this number wins; repeated ones are ignored.
 */
const field = (fields: Field[], id: number) => fields.find((each) => each[0] === id)?.[1];

export function numberOf(fields: Field[], id: number): number | undefined {
  const value = field(fields, id);
  return typeof value === 'number' ? value : undefined;
}

/**
 * A missing field gives no bytes, which readMessage in turn takes as a message without fields.
 */
export function bytesOf(fields: Field[], id: number): Uint8Array {
  const value = field(fields, id);
  return value instanceof Uint8Array ? value : new Uint8Array();
}
