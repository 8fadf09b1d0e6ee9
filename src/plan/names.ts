/** Second names, which say what something is to a season. */
export { sportTypeDisplayLabel as sportTypeLabel } from '#/backend/catalogues/sports';
export { amountOf as loadNumber } from '#/workout-model/numbers';
