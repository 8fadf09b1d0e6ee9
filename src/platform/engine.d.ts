/**
 * What the phones' script engine knows of the newest methods of lists. `toSorted` isn't among them, and
 * typed arrays have the first two alone. `lib` in tsconfig.json names what else it knows.
 */
interface NewMethods<T> {
  findLast<S extends T>(accepts: (value: T, index: number) => value is S): S | undefined;
  findLast(accepts: (value: T, index: number) => unknown): T | undefined;
  findLastIndex(accepts: (value: T, index: number) => unknown): number;
  toReversed(): T[];
  toSpliced(start: number, count?: number, ...items: T[]): T[];
  with(index: number, value: T): T[];
}

interface Array<T> extends NewMethods<T> {}
interface ReadonlyArray<T> extends NewMethods<T> {}
interface Float64Array<TArrayBuffer extends ArrayBufferLike>
  extends Pick<NewMethods<number>, 'findLast' | 'findLastIndex'> {}
