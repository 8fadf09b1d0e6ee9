/*
 * Checks the lap, metric, grid and chart modules through their exported functions, with states
 * from a shared fixture and small overrides. The texts are loaded and the locale set before the
 * first test, since some expectations compare English labels and formatted numbers. The grid and
 * chart cases repeat the geometry by hand, so a changed margin or scale there needs new numbers
 * here.
 */
import { beforeAll, expect, it } from 'vitest';
import { loadAllTexts } from '#/locale/allTexts.fixture';
import { setRuntimeLocale } from '#/locale/translate';
import { defaultRecorderPreferences } from '../preferences/preferences';
import { planStep, recordingState } from '../recordingState.fixture';
import type { RecordingSport, WorkoutHistoryPoint } from '../types';
import { lapFigure } from './laps';
import { metricRows, valueSize } from './metricGrid';
import { type MetricsInput, recorderMetrics } from './metrics';
import { targetChart } from './targetChart';

beforeAll(async () => {
  await loadAllTexts();
  setRuntimeLocale('en');
});

/**
 * The overrides are spread last, so a case can replace any default, the state and preferences
 * included.
 */
const input = (sport: RecordingSport, given: Partial<MetricsInput> = {}): MetricsInput => ({
  state: recordingState(),
  sport,
  preferences: defaultRecorderPreferences(sport),
  mode: 'live',
  ftp: null,
  ...given,
});

/**
 * Writes the choice as keys, the large two before the bar. Arrays in a template string join with
 * commas, hence the form of the expected texts.
 */
const shown = (given: MetricsInput) => {
  const { first, others } = recorderMetrics(given);
  return `${first.map(({ key }) => key)} | ${others.map(({ key }) => key)}`;
};

const aiming = (metric: 'speed' | 'hr') => {
  const step = planStep({ metric });
  return recordingState({
    workout: {
      index: 0,
      total: 1,
      step,
      remaining: 1,
      fraction: 0,
      complete: false,
      direction: 'in',
    },
  });
};

it.each([
  [input('cycling'), 'power,hr | distance,elapsedTime,cadence,averageSpeed,averagePower,speed'],
  [input('running'), 'pace,distance | elapsedTime,hr,cadence,averageSpeed,power,calories,speed'],
  [
    input('heartRate', {
      preferences: { ...defaultRecorderPreferences('heartRate'), mainMetric: 'power' },
    }),
    'hr,elapsedTime | lapTime,calories',
  ],
  // The step's target comes first, and heart rate isn't shown twice.
  [
    input('cycling', { state: aiming('hr') }),
    'hr,speed | distance,elapsedTime,cadence,averageSpeed,averagePower',
  ],
  [
    input('running', { state: aiming('speed') }),
    'pace,distance | elapsedTime,hr,cadence,averageSpeed,power,calories,speed',
  ],
])('chooses the figures', (given, expected) => {
  expect(shown(given)).toBe(expected);
});

it('smooths power as asked, and shows none while the meter is silent', () => {
  const { lastSample } = recordingState();
  const power = (watts: number | null) => {
    const state = recordingState({
      lastSample: { ...lastSample, power: watts },
      avgPower30s: 210,
      avgPower3s: 250,
    });
    // The two averages in the state differ, so 210 proves that the 30-second one was taken. The
    // null case keeps both averages and must still show a dash.
    const preferences = { ...defaultRecorderPreferences('cycling'), powerSmoothing: 30 as const };
    const [first] = recorderMetrics(input('cycling', { state, preferences })).first;
    return `${first?.label}: ${first?.value}`;
  };
  expect([power(300), power(null)]).toEqual(['Power 30 sec: 210', 'Power 30 sec: —']);
});

