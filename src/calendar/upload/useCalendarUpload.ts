import { useState } from 'react';
import { discardFiles, pickFiles } from '#/backend/files/ownFiles';
import { extractApiErrorMessage } from '#/backend/http/requestHandler';
import { noteSaved } from '#/backend/store/saved';
import type { Id } from '#/backend/types';
import { t } from '#/locale/translate';
import { Toaster } from '#/shell/chrome/Toaster';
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
    write(async ({ isSameSession, isCurrent }) => {
      if (athleteId === undefined) return;
      try {
        const files = await pickFiles({ several: true });
        if (files.length === 0) return;
        const place = { athleteId, dateKey, isCurrent, onProgress: setProgress };
        const report = await uploadCalendarFiles(files, place).finally(() => discardFiles(files));
        if (!isSameSession()) return;
        noteSaved(athleteId);
        const message = uploadMessage(report);
        if (message) Toaster(message);
        const day = uploadedDay(report);
        if (day && isCurrent()) onUploaded(day);
      } catch (failure) {
        const { code = '' } = (failure ?? {}) as { code?: string };
        const text2 = extractApiErrorMessage(failure, '');
        const text1 = t('native.na1ce28b1f77a', { p0: code }).trim();
        if (isSameSession()) Toaster({ type: 'error', text1, text2 }, failure);
      } finally {
        setProgress(undefined);
      }
    });

  return { pickFile, busy, progress: busy ? progress : undefined };
}
