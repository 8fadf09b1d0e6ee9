/** Second names; the code goes by the first ones. */
export { answerRecord as outcomePayload } from '#/backend/api/readers';
export { foldDigits as normalizeInputDigits } from '#/locale/digits';
export { sportEntryProfile as manualEntryCapabilities } from './entries/sportProfile';
export { positiveNumber as normalizeStreamSpeedToKmh } from './numbers';
export { formatPaceSeconds as formatRunningPace } from './pace';
export { normalizeRangeDistanceToMeters as normalizeApiRangeDistanceM } from './streams/distance';
