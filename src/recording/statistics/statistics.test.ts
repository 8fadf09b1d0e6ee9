import { expect, it } from 'vitest';
import { LiveRecordingStats } from './LiveRecordingStats';
import { PowerRecordingAnalytics } from './PowerRecordingAnalytics';
import { powerTrainingMetrics } from './powerTrainingMetrics';
import { observedMean, recordingTotals } from './recordingTotals';

it('weighs readings by time, zeros included, and leaves out what is none', () => {
  const stats = new LiveRecordingStats();
  stats.add({ power: 300, hr: 150, speed: -1 }, 1);
  stats.add({ power: 0, hr: null, cadence: Number.NaN }, 3);
  expect(stats.snapshot()).toEqual({
    hr: { average: 150, maximum: 150 },
    power: { average: 75, maximum: 300 },
    cadence: { average: null, maximum: null },
    speed: { average: null, maximum: null },
  });
});

type Part = readonly [watts: number | undefined, seconds: number];

function ride(...parts: readonly Part[]) {
  const analytics = new PowerRecordingAnalytics();
  for (const [watts, seconds] of parts) {
    for (let second = 0; second < seconds; second += 1) analytics.add(watts, 1);
  }
  return analytics;
}

it.each<[string, Part[], number | null, number]>([
  ['29 s are too short', [[200, 29]], null, 29],
  ['half a minute', [[200, 30]], 200, 30],
  ['steady', [[200, 600]], 200, 600],
  [
    'a missing second starts the half minute anew',
    [
      [200, 20],
      [undefined, 1],
      [200, 20],
    ],
    null,
    40,
  ],
  // One mean of 100 W and one of 110 W.
  [
    'a rising end',
    [
      [100, 30],
      [400, 1],
    ],
    ((100 ** 4 + 110 ** 4) / 2) ** 0.25,
    31,
  ],
])('normalizes power: %s', (_, parts, normalizedPower, powerSeconds) => {
  const insights = ride(...parts).snapshot();
  expect(insights.powerSeconds).toBe(powerSeconds);
  if (normalizedPower === null) expect(insights.normalizedPower).toBeNull();
  else expect(insights.normalizedPower).toBeCloseTo(normalizedPower);
});

it('counts three seconds of a gap, and begins the half minute anew after it', () => {
  const analytics = ride([200, 29]);
  analytics.add(200, 12);
  analytics.add(200, 1);
  expect(analytics.snapshot()).toEqual({ normalizedPower: null, workKj: 6.6, powerSeconds: 33 });
});

it('rates a ride against the threshold, its calories without one', () => {
  const insights = { normalizedPower: 200, workKj: 500, powerSeconds: 3600 };
  const rated = powerTrainingMetrics(insights, '250');
  expect(rated.intensityFactor).toBe(0.8);
  expect(rated.tss).toBeCloseTo(64);
  expect(rated.calories).toBeCloseTo(500.012, 3);
  for (const ftp of [0, -1, undefined, 'none']) {
    expect(powerTrainingMetrics(insights, ftp)).toMatchObject({
      intensityFactor: null,
      tss: null,
      calories: rated.calories,
    });
  }
});

it('averages only what was measured', () => {
  const records = [{ hr: 120 }, { hr: null }, {}, { hr: -1 }, { hr: Number.NaN }, { hr: 0 }];
  expect(observedMean(records, 'hr')).toBe(60);
  expect(observedMean([{}], 'hr' as never)).toBeNull();
});

it('finds totals in the last sample or works them out from the speeds', () => {
  expect(recordingTotals([])).toEqual({ elapsedTime: 0, movingTime: 0, distance: 0 });
  const ridden = [
    { t: 1, speed: 36 },
    { t: 2, speed: 0.4 },
    { t: 5, speed: 18 },
    { t: 6, speed: null },
  ];
  expect(recordingTotals(ridden)).toEqual({ elapsedTime: 6, movingTime: 4, distance: 25 });
  const told = [...ridden, { t: 7, speed: 36, movingTime: 0, distance: 0 }];
  expect(recordingTotals(told)).toEqual({ elapsedTime: 7, movingTime: 0, distance: 0 });
});
