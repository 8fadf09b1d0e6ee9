/*
 * Sorts percentages of a threshold into five zones and gives each zone its colour. A step is
 * coloured by the middle of its target range.
 */
import type { StructureStep } from '#/backend/types';
import { type StepContext, stepTargetRange } from './steps';

export type WorkoutZone = 1 | 2 | 3 | 4 | 5;

export const WORKOUT_ZONE_NUMBERS: readonly WorkoutZone[] = [1, 2, 3, 4, 5];

export const STRUCTURE_ZONE_COLORS: Readonly<Record<WorkoutZone, string>> = {
  1: '#7EC6F5',
  2: '#42B883',
  3: '#F5B740',
  4: '#FF8A4A',
  5: '#DF2063',
};

export function zoneForPct(percent: number): WorkoutZone {
  // Upper bounds belong to the lower zone: 75 is zone 2, 75.5 is zone 3.
  if (percent <= 55) return 1;
  if (percent <= 75) return 2;
  if (percent <= 90) return 3;
  return percent <= 105 ? 4 : 5;
}

export const zoneColorForPct = (percent: number): string =>
  STRUCTURE_ZONE_COLORS[zoneForPct(percent)];

export function stepZoneColor(step: StructureStep, context?: StepContext): string {
  const { min, max } = stepTargetRange(step, context);
  return zoneColorForPct((min + max) / 2);
}
