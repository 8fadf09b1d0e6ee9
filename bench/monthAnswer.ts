import type { CalendarDayExtra, WorkoutRecord } from '#/backend/types';

const block = (at: number) => ({
  type: 'repetition',
  length: { value: 4, unit: 'repetition' },
  steps: [180, 120].map((value) => ({
    name: `Step ${at}`,
    intensityClass: 'active',
    length: { value, unit: 'second' },
    targets: [{ minValue: 85, maxValue: 95, unit: 'percentOfFtp' }],
  })),
});

const workout = (id: number): WorkoutRecord => ({
  id,
  user_id: 3,
  title: 'Tempo intervals',
  description: 'Stay seated and keep an even pace on the climbs.',
  workout_day: '2025-03-21 00:00:00',
  workout_type: { id: 2, name: 'Bike', english_name: 'Bike' },
  total_time_planned: 3600,
  tss_planned: 70,
  total_time: 3540 + (id % 60),
  distance: 31_250.5,
  tss_actual: 68.4,
  feeling: 4,
  rpe: 6,
  structure: { primaryLengthMetric: 'duration', structure: [0, 1, 2, 3].map(block) },
});

/** 31 days with three workouts each, as the server sends them. */
export const monthText = JSON.stringify({
  data: Array.from({ length: 31 }, (_, day) => ({
    day: '2025-03-21',
    workouts: [1, 2, 3].map((at) => workout(day * 3 + at)),
    today: { ctl: 61.2, atl: 70.1, tsb: -8.9 },
  })),
});
export const readMonth = (): CalendarDayExtra[] => JSON.parse(monthText).data;
