const FIRST_ROOM = 1024;

/** Joins what arrives piece by piece without copying all of it each time. */
export class ByteBuffer {
  private room = new Uint8Array(FIRST_ROOM);
  private size = 0;

  /** The caller never lets more than `most` bytes come together. */
  constructor(private readonly most: number) {}

  get length(): number {
    return this.size;
  }

  /** All that is held, in place: later pieces may overwrite what has been dropped. */
  get bytes(): Uint8Array {
    return this.room.subarray(0, this.size);
  }

  append(piece: Uint8Array): void {
    const size = this.size + piece.length;
    if (size > this.room.length) {
      const larger = new Uint8Array(Math.min(this.most, size * 2));
      larger.set(this.bytes);
      this.room = larger;
    }
    this.room.set(piece, this.size);
    this.size = size;
  }

  /** Forgets the first bytes, or all. */
  drop(count = this.size): void {
    this.room.copyWithin(0, count, this.size);
    this.size -= count;
  }
}
