import type { StructureStep } from '#/backend/types';

type Steps = readonly StructureStep[];

/**
 * Names for the rows of blocks that have none of their own. A block keeps its name when it is moved,
 * and hands it on to the one that an edit puts in its place: the row stays, with its focus.
 */
export function createBlockKeys() {
  const names = new WeakMap<StructureStep, string>();
  let count = 0;
  let shown: Steps = [];

  function handOn(before: Steps, after: Steps): void {
    if (before.length !== after.length) return;
    const staying = new Set(after);
    after.forEach((item, at) => {
      const replaced = before[at];
      if (!replaced || staying.has(replaced)) return;
      const name = names.get(replaced);
      if (name && !names.has(item)) names.set(item, name);
      handOn(replaced.steps ?? [], item.steps ?? []);
    });
  }

  return {
    /** To be told of every new list before its names are asked for. */
    show(blocks: Steps): void {
      if (blocks !== shown) handOn(shown, blocks);
      shown = blocks;
    },
    keyOf(item: StructureStep): string {
      const name = names.get(item) ?? `workout-block-${++count}`;
      names.set(item, name);
      return name;
    },
  };
}
