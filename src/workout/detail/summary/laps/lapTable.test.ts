import { beforeAll, expect, test } from 'vitest';
import type { WorkoutLap, WorkoutRecord } from '#/backend/types';
import { loadTexts } from '#/locale/texts';
import { setRuntimeLocale } from '#/locale/translate';
import { lapTable } from './lapTable';

beforeAll(async () => {
  await loadTexts('en', 'start');
  await loadTexts('en', 'app');
  setRuntimeLocale('en');
});

const read = (laps: WorkoutLap[], workout: Partial<WorkoutRecord>) => {
  const { columns, rows } = lapTable(laps, workout);
  return [columns.map(({ label }) => label), ...rows];
};

test('a ride has columns for what its laps hold, a 0 included', () => {
  const laps: WorkoutLap[] = [
    { lap: 0, elapsed_time: 3725, distance: 5.004, avg_cadence: 0, tss: '45.3' },
    {
      lap: 1,
      total_elapsed_time: 3600,
      distance: '0.025',
      avg_heart_rate: '',
      average_power: 210.5,
    },
  ];
  expect(read(laps, { fit_sport: 2 })).toEqual([
    ['#', 'Time', 'Distance', 'W', 'rpm', 'TSS'],
    ['1', '01:02:05', '5.00', '—', '0', '45.3'],
    ['2', '01:00:00', '0.025', '211', '—', '—'],
  ]);
});

test('a run is read in steps and paces, whatever its device counts', () => {
  const laps: WorkoutLap[] = [
    { total_timer_time: 300, total_distance: 1, avg_cadence: 86, avg_fractional_cadence: 0.5 },
    { running_metrics: { distance_m: 400, avg_pace_seconds_per_km: 250, cadence: { avg: 181 } } },
  ];
  expect(read(laps, { fit_sport: 1, source: 'garmin_fit' })).toEqual([
    ['#', 'Time', 'Distance', 'Pace', 'spm'],
    ['1', '00:05:00', '1.00', '5:00', '173'],
    ['2', '—', '0.40', '4:10', '181'],
  ]);
});
