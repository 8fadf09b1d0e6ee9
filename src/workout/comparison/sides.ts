import type { Id } from '#/backend/types';
import { positiveNumber } from '#/workout-model/numbers';
import type { ComparisonSegment, ComparisonSession } from './session';

export interface ComparedSide {
  id: number | undefined;
  owner: Id | null | undefined;
  /** The part that is compared; null for the whole workout. */
  segment: ComparisonSegment | null;
}

/** What stands on either side, whichever way it was chosen. */
export function comparedSides(
  { viewMode, workoutA, workoutB, segmentA, segmentB }: ComparisonSession,
  fallbackUserId: Id | null | undefined,
): { a: ComparedSide; b: ComparedSide } {
  const side = (workout: typeof workoutA, segment: typeof segmentA): ComparedSide => ({
    id: workout?.id,
    owner: positiveNumber(workout?.userId) ?? fallbackUserId,
    segment: viewMode === 'segments' ? segment : null,
  });
  return { a: side(workoutA, segmentA), b: side(workoutB, segmentB) };
}
