import { useToday } from '#/backend/services/appReturn';
import { gregorianToJalali, type JalaliDate } from '#/locale/jalali';

/**
 * The phone's day; draws the caller again when the next one begins. Until then it stays the same
 * record, or every press on the calendar would draw all of it.
 */
export function useCalendarToday(): JalaliDate {
  const [year = 0, month = 0, day = 0] = useToday().split('-').map(Number);
  return gregorianToJalali({ year, month, day });
}
