import { useState } from 'react';
import { formatDateForApi, isoToJalaliPicker } from '#/charts/render/kit/pickerDates';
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
  /** The days of the date wheels, such as 1403/01/01. */
  picked: { start: string; end: string };
  /** Those days once they were applied. */
  custom: CustomRange | null;
}

/** What the user asks the records for, and all that follows from it. */
export function useRecordFilters(peakType: string, sportTypeId: number | undefined) {
  const [choice, setChoice] = useState<Choice>(() => {
    const { start, end } = defaultCustomDateRange();
    return {
      peakType,
      sport: String(sportTypeId ?? 'all'),
      range: 'all',
      unit: 'value',
      picked: { start: isoToJalaliPicker(start), end: isoToJalaliPicker(end) },
      custom: null,
    };
  });
  const { range, picked, custom } = choice;
  const category = peakCategoryFromType(choice.peakType);
  const metricType = recordMetricType(category, choice.unit);
  const sportId = recordSportId(category, choice.sport);
  const wanted = { start: formatDateForApi(picked.start), end: formatDateForApi(picked.end) };
  const change = (next: Partial<Choice>) => setChoice((before) => ({ ...before, ...next }));
  return {
    ...choice,
    category,
    metricType,
    sportId,
    metric: recordMetric(category, choice.unit),
    query: resolveRecordHistoryParams(range, choice.peakType, sportId, metricType, custom),
    /** Days of the user's own are asked for once he has applied them. */
    isWaiting: range === 'custom' && !custom,
    canApply: wanted.start !== '' && wanted.end !== '' && wanted.start <= wanted.end,
    change,
    changeCategory: (next: RecordCategory) =>
      change({ peakType: recordPeakType(next, choice.peakType) }),
    changeRange: (next: string) => change({ range: next, custom: null }),
    apply: () => change({ custom: wanted }),
  };
}

export type RecordFilters = ReturnType<typeof useRecordFilters>;
