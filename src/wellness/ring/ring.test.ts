/*
 * Checks the calculations behind the card and the sheet, without rendering, against one small
 * made-up history seen from noon on 10 May 2024. Most tests share that history through `trends`
 * and `shown`, so a changed record shifts the expected figures in several of them.
 */
import { expect, test } from 'vitest';
import type { RingHistoryRecord } from '#/devices/protocols/ring/history';
import { ringHistory, ringRecord } from '#/devices/protocols/ring/records.fixture';
import { ringTrends } from '#/devices/protocols/ring/trends';
import {
  firstOffset,
  hasEarlier,
  RING_ANALYTICS_PERIODS,
  type RingPeriod,
  ringWindow,
} from './analyticsWindow';
import { cardPoints, emptyReason, hasReadings } from './cardPages';
import type { RingMetric } from './ringMetrics';
import { typedSteps } from './StepGoal';

const DAY = 86_400_000;
/**
 * Months count from zero here, so 4 is May.
 */
const TODAY = Date.UTC(2024, 4, 10);

/**
 * Puts the counts into consecutive time slots of one day, so several counts test that a day is
 * added up.
 */
const steps = (day: number, ...counts: number[]) =>
  ringRecord(
    `activity:2024-05-${String(day).padStart(2, '0')}`,
    counts.map((count, at) => ({
      year: 2024,
      month: 5,
      day,
      timeIndex: 40 + at,
      steps: count,
      distance: 0,
      calories: 0,
    })),
  );
const heartRates = Array(288).fill(0);
// With 288 slots in a day each is five minutes long, so these stand at 01:00, 02:00 and 10:00. The
// first two fall into the night below and the third doesn't. The zeros around them don't count as
// readings.
heartRates[12] = 50;
heartRates[24] = 54;
heartRates[120] = 90;

const trendsOf = (records: RingHistoryRecord[]) =>
  ringTrends(ringHistory('2024-05-10T15:00:00Z', records), TODAY + DAY / 2, 30);

/**
 * The night belongs to 8 May, two days ago: it begins 30 minutes before that midnight, at 23:30,
 * and ends at 07:00. Its stages add up to 450 minutes, 425 of them asleep. The steps of 1 May lie
 * outside the week but inside the month.
 */
const trends = trendsOf([
  steps(10, 300, 200),
  steps(8, 100),
  steps(1, 7000),
  ringRecord('heart_rate:2024-05-08', { heartRates }),
  ringRecord('spo2', {
    samples: [
      { daysAgo: 0, slot: 3, spo2Min: 95, spo2Max: 98 },
      { daysAgo: 1, slot: 3, spo2Min: 93, spo2Max: 99 },
    ],
  }),
  ringRecord('sleep', {
    nights: [
      {
        daysAgo: 2,
        sleepStartMin: -30,
        sleepEndMin: 420,
        stages: [
          { stage: 'light', durationMin: 425 },
          { stage: 'awake', durationMin: 25 },
        ],
      },
    ],
  }),
]);
const shown = (metric: RingMetric, period: RingPeriod, offset = 0) =>
  ringWindow(trends, { metric, period, offset });

// The week has 500 + 100 steps over two days with data. The month adds 7,000 and divides 7,600 by
// three. The day's pulse is (50 + 54 + 90) / 3, rounded to 65, and in sleep (50 + 54) / 2. Today
// has no night, so the last row has no figures.
test.each<[RingMetric, RingPeriod, number, string[]]>([
  ['steps', 'day', 0, ['total 500']],
  ['steps', 'week', 0, ['total 600', 'average 300']],
  ['steps', 'month', 0, ['total 7,600', 'average 2,533']],
  ['sleep', 'day', 2, ['asleep 7:05', 'inBed 7:30']],
  ['sleep', 'week', 0, ['average 7:05', 'minimum 7:05', 'maximum 7:05']],
  ['oxygen', 'week', 0, ['minimum 93%', 'maximum 99%']],
  ['pulse', 'day', 2, ['average 65 bpm', 'minimum 50 bpm', 'maximum 90 bpm']],
  ['sleepPulse', 'day', 2, ['average 52 bpm', 'minimum 50 bpm', 'maximum 54 bpm']],
  ['sleepPulse', 'day', 0, []],
])('%s by %s, %s days back: %o', (metric, period, offset, figures) =>
  expect(
    shown(metric, period, offset).figures.map(({ name, value }) => `${name} ${value}`),
  ).toEqual(figures),
);

test('a night’s readings are drawn over the night, a day’s over the day', () => {
  // The middle is half of 450 minutes after 23:30, which is 03:15.
  expect(shown('sleepPulse', 'day', 2).axis).toEqual(['23:30', '03:15', '07:00']);
  expect(shown('pulse', 'day', 2).axis).toEqual(['00:00', '12:00', '24:00']);
  expect(shown('sleep', 'day', 2).axis).toEqual([]);
  expect(shown('sleepPulse', 'day').emptyText).toBe('noSleep');
  expect(shown('pulse', 'day')).toMatchObject({ emptyText: 'noData', axis: [], coverage: 0 });
  // No HRV was recorded here, yet its sheet opens two days back, because the offset follows the
  // latest night and not the metric's own readings.
  expect([firstOffset(trends, 'hrv'), firstOffset(trends, 'pulse')]).toEqual([2, 0]);
});

test.each<[RingPeriod, number]>([
  ['day', 29],
  ['week', 28],
  ['month', 0],
])('by %s the last page begins %s days back', (period, last) => {
  // Pages back as far as `hasEarlier` allows; for weeks the offsets are 0, 7, 14, 21 and 28.
  let offset = 0;
  while (hasEarlier({ metric: 'steps', period, offset })) offset += RING_ANALYTICS_PERIODS[period];
  expect(offset).toBe(last);
});

test('the card shows a week, and invites to a sync when that is empty', () => {
  expect(cardPoints(trends, 'steps').map(({ value }) => value)).toEqual([100, 500]);
  // The card counts sleep in hours: 425 / 60 is about 7.08.
  expect(cardPoints(trends, 'sleep')[0]?.value).toBeCloseTo(7.08, 2);
  expect(hasReadings(trends)).toBe(true);
  // The card's week begins on 4 May, so steps from 1 May alone are too old to count.
  expect(hasReadings(trendsOf([steps(1, 7000)]))).toBe(false);
  // The same failure explains an empty HRV page but leaves the steps page with the plain reason.
  const failures = [{ key: 'hrv_proxy:2024-05-10', reason: 'timeout' as const }];
  expect([
    emptyReason('hrv', { failures: [] }),
    emptyReason('hrvDay', { failures }),
    emptyReason('steps', { failures }),
  ]).toEqual(['hrvEmpty', 'hrvReadFailed', 'empty']);
});

// Covers digits of another script, a separator with words after it, a number that is cut to six
// digits, and text without digits, which leaves the field empty.
test.each([
  ['۱۲۰۰۰', '12000'],
  ['100,000 steps', '100000'],
  ['1234567', '123456'],
  ['many', ''],
])('a typed goal of "%s" is "%s"', (text, goal) => expect(typedSteps(text)).toBe(goal));
