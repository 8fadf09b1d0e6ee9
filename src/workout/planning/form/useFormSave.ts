import { useState } from 'react';
import { ApiService } from '#/backend/api/apiService';
import { noteSaved } from '#/backend/store/saved';
import type { Id } from '#/backend/types';
import { shortFormDay } from '#/calendar/entries/formDay';
import { usePickedFiles } from '#/calendar/entries/notes/usePickedFiles';
import { t } from '#/locale/translate';
import { systemAlert } from '#/platform/alert';
import { Toaster } from '#/shell/chrome/Toaster';
import { reportFailure } from '#/shell/requests/reportFailure';
import { useRequestGuard } from '#/shell/requests/useRequestGuard';
import { exerciseRecord } from './formBody';
import { type FormOpening, type FormState, isChanged, isQuickEntry } from './formState';
import { editsWorkout } from './readRecord';
import { createWorkoutSaver, saveChangedWorkout } from './saveWorkout';
import type { WorkoutFormState } from './useWorkoutForm';
import { whatIsWrong } from './whatIsWrong';

/** How far a new workout has come on its way to the server; forms in a row may share it. */
export function useWorkoutCreation() {
  const [save] = useState(createWorkoutSaver);
  /** From the first attempt on it belongs to one athlete, whoever is selected by then. */
  const [athleteId, settleAthlete] = useState<Id>();
  return { save, athleteId, settleAthlete };
}

export type WorkoutCreation = ReturnType<typeof useWorkoutCreation>;

/** Steps that were built before the user went back to the quick entry, which has none. */
const losesSteps = (state: FormState): boolean =>
  isQuickEntry(state) && state.settingsConfirmed && state.dragData.length > 0;

const KEY = /^(actualEntry|workoutAttachments)\.\w+$/;

/** What the app itself has refused says so by the key of its text. */
const worded = (failure: unknown): unknown =>
  failure instanceof Error && KEY.test(failure.message) ? new Error(t(failure.message)) : failure;

/** Saves what the form holds, with the files that were picked for it. */
export function useFormSave(
  opening: FormOpening,
  form: WorkoutFormState,
  creation: WorkoutCreation,
) {
  const { state, stored, athleteId, loading } = form;
  const { route, libraryId = 0 } = opening;
  const picked = usePickedFiles();
  const [saved, setSaved] = useState<number>();
  const { busy, write } = useRequestGuard();

  async function send(athlete: Id): Promise<void> {
    const job = { state, athleteId: athlete, files: picked.files, onUploaded: picked.remove };
    if (route === 'library') {
      await ApiService.addExercise(libraryId, {
        data: { exercise: exerciseRecord(state), tags: null },
      });
    } else if (!stored) {
      creation.settleAthlete(athlete);
      await creation.save(job);
    } else if (editsWorkout(opening)) {
      await saveChangedWorkout(job, stored);
    } else {
      const exercise = exerciseRecord(state, stored);
      await ApiService.updateExercise({ data: { exercise, tags: null } }, stored.id);
    }
  }

  const run = (athlete: Id) =>
    write(async (answer) => {
      try {
        await send(athlete);
      } catch (failure) {
        return reportFailure(worded(failure), answer);
      }
      const token = noteSaved(athlete);
      if (!answer.isSameSession()) return;
      const [text1, text2] = stored
        ? [t('native.n7eaecfa0f69d'), t('native.nb6e7a1e357e3')]
        : [t('native.n86a68c618943'), t('native.n2ff0c24e8034', { p0: shortFormDay(state.date) })];
      Toaster({ type: 'success', text1, text2 });
      setSaved(token);
    });

  const save = (): void => {
    const wrong = whatIsWrong(state, athleteId);
    const go = () => picked.keepFor(run(athleteId as Id));
    if (wrong) Toaster({ type: 'error', ...wrong });
    else if (!losesSteps(state)) go();
    else {
      systemAlert(t('auditFixes.unsavedTitle'), t('auditFixes.unsavedBody'), [
        { text: t('auditFixes.keepEditing'), cancel: true },
        { text: t('auditFixes.discard'), destructive: true, onPress: go },
      ]);
    }
  };

  return {
    picked,
    saving: busy,
    save,
    saved,
    dirty: !loading && (isChanged(state) || picked.files.length > 0),
  };
}

export type FormSave = ReturnType<typeof useFormSave>;
