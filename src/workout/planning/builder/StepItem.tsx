/*
 * Binds a step to its place in the structure and draws it as a card while inline editing is on,
 * otherwise as a row of the table. Both forms share the callbacks built here, which either edit
 * the blocks through the acts of the builder or open an editor for this place.
 */
import { useContext } from 'react';
import { View } from 'react-native';
import type { StructureStep } from '#/backend/types';
import type { ReorderRow } from '#/design/controls/ReorderList';
import type { PressTargetProps } from '#/design/motion/PressTarget';
import { removeStep, replaceStep, type StepAddress } from './blockEdits';
import { cardKey, SelectionContext, useBuilder } from './builderContext';
import { StepRow } from './StepRow';
import { WorkoutStepCard } from './WorkoutStepCard';

interface StepItemProps {
  step: StructureStep;
  /**
   * parentIndex is the position of the block, index that of the step inside it, which is 0 for a
   * lone step.
   */
  place: StepAddress;
  /** One of the steps of a repetition. */
  inRepeat: boolean;
  /**
   * Its index counts within the list the row stands in: the blocks for a lone step, the steps of
   * the repetition otherwise.
   */
  row: ReorderRow;
}

/** The handle of a row, by which the keyboard also removes it. */
export const withDeleteKey = (
  handle: Partial<PressTargetProps>,
  remove: () => void,
): Partial<PressTargetProps> => ({
  ...handle,
  ...(handle.onKeyDown && {
    // Added only where the handle already listens to keys. Delete stops here, and other keys still
    // reach the handler this one replaces.
    onKeyDown(event) {
      if (event.nativeEvent.key === 'Delete') remove();
      else handle.onKeyDown?.(event);
    },
  }),
});

/** A step wherever it stands, as a card or as a row of the table. */
export function StepItem({ step, place, inRepeat, row }: StepItemProps) {
  const { metric, thresholds, zones, inlineEditing, acts } = useBuilder();
  const selection = useContext(SelectionContext);
  // Used both to register the view and to compare with the selection, so the two have to be built
  // alike.
  const key = cardKey(place, inRepeat);
  const { parentIndex, index } = place;
  // A lone step goes together with its block. At parentIndex 2 it calls removeStep(blocks, null,
  // 2), while the second step of a repetition there calls removeStep(blocks, 2, 1).
  const remove = () =>
    acts.remove((blocks) =>
      inRepeat ? removeStep(blocks, parentIndex, index) : removeStep(blocks, null, parentIndex),
    );
  const editTarget = () => acts.open({ kind: 'target', place });
  const openActions = () => acts.open({ kind: 'actions', block: parentIndex });
  const common = {
    step,
    onEditLength: () => acts.open({ kind: 'length', place }),
    onEditIntensity: editTarget,
    handle: withDeleteKey(row.handle, remove),
  };
  if (!inlineEditing) {
    // Counts from 1, so index 0 shows as 1. Steps inside a repetition get no number.
    const number = inRepeat ? undefined : row.index + 1;
    return <StepRow {...common} number={number} lifted={row.lifted} onMenu={openActions} />;
  }
  // React calls the ref with null when the card goes, and may do so between renders too as the
  // callback is written inline, so keepCard has to cope with null followed by the view.
  return (
    <View ref={(view) => acts.keepCard(key, view)}>
      <WorkoutStepCard
        {...common}
        selected={selection.card === key}
        metric={metric}
        thresholds={thresholds}
        zones={zones}
        onChange={(changed) => acts.edit((blocks) => replaceStep(blocks, place, changed))}
        onMetricPress={() => acts.open({ kind: 'setup' })}
        onMoveUp={row.moveUp}
        onMoveDown={row.moveDown}
        onDelete={remove}
        onMenu={inRepeat ? editTarget : openActions}
      />
    </View>
  );
}
