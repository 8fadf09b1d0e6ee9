import { useState } from 'react';
import type { StructureBlock } from '#/backend/types';
import { t } from '#/locale/translate';
import { serverNumber } from '#/workout-model/numbers';
import { DialogCard } from './DialogCard';
import { Wheely } from './Wheely';

interface RepeatCountDialogProps {
  block: StructureBlock;
  onSave: (count: number) => void;
  onClose: () => void;
}

const counts = Array.from({ length: 40 }, (_, count) => String(count));
const USUAL = 3;

/** How often a repetition is done. Without a turn of the wheel its count stays as it is. */
export function RepeatCountDialog({ block, onSave, onClose }: RepeatCountDialogProps) {
  const [chosen, setChosen] = useState<number>();
  const title = t('native.nf4f5a360beaa');
  return (
    <DialogCard
      title={title}
      onClose={onClose}
      onConfirm={() => {
        if (chosen !== undefined) onSave(chosen);
        onClose();
      }}
    >
      <Wheely
        label={title}
        array={counts}
        selected={chosen ?? serverNumber(block.length?.value) ?? USUAL}
        onChange={setChosen}
      />
    </DialogCard>
  );
}
