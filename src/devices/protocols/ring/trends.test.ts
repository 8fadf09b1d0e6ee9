/*
 * Checks `ringTrends` from raw ring records to daily series, single readings and nights. The
 * helpers build records around a fixed now, 15:00 on 10 May 2024, so that expected times can be
 * written as distances from `TODAY`. The cases cover the edges of the window, overlapping records,
 * entries that cannot be, the placing of nights around midnight, and the reuse of results within
 * an hour.
 */
import { expect, it } from 'vitest';
import type { RingHistoryRecord } from './history';
import { ringHistory, ringRecord } from './records.fixture';
import { ringTrends } from './trends';

const HOUR = 3_600_000;
const DAY = 24 * HOUR;
/**
 * Months count from zero, so 4 is May.
 */
const TODAY = Date.UTC(2024, 4, 10);
const NOW = TODAY + 15 * HOUR;

const trends = (records: RingHistoryRecord[], days?: number) =>
  ringTrends(ringHistory('2024-05-10T15:00:00.000Z', records), NOW, days);

/** A day whose readings stand at these hours. */
const pulse = (date: string, hours: Record<number, number>, receivedAt?: string) => {
  // 288 slots of five minutes make a day, twelve to the hour. Slots left at zero are no readings.
  const heartRates = Array(288).fill(0);
  for (const [hour, value] of Object.entries(hours)) heartRates[12 * Number(hour)] = value;
  return ringRecord(`heart_rate:${date}`, { heartRates }, receivedAt ? { receivedAt } : {});
};

/**
 * Minutes count from midnight of the night's date; a negative start lies on the evening before, so
 * -60 is 23:00.
 */
const night = (
  daysAgo: number,
  sleepStartMin: number,
  sleepEndMin: number,
  ...stages: [string, number][]
) => ({
  daysAgo,
  sleepStartMin,
  sleepEndMin,
  stages: stages.map(([stage, durationMin]) => ({ stage, durationMin })),
});

/**
 * 420 minutes asleep and 60 awake fill the eight hours from 23:00 to 07:00.
 */
const HOURS_7: [string, number][] = [
  ['light', 200],
  ['deep', 220],
  ['awake', 60],
];

it('has every series also when there is nothing', () => {
  const { series, samples, nights } = ringTrends(null, NOW);
  // Eight kinds of samples, four series measured asleep, and the length and efficiency of sleep
  // make 14.
  expect(Object.values(series)).toEqual(Array(14).fill([]));
  expect(Object.values(samples)).toEqual(Array(8).fill([]));
  expect(nights.size).toBe(0);
});

it('gives each day of the window the mean of its readings', () => {
  // Now is 15:00, so the 99 at 20:00 is dropped and today's mean is (60 + 80) / 2 = 70. The 255 is
  // no reading, and 2 May lies before even the extra day.
  const { series, samples, pulseToday, start } = trends([
    pulse('2024-05-10', { 8: 60, 9: 80, 20: 99 }),
    pulse('2024-05-04', { 0: 255, 1: 50 }),
    pulse('2024-05-03', { 1: 40 }),
    pulse('2024-05-02', { 23: 40 }),
  ]);
  expect(start).toBe(TODAY - 6 * DAY);
  expect(series.pulse).toEqual([
    { time: start, value: 50 },
    { time: TODAY, value: 70 },
  ]);
  // The day before the window belongs to its first night. Later than now nothing can be.
  expect(samples.pulse.map(({ value }) => value)).toEqual([40, 50, 60, 80]);
  expect(pulseToday).toHaveLength(2);
});

it('takes each reading from the latest record that has it', () => {
  // The newer record stands first on purpose: the time of receipt must decide, not the place in
  // the list. Nine o'clock is only in the older one, so its 65 stays.
  const records = [
    pulse('2024-05-09', { 8: 70 }, '2024-05-10T12:00:00.000Z'),
    pulse('2024-05-09', { 8: 60, 9: 65 }, '2024-05-09T12:00:00.000Z'),
  ];
  expect(trends(records).samples.pulse.map(({ value }) => value)).toEqual([70, 65]);
});

it('adds up quarters of an hour, in kilometres', () => {
  const entry = (day: number, timeIndex: number) => ({
    year: 2024,
    month: 4,
    day,
    timeIndex,
    steps: 100,
    distance: 250,
    calories: 3,
  });
  // The third entry claims 31 April and must not turn up on 1 May, so two quarters are left: 200
  // steps, 0.5 km and 6 calories.
  const { series } = trends(
    [ringRecord('activity:2024-04-30', [entry(30, 30), entry(30, 31), entry(31, 32)])],
    30,
  );
  const time = Date.UTC(2024, 3, 30);
  expect([series.steps, series.distance, series.calories]).toEqual([
    [{ time, value: 200 }],
    [{ time, value: 0.5 }],
    [{ time, value: 6 }],
  ]);
});

it('counts days back from the day of each read', () => {
  const oxygen = (daysAgo: number, slot: number, spo2Min: number, spo2Max: number) => ({
    daysAgo,
    slot,
    spo2Min,
    spo2Max,
  });
  // One day before the archive's anchor, 9 May, is 8 May. The archive's pair of 98 and 97 is
  // refused because its lowest value exceeds the highest, while today's two pairs join to 93 and
  // 98.
  const { series } = trends([
    ringRecord('spo2', { samples: [oxygen(0, 1, 95, 98), oxygen(0, 2, 93, 97)] }),
    ringRecord(
      'spo2:archive:2024-05-09',
      { samples: [oxygen(1, 1, 90, 91), oxygen(0, 1, 98, 97)] },
      { anchorDay: '2024-05-09' },
    ),
  ]);
  expect(series.oxygen).toEqual([
    { time: TODAY - 2 * DAY, value: 90, high: 91 },
    { time: TODAY, value: 93, high: 98 },
  ]);
});

