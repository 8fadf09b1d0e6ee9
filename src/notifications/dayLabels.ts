import { dayOfDateKey, dayText, formatDay, type ServerDay } from '#/locale/serverDay';
import { dayMeant } from '#/workout-model/days/dayInfo';

/** The server may name a day by either calendar. */
const dayOfGroup = (key: string): ServerDay =>
  /^1[34]\d\d\D/.test(key) ? dayOfDateKey(key.replaceAll('-', '/')) : dayMeant(key);

const label =
  (writeDay: typeof dayText) =>
  (key: string): string => {
    const day = dayOfGroup(key);
    return day ? writeDay(day) : key;
  };

/** The heading of a day; a key that names none is shown as it is. */
export const formatDateLabel = label(dayText);

/** Above a workout, which has no heading over it. */
export const formatWorkoutDateLabel = label((day) =>
  formatDay(day, { weekday: 'long', day: 'numeric', month: 'long' }),
);
