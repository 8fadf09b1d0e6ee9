/*
 * Checks the drawing as plain data, without rendering: axes as numbers and lines as path strings.
 * `draw` takes raw samples through sampling, columns and `drawStream` in one go. Counting the
 * letters of a path tells its parts: each M starts a piece, each L adds a point, each Z closes an
 * area.
 */
import { describe, expect, test } from 'vitest';
import { sampledWorkout } from '../samples/sampledWorkout';
import { normalizeY, powerChartCeiling } from './axes';
import { streamColumns } from './columns';
import { drawStream } from './drawing';
import { plannedTargets } from './plannedTargets';
import type { SeriesKey } from './series';

/**
 * One pixel per second for a ride of 300 seconds, and 200 high, so expected paths can be worked
 * out by hand.
 */
const plot = { left: 0, right: 300, top: 0, bottom: 200 };
const all = { power: true, hr: true, cadence: true, speed: true, elevation: true };

type Sample = Record<string, unknown>;

/**
 * Unless told otherwise nothing is smoothed, nothing is planned and the whole time is seen.
 */
function draw(
  samples: readonly Sample[],
  {
    level = 0,
    window,
    plan = null,
    workout,
  }: Partial<{
    level: number;
    window: [number, number];
    plan: ReturnType<typeof plannedTargets>;
    workout: Parameters<typeof sampledWorkout>[1];
  }> = {},
) {
  const sampled = sampledWorkout([...samples], workout);
  return drawStream({
    samples: sampled,
    columns: streamColumns(sampled, level),
    plot: { ...plot, seconds: window ?? [0, sampled.timeBase] },
    visible: all,
    weight: null,
    plan,
    planOffset: 0,
  });
}

const second = (at: number, sample: Sample): Sample => ({ timestamp: 1.76e9 + at, ...sample });
const constant = (count: number, sample: Sample) =>
  Array.from({ length: count }, (_, at) => second(at, sample));
const lineOf = (drawn: ReturnType<typeof draw>, key: SeriesKey) =>
  drawn.lines.find((line) => line.key === key)?.path ?? '';

// 400 W with 5 percent on top is 420, below the least top of 520, which rounds up to 600. Per
// kilogram the steps are 1 and not 100: 700 / 70 * 1.05 = 10.5 gives 11.
test.each([
  [400, 1, 520, 600],
  [700, 1, 520, 800],
  [350, 70, 8, 8],
  [700, 70, 8, 11],
])('for %s W over %s the axis of power ends at %s or %s', (highest, divisor, base, top) => {
  expect(powerChartCeiling(highest, divisor, base)).toBe(top);
});

// At 40 km/h the line needs 40 * 1.12 = 44.8, and the next multiple of 6 is 48. At 5 the least of
// 12 counts instead: 13.44 gives 18.
test.each([
  [5, 18],
  [40, 48],
  [99, 114],
])('at %s km/h the axis of speed ends at %s', (speed, top) => {
  expect(draw(constant(20, { speed })).axes.speed).toEqual([0, top]);
});

test('steps have twice the axis of turns, and level ground lies in the middle', () => {
  const run = { fit_sport: 1, source: 'garmin_fit' };
  // A recorded cadence of 88 is drawn as 176 steps for this run. Level ground at 1200 gets the
  // axis 1199 to 1201, hence exactly 0.5.
  const sample = { cadence: 88, altitude: 1200 };
  const { axes } = draw(constant(20, sample), { workout: run });
  expect(normalizeY(176, axes.cadence)).toBeCloseTo(176 / 310);
  expect(normalizeY(1200, axes.elevation)).toBe(0.5);
});

