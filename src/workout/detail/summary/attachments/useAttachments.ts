import { useState } from 'react';
import { ApiService } from '#/backend/api/apiService';
import { openFile } from '#/backend/files/openFile';
import { discardFiles, pickFiles } from '#/backend/files/ownFiles';
import { mayBeStored } from '#/backend/http/errors';
import { noteWorkoutSaved } from '#/backend/services/savedWorkouts';
import type { SavedAttachment } from '#/backend/types';
import type { TextKey } from '#/locale/texts';
import { t } from '#/locale/translate';
import { systemAlert } from '#/platform/alert';
import type { LocalFile } from '#/platform/localFile';
import { nameList } from '#/shell/chrome/athleteName';
import { Toaster } from '#/shell/chrome/Toaster';
import { showFailure } from '#/shell/requests/reportFailure';
import type { AnswerChecks } from '#/shell/requests/requestGuard';
import { useRequestGuard } from '#/shell/requests/useRequestGuard';
import {
  ATTACHMENT_ACCEPT,
  type AttachmentKind,
  attachmentFailure,
  PHONE_PHOTOS,
  validAttachments,
} from '#/workout-model/attachments';
import type { Attachment } from './attachmentFiles';
import { createAttachmentSender } from './attachmentSender';

const FAILED = 'workoutAttachments.failed';

/** Adds, opens and removes the files of a workout, one thing at a time. */
export function useAttachments(
  workoutId: number,
  stored: readonly SavedAttachment[],
  onChanged: () => void,
) {
  const { write, busy } = useRequestGuard(workoutId);
  const [error, setError] = useState<TextKey | ''>('');
  const [sending, setSending] = useState(false);
  const [attach] = useState(createAttachmentSender);

  const run = (work: (answer: AnswerChecks) => Promise<void>) =>
    write(async (answer) => {
      setError('');
      try {
        await work(answer);
      } catch (failure) {
        const why = attachmentFailure(failure);
        await showFailure(failure, answer, () => setError(why), { fallback: t(why) });
        // Nobody knows whether it was stored: the list will show it.
        if (mayBeStored(failure)) onChanged();
      } finally {
        setSending(false);
      }
    });

  async function send(files: readonly LocalFile[], answer: AnswerChecks): Promise<boolean> {
    if (files.length === 0) return false;
    if (!validAttachments(files)) {
      setError('workoutAttachments.invalid');
      return false;
    }
    setSending(true);
    const added = await attach(workoutId, files, stored);
    // The workout has changed even if nobody looks at it any more.
    if (answer.isSameSession()) {
      const others = stored.filter(({ id }) => !added.some((file) => file.id === id));
      if (added.length > 0) noteWorkoutSaved(workoutId, { files: [...others, ...added] });
      const text2 = nameList(files.map(({ name }) => name));
      Toaster({ type: 'success', text1: t('native.n86a68c618943'), text2 });
      onChanged();
    }
    return answer.isCurrent();
  }

  return {
    busy,
    /** Something is on its way to the server, and not only being chosen. */
    sending,
    error,
    setError,
    showFailure: (failed: boolean) => setError(failed ? FAILED : ''),
    /** Calls back once the chosen files are stored. */
    add: (kind: AttachmentKind, onAdded: () => void) =>
      run(async (answer) => {
        const types = ATTACHMENT_ACCEPT[kind].split(',');
        const fitPhotos = kind === 'image';
        if (fitPhotos) types.push(...PHONE_PHOTOS);
        const files = await pickFiles({ types, several: true, fitPhotos });
        try {
          if (await send(files, answer)) onAdded();
        } finally {
          await discardFiles(files);
        }
      }),
    open: (file: Attachment) => run(() => openFile(file)),
    remove: (file: Attachment) => {
      const confirmed = () =>
        run(async ({ isSameSession }) => {
          await ApiService.deleteWorkoutAttachments(file.id);
          if (!isSameSession()) return;
          noteWorkoutSaved(workoutId, { files: stored.filter(({ id }) => id !== file.id) });
          onChanged();
        });
      systemAlert(t('workoutAttachments.removeConfirm'), file.name, [
        { text: t('workoutAttachments.cancel'), cancel: true },
        { text: t('workoutAttachments.remove'), destructive: true, onPress: confirmed },
      ]);
    },
  };
}
