import { useState } from 'react';
import type { StructureBlock } from '#/backend/types';
import { moveItem } from '#/design/controls/reorder';
import { RANGE_MODE_PERCENT } from '#/workout-model/targets/metrics';
import { blockName } from '../BlockItem';
import { changeRepeatCount, duplicateBlock, removeStep, replaceStep, stepAt } from '../blockEdits';
import { type BuilderDialog, useBuilder } from '../builderContext';
import { IntensityTargetSheet } from './IntensityTargetSheet';
import { RepeatCountDialog } from './RepeatCountDialog';
import { StepActions } from './StepActions';

interface BuilderDialogsProps {
  data: readonly StructureBlock[];
  dialog: BuilderDialog | undefined;
  loadingZones: boolean;
  onClose: () => void;
}

/** The editors of single steps and repetitions; the builder takes what they save. */
export function BuilderDialogs({ data, dialog, loadingZones, onClose }: BuilderDialogsProps) {
  const { metric, targetMode, thresholds, zones, acts } = useBuilder();
  // Whoever sets watts sets them for the next step, too.
  const [entryMode, setEntryMode] = useState(RANGE_MODE_PERCENT);
  switch (dialog?.kind) {
    case 'actions': {
      const { block: at } = dialog;
      const block = data[at];
      const place = { parentIndex: at, index: 0 };
      const moveBy = (step: 1 | -1) =>
        data[at + step] && (() => acts.edit((blocks) => moveItem(blocks, at, at + step)));
      return (
        block && (
          <StepActions
            name={blockName(block)}
            onClose={onClose}
            actions={{
              edit: () => acts.open({ kind: 'target', place }),
              duplicate: () => acts.edit((blocks) => duplicateBlock(blocks, at)),
              up: moveBy(-1),
              down: moveBy(1),
              delete: () => acts.remove((blocks) => removeStep(blocks, null, at)),
            }}
          />
        )
      );
    }
    case 'count': {
      const { block: at } = dialog;
      const block = data[at];
      return (
        block && (
          <RepeatCountDialog
            block={block}
            onSave={(count) => acts.edit((blocks) => changeRepeatCount(blocks, at, count))}
            onClose={onClose}
          />
        )
      );
    }
    case 'target': {
      const { place } = dialog;
      const step = stepAt(data, place);
      return (
        step && (
          <IntensityTargetSheet
            {...{ step, metric, targetMode, thresholds, zones, loadingZones, entryMode, onClose }}
            onEntryMode={setEntryMode}
            onSave={(changed) => acts.edit((blocks) => replaceStep(blocks, place, changed))}
          />
        )
      );
    }
    default:
      return null;
  }
}