it('uses the width of a phone on its side, and never lets a figure leave its cell', () => {
  const metrics = recorderMetrics(input('cycling'));
  const columns = (page: { width: number; height: number; focus: boolean }) =>
    metricRows(metrics, page).rows[1]?.length;
  // 800 is at least 480 and more than 1.15 × 360 = 414, so focus gives four columns. The upright
  // page fails on width, and the last one differs only in focus. Row 1 is the first row below the
  // two large figures.
  expect(columns({ width: 800, height: 360, focus: true })).toBe(4);
  expect(columns({ width: 360, height: 800, focus: true })).toBe(2);
  expect(columns({ width: 800, height: 360, focus: false })).toBe(2);
  // Each of the two cells is (344 - 16 - 6) / 2 = 161 wide. For seven characters the width allows
  // (161 - 14) / 4.55, about 32, which is less than the 45.7 that the height allows, so the width
  // decides.
  const page = { width: 344, height: 400, focus: false };
  const size = valueSize('1:23:45', 2, 90, page, 0);
  expect(size * 0.65 * 7).toBeLessThanOrEqual(161 - 14);
});

it('tells laps apart by pace, power or speed, whichever there is', () => {
  const lap = (power: number | null, speed: number | null) => ({
    index: 1,
    startT: 0,
    endT: 60,
    trigger: 'auto' as const,
    summary: {
      distance: 500,
      statistics: {
        ...recordingState().statistics,
        power: { average: power, maximum: power },
        speed: { average: speed, maximum: speed },
      },
    },
  });
  // A lap without any reading has no unit, hence the default: otherwise "undefined" would end up
  // in the text.
  const text = (sport: RecordingSport, ...figures: [number | null, number | null]) => {
    const { value, unit = '' } = lapFigure(lap(...figures), sport);
    return value + unit;
  };
  // 12 km/h is 5 minutes per kilometre, and the 200 W are passed over for a runner. The 0 W below
  // counts as a reading and wins over the speed.
  expect(text('running', 200, 12)).toBe('5:00min/km');
  expect(text('cycling', 0, 30)).toBe('0W');
  expect(text('cycling', null, 30)).toBe('30.0km/h');
  expect(text('heartRate', null, null)).toBe('—');
});

/**
 * By default the clock time runs in step with the recorded time. A case sets ts itself to make the
 * two drift apart, as they do in a pause.
 */
const point = (t: number, value: number | null, ts = t * 1000, index = 0): WorkoutHistoryPoint => ({
  t,
  ts,
  index,
  value,
});

it('draws the live value against the target, broken where the recording was', () => {
  // The first point belongs to another step and must be left out; its 900 would also stretch the
  // scale. The null breaks the line after 41. From 43 to 44 the recorded time moves one second but
  // the clock 17, which breaks it again. That leaves stretches of 2, 1 and 2 points.
  const workoutHistory = [
    point(1, 900, 1000, 1),
    point(40, 220),
    point(41, 230),
    point(42, null),
    point(43, 230),
    // A pause: the recorded time stood still.
    point(44, 230, 60_000),
    point(45, 240, 61_000),
  ];
  const chart = targetChart(planStep(), 0, { workoutHistory, elapsedTime: 45 }, 280);
  expect(chart.lines.map((line) => line.split(' ').length)).toEqual([2, 1, 2]);
  expect(chart.from).toBe(0);
  // From 170 to 280 W: a little air around the target.
  expect(chart.band.y).toBeCloseTo(18 + (30 / 110) * 126);
  // The target spans 200 to 250 W, and the air is 12% of 250, or 30 W, at either end. The readings
  // of 220 to 240 W lie inside and don't widen the scale.
  expect(chart.band.height).toBeCloseTo((50 / 110) * 126);
  // The plot is 280 - 8 - 56 = 216 wide and stands for 120 seconds, even when fewer have passed.
  expect(chart.newest?.x).toBeCloseTo(8 + (45 / 120) * 216);
  // Equal bounds give one edge instead of two on top of each other, and a step without points has
  // no newest one.
  const single = targetChart(planStep({ low: 200, high: 200 }), 0, recordingState(), 280);
  expect([single.edges.length, single.empty, single.newest]).toEqual([1, true, null]);
});
