import { isRecord } from '#/backend/api/readers';
import { n, type Row, unwrapData } from './rows';

export interface PmcPoint {
  /** A day, as the server writes it. */
  date: string;
  ctl: number;
  atl: number;
  tsb: number;
  /** Null where the server gave none. */
  tss: number | null;
}

const pointOf = (date: unknown, { ctl, atl, tsb, tss }: Row): PmcPoint => ({
  date: String(date),
  ctl: n(ctl),
  atl: n(atl),
  tsb: n(tsb),
  tss: tss == null ? null : n(tss),
});

const byDay = (points: PmcPoint[]): PmcPoint[] =>
  points.sort((a, b) => (a.date < b.date ? -1 : Number(a.date > b.date)));

/** Fitness, fatigue and form day by day; a row that names no day has no place among them. */
export const normPmc = (data: unknown): PmcPoint[] =>
  byDay(
    unwrapData(data).flatMap((row) => {
      const date = row.date ?? row.calculation_date;
      return date == null || date === '' ? [] : [pointOf(date, row)];
    }),
  );

const WINDOWS = [
  [30, 28],
  [90, 90],
  [180, 180],
  [365, 365],
] as const;

/** The name under which a report holds the last days; `week` is the most that its first part serves. */
export function reportWindow(days: number | undefined, week = 7): string {
  if (days !== undefined && days <= week) return 'last_7_days';
  const found = WINDOWS.find(([most]) => days !== undefined && days <= most);
  return `last_${found?.[1] ?? 730}_days`;
}

/** The last days of a report, from the part that the server has ready for so many. */
export function normPmcBundled(report: unknown, days?: number): PmcPoint[] {
  const part = isRecord(report) ? report[reportWindow(days, 14)] : undefined;
  const ready = isRecord(part) ? part.default : undefined;
  if (!isRecord(ready)) return normPmc(report);
  return byDay(
    Object.entries(ready).map(([date, values]) => pointOf(date, isRecord(values) ? values : {})),
  );
}
