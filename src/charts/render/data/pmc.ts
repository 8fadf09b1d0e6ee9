import { isRecord } from '#/backend/api/readers';
import { windowDays, windowFor } from '../load/report';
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

/** The last days of a report, from the part that the server has ready for so many. */
export function normPmcBundled(report: unknown, days?: number): PmcPoint[] {
  const length = windowFor(days ?? Number.POSITIVE_INFINITY, 14);
  const ready = isRecord(report) ? windowDays(report, length) : undefined;
  return ready ? byDay(ready.map(([date, values]) => pointOf(date, values))) : normPmc(report);
}
