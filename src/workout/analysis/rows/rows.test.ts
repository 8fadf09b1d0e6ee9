/*
 * Checks how loosely recorded laps and peaks turn into distances, time ranges, sample ranges and
 * titles. Small tables try the helpers one by one. The test of the marked row joins them: raw
 * samples go through sampledWorkout, the lists are built on the result, and a selection is matched
 * against the ranges of their rows.
 */
import { beforeAll, describe, expect, test } from 'vitest';
import { loadTexts } from '#/locale/texts';
import { setRuntimeLocale } from '#/locale/translate';
import { streamOf } from '#/workout-model/streams/streams.fixture';
import { sampledWorkout } from '../samples/sampledWorkout';
import { lapDistanceM, lapIndexToSegmentRange, lapUnixRange, normalizeLapModalRows } from './laps';
import { listedLaps, listedPeaks, markedRow } from './listedRows';
import { findStreamIndicesForModalItem } from './modalItems';
import {
  formatPeakSelectionTitle,
  normalizePeakMap,
  peakIntervalSeconds,
  resolvePeakPickerTab,
} from './peaks';

/**
 * Large enough to be read as a wall-clock second, whereas a small number such as 120 counts from
 * the start of the workout.
 */
const S = 1_760_000_000;

// The expected titles are English, so the texts must be loaded before a peak is named.
beforeAll(async () => {
  await loadTexts('en', 'app');
  setRuntimeLocale('en');
});

// A small total may be kilometres: 1 in 300 s becomes 1000 m, while 25 in 30 s stays metres. An
// empty total gives way to the distance field.
test.each([
  [{ total_distance: 5.2 }, 5200],
  [{ total_distance: 12 }, 12],
  [{ total_distance: '', distance: '1500' }, 1500],
  [{ total_distance: 1, total_elapsed_time: 300 }, 1000],
  [{ total_distance: 25, total_elapsed_time: 30 }, 25],
  [{}, null],
])('the lap %j has %s m', (lap, metres) => expect(lapDistanceM(lap)).toBe(metres));

describe('when a lap was', () => {
  const lap = { start_time: S, total_elapsed_time: 300 };
  // An end after 100 s is dropped for the duration of 300 s, but one after 200 s is kept. A next
  // lap at S + 250 moves the end to the second before it.
  test.each([
    ['an end too early for its duration', [{ ...lap, time_stamp: S + 100 }], 300],
    ['an end that fits', [{ ...lap, time_stamp: S + 200 }], 200],
    ['no end', [lap], 300],
    ['the next one sooner', [{ ...lap, time_stamp: S + 100 }, { start_time: S + 250 }], 249],
  ])('by the clock, with %s', (_, laps, length) => {
    expect(lapUnixRange(laps, 0)).toEqual({ startUnix: S, endUnix: S + length });
  });

  // The total time of 80 s caps the end: the first case runs from 60 to 60 + 30 = 90 and is cut to
  // 80. A lap of no length gives null.
  test.each([
    [[{ elapsed_time: 60 }, { elapsed_time: 30 }], 1, { startSec: 60, endSec: 80 }],
    [[{ elapsed_time: 0 }, { start_time: 40, time_stamp: 90 }], 1, { startSec: 40, endSec: 80 }],
    [
      [{ start_time: S }, { start_time: S + 60, time_stamp: S + 70 }],
      1,
      { startSec: 60, endSec: 70 },
    ],
    [[{ elapsed_time: 0 }], 0, null],
  ])('in seconds from the start: %j', (laps, index, range) => {
    expect(lapIndexToSegmentRange(laps, index, 80)).toEqual(range);
  });
});

test('a lap that is no record keeps its place', () => {
  const rows = normalizeLapModalRows([null, { begin: '30', total_timer_time: 20 }]);
  expect(rows).toMatchObject([{ lap: 0 }, { lap: 1, start_time: 30, time_stamp: 50 }]);
});

