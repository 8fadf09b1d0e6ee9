import { useEffect, useLayoutEffect, useRef } from 'react';
import type { CalendarMonth } from '#/locale/dayNumbers';
import { jalaliDateKey, parseJalaliDateKey } from '#/locale/jalali';
import type { CalendarDayMap } from '../days/dayMap';

/** Loads a Jalali month unless it is loaded; fails when it couldn't. */
export type EnsureMonth = (month: CalendarMonth) => Promise<unknown>;

/**
 * Asks once for each of the months that isn't there. What failed is asked for again after the next
 * change of days or months, never at once: a server in trouble would get no rest.
 */
export function useMissingMonths(
  months: readonly CalendarMonth[],
  dayByKey: CalendarDayMap,
  onEnsureMonth: EnsureMonth | undefined,
): void {
  const asked = useRef(new Set<string>());
  const ensure = useRef(onEnsureMonth);
  useLayoutEffect(() => {
    ensure.current = onEnsureMonth;
  });
  const open = onEnsureMonth !== undefined;
  const firstDays = months.map(({ year, month }) => jalaliDateKey(year, month, 1)).join(' ');

  useEffect(() => {
    const notes = asked.current;
    if (!open) notes.clear();
    for (const key of open ? firstDays.split(' ') : []) {
      const day = parseJalaliDateKey(key);
      if (!day || dayByKey.has(key)) notes.delete(key);
      else if (!notes.has(key)) {
        notes.add(key);
        const { year, month } = day;
        ensure.current?.({ year, month }).catch(() => notes.delete(key));
      }
    }
  }, [open, firstDays, dayByKey]);
}
