/*
 * Takes records on their way to the chart: they become points, are cut to a range or to the best
 * ones, and are then laid out and read at a place. Most tests build points from raw records
 * through one helper and compare ids, so the expected lists show both what was kept and in which
 * order. The clipping test needs bare x values only.
 */
import { expect, test } from 'vitest';
import type { PeakRecord } from '#/backend/types';
import { buildPeakTrendLayout, clipSeriesPointsForView, nearestPointsAtX } from './layout';
import {
  clipPointsToIsoRange,
  collectSameDayPointsForAthlete,
  mapRecordsToSeriesPoints,
  type PeakTrendPoint,
  peakCalendarDayKey,
  selectTopPeakPoints,
} from './points';

const owner = { athleteId: 7, athleteName: 'Sara', color: '#4A90D9' };

/**
 * The id is the record's place in the list, so ids in the expectations point back at the input.
 */
const pointsOf = (records: Partial<PeakRecord>[], metric: 'value' | 'wkg' = 'value') =>
  mapRecordsToSeriesPoints(
    records.map((record, id) => ({ id, ...record })),
    metric,
    true,
    owner,
  );

const ids = (points: readonly PeakTrendPoint[]) => points.map(({ recordId }) => recordId);

/**
 * Points get the athlete of their series, so one list can serve two athletes.
 */
const series = (athleteId: number, points: PeakTrendPoint[]) => ({
  ...owner,
  athleteId,
  points: points.map((point) => ({ ...point, athleteId })),
});

test('a record stays on its own day, whatever the time zone, and its clock only orders', () => {
  const points = pointsOf([
    { record_date: '2025-01-01T23:30:00+03:30', value: 300 },
    { record_date: '2025-01-01', value: '310' },
    { record_date: '2025-01-02 06:00:00', value: 305 },
    { record_date: 'soon', value: 400 },
    { record_date: '2025-01-01', value: 0 },
  ]);
  // Record 0 has a clock of 23:30 and comes after record 1, which has none. An unreadable date and
  // a value of 0 drop out, while the text '310' counts.
  expect(ids(points)).toEqual([1, 0, 2]);
  expect(points.map(({ x }) => peakCalendarDayKey(x))).toEqual([
    '2025-01-01',
    '2025-01-01',
    '2025-01-02',
  ]);
  expect(ids(clipPointsToIsoRange(points, '2025-01-01', '2025-01-01'))).toEqual([1, 0]);
  // An empty end leaves the range open on that side.
  expect(clipPointsToIsoRange(points, '2025-01-01', '')).toHaveLength(3);
});

test('the best ten are the slowest to fall and the quickest to run; of equal ones the later stays', () => {
  const points = pointsOf(
    [250, 250, 300, 310, 320, 330, 340, 350, 360, 370, 380, 390].map((value, day) => ({
      record_date: `2025-01-${10 + day}`,
      value,
    })),
  );
  // Both 250s fall out of the twelve, and the rest stay in the order of their days, not best
  // first.
  expect(ids(selectTopPeakPoints(points, 'power'))).toEqual([2, 3, 4, 5, 6, 7, 8, 9, 10, 11]);
  expect(ids(selectTopPeakPoints(points, 'power', 11))[0]).toBe(1);
  // For pace the two lowest win, which are the 250s of the first two days.
  expect(ids(selectTopPeakPoints(points, 'pace', 2))).toEqual([0, 1]);
});

test('a day is opened with all that its athlete did on it', () => {
  const points = pointsOf([
    { record_date: '2025-03-01', value: 300 },
    { record_date: '2025-03-01T18:00', value: 320 },
    { record_date: '2025-03-02', value: 400 },
  ]);
  const all = [series(7, points), series(8, points)];
  const [first] = points as [PeakTrendPoint];
  expect(ids(collectSameDayPointsForAthlete(all, new Set([7, 8]), first))).toEqual([1, 0]);
  // Athlete 7 isn't among the visible ones here, so the opened point stands alone.
  expect(collectSameDayPointsForAthlete(all, new Set([8]), first)).toEqual([first]);
});

test('values fill the plot, with room above and below', () => {
  const points = pointsOf([
    { record_date: '2025-03-01', value: 200 },
    { record_date: '2025-03-11', value: 300 },
  ]);
  const layout = buildPeakTrendLayout([series(7, points)], 360, 210);
  expect(layout).toMatchObject({ minY: 200, maxY: 308, plotW: 312, plotH: 170 });
  // The room is 8% of the span of 100, so the plot runs from 192 at 184 px to 308 at 14 px. 200
  // lies 8/116 of the 170 px up, at 172.28.
  const places = [200, 300, 308, 192].map((value) => layout?.yScale(value) ?? 0);
  expect(places.map((place) => Number(place.toFixed(2)))).toEqual([172.28, 25.72, 14, 184]);
  expect(points.map(({ x }) => layout?.xScale(x))).toEqual([38, 350]);

  const single = buildPeakTrendLayout([series(7, points.slice(0, 1))], 360, 210);
  expect(single?.xScale(points[0]?.x ?? 0)).toBe(38);
  // One value has no span; 1 is used instead, with 0.08 of room on either side.
  expect(single?.yScale(200)).toBeCloseTo(184 - (170 * 0.08) / 1.16);
  expect(buildPeakTrendLayout([], 360, 210)).toBeUndefined();
});

test('a line runs on to the sides of the plot, also where no record is in sight', () => {
  const points = [0, 100, 200, 300, 400].map((x) => ({ x }));
  const seen = (start: number, end: number) =>
    clipSeriesPointsForView(points, start, end).map(({ x }) => x);
  expect(seen(150, 250)).toEqual([100, 200, 300]);
  // No point lies between 110 and 190, so the neighbours on both sides carry the line across.
  expect(seen(110, 190)).toEqual([100, 200]);
  expect(seen(500, 600)).toEqual([0, 100, 200, 300, 400]);
});

test('each athlete has a value at any time, the highest first', () => {
  const points = pointsOf([
    { record_date: '2025-03-01', value: 200 },
    { record_date: '2025-09-01', value: 300 },
  ]);
  const read = nearestPointsAtX(
    [series(7, points.slice(0, 1)), series(8, points), series(9, [])],
    Date.UTC(2025, 7, 1),
  );
  // Months count from 0, so the time is 1 August: nearer to September's 300 than to March's 200.
  // Athlete 9 has no points and is left out.
  expect(read.map(({ athleteId, y }) => [athleteId, y])).toEqual([
    [8, 300],
    [7, 200],
  ]);
});
