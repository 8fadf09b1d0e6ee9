/** Second names; the code goes by the first ones. */
export {
  manualEntryCapabilities as simpleWorkoutCapabilities,
  normalizeInputDigits as normalizeZoneDigits,
} from '#/workout-model/names';
export { WorkoutChromeHeader as WorkoutDetailHeader } from './detail/header/WorkoutChromeHeader';
export { hrPercentIndexFromStored as maxHrPercentIndexFromStored } from './planning/builder/pickerPositions';
export { buildLthrPercentOptions as buildMaxHrPercentOptions } from './planning/builder/targetOptions';
