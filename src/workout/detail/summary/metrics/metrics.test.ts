import { beforeAll, describe, expect, test } from 'vitest';
import type { WorkoutRecord } from '#/backend/types';
import { loadTexts } from '#/locale/texts';
import { setRuntimeLocale } from '#/locale/translate';
import { buildIntensityThresholds } from '#/workout-model/targets/intensityThresholds';
import { run } from '../workouts.fixture';
import { buildComparisonRows } from './comparisonRows';
import { buildHeroMetrics } from './heroMetrics';
import { reportedFigures } from './reportedFigures';
import { buildWorkoutStatsRows } from './statsRows';
import { trainingLoadLabel } from './trainingLoadLabel';

type Workout = Partial<WorkoutRecord>;

beforeAll(async () => {
  await loadTexts('en', 'start');
  await loadTexts('en', 'app');
  setRuntimeLocale('en');
});

test.each<[Workout, string]>([
  [{ fit_sport: 2, workout_type: { id: 1, english_name: 'Running' } }, 'TSS'],
  [{ workout_type: { id: 9, english_name: 'Mountain Trailrun' } }, 'rTSS'],
  [{ workout_type: { id: 9, english_name: 'Brunch walk' } }, 'TSS'],
  [{ fit_sport: 2, training_load: { method: 'PACE' } }, 'rTSS'],
  [{ workout_type: { id: 2 }, training_load: { method: 'HR' } }, 'hrTSS'],
])('the load of %j is called %s', (workout, label) => {
  expect(trainingLoadLabel(workout)).toBe(label);
});

test('the main figures, in their order', () => {
  const figures = (workout: Workout, load: number | null) =>
    buildHeroMetrics(workout, load).map(({ value, label }) => `${value} ${label}`);
  expect(figures(run, 104.4)).toEqual([
    '16.3 km',
    '15,512 Steps',
    '104 rTSS',
    '83.2% IF',
    '5:32 min/km',
  ]);
  const blanks: Workout = { distance: '', if_actual: '', if_planned: '0.75' };
  expect(figures(blanks, null)).toEqual(['75% IF']);
});

test.each<[string, Workout, string[]]>([
  [
    'a ride',
    {
      workout_type_id: 2,
      athlete_outcome: {
        method: 'manual',
        duration_seconds: '2730',
        distance_meters: 21_500,
        rpe: null,
        tss_actual: 0,
        details: { averagePower: '180', stroke: 'none of a ride' },
      },
    },
    ['Time 00:45:30', 'Distance 21.5 km', 'TSS 0', 'Average power (W) 180'],
  ],
  [
    'a swim',
    { workout_type_id: 3, athlete_outcome: { method: 'manual', distance_meters: 1500, rpe: 6 } },
    ['Distance 1500 m', 'Effort (RPE) 6'],
  ],
  ['a mere tick', { athlete_outcome: { method: 'quick', status: 'completed', tss_actual: 9 } }, []],
])('what was entered by hand of %s', (_, workout, figures) => {
  expect(reportedFigures(workout).map(({ label, value }) => `${label} ${value}`)).toEqual(figures);
});

describe('the plan beside what was done', () => {
  const row = (workout: Workout) => {
    const [first] = buildComparisonRows(workout);
    return [first?.planned, first?.done, first?.delta, first?.deltaTone, first?.doneTone];
  };

  test.each<[Workout, unknown[]]>([
    [
      { total_time_planned: 3600, total_time: 3540 },
      ['01:00:00', '00:59:00', '-1 min', 'good', 'red'],
    ],
    [
      { total_time_planned: 3600, total_time: '3630' },
      ['01:00:00', '01:00:30', '+1 min', 'over', 'green'],
    ],
    [{ total_time_planned: 0, total_time: 60 }, [null, '00:01:00', null, 'good', null]],
    [{ tss_planned: 100, tss_actual: 116 }, [100, 116, '+16', 'over', 'green']],
    [{ tss_planned: 100, tss_actual: 85 }, [100, 85, '−15', 'good', 'red']],
    [{ tss_planned: 0, tss_actual: 1 }, [0, 1, '+1', 'over', 'green']],
    [{ if_planned: 0.8, if_actual: 0.805 }, ['80%', '80.5%', null, 'good', 'green']],
    [{ if_planned: 0.56, if_actual: 0.57 }, ['56%', '57%', '+1%', 'good', 'green']],
    [{ if_planned: 0.7, if_actual: 0.9 }, ['70%', '90%', '+20%', 'over', 'green']],
    [{ distance_planned: 1500, distance: 400 }, ['2 km', '0.4 km', undefined, undefined, 'red']],
    [{ calories: '1512.7' }, [null, '1,512', undefined, undefined, null]],
  ])('%j', (workout, expected) => {
    expect(row(workout)).toEqual(expected);
  });

  test('what neither side knows has no row', () => {
    expect(buildComparisonRows({ total_time: 0, distance: '', calories: null })).toEqual([]);
  });
});

test('a run’s own metrics take the place of the sensors’', () => {
  const rows = buildWorkoutStatsRows(run).map(({ caption, label, avg }) => [caption, label, avg]);
  expect(rows.slice(0, 4)).toEqual([
    ['Speed', 'km/h', '10.9'],
    ['Running cadence', 'spm', '172.0'],
    ['Stride length', 'm', '1.05'],
    ['Heart rate', 'bpm', '151'],
  ]);
  const ride: Workout = {
    fit_sport: 2,
    details: { min_max_avg: { power: { min: 0 }, cadence: { max: '112' }, heart_rate: null } },
  };
  expect(buildWorkoutStatsRows(ride)).toEqual([
    { label: 'rpm', caption: 'Cadence', min: null, avg: null, max: '112' },
  ]);
});

test('a threshold comes from the first place that knows it, and 0 is an answer', () => {
  const setting = { ftp: 240, lt_hr: 160, max_hr: '188' };
  const zones = {
    ftp: 0,
    lt_hr: '',
    power_zones: { threshold: 250 },
    speed_zones: { threshold: 0, pace_seconds_per_km: '250' },
  };
  const none = { ftp: 0, ltHr: 0, maxHr: 0, thresholdSpeedMps: 0 };
  expect(buildIntensityThresholds({ setting }, zones)).toEqual({
    ftp: 0,
    ltHr: 160,
    maxHr: 188,
    thresholdSpeedMps: 4,
  });
  expect(buildIntensityThresholds(null)).toEqual(none);
});
