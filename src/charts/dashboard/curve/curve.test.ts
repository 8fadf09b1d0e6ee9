import { afterEach, expect, it } from 'vitest';
import type { PeakCurvePoint } from '#/charts/render/curve/peakCurve';
import { loadAllTexts } from '#/locale/allTexts.fixture';
import { setRuntimeLocale } from '#/locale/translate';
import { compareRangeForPreset, dashboardCurveRange, detectComparePreset } from './compareRange';
import { curveDifference, formatPaceDistance } from './curveTexts';
import { buildCurveGeometry, valueLines } from './geometry';
import type { PeakType } from './peakTypes';
import { powerAxisTicks, valueAxis } from './valueAxis';

afterEach(() => setRuntimeLocale('fa'));

const points = (values: Record<number, number>): PeakCurvePoint[] =>
  Object.entries(values).map(([interval, value]) => ({
    key: interval,
    label: interval,
    interval: Number(interval),
    value,
  }));

const draw = (values: Record<number, number>, more: object = {}) =>
  buildCurveGeometry({
    current: points(values),
    compare: [],
    width: 330,
    height: 300,
    peakType: 'pw_peak',
    ...more,
  });

it.each<[PeakType | 'pace', number[], number[]]>([
  ['hr_peak', [187, 150], [100, 150, 200]],
  ['hr_peak', [187, 88], [50, 100, 150, 200]],
  ['cd_peak', [92, 31], [0, 50, 100]],
  ['sd_peak', [48.3, 30], [0, 10, 20, 30, 40, 50]],
  ['eg_peak', [437, 12], [0, 100, 200, 300, 400, 500]],
  ['pace', [180, 360], [180, 240, 300, 360]],
  ['pace', [215, 400], [210, 270, 330, 390, 450]],
  ['pace', [], [300, 330, 360]],
])('has an axis of %s for %j that holds all values', (kind, values, ticks) => {
  const axis = valueAxis(values, kind);
  expect([axis.ticks, axis.ceiling]).toEqual([ticks, ticks.at(-1)]);
});

it.each([
  [1000, [0, 200, 400, 600, 800, 1000]],
  [1400, [0, 200, 400, 600, 800, 1000, 1400]],
  [2400, [0, 200, 400, 600, 800, 1000, 2400]],
  [0, [0]],
  [Number.NaN, [0]],
])('names powers up to %d W', (ceiling, ticks) => {
  expect(powerAxisTicks(ceiling, 239)).toEqual(ticks);
});

it('gives sprints the upper quarter of the plot', () => {
  const { plot, axisY, focused } = draw({ 5: 1340, 3600: 250 });
  expect([focused, draw({ 5: 980 }).focused]).toEqual([true, false]);
  expect((plot.bottom - axisY(1000)) / (plot.bottom - plot.top)).toBeCloseTo(0.75);
});

it('names lengths that have room', () => {
  expect(draw({ 0: 900, 5: 800, 300: 300, 3600: 250 }).durations).toEqual([0, 5, 60, 300, 3600]);
  expect(draw({ 10: 800, 1200: 300 }).durations).toEqual([5, 60, 300, 3600]);
  const metres = [100, 200, 400, 500, 800, 1000, 1500, 1609, 2000, 3000, 5000, 10_000, 42_195];
  const runs = draw(Object.fromEntries(metres.map((each) => [each, 15])), {
    peakType: 'sd_peak',
    pace: true,
    distance: true,
  });
  expect(runs.durations).toEqual([100, 400, 1500, 5000, 42_195]);
});

it('puts a single distance into the middle', () => {
  const { x, plot, fill } = draw({ 400: 15 }, { distance: true });
  expect(x(400)).toBeCloseTo((plot.left + plot.right) / 2);
  expect(fill).toBe('');
});

it('finds the length that a finger means, the highest value at all at the left edge', () => {
  const { intervalAt, x, plot } = draw({ 0: 900, 1: 880, 5: 700, 60: 400, 1200: 300 });
  const places = [0, plot.left, plot.left + 1, x(60) + 10, 999];
  expect(places.map(intervalAt)).toEqual([0, 0, 1, 60, 1200]);
});

it('knows the days of each preset, and the preset of the days', () => {
  const end = '2024-03-31T10:00:00';
  expect(compareRangeForPreset(end, 28)).toEqual({ start: '2024-03-03', end: '2024-03-31' });
  expect(compareRangeForPreset(end, 'custom').start).toBe('2024-03-31');
  for (const preset of [7, 365, 'all'] as const) {
    const range = compareRangeForPreset(end, preset);
    expect(detectComparePreset(range.start, range.end, end)).toBe(preset);
    expect(detectComparePreset(range.start, range.end, '2024-04-01')).toBe('custom');
  }
});

it.each([
  ['2025-03-01T08:00:00', '2025-03-31', 'previous', '2025-01-29', '2025-02-28'],
  ['2025-03-01', '2025-03-31', 180, '2024-09-02', '2024-10-02'],
  ['2024-12-17', '2025-03-17', 7, '2024-12-10', '2025-03-10'],
] as const)('moves %s to %s by %s', (start, end, offset, from, to) => {
  expect(dashboardCurveRange(start, end, offset)).toEqual({ start: from, end: to });
});

it('counts a faster pace as better', () => {
  setRuntimeLocale('en');
  const run = { peakType: 'sd_peak', running: true, pace: true, distance: true } as const;
  const faster = curveDifference(15, 3600 / 270, run);
  expect(faster).toMatchObject({ text: '+0:30', percent: '+11%' });
  expect(faster.amount).toBeGreaterThan(0);
  const ride = { peakType: 'pw_peak', running: false, pace: false, distance: false } as const;
  expect(curveDifference(250, 260, ride)).toMatchObject({ text: '-10', percent: '-4%' });
  // 151 W beside 209 W.
  expect(curveDifference(150.5, 209.4, ride)).toMatchObject({ text: '-58' });
});

it('writes distances in the language', async () => {
  await loadAllTexts();
  expect([formatPaceDistance(2500, 'en-GB'), formatPaceDistance(400, 'fa')]).toEqual([
    '2.5 km',
    '400 متر',
  ]);
});

it.each([
  ['one above, one below', 100, 120, { upper: 84, lower: 142 }],
  ['above where the plot ends', 180, 190, { upper: 148, lower: 164 }],
  ['below where it begins', 50, 60, { upper: 82, lower: 98 }],
])('writes two values clear of both points: %s', (_, upper, lower, lines) => {
  const plot = { left: 0, right: 300, top: 40, bottom: 200 };
  expect(valueLines(upper, lower, plot)).toEqual(lines);
});
