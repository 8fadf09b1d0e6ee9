import { saveServerFile } from '#/backend/files/openFile';
import type { WorkoutRecord } from '#/backend/types';
import { t } from '#/locale/translate';
import { reportFailure } from '#/shell/requests/reportFailure';
import { useRequestGuard } from '#/shell/requests/useRequestGuard';
import { workoutFitFile } from './workoutFile';

/** Hands the workout's FIT file to the user. */
export function useWorkoutDownload(workout: WorkoutRecord | undefined) {
  const { write, busy } = useRequestGuard(workout?.id);
  const file = workout && workoutFitFile(workout);
  const download = () =>
    write(async (answer) => {
      try {
        if (file) await saveServerFile(file);
      } catch (failure) {
        await reportFailure(failure, answer, {
          title: 'native.n28954419dfe6',
          fallback: t('native.nbabe242252ff'),
        });
      }
    });
  return { hasFile: file !== undefined, busy, download: () => void download() };
}
