import { useMemo } from 'react';
import { ApiService } from '#/backend/api/apiService';
import type { Read } from '#/backend/api/read';
import { answerList } from '#/backend/api/readers';
import { useToday } from '#/backend/services/appReturn';
import type { CalendarDayExtra, Id } from '#/backend/types';
import { addDays, type ServerDay } from '#/locale/serverDay';
import { useRead } from '#/shell/requests/useRead';
import { fitnessProgress, RAMP_WINDOWS } from './fitnessRamp';

/** A week more than the longest stretch: the server may not have reckoned the last days yet. */
const DAYS = Math.max(...RAMP_WINDOWS) + 7;
const COPY = 'ramp';
const NO_DAYS: CalendarDayExtra[] = [];

const lastDaysOf = (athleteId: Id, today: ServerDay, force: boolean): Read<CalendarDayExtra[]> => ({
  name: `last days:${athleteId}:${today}`,
  ask: (options) =>
    ApiService.getCalenderEvents(athleteId, addDays(today, -DAYS), today, {
      ...options,
      copy: COPY,
      force,
    }),
  kept: () => ApiService.keptCalendar(athleteId, COPY),
  find: (answer) => answerList(answer),
});

/** How an athlete's fitness changes, by the calendar of the last weeks. */
export function useFitnessRamp(athleteId: Id | null | undefined, refreshKey: number) {
  const today = useToday();
  const days = athleteId ? lastDaysOf(athleteId, today, refreshKey > 0) : undefined;
  const { data, error, loading, retry } = useRead(days, refreshKey);
  const progress = useMemo(() => fitnessProgress(data ?? NO_DAYS, today), [data, today]);
  return { progress, error: data ? undefined : error, loading, retry };
}
