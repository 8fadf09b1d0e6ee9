import { WORKOUT_TYPES } from '#/backend/catalogues/workoutTypes';
import { serverNumber } from '../numbers';
import type { SportIconName } from './IconComp';

/** A new sport begins among the workout types, with its id and its names. */
export type Sport = (typeof WORKOUT_TYPES)[number]['english_name'];

interface SportFacts {
  icon: SportIconName;
}

/** What sets the sports apart. */
export const sports: Readonly<Record<Sport, SportFacts>> = {
  Run: { icon: 'run-fast' },
  Bike: { icon: 'bike-fast' },
  Swim: { icon: 'swim' },
  Brick: { icon: 'wall' },
  Crosstrain: { icon: 'weight-lifter' },
  Race: { icon: 'flag-checkered' },
  'Day Off': { icon: 'sofa-single' },
  'Mountain Bike': { icon: 'bike' },
  Strength: { icon: 'dumbbell' },
  Custom: { icon: 'timer-outline' },
  'XC-Ski': { icon: 'ski-cross-country' },
  Rowing: { icon: 'rowing' },
  Other: { icon: 'dots-horizontal' },
  Walk: { icon: 'walk' },
};

/** The sport whose workout type has the id. */
export function sportWithId(id: unknown): Sport | undefined {
  const number = serverNumber(id);
  return WORKOUT_TYPES.find((type) => type.id === number)?.english_name;
}
