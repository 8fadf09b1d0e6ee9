import type { SportDetail } from './activity';
import type { HeartRateLog } from './heartRate';
import type { HrvLog } from './hrv';
import type { Spo2History } from './oxygen';
import type { RingErrorCode } from './ringError';
import type { SleepHistory } from './sleep';
import type { StressHistory } from './stress';
import type { TemperatureHistory } from './temperature';

export { RING_DAY } from './clock';

/** How long the phone keeps what the ring itself forgets sooner. */
export const RING_HISTORY_DAYS = 30;

export type RingRecordData =
  | HeartRateLog
  | SportDetail[]
  | HrvLog
  | StressHistory
  | SleepHistory
  | Spo2History
  | TemperatureHistory;

export interface RingHistoryRecord {
  /**
   * A kind and its day, "stress:2024-05-10", or only a kind where one reply covers several days,
   * "sleep". Older ones of those are kept as "sleep:archive:2024-05-10".
   */
  key: string;
  /** A text where the ring had nothing. */
  data: RingRecordData | string;
  /** What the ring sent, in Base64. */
  packets: string[];
  receivedAt: string;
  /** The day that `daysAgo` counts back from. */
  anchorDay: string;
  timezone: string;
}

export interface RingHistory {
  deviceId: string;
  syncedAt: string;
  requestedDays: number;
  records: RingHistoryRecord[];
  /** What gave no record, and why. */
  failures: { key: string; reason: RingErrorCode | 'invalid_response' }[];
  /** What the ring tells of itself, by characteristic. */
  deviceInfo: Record<string, string>;
  compatibility: 'requires-device-validation';
  /** Ring-clock time of the last read in another time zone, once the phone has moved. */
  readElsewhere?: number;
}

const SNAPSHOTS: readonly string[] = ['sleep', 'spo2', 'temperature'];

export const kindOf = (key: string): string => key.split(':', 1)[0] ?? '';

/** Whether a record covers several days, counted back from its anchor day. */
export const isSnapshot = (key: string): boolean => SNAPSHOTS.includes(kindOf(key));

export const anchorDayOf = ({ anchorDay, receivedAt }: RingHistoryRecord): string =>
  anchorDay || receivedAt.slice(0, 10);

/** What was read, null where the ring had nothing. */
export const dataOf = ({ data }: RingHistoryRecord): RingRecordData | null =>
  typeof data === 'string' ? null : data;
