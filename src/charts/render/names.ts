/** Second names; the code goes by the first ones. */
export { CardEntranceOrder as ChartEntranceOrder } from '#/design/motion/cardEntrance';
export { amountOf as formOrbLoad } from '#/workout-model/numbers';
export { zoomRange as pmcZoom } from './kit/useTimeWindow';
