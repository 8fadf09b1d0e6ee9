import { dayOfDateKey, formatDay, type ServerDay } from '#/locale/serverDay';
import { dayMeant } from '#/workout-model/days/dayInfo';

/** The server may name a day by either calendar. */
const dayOfGroup = (key: string): ServerDay =>
  /^1[34]\d\d\D/.test(key) ? dayOfDateKey(key.replaceAll('-', '/')) : dayMeant(key);

const label =
  (fields: Parameters<typeof formatDay>[1]) =>
  (key: string): string => {
    const day = dayOfGroup(key);
    return day ? formatDay(day, fields) : key;
  };

/** The heading of a day; a key that names none is shown as it is. */
export const formatDateLabel = label({ day: 'numeric', month: 'long', year: 'numeric' });

/** Above a workout, which has no heading over it. */
export const formatWorkoutDateLabel = label({ weekday: 'long', day: 'numeric', month: 'long' });
