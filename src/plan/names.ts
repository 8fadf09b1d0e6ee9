/** Second names; the code goes by the first ones. */
export { sportTypeDisplayLabel as sportTypeLabel } from '#/backend/catalogues/sports';
export { amountOf as loadNumber } from '#/workout-model/numbers';
