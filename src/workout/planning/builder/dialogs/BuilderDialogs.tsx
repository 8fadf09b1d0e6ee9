import equal from 'fast-deep-equal';
import type { StructureStep } from '#/backend/types';
import { moveItem } from '#/design/controls/reorder';
import type { WorkoutBuilderProps } from '../../formPieces';
import { blockName } from '../BlockItem';
import { changeRepeatCount, duplicateBlock, removeStep, replaceStep, stepAt } from '../blockEdits';
import { type BuilderDialog, useBuilder } from '../builderContext';
import { IntensityTargetSheet } from './IntensityTargetSheet';
import { RepeatCountDialog } from './RepeatCountDialog';
import { StepActions } from './StepActions';
import { StepLengthSheet } from './StepLengthSheet';

interface BuilderDialogsProps
  extends Pick<WorkoutBuilderProps, 'data' | 'targetEntry' | 'onTargetEntry' | 'loadingZones'> {
  dialog: BuilderDialog | undefined;
  onClose: () => void;
}

/** The editors of single steps and repetitions; the builder takes what they save. */
export function BuilderDialogs({
  data,
  dialog,
  targetEntry,
  onTargetEntry,
  loadingZones,
  onClose,
}: BuilderDialogsProps) {
  const { metric, targetMode, thresholds, zones, acts } = useBuilder();
  if (!dialog || dialog.kind === 'setup') return null;

  if (dialog.kind === 'target' || dialog.kind === 'length') {
    const { kind, place } = dialog;
    const step = stepAt(data, place);
    if (!step) return null;
    const onSave = (changed: StructureStep) => {
      // Changed steps replace what was planned beside them.
      if (!equal(changed, step)) acts.edit((blocks) => replaceStep(blocks, place, changed));
    };
    if (kind === 'length') return <StepLengthSheet step={step} onSave={onSave} onClose={onClose} />;
    return (
      <IntensityTargetSheet
        step={step}
        metric={metric}
        targetMode={targetMode}
        thresholds={thresholds}
        zones={zones}
        loadingZones={loadingZones}
        // Whoever sets watts sets them for the next step, too.
        entryMode={targetEntry}
        onSave={onSave}
        onClose={onClose}
        onEntryMode={onTargetEntry}
      />
    );
  }

  const { kind, block: at } = dialog;
  const block = data[at];
  if (!block) return null;
  if (kind === 'count') {
    const setCount = (count: number) => acts.edit((blocks) => changeRepeatCount(blocks, at, count));
    return <RepeatCountDialog block={block} onSave={setCount} onClose={onClose} />;
  }
  const moveBy = (step: 1 | -1) =>
    data[at + step] && (() => acts.edit((blocks) => moveItem(blocks, at, at + step)));
  return (
    <StepActions
      name={blockName(block)}
      onClose={onClose}
      actions={{
        edit: () => acts.open({ kind: 'target', place: { parentIndex: at, index: 0 } }),
        duplicate: () => acts.edit((blocks) => duplicateBlock(blocks, at)),
        up: moveBy(-1),
        down: moveBy(1),
        delete: () => acts.remove((blocks) => removeStep(blocks, null, at)),
      }}
    />
  );
}
