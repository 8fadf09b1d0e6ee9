import { addDays, phoneDay, type ServerDay } from '#/locale/serverDay';
import type { RecordCategory } from './peakOptions';
import { type CustomRange, defaultCustomDateRange } from './ranges';

/** What is asked of an athlete's records; without a period, two years are meant. */
export interface RecordHistoryQuery {
  peak_type: string;
  /** Only "wkg"; watts have no mark. */
  metric_type?: string;
  start_date?: ServerDay;
  end_date?: ServerDay;
  all_time?: boolean;
  limit?: number;
  best_only?: boolean;
  workout_type_id?: number;
}

/** How power is counted: in watts, or in watts per kilogram. */
export type PowerUnit = 'value' | 'wkg';

const LIMIT = 80;
const LAST_DAYS = /^d(7|14|30|90|180)$/;

type Period = Pick<RecordHistoryQuery, 'start_date' | 'end_date' | 'all_time'>;

function periodOf(
  range: string,
  custom: CustomRange | null | undefined,
  today: ServerDay,
): Period | undefined {
  if (range === 'all') return { all_time: true };
  if (range === 'custom') {
    return custom?.start && custom.end
      ? { start_date: custom.start, end_date: custom.end }
      : undefined;
  }
  if (range === '12m') {
    return { start_date: defaultCustomDateRange(today).start, end_date: today };
  }
  const days = LAST_DAYS.exec(range)?.[1];
  if (days) return { start_date: addDays(today, -Number(days)), end_date: today };
  if (!range.startsWith('y')) return undefined;
  const year = range.slice(1);
  return { start_date: `${year}-01-01`, end_date: `${year}-12-31` };
}

/** The query for a choice of filters; who sends it sets its own limit. */
export function resolveRecordHistoryParams(
  range: string,
  peakType: string,
  sportId: string,
  unit: PowerUnit,
  custom?: CustomRange | null,
  today: ServerDay = phoneDay(),
): RecordHistoryQuery {
  const period = periodOf(range, custom, today);
  return {
    peak_type: peakType,
    ...(unit === 'wkg' && /^power/i.test(peakType) && { metric_type: 'wkg' }),
    ...(period && { ...period, limit: LIMIT }),
    ...(sportId !== 'all' && { workout_type_id: Number(sportId) }),
  };
}

export const recordMetricType = (category: RecordCategory, unit: PowerUnit): PowerUnit =>
  category === 'power' ? unit : 'value';

/** Power is compared among rides and pace among runs; a heart beats in every sport. */
export function recordSportId(category: RecordCategory, sportId: string): string {
  if (category === 'heart_rate') return sportId;
  return category === 'power' ? '2' : '1';
}
