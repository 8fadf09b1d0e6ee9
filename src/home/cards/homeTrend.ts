import type { TrendDay } from '#/backend/types';
import { MISSING } from '#/locale/digits';
import { addDays, type ServerDay, serverDay } from '#/locale/serverDay';
import { roundTo, serverNumber } from '#/workout-model/numbers';

/** The cards, in the order of their pages. */
export const HOME_TRENDS = ['readiness', 'tss', 'distance', 'time'] as const;
export type HomeTrend = (typeof HOME_TRENDS)[number];

const totals = { tss: 'total_tss', distance: 'total_distance', time: 'total_time' } as const;
type SummedTrend = keyof typeof totals;

/** Metres as whole kilometres, seconds as hours or minutes, loads as whole numbers. */
export function formatHomeTrendValue(value: number, kind: SummedTrend): string {
  if (kind === 'distance') return String(Math.round(value / 1000));
  if (kind === 'tss') return String(Math.round(value));
  return value >= 3600 ? `${roundTo(value / 3600, 1)}h` : `${Math.round(value / 60)}m`;
}

export interface WeekBar {
  date: ServerDay;
  value: number;
  text: string;
  /** From 0 to 1, beside the highest of the week. */
  share: number;
}

/**
 * The seven days up to today; none where nothing is known of any day. Days of the current week count
 * in place of older figures for them.
 */
export function homeTrendWeek(
  kind: SummedTrend,
  daily: readonly TrendDay[],
  weeklyDaily: readonly TrendDay[],
  today: ServerDay,
): WeekBar[] {
  const known = new Map<ServerDay, TrendDay>();
  for (const entry of [...daily, ...weeklyDaily]) {
    const day = serverDay(entry.date);
    if (day && day <= today) known.set(day, entry);
  }
  if (known.size === 0) return [];
  const bars = Array.from({ length: 7 }, (_, at) => {
    const date = addDays(today, at - 6);
    const entry = known.get(date);
    const value = serverNumber(entry?.summary?.[totals[kind]]?.actual) ?? 0;
    return { date, value, text: entry ? formatHomeTrendValue(value, kind) : MISSING };
  });
  const highest = Math.max(1, ...bars.map(({ value }) => value));
  return bars.map((bar) => ({ ...bar, share: Math.max(0, bar.value / highest) }));
}
