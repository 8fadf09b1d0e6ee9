import { useState } from 'react';
import { useToday } from '#/backend/services/appReturn';
import {
  type PowerUnit,
  recordMetricType,
  recordSportId,
  resolveRecordHistoryParams,
} from './query/historyQuery';
import { peakCategoryFromType, type RecordCategory, recordPeakType } from './query/peakOptions';
import { type CustomRange, defaultCustomDateRange } from './query/ranges';
import { recordMetric } from './query/values';

interface Choice {
  peakType: string;
  /** Only heart rates have a choice of sports. */
  sport: string;
  range: string;
  unit: PowerUnit;
  /** The days that are being chosen. */
  picked: CustomRange;
  /** Those days once they were applied. */
  custom: CustomRange | null;
}

/** What the user asks the records for, and all that follows from it. */
export function useRecordFilters(peakType: string, sportTypeId: number | undefined) {
  const today = useToday();
  const [choice, setChoice] = useState<Choice>(() => ({
    peakType,
    sport: String(sportTypeId ?? 'all'),
    range: 'all',
    unit: 'value',
    picked: defaultCustomDateRange(today),
    custom: null,
  }));
  const { range, custom } = choice;
  const category = peakCategoryFromType(choice.peakType);
  const metricType = recordMetricType(category, choice.unit);
  const sportId = recordSportId(category, choice.sport);
  const change = (next: Partial<Choice>) => setChoice((before) => ({ ...before, ...next }));
  return {
    ...choice,
    today,
    category,
    metricType,
    sportId,
    metric: recordMetric(category, choice.unit),
    query: resolveRecordHistoryParams(range, choice.peakType, sportId, metricType, custom, today),
    /** Days of the user's own are asked for once he has applied them. */
    isWaiting: range === 'custom' && !custom,
    change,
    changeCategory: (next: RecordCategory) =>
      change({ peakType: recordPeakType(next, choice.peakType) }),
    changeRange: (next: string) => change({ range: next, custom: null }),
  };
}

export type RecordFilters = ReturnType<typeof useRecordFilters>;
