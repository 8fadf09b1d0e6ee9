import { useState } from 'react';
import { noteSaved } from '#/backend/store/saved';
import type { Id } from '#/backend/types';
import { DeleteDialog } from '#/design/sheets/DeleteDialog';
import { t } from '#/locale/translate';
import { Toaster } from '#/shell/chrome/Toaster';
import { reportFailure } from '#/shell/requests/reportFailure';
import { useRequestGuard } from '#/shell/requests/useRequestGuard';
import type { CalendarSheetData } from '../agenda/agendaHost';
import { deletionOf, deletionQuestion } from './itemDeletion';

interface DeleteConfirmModalProps {
  /** The item to delete; nothing while there is no question. */
  item: CalendarSheetData | undefined;
  athleteId: Id | undefined;
  onClose: () => void;
  onDeleted: () => void;
}

/** Asks before an item of the calendar is deleted, and deletes it. */
export function DeleteConfirmModal({
  item,
  athleteId,
  onClose,
  onDeleted,
}: DeleteConfirmModalProps) {
  const { write, busy } = useRequestGuard(athleteId);
  /** The item that was found to be done when it was to be deleted. */
  const [done, setDone] = useState<CalendarSheetData>();
  const deletion = item && deletionOf(item);
  if (!deletion) return null;

  const confirm = () =>
    write(async (answer) => {
      try {
        if (done !== item && (await deletion.takesResult?.())) return setDone(item);
        await deletion.send();
        noteSaved(athleteId);
        if (answer.isSameSession()) Toaster(deletion.done);
        onDeleted();
      } catch (failure) {
        await reportFailure(failure, answer, { title: 'native.nf6d4916df6c2' });
      }
      onClose();
    });

  return (
    <DeleteDialog
      visible
      {...deletionQuestion(deletion.kind)}
      {...(done === item && { question: t('calendar.doneMeanwhile') })}
      busy={busy}
      onConfirm={confirm}
      onClose={onClose}
    />
  );
}
