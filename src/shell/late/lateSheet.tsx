import { type ComponentType, useState } from 'react';
import { AfterMoment } from '#/design/motion/AfterMoment';
import { ModalBase } from '#/design/sheets/ModalBase';
import { LatePart } from './LatePart';
import { type LateComponent, type LateState, late } from './late';

interface SheetProps {
  visible?: boolean;
  onClose: () => void;
}

/** A sheet whose code loads when it is first opened. */
export function lateSheet<Props extends SheetProps>(
  load: () => Promise<ComponentType<Props>>,
): LateComponent<Props> {
  const Sheet = late(load, SheetMeanwhile);
  // biome-ignore lint/correctness/noComponentHookFactories: called once a sheet, at module level
  function LateSheet(props: Props) {
    const { visible = true } = props;
    const [opened, setOpened] = useState(visible);
    if (visible && !opened) setOpened(true);
    return opened && <Sheet {...props} />;
  }
  return Object.assign(LateSheet, { preload: Sheet.preload });
}

const SheetMeanwhile = ({ visible = true, onClose, ...state }: SheetProps & LateState) => (
  <AfterMoment>
    <ModalBase visible={visible} onRequestClose={onClose}>
      <LatePart {...state} />
    </ModalBase>
  </AfterMoment>
);
