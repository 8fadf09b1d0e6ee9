import type { PositionAnswer } from './location';

/** Nothing in the web preview needs to know where it is. */
export const lookForPosition = async (_patienceMs: number): Promise<PositionAnswer> =>
  'unavailable';

export async function offerLocation(): Promise<void> {}
