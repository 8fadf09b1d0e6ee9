import { useRef } from 'react';
import { answerList } from '#/backend/api/readers';
import { useToday } from '#/backend/services/appReturn';
import { whenIdle } from '#/platform/idle';
import { useAnswer } from '#/shell/requests/useAnswer';
import {
  athleteTrendColor,
  clipPointsToIsoRange,
  type PeakTrendSeries,
  peakTrendPoints,
  selectTopPeakPoints,
} from './points';
import { fetchRecordHistories } from './recordHistories';
import { isRangePending, type PeakTrendFilters, trendQuery } from './trendFilters';

export interface TrendAthlete {
  id: number;
  name: string;
}

interface CoachPeakTrendsInput {
  athletes: readonly TrendAthlete[];
  filters: PeakTrendFilters;
  /** A new one asks the server also for what is kept. */
  refreshKey: number;
}

const LIMIT = 10;

async function readTrends(
  athletes: readonly TrendAthlete[],
  filters: PeakTrendFilters,
  options: { signal: AbortSignal; force: boolean },
): Promise<PeakTrendSeries[]> {
  // What moves on the screen goes first.
  await new Promise<void>((resolve) => void whenIdle(resolve));
  const query = { ...trendQuery(filters), limit: LIMIT, best_only: true };
  const ids = athletes.map(({ id }) => id);
  const histories = await fetchRecordHistories(ids, query, options);
  return athletes.flatMap(({ id, name }, position) => {
    const history = histories[id];
    if (!history) return [];
    const owner = { athleteId: id, athleteName: name, color: athleteTrendColor(id, position) };
    const all = peakTrendPoints(answerList(history), filters, owner);
    const inRange = clipPointsToIsoRange(all, query.start_date, query.end_date);
    return [{ ...owner, points: selectTopPeakPoints(inRange, filters.category) }];
  });
}

/** The ten best records of each athlete, one series for everybody who could be read. */
export function useCoachPeakTrends({ athletes, filters, refreshKey }: CoachPeakTrendsInput) {
  const today = useToday();
  const forced = useRef(refreshKey);
  const asks = athletes.length > 0 && !isRangePending(filters);
  // Series go with all that they were read for: figures of other filters never stand in their place.
  const scope = JSON.stringify([athletes, filters, today]);
  const { data, error, loading, retry } = useAnswer({
    ask: asks ? `${scope} ${refreshKey}` : undefined,
    about: scope,
    read: async (signal) => {
      const series = await readTrends(athletes, filters, {
        signal,
        force: forced.current !== refreshKey,
      });
      forced.current = refreshKey;
      return series;
    },
  });
  const series = asks ? data : undefined;
  return {
    scope,
    series: series ?? [],
    loading,
    error: asks && error !== undefined,
    /** Somebody's records couldn't be read. */
    partial: series !== undefined && series.length < athletes.length,
    hasAnyPoints: series?.some(({ points }) => points.length > 0) ?? false,
    retry,
  };
}
