/*
 * Loads what the share page is made of and then hands its modal back as `page`, which is null
 * until that is there. Closing drops the input, so the next opening loads it afresh.
 */
import { useState } from 'react';
import type { Id } from '#/backend/types';
import { t } from '#/locale/translate';
import { systemAlert } from '#/platform/alert';
import { leaveEndedSession } from '#/shell/requests/endedSession';
import { useRequestGuard } from '#/shell/requests/useRequestGuard';
import type { ShareInput } from './loadShareInput';
import { WorkoutShareModal } from './WorkoutShareModal';

/** Opens the page in which a workout becomes a picture, once it has what that is made of. */
export function useWorkoutShare(workoutId: Id, load: () => Promise<ShareInput>) {
  const { write, busy } = useRequestGuard(workoutId);
  const [input, setInput] = useState<ShareInput | null>(null);

  const open = () =>
    write(async ({ isInFront }) => {
      try {
        const loaded = await load();
        if (isInFront()) setInput(loaded);
      } catch (failure) {
        // A failure that this call handles gets no alert; another one is told only if the screen
        // is still in front.
        if (await leaveEndedSession(failure, { overForms: true })) return;
        if (!isInFront()) return;
        systemAlert(t('workoutShareAndroid.title'), t('workoutShareAndroid.exportError'));
      }
    });

  return {
    busy,
    open: () => void open(),
    page: input && <WorkoutShareModal {...input} onClose={() => setInput(null)} />,
  };
}
