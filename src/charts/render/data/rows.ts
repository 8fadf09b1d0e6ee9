import { isRecord, listIn } from '#/backend/api/readers';

export type Row = Record<string, unknown>;

/** The number that a value begins with, also where a unit follows; nothing where there is none. */
export function readNumber(value: unknown): number | undefined {
  const number = typeof value === 'number' ? value : Number.parseFloat(String(value));
  return Number.isFinite(number) ? number : undefined;
}

export const n = (value: unknown): number => readNumber(value) ?? 0;

/** The rows of a chart's data, which the server wraps up to twice in `data`. */
export function unwrapData(data: unknown): Row[] {
  let rows = data;
  for (let depth = 0; depth < 2 && isRecord(rows) && 'data' in rows; depth += 1) rows = rows.data;
  return (listIn(rows) ?? []).map((row) => (isRecord(row) ? row : {}));
}

/** The value of the first of the fields that the row has at all. */
export const firstField = (row: Row, names: readonly string[]): unknown =>
  names.map((name) => row[name]).find((value) => value != null);

export const givenText = (value: unknown): string | undefined =>
  value == null ? undefined : String(value);
