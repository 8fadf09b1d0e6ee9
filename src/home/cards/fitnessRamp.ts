import type { CalendarDayExtra } from '#/backend/types';
import { addDays, type ServerDay, serverDay } from '#/locale/serverDay';
import { amountOf } from '#/workout-model/numbers';

/** The stretches over which fitness is compared, in days. */
export const RAMP_WINDOWS = [7, 28] as const;

export interface FitnessRampPoint {
  date: ServerDay;
  ctl: number | null;
}

export interface FitnessRampWindow {
  days: number;
  /** The change of fitness; null where either end of the stretch is unknown. */
  delta: number | null;
  /** The same for a week. */
  rate: number | null;
  /** Each day of the stretch, the oldest first. */
  points: FitnessRampPoint[];
}

export interface FitnessRampResult {
  /** The last day whose fitness is known; null without any. */
  asOf: ServerDay | null;
  windows: FitnessRampWindow[];
}

/** How fast fitness has changed lately. Missing days are never filled in. */
export function fitnessProgress(
  history: readonly Pick<CalendarDayExtra, 'today'>[],
  today: ServerDay,
): FitnessRampResult {
  const fitness = new Map<ServerDay, number>();
  for (const { today: figures } of history) {
    const day = serverDay(figures?.calculation_date);
    const ctl = amountOf(figures?.ctl);
    if (figures?.id && day && day <= today && ctl !== null) fitness.set(day, ctl);
  }
  const asOf = [...fitness.keys()].sort().at(-1) ?? null;
  const now = fitness.get(asOf ?? '');
  const windows = RAMP_WINDOWS.map((days): FitnessRampWindow => {
    if (asOf === null || now === undefined) return { days, delta: null, rate: null, points: [] };
    const points = Array.from({ length: days + 1 }, (_, at) => {
      const date = addDays(asOf, at - days);
      return { date, ctl: fitness.get(date) ?? null };
    });
    const before = points[0]?.ctl ?? null;
    const delta = before === null ? null : now - before;
    return { days, delta, rate: delta === null ? null : (delta * 7) / days, points };
  });
  return { asOf, windows };
}

const MARGIN = 2;

/** The line of the days that are known, with a gap for each that isn't. */
export function fitnessSparkline(
  points: readonly Pick<FitnessRampPoint, 'ctl'>[],
  width = 120,
  height = 32,
): string {
  const known = points.flatMap(({ ctl }) => (ctl === null ? [] : [ctl]));
  if (known.length === 0) return '';
  const lowest = Math.min(...known);
  // Hardly any change shall look like hardly any.
  const span = Math.max(1, Math.max(...known) - lowest);
  return points
    .map(({ ctl }, at) => {
      if (ctl === null) return '';
      const x = MARGIN + (at / Math.max(1, points.length - 1)) * (width - 2 * MARGIN);
      const y = MARGIN + (1 - (ctl - lowest) / span) * (height - 2 * MARGIN);
      const goesOn = (points[at - 1]?.ctl ?? null) !== null;
      return `${goesOn ? 'L' : 'M'}${x.toFixed(1)},${y.toFixed(1)}`;
    })
    .join(' ');
}
