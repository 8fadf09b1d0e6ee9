/*
 * Pins down how stored workout targets become picker positions and how a chosen position becomes a
 * stored percent again. The tables cover both directions, then where a picker's scale ends, then
 * the texts shown for a position or a target. A position in these lists is the number itself, so a
 * wrong bound or rounding would select another row. The recurring question is whether a stored
 * number is a percent or already watts, beats or seconds per kilometre.
 */
import { expect, test } from 'vitest';
import {
  absoluteIndexFromStored,
  absoluteTargetMax,
  hrPercentIndexFromStored,
  percentFromAbsoluteIndex,
  singlePercentIndexFromStored,
} from './pickerPositions';
import { formatBuilderIntensityLabel, formatIntensityTargetLabel } from './targetLabels';
import { buildAbsoluteTargetOptions, buildSingleTargetPercentOptions } from './targetOptions';

const athlete = { ftp: 250, ltHr: 170, thresholdSpeedMps: 4 };

// Up to the metric's highest percent a number is scaled by the threshold, and above it stands for
// itself: 90 gives 153 beats, 160 stays 160. A speed percent is turned over into a pace: 95 % of 4
// m/s is 3.8 m/s, and 1000 / 3.8 rounds to 263 seconds.
test.each([
  ['percentOfFtp', 90, 225],
  ['percentOfFtp', 1200, 1200],
  ['percentOfLTHR', 90, 153],
  ['percentOfLTHR', 35, 60],
  ['percentOfLTHR', 160, 160],
  ['percentOfThresholdSpeed', 95, 263],
  ['percentOfThresholdSpeed', 110, 227],
  ['percentOfThresholdSpeed', 300, 300],
  ['percentOfFtp', null, 0],
])('%s: a stored %s stands at %s', (metric, stored, absolute) => {
  expect(absoluteIndexFromStored(stored, metric, athlete)).toBe(absolute);
});

test.each([
  ['percentOfFtp', 300, 120],
  ['percentOfFtp', 9000, 1000],
  ['percentOfThresholdSpeed', 263, 95],
  ['percentOfThresholdSpeed', 0, 0],
])('%s: a chosen %s is stored as %s percent', (metric, absolute, percent) => {
  expect(percentFromAbsoluteIndex(absolute, metric, athlete)).toBe(percent);
});

// Whole percents are too coarse here: 120 of 170 beats is 70.59 %, and 71 % would be read back as
// 121. Such a choice has to keep its decimals, or the picker would move after saving.
test.each([
  ['percentOfLTHR', 120, 170],
  ['percentOfThresholdSpeed', 250, 420],
])('%s: every choice from %s to %s is the one that is found again', (metric, from, to) => {
  const choices = Array.from({ length: to - from + 1 }, (_, at) => from + at);
  const found = choices.map((choice) =>
    absoluteIndexFromStored(percentFromAbsoluteIndex(choice, metric, athlete), metric, athlete),
  );
  expect(found).toEqual(choices);
});

test.each([
  [90, 170, 90],
  [255, 170, 150],
  [300, 170, 150],
  [160, undefined, 150],
])('a stored heart rate of %s with the threshold %s is at %s', (stored, ltHr, position) => {
  expect(hrPercentIndexFromStored(stored, ltHr)).toBe(position);
});

test('watts above the highest percent are found by the FTP', () => {
  expect(singlePercentIndexFromStored(1250, 'percentOfFtp', athlete)).toBe(500);
});

// 1000 % of an FTP of 40 is only 400 W, so the floor of 500 holds; 1.25 × 190 beats is above 220,
// so the cap does.
test.each([
  ['percentOfFtp', { ftp: 40 }, 500],
  ['percentOfFtp', { ftp: 250 }, 2500],
  ['percentOfFtp', {}, 2000],
  ['percentOfLTHR', { ltHr: 170 }, 213],
  ['percentOfLTHR', { ltHr: 190 }, 220],
])('%s: the picker for %j ends at %s', (metric, thresholds, highest) => {
  expect(absoluteTargetMax(metric, thresholds)).toBe(highest);
  expect(buildAbsoluteTargetOptions(metric, thresholds)).toHaveLength(highest + 1);
});

test.each([
  ['percentOfFtp', athlete, '95% (238 W)'],
  ['percentOfFtp', {}, '95% (0 W)'],
  ['percentOfLTHR', {}, '95%'],
  ['percentOfThresholdSpeed', athlete, '95% (4:23 /km)'],
])('%s: the 95 of %j', (metric, thresholds, text) => {
  expect(buildSingleTargetPercentOptions(metric, thresholds)[95]).toBe(text);
});

// Without a unit, 200 to 250 is read as watts and becomes 80 to 100 %; marked as percent, the same
// pair means 500 to 625 W. Paces run from fast to slow, and 0 % has none, hence the dash. Plain
// objects inherit the name constructor, which must not pass for a metric.
test.each([
  [200, 250, 'percentOfFtp', athlete, '80–100 % FTP (200–250 W)'],
  [200, 250, 'percentOfFtp', { ...athlete, targetUnit: 'percent' }, '200–250 % FTP (500–625 W)'],
  [29, 57, 'percentOfFtp', { ftp: 50 }, '29–57 % FTP (15–29 W)'],
  [87.5, 92.25, 'percentOfLTHR', {}, '87.5–92.25 % LTHR'],
  [77.991453, 87.991453, 'percentOfLTHR', {}, '78–88 % LTHR'],
  [90, 100, 'percentOfThresholdSpeed', athlete, '90–100 % PACE (4:10–4:38 /km)'],
  [0, 100, 'percentOfThresholdSpeed', athlete, '0–100 % PACE (4:10–— /km)'],
  [10, 20, 'constructor', athlete, '10–20 %'],
  [null, null, 'percentOfFtp', athlete, '—'],
  [200, 250, 'percentOfFtp', {}, '200–250 W'],
])('%s to %s %s', (min, max, metric, options, text) => {
  expect(formatIntensityTargetLabel(min, max, metric, options)).toBe(text);
});

// A single label shows the middle, so 88 to 92 % is 90 %, or 225 W. Without a threshold the number
// keeps the unit it was read in.
test.each([
  [null, null, 'percentOfFtp', athlete, '—'],
  [88, 92, 'percentOfFtp', athlete, '225 W'],
  [200, 250, 'percentOfFtp', athlete, '225 W'],
  [0, 0, 'percentOfThresholdSpeed', athlete, '—'],
  [95, 95, 'percentOfThresholdSpeed', athlete, '4:23 /km'],
  [90, 92, 'percentOfFtp', {}, '91 %'],
  [200, 250, 'percentOfFtp', {}, '225 W'],
  [95, 95, 'percentOfThresholdSpeed', {}, '95 %'],
  [300, 300, 'percentOfThresholdSpeed', {}, '5:00 /km'],
])('one value for %s to %s %s of %j', (min, max, metric, options, text) => {
  expect(formatBuilderIntensityLabel(min, max, metric, options, 'single')).toBe(text);
});
