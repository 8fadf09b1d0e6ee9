import { startTransition, useEffect, useState } from 'react';
import type { StructureBlock } from '#/backend/types';
import { ReorderList, type ReorderRow } from '#/design/controls/ReorderList';
import { BlockItem, blockName } from './BlockItem';
import { useBuilder } from './builderContext';

/** As many as fill a screen. */
const AT_ONCE = 8;

/** The beginning of a long list, which grows while it is already in use. */
function useBitByBit<Item>(items: readonly Item[]): readonly Item[] {
  const [count, setCount] = useState(AT_ONCE);
  const missing = count < items.length;
  useEffect(() => {
    if (missing) startTransition(() => setCount(count + AT_ONCE));
  }, [missing, count]);
  return missing ? items.slice(0, count) : items;
}

const renderBlock = (block: StructureBlock, row: ReorderRow) => (
  <BlockItem block={block} row={row} />
);

interface StepListProps {
  data: readonly StructureBlock[];
}

/** The steps and repetitions in their order, which the user changes. */
export function StepList({ data }: StepListProps) {
  const { inlineEditing, acts } = useBuilder();
  const drawn = useBitByBit(data);
  return (
    <ReorderList
      items={drawn}
      keyOf={acts.keyOf}
      nameOf={blockName}
      gap={inlineEditing ? 10 : 6}
      onDragChange={(dragging) => acts.select(() => ({ dragging }))}
      onReorder={(items) => acts.edit((blocks) => [...items, ...blocks.slice(items.length)])}
      renderRow={renderBlock}
    />
  );
}
