import {
  addDays,
  dateTextOfDay,
  dayOfDateKey,
  formatDay,
  type ServerDay,
  weekdayOfDay,
} from '#/locale/serverDay';
import { t } from '#/locale/translate';

/** A day such as 1403/01/05 by its names, in the user's calendar; what is no day as it stands. */
export function dateLabel(date: string, withYear = true): string {
  const day = dayOfDateKey(date);
  if (!day) return date;
  return formatDay(
    day,
    withYear ? undefined : { weekday: 'short', day: 'numeric', month: 'short' },
  );
}

/** The next such weekday after a day; from Sunday 0 to Saturday 6. */
export const nextWeekday = (day: ServerDay, weekday: number): ServerDay =>
  addDays(day, (weekday - weekdayOfDay(day) + 7) % 7 || 7);

const MONDAY = 1;
const FRIDAY = 5;

interface QuickDay {
  key: string;
  label: string;
  date: string;
}

/** The days that workouts are mostly planned for. */
export function quickDays(today: ServerDay): QuickDay[] {
  const named = (key: string, day: ServerDay, label?: string): QuickDay => {
    const date = dateTextOfDay(day);
    return { key, date, label: label ?? dateLabel(date, false) };
  };
  return [
    named('today', today, t('native.n9a8e4bfdd18e')),
    named('tomorrow', addDays(today, 1), t('native.n8c34b3d661d3')),
    named('monday', nextWeekday(today, MONDAY)),
    named('friday', nextWeekday(today, FRIDAY)),
  ];
}
