import { expect, test } from 'vitest';
import type { PeakRecord } from '#/backend/types';
import { addDays, type ServerDay } from '#/locale/serverDay';
import { loadLongPeakHistory, loadPeakHistory } from './peakHistory';
import type { PeakTrendPoint } from './points';
import type { fetchRecordHistoryQueued } from './recordHistories';
import { cohortQuartiles, summarizePeakRow, weekStart } from './weekly';

const query = { peak_type: 'power5min', all_time: true };

/** A server that gives at most 500 records at once, the newest first. */
function serverWith(history: PeakRecord[]) {
  const asked: string[] = [];
  const read: typeof fetchRecordHistoryQueued = async (_, range = {}) => {
    const { start_date: start = '', end_date: end = '' } = range;
    expect(range).toMatchObject({ best_only: false, limit: 500 });
    // The query says all_time, which would contradict the days of a single request, so the loader
    // must drop it.
    expect(range).not.toHaveProperty('all_time');
    // What was asked for just now is kept.
    if (!asked.includes(`${start} ${end}`)) asked.push(`${start} ${end}`);
    const inRange = ({ record_date: day }: PeakRecord) =>
      String(day) >= start && String(day) <= end;
    // The filter makes a new array, so reversing it leaves the history in its order, oldest first.
    return { data: history.filter(inRange).reverse().slice(0, 500) };
  };
  return { asked, read };
}

/**
 * The last ride falls on the last day: 10 days until 10 January begin on the 1st.
 */
const ridesUntil = (last: ServerDay, days: number, aDay = 1): PeakRecord[] =>
  Array.from({ length: days * aDay }, (_, at) => ({
    id: at,
    value: 300,
    record_date: addDays(last, 1 - days + Math.floor(at / aDay)),
  }));

test('a full answer is asked for again in halves, down to a single day', async () => {
  const { asked, read } = serverWith(ridesUntil('2025-01-10', 10, 60));
  const records = await loadPeakHistory(1, '2025-01-01', '2025-01-10', query, { read });
  expect(records).toHaveLength(600);
  // 600 rides overfill the first answer; each half holds 300 and needs no further split.
  expect(asked).toEqual([
    '2025-01-01 2025-01-10',
    '2025-01-01 2025-01-05',
    '2025-01-06 2025-01-10',
  ]);
  const { read: readDay } = serverWith(ridesUntil('2025-01-01', 1, 700));
  const day = await loadPeakHistory(1, '2025-01-01', '2025-01-01', query, { read: readDay });
  // A single day can't be halved, so 500 of its 700 rides are what there is.
  expect(day).toHaveLength(500);
});

test('ten years take 13 requests, and the last year is there after two', async () => {
  const today = '2026-05-10';
  // Every sixth day is without a ride, which leaves 3041 of 3650 and about 304 a year, below the
  // limit of 500.
  const { asked, read } = serverWith(ridesUntil(today, 3650).filter(({ id }) => id % 6));
  const seen: [requests: number, rides: number][] = [];
  const records = await loadLongPeakHistory(1, '2000-01-01', today, query, {
    read,
    onPart: (part) => seen.push([asked.length, part.length]),
  });
  expect(records).toHaveLength(3041);
  expect(asked).toHaveLength(13);
  expect(seen[0]).toEqual([2, 304]);
});

// Times before the first Monday of 1970 give a negative remainder, which the last two cases cover.
test.each([
  ['2025-03-16T23:00Z', '2025-03-10'],
  ['2025-03-10T00:00Z', '2025-03-10'],
  ['2000-01-01T00:00Z', '1999-12-27'],
  ['1969-12-31T00:00Z', '1969-12-29'],
])('the week of %s begins on %s', (time, monday) => {
  expect(new Date(weekStart(Date.parse(time))).toISOString().slice(0, 10)).toBe(monday);
});

/**
 * Without a fourth argument each record is a workout of its own; null means it has none.
 */
const peak = (day: string, y: number, recordId: number, workoutId: number | null = recordId) =>
  ({ x: Date.parse(day), y, recordId, workoutId, athleteId: 1 }) as PeakTrendPoint;

test('a week has its best record, a workout counts once, and the change is from the first week', () => {
  const points = [
    peak('2025-03-10', 300, 4),
    peak('2025-03-11', 320, 3, 9),
    peak('2025-03-11', 310, 5, 9),
    peak('2025-03-12', 320, 1, null),
    peak('2025-03-18', 0, 6),
    peak('2025-03-19', 336, 7, null),
  ];
  const power = summarizePeakRow(points);
  // Records 3 and 1 tie at 320 and the earlier one wins; 310 belongs to the same workout as record
  // 3. From 320 to 336 is 5%.
  expect(power.weekly.map(({ recordId }) => recordId)).toEqual([3, 7]);
  expect([power.best?.recordId, power.latest?.recordId]).toEqual([7, 7]);
  expect(power.change).toBeCloseTo(5);

  const pace = summarizePeakRow(points, true);
  // The 0 must be dropped first, or it would be the quickest pace of its week.
  expect(pace.weekly.map(({ recordId }) => recordId)).toEqual([4, 7]);
  expect(pace.best?.recordId).toBe(4);
  expect(summarizePeakRow(points.slice(0, 1)).change).toBeUndefined();
});

// Four numbers put the lower quartile at place 0.75, between 10 and 20: 17.5. What isn't a finite
// number is left out before counting, so the last case has one value, too few.
test.each([
  [[40, 10, undefined, 30, 20], { low: 17.5, median: 25, high: 32.5 }],
  [[200, 260, 300], { low: 230, median: 260, high: 280 }],
  [[200, Number.NaN], undefined],
])('the middle half of %j is %j', (values, middle) => {
  expect(cohortQuartiles(values)).toEqual(middle);
});
