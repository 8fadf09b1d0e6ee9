import { useState } from 'react';
import { ApiService } from '#/backend/api/apiService';
import type { Id, WorkoutRecord } from '#/backend/types';
import { DeleteDialog } from '#/design/sheets/DeleteDialog';
import { t } from '#/locale/translate';
import { Toaster } from '#/shell/chrome/Toaster';
import { reportFailure } from '#/shell/requests/reportFailure';
import type { AnswerChecks } from '#/shell/requests/requestGuard';
import { useRequestGuard } from '#/shell/requests/useRequestGuard';
import { isDoneMeanwhile } from '#/workout-model/outcomes/doneMeanwhile';
import { workoutOutcomeState } from '#/workout-model/outcomes/outcome';

interface DeleteWorkoutDialogProps {
  visible: boolean;
  workoutId: Id;
  /** As it is shown. */
  workout: WorkoutRecord | undefined;
  onDeleted: (answer: AnswerChecks) => void;
  onClose: () => void;
}

/** Asks before the workout is deleted; after a failure it may be tried again. */
export function DeleteWorkoutDialog({
  visible,
  workoutId,
  workout,
  onDeleted,
  onClose,
}: DeleteWorkoutDialogProps) {
  const { write, busy } = useRequestGuard(workoutId);
  const [doneMeanwhile, setDoneMeanwhile] = useState(false);
  const isKnownAsDone =
    doneMeanwhile || (workout !== undefined && workoutOutcomeState(workout).done);
  const confirm = () =>
    write(async (answer) => {
      try {
        if (!isKnownAsDone && (await isDoneMeanwhile(workoutId))) return setDoneMeanwhile(true);
        await ApiService.deleteWorkout(workoutId);
      } catch (failure) {
        await reportFailure(failure, answer);
        return;
      }
      if (answer.isSameSession()) {
        const text2 = t('native.n5458187e11c6');
        Toaster({ type: 'success', text1: t('native.n1443bc3d141b'), text2 });
      }
      onClose();
      onDeleted(answer);
    });
  return (
    <DeleteDialog
      visible={visible}
      title={t('native.n2b1ce5f085e6')}
      question={t(doneMeanwhile ? 'calendar.doneMeanwhile' : 'native.n160f4bea2358')}
      yes={t('native.n13159f8c7432')}
      busy={busy}
      onConfirm={() => void confirm()}
      onClose={onClose}
    />
  );
}
