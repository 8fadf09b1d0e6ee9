/*
 * Compares drawing a table of 200 laps with one of 20. Ten times the rows may cost little more
 * than ten times the time, so work that grows faster than the rows would show.
 */
import { createElement } from 'react';
import type { WorkoutLap } from '#/backend/types';
import { setRuntimeLocale } from '#/locale/translate';
import { WorkoutLapsSummary } from '#/workout/detail/summary/laps/WorkoutLapsSummary';
import { compareDrawing } from './drawing';
import type { Figure } from './figure';

/** Other numbers every time, since known texts are kept. */
const laps = (count: number, round: number): WorkoutLap[] =>
  Array.from({ length: count }, (_, lap) => ({
    lap,
    total_elapsed_time: 40 + round + lap,
    total_distance: 0.025 * (lap + 1),
    avg_heart_rate: 120 + (lap % 40),
    avg_power: 180 + lap,
    avg_speed: 1.9 + lap / 100,
    avg_cadence: 60 + (lap % 9),
    tss: lap + round / 100,
  }));

/**
 * The round changes time and load in each row: lap 3 of round 2 takes 45 seconds and has a tss of
 * 3.02.
 */
const table = (count: number) => (round: number) =>
  createElement(WorkoutLapsSummary, { lapData: laps(count, round) });

export async function bench(): Promise<Figure[]> {
  setRuntimeLocale('en');
  return [
    {
      name: '200 laps, against 20',
      ratio: compareDrawing(table(200), table(20)),
      aim: 'at most 12',
    },
  ];
}
