import type { StructureBlock } from '#/backend/types';
import { serverNumber } from '#/workout-model/numbers';
import { blockPasses, passSeconds } from '#/workout-model/structure/steps';

/**
 * Some blocks say where in the workout they begin and end. After an edit that is no longer so: they
 * say it anew, one behind the other.
 */
export function renewOffsets(blocks: readonly StructureBlock[]): StructureBlock[] {
  let end = 0;
  return blocks.map((block) => {
    const begin = end;
    end += blockPasses(block) * passSeconds(block);
    const isPlaced = serverNumber(block.begin) !== null || serverNumber(block.end) !== null;
    return isPlaced ? { ...block, begin, end } : block;
  });
}
