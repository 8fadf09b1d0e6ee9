import { useState } from 'react';
import { isCancelledRead } from '#/backend/http/readCache';
import { useToday } from '#/backend/services/appReturn';
import { addDays, type ServerDay } from '#/locale/serverDay';
import { pause } from '#/platform/after';
import { useAnswer } from '#/shell/requests/useAnswer';
import { loadLongPeakHistory } from './peakHistory';
import { athleteTrendColor, isLowerBetter, type PeakTrendSeries, peakTrendPoints } from './points';
import { isRangePending, type PeakTrendFilters, trendQuery } from './trendFilters';
import type { TrendAthlete } from './useCoachPeakTrends';
import { summarizePeakRow } from './weekly';

/** All records of an athlete, and what is said of them. */
export interface WeeklyAthlete extends PeakTrendSeries {
  summary: ReturnType<typeof summarizePeakRow>;
}

interface WeeklyPeaks {
  athletes: WeeklyAthlete[];
  /** Somebody's records couldn't be read. */
  partial: boolean;
}

/** Filters that change fast are one question. */
const SETTLED_MS = 200;
const BEGINNING = '2000-01-01';

/** The first and the last day that the filters name. */
export function weeklyWindow(
  filters: PeakTrendFilters,
  today: ServerDay,
): [start: ServerDay, end: ServerDay] {
  const query = trendQuery(filters);
  const end = query.end_date ?? today;
  return [query.start_date ?? (query.all_time ? BEGINNING : addDays(end, -89)), end];
}

/** Reads one athlete after the other, and tells of whatever there is meanwhile. */
async function readWeeklyPeaks(
  athletes: readonly TrendAthlete[],
  filters: PeakTrendFilters,
  [start, end]: readonly [ServerDay, ServerDay],
  signal: AbortSignal,
  onPart: (athletes: WeeklyAthlete[]) => void,
): Promise<WeeklyPeaks> {
  await pause(SETTLED_MS, signal);
  const query = { ...trendQuery(filters), metric_type: filters.metricType };
  const done: WeeklyAthlete[] = [];
  let failure: unknown;
  for (const [position, { id, name }] of athletes.entries()) {
    const owner = { athleteId: id, athleteName: name, color: athleteTrendColor(id, position) };
    const madeOf = (records: Parameters<typeof peakTrendPoints>[0]): WeeklyAthlete => {
      const points = peakTrendPoints(records, filters, owner);
      return {
        ...owner,
        points,
        summary: summarizePeakRow(points, isLowerBetter(filters.category)),
      };
    };
    try {
      const records = await loadLongPeakHistory(id, start, end, query, {
        signal,
        onPart: (part) => onPart([...done, madeOf(part)]),
      });
      done.push(madeOf(records));
      onPart([...done]);
    } catch (error) {
      if (signal.aborted || isCancelledRead(error)) throw error;
      failure = error;
    }
  }
  if (failure !== undefined && done.length === 0) throw failure;
  return { athletes: done, partial: failure !== undefined };
}

/** The records of whole periods; those of ten years take a while, so what is there is shown. */
export function useWeeklyPeaks(
  athletes: readonly TrendAthlete[],
  filters: PeakTrendFilters,
  refreshToken: number,
) {
  const window = weeklyWindow(filters, useToday());
  const scope = JSON.stringify([athletes, filters, window]);
  const [part, setPart] = useState<{ scope: string; athletes: WeeklyAthlete[] }>();
  const { data, error, loading, retry } = useAnswer({
    ask: isRangePending(filters) ? undefined : `${scope} ${refreshToken}`,
    about: scope,
    read: (signal) =>
      readWeeklyPeaks(athletes, filters, window, signal, (found) => {
        if (!signal.aborted) setPart({ scope, athletes: found });
      }),
  });
  const early = part?.scope === scope ? part.athletes : undefined;
  return {
    window,
    athletes: data?.athletes ?? early ?? [],
    /** There is nothing yet. */
    loading: loading && !early,
    /** More is coming. */
    reading: loading,
    partial: data?.partial || error !== undefined,
    retry,
  };
}
