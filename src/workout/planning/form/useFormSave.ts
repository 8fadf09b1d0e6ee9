import { useState } from 'react';
import { noteSaved } from '#/backend/store/saved';
import { getState } from '#/backend/store/store';
import type { Id } from '#/backend/types';
import { usePickedFiles } from '#/calendar/entries/notes/usePickedFiles';
import { orEarlier, savedText } from '#/calendar/entries/savedText';
import { t } from '#/locale/translate';
import { systemAlert } from '#/platform/alert';
import { Toaster } from '#/shell/chrome/Toaster';
import { createJoin } from '#/shell/requests/joinChanges';
import { reportFailure } from '#/shell/requests/reportFailure';
import { useRequestGuard } from '#/shell/requests/useRequestGuard';
import { createAttachmentSender } from '../../detail/summary/attachments/attachmentSender';
import { createLibraryWriter } from '../../library/libraryWrites';
import { LinkedMeanwhile, type Report } from '../entry/linkedMeanwhile';
import { asSaved, type FormOpening, type FormState, isChanged, isQuickEntry } from './formState';
import { isExercise } from './readRecord';
import { createWorkoutSaver, saveChangedWorkout, saveExercise } from './saveWorkout';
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

/** Saves what the form holds, with the files that were picked for it. */
export function useFormSave(
  opening: FormOpening,
  form: WorkoutFormState,
  creation: WorkoutCreation,
) {
  const { state, stored, athleteId, loading } = form;
  const picked = usePickedFiles();
  const [saved, setSaved] = useState<number>();
  const { busy, write } = useRequestGuard();
  const [library] = useState(createLibraryWriter);
  const [attach] = useState(createAttachmentSender);
  const [join] = useState(createJoin);
  const [heard, hear] = useState<Report>();

  async function send(): Promise<readonly Id[]> {
    const state = asSaved(form.state);
    if (isExercise(opening)) return saveExercise(state, opening.libraryId, stored, library, join);
    if (athleteId !== undefined) {
      const { files, remove: onUploaded } = picked;
      const job = { join, heard, state, athleteId, files, attach, onUploaded };
      if (!stored) {
        creation.settleAthlete(athleteId);
        return creation.save(job);
      }
      await saveChangedWorkout(job, stored);
    }
    return [];
  }

  const run = () =>
    write(async (answer) => {
      let others: readonly Id[];
      try {
        others = await send();
      } catch (failure) {
        if (failure instanceof LinkedMeanwhile) hear(failure.report);
        return reportFailure(failure, answer);
      }
      // The library is the user's own, whoever is selected.
      const token = noteSaved(isExercise(opening) ? getState().Me?.user?.id : athleteId);
      if (!answer.isSameSession()) return;
      const added = isExercise(opening)
        ? orEarlier(t('native.n2ebb39d452c5'), others)
        : savedText('native.n2ff0c24e8034', state.date, athleteId, others);
      const [text1, text2] = stored
        ? [t('native.n7eaecfa0f69d'), t('native.nb6e7a1e357e3')]
        : [t('native.n86a68c618943'), added];
      Toaster({ type: 'success', text1, text2 });
      setSaved(token);
    });

  const save = (): void => {
    const wrong = whatIsWrong(state, isExercise(opening) || athleteId !== undefined);
    const go = () => picked.keepFor(run());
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