it('reads other measures by their own slots', () => {
  // The 255 is valid in a 16-bit log and stands in slot 1, thus at 00:30; the null before it is
  // skipped but still takes up its slot.
  const { samples } = trends([
    ringRecord('hrv_proxy:2024-05-10', { values: [null, 255], range: 30, encoding: 'uint16-le' }),
    ringRecord('stress:2024-05-10', { intervalMinutes: 30, samples: [{ slot: 2, value: 40 }] }),
    ringRecord('temperature', {
      samples: [{ daysAgo: 0, slot: 3, intervalMinutes: 30, celsius: 36 }],
    }),
  ]);
  expect([samples.hrvDay, samples.stress, samples.temperature]).toEqual([
    [{ time: TODAY + HOUR / 2, value: 255 }],
    [{ time: TODAY + HOUR, value: 40 }],
    [{ time: TODAY + 1.5 * HOUR, value: 36 }],
  ]);
});

it('measures what happened during the nights', () => {
  // The night runs from 23:00 to 07:00. The pulse at 22:00 comes too early and the one at 07:00
  // falls on the excluded end, which leaves 50 and 60.
  const { nights, series, duringSleep } = trends([
    ringRecord('sleep', { nights: [night(0, -60, 420, ...HOURS_7)] }),
    pulse('2024-05-09', { 22: 90, 23: 50 }),
    pulse('2024-05-10', { 6: 60, 7: 90 }),
  ]);
  const last = nights.get(TODAY);
  expect(last).toMatchObject({ start: TODAY - HOUR, end: TODAY + 7 * HOUR, minutes: 420 });
  // 420 of 480 minutes asleep are 87.5 percent.
  expect(series.sleepEfficiency).toEqual([{ time: TODAY, value: 87.5 }]);
  expect(series.sleepPulse).toEqual([{ time: TODAY, value: 55 }]);
  expect(series.hrv).toEqual([]);
  expect(last && duringSleep('sleepPulse', last)).toHaveLength(2);
});

it('cuts a night at its end and drops those that cannot be', () => {
  // Of the first night's 60 minutes 20 are spent awake, so the 90 of the next stage are cut to 40.
  // The second would last over a day, and the third holds no sleep.
  const { nights } = trends([
    ringRecord('sleep', {
      nights: [
        night(1, 0, 60, ['awake', 20], ['rem', 90]),
        night(2, -1440, 1, ['deep', 100]),
        night(3, 0, 60, ['awake', 60]),
      ],
    }),
  ]);
  expect([...nights.values()].map(({ date, minutes }) => [date, minutes])).toEqual([
    [TODAY - DAY, 40],
  ]);
});

it('takes the longest night of the latest read', () => {
  const short = ringRecord('sleep', {
    nights: [
      night(0, 0, 99, ['deep', 50]),
      night(0, 0, 99, ['deep', 60]),
      night(0, 0, 9, ['rem', 9]),
    ],
  });
  // Minus one day from 9 May is 10 May as well, so these 300 minutes compete for the same date,
  // and lose to the later read.
  const older = ringRecord(
    'sleep:archive:2024-05-09',
    { nights: [night(-1, 0, 300, ['deep', 300])] },
    { anchorDay: '2024-05-09' },
  );
  expect(trends([short, older]).nights.get(TODAY)?.minutes).toBe(60);
});

it.each([
  ['at noon of the last night', [1, 0], 12, TODAY - 25 * HOUR],
  ['at noon of older nights only', [1], 12, TODAY - HOUR],
  // It can't be over before seven.
  ['after midnight of a night', [1], 0.5, TODAY - 25 * HOUR],
])('places nights that begin before midnight when the ring tells %s', (_, days, hour, start) => {
  // 1380 is 23:00 and 420 is 07:00, so the start alone doesn't tell which evening is meant.
  const nights = days.map((daysAgo) => night(daysAgo, 1380, 420, ...HOURS_7));
  // Local time, unlike the UTC dates above; minutes past 59 run over into hours, so 720 is noon.
  const receivedAt = new Date(2024, 4, 10, 0, 60 * hour).toISOString();
  const read = trends([ringRecord('sleep', { nights }, { receivedAt })]).nights;
  expect(read.get(TODAY - DAY)).toMatchObject({ start, end: start + 8 * HOUR });
  for (const { end } of read.values()) expect(end).toBeLessThan(NOW);
});

it('is worked out once for all who ask within an hour', () => {
  // `NOW` is a full hour, so the last millisecond before 16:00 still shares the result and 16:00
  // itself doesn't.
  const history = ringHistory('2024-05-10T15:00:00.000Z', [pulse('2024-05-10', { 15: 60 })]);
  const first = ringTrends(history, NOW);
  expect(ringTrends(history, NOW + HOUR - 1)).toBe(first);
  expect(ringTrends(history, NOW + HOUR)).not.toBe(first);
  expect(ringTrends(history, NOW, 30)).not.toBe(first);
});
