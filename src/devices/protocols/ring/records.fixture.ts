import type { RingHistory, RingHistoryRecord } from './history';

/** A record as it is stored, read on the given day. */
export const ringRecord = (
  key: string,
  data: unknown,
  about: Partial<RingHistoryRecord> = {},
): RingHistoryRecord => {
  const anchorDay = about.anchorDay ?? '2024-05-10';
  return {
    key,
    data: data as RingHistoryRecord['data'],
    packets: ['AAAA'],
    receivedAt: `${anchorDay}T12:00:00.000Z`,
    anchorDay,
    timezone: Intl.DateTimeFormat().resolvedOptions().timeZone,
    ...about,
  };
};

export const ringHistory = (
  syncedAt: string,
  records: RingHistoryRecord[],
  about: Partial<RingHistory> = {},
): RingHistory => ({
  deviceId: 'ring',
  syncedAt,
  requestedDays: 7,
  records,
  failures: [],
  deviceInfo: {},
  compatibility: 'requires-device-validation',
  ...about,
});
