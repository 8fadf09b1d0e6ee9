/** The plan's days are texts such as 2025-03-20, which compare as their days do. */
export {
  addDays as addDaysISO,
  daysBetween as daysBetweenISO,
  phoneDay as todayISO,
} from '#/locale/serverDay';

export const latestISO = (...days: string[]): string => days.sort().at(-1) ?? '';
