/*
 * Puts a question and two buttons on a dimmed screen. It keeps no state: the owner holds `visible`
 * and `busy`, and each answer is just a call back to it.
 */
import { t } from '#/locale/translate';
import { DSButton } from '../controls/DSButton';
import { DataText } from '../text/DataText';
import { DialogSurface } from './DialogSurface';
import { ModalBase } from './ModalBase';

interface DeleteDialogProps {
  visible: boolean;
  title: string;
  question: string;
  /** The button that deletes. */
  yes: string;
  /** While the deletion runs, the dialog stays and can't be answered again. */
  busy?: boolean;
  /**
   * Doesn't close the dialog; that is up to the owner, through `visible`.
   */
  onConfirm: () => void;
  onClose: () => void;
}

/** Asks before something is deleted. */
export function DeleteDialog({
  visible,
  title,
  question,
  yes,
  busy = false,
  onConfirm,
  onClose,
}: DeleteDialogProps) {
  // Disabled together with `onRequestClose` below, so that neither this button, a press beside the
  // dialog nor the system's way back leaves a running deletion.
  const no = { label: t('native.n5f5c4c72bddd'), disabled: busy, onPress: onClose };
  return (
    <ModalBase visible={visible} onRequestClose={busy ? undefined : onClose}>
      <DialogSurface
        title={title}
        buttons={
          <>
            <DSButton variant="ghost" {...no} />
            <DSButton variant="danger" label={yes} loading={busy} onPress={onConfirm} />
          </>
        }
      >
        <DataText kind="large" tone="muted">
          {question}
        </DataText>
      </DialogSurface>
    </ModalBase>
  );
}
