import { useState } from 'react';
import { discardFiles, pickFiles } from '#/backend/files/ownFiles';
import { noteSaved } from '#/backend/store/saved';
import type { Id } from '#/backend/types';
import { Toaster } from '#/shell/chrome/Toaster';
import { showToast } from '#/shell/chrome/toastSurface';
import { reportFailure } from '#/shell/requests/reportFailure';
import { useRequestGuard } from '#/shell/requests/useRequestGuard';
import { uploadedDay, uploadMessage } from './uploadMessages';
import { type UploadProgress, uploadCalendarFiles } from './uploadRun';

interface UploadPlace {
  athleteId: Id | undefined;
  dateKey: string;
  /** Shows a day once its files are there, unless the user has gone on meanwhile. */
  onUploaded: (dateKey: string) => void;
}

/** Lets the user choose files and brings them into an athlete's calendar, one run at a time. */
export function useCalendarUpload({ athleteId, dateKey, onUploaded }: UploadPlace) {
  const { write, busy } = useRequestGuard(athleteId);
  const [progress, setProgress] = useState<UploadProgress>();

  const pickFile = () =>
    write(async (answer) => {
      if (athleteId === undefined) return;
      try {
        const unreadable: unknown[] = [];
        const onUnreadable = (failure: unknown) => unreadable.push(failure);
        const files = await pickFiles({ several: true, onUnreadable });
        if (files.length + unreadable.length === 0) return;
        // Alone, it is told by its name.
        if (files.length === 0 && unreadable.length === 1) {
          return await reportFailure(unreadable[0], answer);
        }
        const place = { athleteId, dateKey, isCurrent: answer.isCurrent, onProgress: setProgress };
        const report = await uploadCalendarFiles(files, place).finally(() => discardFiles(files));
        report.failedDocuments += unreadable.length;
        if (!answer.isSameSession()) return;
        noteSaved(athleteId);
        const message = uploadMessage(report);
        // Without a line a toast speaks of that alone, and these files needn't be sent once more.
        if (message) (report.waitingWorkouts > 0 ? showToast : Toaster)(message);
        const day = uploadedDay(report);
        if (day && answer.isCurrent()) onUploaded(day);
      } catch (failure) {
        await reportFailure(failure, answer);
      } finally {
        setProgress(undefined);
      }
    });

  return { pickFile, busy, progress: busy ? progress : undefined };
}
