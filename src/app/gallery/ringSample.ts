import { RING_DAY, ringClockTime, ringDate, ringMidnight } from '#/devices/protocols/ring/clock';
import {
  RING_HISTORY_DAYS,
  type RingHistory,
  type RingHistoryRecord,
} from '#/devices/protocols/ring/history';
import type { SleepNightRecord } from '#/devices/protocols/ring/sleep';
import { deviceTimezone } from '#/platform/device';

const times = <Value>(count: number, value: (at: number) => Value): Value[] =>
  Array.from({ length: count }, (_, at) => value(at));

/** The same for the same number, and without a pattern to the eye. */
const noise = (seed: number): number => {
  const wave = Math.sin(seed * 12.9898) * 43_758.5453;
  return wave - Math.floor(wave);
};

const CYCLE = [
  { stage: 'light', durationMin: 38 },
  { stage: 'deep', durationMin: 32 },
  { stage: 'light', durationMin: 16 },
  { stage: 'rem', durationMin: 18 },
] as const;

function night(day: number): SleepNightRecord {
  const cycles = times(3 + (day % 3 === 0 ? 2 : 1), () => CYCLE).flat();
  const stages = [
    ...cycles,
    { stage: 'awake' as const, durationMin: Math.round(8 + 40 * noise(day)) },
  ];
  const length = stages.reduce((sum, { durationMin }) => sum + durationMin, 0);
  const sleepStartMin = Math.round(-60 + 70 * noise(day + 1));
  return { daysAgo: 0, sleepStartMin, sleepEndMin: Math.round(sleepStartMin + length), stages };
}

/** What the phone would keep of a ring that was worn for a month, but for one day. */
export function ringSample(): RingHistory {
  const today = ringMidnight(ringClockTime());
  const records = times(RING_HISTORY_DAYS, (back): RingHistoryRecord[] => {
    if (back === 4) return [];
    const time = today - back * RING_DAY;
    const day = time / RING_DAY;
    const date = ringDate(time);
    const [year = 0, month = 0, dayOfMonth = 0] = date.split('-').map(Number);
    const archive = back === 0 ? '' : `:archive:${date}`;
    const record = (key: string, data: RingHistoryRecord['data']): RingHistoryRecord => ({
      key,
      data,
      packets: [],
      anchorDay: date,
      timezone: deviceTimezone(),
      receivedAt: new Date(time + RING_DAY - 1).toISOString(),
    });
    const pulse = (slot: number) => {
      const asleep = slot < 84;
      const training = slot > 204 && slot < 216 && day % 2 === 0;
      return Math.round((asleep ? 50 : 68) + (training ? 70 : 0) + 9 * noise(day * 288 + slot));
    };
    return [
      record(`heart_rate:${date}`, { heartRates: times(288, pulse) } as RingHistoryRecord['data']),
      record(
        `activity:${date}`,
        times(56, (slot) => {
          const steps = Math.round(300 * noise(day * 96 + slot));
          return {
            year,
            month,
            day: dayOfMonth,
            timeIndex: 32 + slot,
            steps,
            distance: Math.round(steps * 0.8),
            calories: steps * 40,
          };
        }) as RingHistoryRecord['data'],
      ),
      record(`hrv_proxy:${date}`, {
        values: times(48, (slot) => Math.round(38 + 24 * noise(day * 48 + slot))),
        range: 30,
        encoding: 'uint8',
      } as RingHistoryRecord['data']),
      record(`stress:${date}`, {
        intervalMinutes: 30,
        samples: times(48, (slot) => ({ slot, value: Math.round(25 + 30 * noise(day + slot)) })),
      } as RingHistoryRecord['data']),
      record(`spo2${archive}`, {
        samples: times(24, (slot) => {
          const spo2Min = 94 + Math.round(2 * noise(day * 24 + slot));
          return { daysAgo: 0, slot, spo2Min, spo2Max: spo2Min + 3 };
        }),
      } as RingHistoryRecord['data']),
      record(`temperature${archive}`, {
        samples: times(48, (slot) => {
          const celsius = Math.round(10 * (35.6 + noise(day * 48 + slot))) / 10;
          return { daysAgo: 0, slot, intervalMinutes: 30, raw: 0, celsius };
        }),
      } as unknown as RingHistoryRecord['data']),
      record(`sleep${archive}`, { nights: [night(day)] }),
    ];
  }).flat();
  return {
    deviceId: 'ring',
    syncedAt: new Date().toISOString(),
    requestedDays: 7,
    records,
    failures: [],
    deviceInfo: {},
    compatibility: 'requires-device-validation',
  };
}
