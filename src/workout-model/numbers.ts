/** The number that a server value stands for; null when there is none or it isn't a number. */
export function serverNumber(value: unknown): number | null {
  if (typeof value === 'number') return Number.isFinite(value) ? value : null;
  return typeof value === 'string' && value.trim() !== '' ? serverNumber(Number(value)) : null;
}

export function positiveNumber(value: unknown): number | null {
  const number = serverNumber(value);
  return number !== null && number > 0 ? number : null;
}

/** The number of what can't be negative, such as a duration or a load. */
export function amountOf(value: unknown): number | null {
  const number = serverNumber(value);
  return number !== null && number >= 0 ? number : null;
}

/** Whether a mark of the server is set: it writes true, 1 or "1". */
export const isMarked = (value: unknown): boolean => value === true || serverNumber(value) === 1;

export function roundTo(value: number, decimals: number): number {
  const scale = 10 ** decimals;
  return Math.round(value * scale) / scale;
}

export const mean = (values: readonly number[]): number =>
  values.reduce((sum, value) => sum + value, 0) / values.length;