test('of several maxima the highest stays, and what has no value goes', () => {
  const peaks = normalizePeakMap({
    a: { interval: 60, value: '300' },
    b: { interval: 0, value: 900 },
    c: { interval: 0, value: 950 },
    d: { interval: 5, value: '' },
    e: { value: 400, begin: 100, end: 100 },
    f: 'x',
  });
  // Sorted by interval. Entry e has none, and its equal begin and end make it a peak of 1 s.
  expect(peaks.map(({ interval, value }) => [interval, value])).toEqual([
    [0, 950],
    [1, 400],
    [60, 300],
  ]);
});

describe('the samples of a row', () => {
  // With one sample a second, 5 s from second 120 are the places 120 to 124, both included.
  const points = streamOf(600, (i) => ({ timestamp: S + i }));
  test.each([
    [
      { start_time: 120, interval: 5 },
      { startIdx: 120, endIdx: 124 },
    ],
    [
      { start_time: S + 120, interval: 5 },
      { startIdx: 120, endIdx: 124 },
    ],
    [
      { begin: 590, end: 700 },
      { startIdx: 590, endIdx: 599 },
    ],
    [{ begin: 700, end: 800 }, null],
    [{ begin: S + 700, end: S + 800 }, null],
    [{ interval: 5 }, null],
  ])('%j', (row, range) => expect(findStreamIndicesForModalItem(points, row)).toEqual(range));
});

test('the marked row is the one whose samples are selected', () => {
  const raw = Array.from({ length: 600 }, (_, i) => ({ timestamp: S + i, power: 100 + (i % 60) }));
  const samples = sampledWorkout(raw);
  const map = {
    max: { interval: 0, value: 159, begin: S + 59, end: S + 59 },
    one: { interval: 1, value: 159, begin: S + 59, end: S + 59 },
    minute: { interval: 60, value: 129, begin: S, end: S + 59 },
  };
  const rows = listedPeaks(samples, map);
  expect(listedPeaks(samples, map)).toBe(rows);
  expect(markedRow(rows, { start: 59, end: 0 })).toBe(2);
  // Rows 0 and 1 both cover just sample 59, so the interval of the source item decides, although
  // its value differs.
  expect(markedRow(rows, { start: 59, end: 59, sourceItem: { interval: 1, value: 300 } })).toBe(1);
  expect(markedRow(rows, { start: 3, end: 59 })).toBe(-1);

  // The second lap would last 900 s, but its range stops at the last sample, 599.
  const laps = [
    { start_time: S, time_stamp: S + 300 },
    { start_time: S + 300, elapsed_time: 900 },
  ];
  expect(listedLaps(samples, laps).map(({ range }) => range)).toEqual([
    { startIdx: 0, endIdx: 299 },
    { startIdx: 300, endIdx: 599 },
  ]);
});

test.each([
  [{ interval: 0 }, 'Max'],
  [{ interval: 45 }, 'Peak 45 sec'],
  [{ interval: 90 }, 'Peak 2 min'],
  [{ begin: 100, end: 5500 }, 'Peak 1.5 hr'],
  [{ label: ' 5K ' }, 'Peak 5K'],
  [{}, 'Selected range'],
])('the peak %j is called %s', (row, title) => {
  expect(formatPeakSelectionTitle(row)).toBe(title);
});

test('a peak without an interval lasts as long as its times say', () => {
  expect(peakIntervalSeconds({ begin: 5, end: 10 })).toBe(5);
  expect(peakIntervalSeconds({ begin: 10, end: 5 })).toBeNull();
});

// An empty peak list gives way to the first peak list with rows, passing over the laps. If no peak
// list has rows, the one asked for stays.
test.each([
  [[3, 0, 12, 0, 5, 0], 1, 2],
  [[3, 0, 0, 0, 0, 0], 3, 3],
  [[0, 4, 0, 0, 0, 0], 0, 0],
] as const)('with %j rows the list %s opens as %s', (counts, asked, shown) => {
  expect(resolvePeakPickerTab(counts, asked)).toBe(shown);
});
