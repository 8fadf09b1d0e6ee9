import { ApiService } from '#/backend/api/apiService';
import { answerRows } from '#/backend/api/readers';
import type { CalendarDayExtra, Id } from '#/backend/types';
import { useAnswer } from '#/shell/requests/useAnswer';
import { useAppReturn } from '#/shell/requests/useSignals';
import { addDaysISO } from '../model/planDays';
import { NO_DAYS, type SeasonDays, seasonDays } from './weekLoad';

/** So many days in one answer: a whole season takes the server long, and is large. */
const WINDOW = 35;

async function readDays(
  userId: Id,
  first: string,
  last: string,
  signal: AbortSignal,
): Promise<SeasonDays> {
  const days: CalendarDayExtra[] = [];
  for (let from = first; from <= last; from = addDaysISO(from, WINDOW)) {
    signal.throwIfAborted();
    const end = addDaysISO(from, WINDOW - 1);
    const answer = await ApiService.getCalenderEvents(userId, from, end < last ? end : last);
    const found = answerRows<CalendarDayExtra>(answer) ?? [];
    // Every day of a range comes back, in order, also the empty ones.
    if (found.length === 0) throw new Error('The calendar has no days');
    days.push(...found.map((day, at) => ({ ...day, day: day?.day ?? addDaysISO(from, at) })));
  }
  return seasonDays(days);
}

interface Season {
  userId: Id;
  /** The first and the last day of the season; nothing is read without them. */
  start: string;
  end: string;
  today: string;
}

/**
 * What the calendar has of a season up to today. The days stay while they are read anew, and when that
 * fails.
 */
export function useSeasonDays({ userId, start, end, today }: Season) {
  const last = end < today ? end : today;
  const { data, error, loading, retry } = useAnswer({
    ask: start && start <= last ? [userId, start, last].join(' ') : undefined,
    about: [userId, start, end].join(' '),
    athleteId: userId,
    read: (signal) => readDays(userId, start, last, signal),
  });
  useAppReturn(retry);
  return {
    /** Nothing while they aren't known; none for a season that lies ahead. */
    days: start > last ? NO_DAYS : data,
    failed: Boolean(error),
    loading,
    reload: retry,
  };
}
