/*
 * Draws one block of a workout's structure: a lone step as a single StepItem, a repetition as a
 * frame with a head and a reorderable list of its steps. Edits aren't made here but passed to the
 * acts of the builder as functions over the blocks, while the selected repetition and a running
 * drag come back through SelectionContext. Blocks are addressed by their position, so row.index
 * has to match the place of the block in the structure.
 */
import { useContext } from 'react';
import { StyleSheet, View } from 'react-native';
import type { StructureBlock, StructureStep } from '#/backend/types';
import { ReorderList, type ReorderRow } from '#/design/controls/ReorderList';
import { useAppLayout } from '#/design/layout';
import { ControlsOf, PressTarget } from '#/design/motion/PressTarget';
import { Row } from '#/design/Row';
import { DataText } from '#/design/text/DataText';
import { useXeltoTheme } from '#/design/theme/provider';
import { t } from '#/locale/translate';
import { isStepBlock, removeStep, replaceBlock, wrappedStep } from './blockEdits';
import { SelectionContext, useBuilder } from './builderContext';
import { RoundButton } from './RoundButton';
import { StepItem, withDeleteKey } from './StepItem';
import { useStudioColors } from './useStudioColors';

interface BlockItemProps {
  block: StructureBlock;
  row: ReorderRow;
}

/** A single step, or a repetition of several. */
export function BlockItem({ block, row }: BlockItemProps) {
  // This early return is allowed because BlockItem calls no hooks; those of a repetition live in
  // RepeatFrame.
  if (!isStepBlock(block)) return <RepeatFrame block={block} row={row} />;
  // A lone step is the first entry of its block, hence the fixed index 0 in its place. A block
  // without an entry draws nothing.
  const entry = block.steps?.[0];
  const place = { parentIndex: row.index, index: 0 };
  return (
    entry && (
      <ControlsOf value={numbered(row.index, blockName(block))}>
        <StepItem step={wrappedStep(entry)} place={place} inRepeat={false} row={row} />
      </ControlsOf>
    )
  );
}

/**
 * A block without a length counts as one round: no value gives 1×, a value of 4 gives 4×.
 */
const repeatCount = (block: StructureBlock) => `${block.length?.value ?? 1}×`;

/**
 * An empty name falls back as well, not just a missing one.
 */
const stepName = (step: StructureStep) => wrappedStep(step).name || 'Step';

/**
 * For a lone step whose block has no entries, the block itself is read as the step, so there is
 * still a name.
 */
export const blockName = (block: StructureBlock): string =>
  isStepBlock(block)
    ? stepName(block.steps?.[0] ?? block)
    : `${t('native.n61cf4e03c858')} ${repeatCount(block)}`;

/** Steps often have one name: their places tell them apart. */
const numbered = (index: number, name: string) => `${index + 1}. ${name}`;

/**
 * Two positions are in play: row.index is that of the repetition, place.index that of a step
 * inside it. A drop in the inner list replaces the steps of the block as it then stands and keeps
 * its other fields.
 */
function RepeatFrame({ block, row }: BlockItemProps) {
  const theme = useXeltoTheme();
  const colors = useStudioColors();
  const layout = useAppLayout();
  // With inline editing the steps are cards and get a gap of 8; as rows of a table they touch.
  const { inlineEditing, acts } = useBuilder();
  const { repeat, dragging } = useContext(SelectionContext);
  const selected = repeat === row.index;
  const name = numbered(row.index, blockName(block));
  // With null as the parent, the index means a whole block. StepItem passes the index of the
  // repetition there to remove a single step of it.
  const remove = () => acts.remove((blocks) => removeStep(blocks, null, row.index));
  // Works from the selection at the time of the call, not from the one last drawn. A second press
  // on the same frame clears it.
  const toggle = () =>
    acts.select((now) => ({ repeat: now.repeat === row.index ? undefined : row.index }));
  // Spread on both the title and the drag button, so either one can carry the frame and takes the
  // Delete key. Their own onPress follows the spread and wins over one in the handle.
  const handle = withDeleteKey(row.handle, remove);
  return (
    <View
      style={[
        styles.frame,
        { borderColor: selected ? colors.accent : theme.hairline },
        row.lifted && { backgroundColor: theme.surface },
      ]}
    >
      <Row style={styles.head}>
        <PressTarget
          {...handle}
          accessibilityLabel={name}
          selected={selected}
          onPress={toggle}
          style={[layout.row, styles.title]}
        >
          <View style={[styles.count, { backgroundColor: colors.accent }]}>
            <DataText style={{ color: colors.accentInk, fontFamily: theme.fontBold }}>
              {repeatCount(block)}
            </DataText>
          </View>
          <DataText style={{ color: theme.text, fontFamily: theme.fontBold }}>
            {t('native.n61cf4e03c858')}
          </DataText>
        </PressTarget>
        <RoundButton
          label={`${t('native.nf4f5a360beaa')}, ${name}`}
          icon="ion/chevron-down"
          onPress={() => {
            // Sets the selection and doesn't toggle it, so opening the count on a selected frame
            // leaves it selected.
            acts.select(() => ({ repeat: row.index }));
            acts.open({ kind: 'count', block: row.index });
          }}
        />
        <View style={[layout.row, dragging && styles.hidden]}>
          <RoundButton
            {...handle}
            quiet
            label={t('charts.library.drag', { title: name })}
            icon="ion/reorder-three-outline"
            onPress={toggle}
          />
          <RoundButton
            quiet
            label={`${t('builderParity.delete')}, ${name}`}
            icon="ion/trash-outline"
            onPress={remove}
          />
        </View>
      </Row>
      <ReorderList
        items={block.steps ?? []}
        keyOf={acts.keyOf}
        nameOf={stepName}
        gap={inlineEditing ? 8 : 0}
        onDragChange={(carried) => acts.select(() => ({ dragging: carried }))}
        onReorder={(steps) =>
          acts.edit((blocks) => replaceBlock(blocks, row.index, (now) => ({ ...now, steps })))
        }
        renderRow={(entry, place) => (
          <ControlsOf value={`${numbered(place.index, stepName(entry))}, ${name}`}>
            <StepItem
              step={wrappedStep(entry)}
              place={{ parentIndex: row.index, index: place.index }}
              inRepeat
              row={place}
            />
          </ControlsOf>
        )}
      />
    </View>
  );
}

/**
 * The minimum width keeps the pill of the count from getting narrower with a short number.
 */
const styles = StyleSheet.create({
  frame: { padding: 4, borderWidth: 1.5, borderRadius: 20 },
  /** Never removed: the finger may still lie on one of them. */
  hidden: { opacity: 0 },
  head: { minHeight: 48, paddingHorizontal: 4 },
  title: { flex: 1, justifyContent: 'flex-start', gap: 8, paddingHorizontal: 6 },
  count: { minWidth: 34, alignItems: 'center', paddingHorizontal: 8, borderRadius: 12 },
});
