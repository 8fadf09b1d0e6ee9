import { shortDayText, timeText } from '#/locale/serverDay';

/** When the ring was last synced, as its screens show it. */
export const ringSyncTime = (time: number | string | Date): string => timeText(time, shortDayText);
