import type { PositionAnswer } from './location';

/** Nothing in the web preview needs to know where it is. */
export const lookForPosition = async (_patienceMs: number): Promise<PositionAnswer> =>
  'unavailable';

/** A browser asks by itself. */
export const offerLocation = async (): Promise<boolean> => true;