test('lines end at pauses and holes, and so does the profile', () => {
  // The pause at 100 and the 41 seconds between samples 199 and 200 cut the line into three
  // pieces. Splitting at M gives one part more, the empty one before the first piece.
  const samples = Array.from({ length: 300 }, (_, at) =>
    second(at < 200 ? at : at + 40, { power: 200, altitude: 1200 + at, paused: at === 100 }),
  );
  const drawn = draw(samples);
  expect(lineOf(drawn, 'power').split('M')).toHaveLength(4);
  expect(drawn.profile.match(/Z/g)).toHaveLength(3);
  expect(drawn.trace).toBe('');
  expect(draw(samples, { level: 40 }).trace).not.toBe('');
});

test('hours are drawn with few points, but with every peak', () => {
  // The peak of 590 puts the top of the axis at 700, so its height is 200 * (1 - 590 / 700) =
  // 31.4. Heights count downwards, which makes the peak the smallest number.
  const samples = Array.from({ length: 21_600 }, (_, at) =>
    second(at, { power: at === 7777 ? 590 : 200 + (at % 50) }),
  );
  const path = lineOf(draw(samples), 'power');
  const heights = path.match(/,[\d.]+/g)?.map((height) => Number(height.slice(1))) ?? [];
  expect(heights.length).toBeLessThan(2 * 302);
  expect(Math.min(...heights)).toBeCloseTo(200 * (1 - 590 / 700), 0);
  // Close up nothing is thinned out: 11 samples make one M and 10 L, so splitting gives 11 parts.
  const near = lineOf(draw(samples, { window: [7770, 7780] }), 'power');
  expect(near.split('L')).toHaveLength(11);
});

describe('what was planned', () => {
  const step = (low: number, high: number, more: object = {}) => ({
    length: { value: 100, unit: 'second' },
    targets: [{ minValue: low, maxValue: high, unit: 'percent' }],
    ...more,
  });
  const planned = (step: object, metric?: string) => ({
    structure: [step],
    primaryIntensityMetric: metric,
  });

  // Without a threshold for power, 100 percent comes to 250 W, but heart rate gives no plan at
  // all. A cool-down listed upwards is turned round, so it starts at 70 percent of 200 = 140. Pace
  // becomes km/h: 4 m/s is 14.4, and 80 percent of it 11.52.
  test.each([
    ['power without a threshold', planned(step(90, 100)), {}, ['power', 225, 250]],
    ['a ramp', planned(step(50, 80, { isRamp: true })), { ftp: 250 }, ['power', 125, 200]],
    ['a cool-down', planned(step(70, 45, { isRamp: true })), { ftp: 200 }, ['power', 140, 90]],
    [
      'a cool-down in order',
      planned(step(45, 70, { isRamp: true, intensityClass: 'cooldown' })),
      { ftp: 200 },
      ['power', 140, 90],
    ],
    ['heart rate', planned(step(80, 90), 'percentOfLTHR'), { ltHr: 170 }, ['hr', 136, 153]],
    [
      'a pace',
      planned(step(80, 90), 'percentOfThresholdSpeed'),
      { thresholdSpeedMps: 4 },
      ['speed', 11.52, 12.96],
    ],
    ['heart rate without a threshold', planned(step(80, 90), 'percentOfLTHR'), {}, undefined],
  ])('%s', (_, structure, thresholds, expected) => {
    const plan = plannedTargets(structure, thresholds);
    const [block] = plan?.blocks ?? [];
    const found = plan && block && [plan.series, block.from, block.to];
    expect(found ?? undefined).toEqual(
      expected?.map((value) => (typeof value === 'number' ? expect.closeTo(value) : value)),
    );
  });

  test('stands behind its line, as long as it was planned', () => {
    // The ramp goes from 150 to 300 W on an axis up to 600, so from a quarter to half of the
    // height: 150 and 100 from the top. It ends at 100 seconds, before the window from 150 on,
    // where nothing of it is drawn.
    const plan = plannedTargets(planned(step(50, 100, { isRamp: true })), { ftp: 300 });
    const drawn = draw(constant(301, { power: 200 }), { plan });
    expect(drawn.plan).toBe('M0,200V150L100,100V200Z');
    expect(draw(constant(301, {}), { plan, window: [150, 300] }).plan).toBe('');
  });
});
