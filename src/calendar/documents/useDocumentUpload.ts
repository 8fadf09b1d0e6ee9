import { useEffect, useState } from 'react';
import { ApiService } from '#/backend/api/apiService';
import { discardFiles, pickFiles } from '#/backend/files/ownFiles';
import { explainFailure } from '#/backend/http/requestHandler';
import { validUserId } from '#/backend/store/ids';
import { noteSaved } from '#/backend/store/saved';
import type { HealthDocument, Id } from '#/backend/types';
import type { TextKey } from '#/locale/texts';
import { t } from '#/locale/translate';
import type { LocalFile } from '#/platform/localFile';
import { Toaster, type ToastMessage } from '#/shell/chrome/Toaster';
import { reportFailure } from '#/shell/requests/reportFailure';
import { useRequestGuard } from '#/shell/requests/useRequestGuard';
import { pollHealthDocumentAnalysis, sendHealthDocument } from './analysis';

interface DocumentUploadOptions {
  visible: boolean;
  userId: Id | undefined;
  testDateHint: string | undefined;
  /** Gets the save's token after an analysis that found something, while the user waits for it. */
  onSuccess: ((token: number) => void) | undefined;
  onClose: () => void;
}

/**
 * One report on its way to the server. Once it is there the user may go: what was read from it is
 * then told in a message.
 */
export function useDocumentUpload({
  visible,
  userId,
  testDateHint,
  onSuccess,
  onClose,
}: DocumentUploadOptions) {
  // A sheet that was closed no longer waits for what it sent.
  const { write, busy } = useRequestGuard(userId, Number(visible));
  const [file, setFile] = useState<LocalFile>();
  const [note, setNote] = useState('');
  const [phase, setPhase] = useState<'uploading' | 'analysing'>();
  const [error, setError] = useState('');
  useEffect(() => (file ? () => void discardFiles([file]) : undefined), [file]);

  const pick = () =>
    write(async ({ isCurrent }) => {
      try {
        const types = ['application/pdf', 'image/*'];
        const [chosen] = await pickFiles({ types, fitPhotos: true });
        if (!chosen) return;
        if (!isCurrent()) return void discardFiles([chosen]);
        setFile(chosen);
        setError('');
      } catch (failure) {
        const [text1, text2] = [t('native.n28954419dfe6'), t('native.na7a1b4375dd0')];
        Toaster({ type: 'error', text1, text2 }, failure);
      }
    });

  const upload = () =>
    write(async (answer) => {
      if (!file) return;
      if (userId === undefined || !validUserId(userId)) {
        Toaster({ type: 'error', text1: t('native.n773563281486') });
        return;
      }
      setError('');
      setPhase('uploading');
      try {
        const report = { athleteId: userId, file, testDay: testDateHint, note };
        const id = await sendHealthDocument(report);
        setPhase('analysing');
        const document = await pollHealthDocumentAnalysis(ApiService.getHealthDocument, id, {
          isWanted: answer.isSameSession,
        });
        if (!answer.isSameSession()) return;
        const token = noteSaved(userId);
        const message = analysisMessage(document);
        Toaster(message);
        if (!answer.isCurrent()) return;
        if (message.type === 'error') {
          setError(message.text2 ?? '');
          return;
        }
        if (document) onSuccess?.(token);
        onClose();
      } catch (failure) {
        const fallback = t('display.se64a1b00a3b3');
        setError(explainFailure(failure, fallback));
        await reportFailure(failure, answer, { title: 'native.n28954419dfe6', fallback });
      } finally {
        setPhase(undefined);
      }
    });

  return { file, note, setNote, phase, error, busy, pick, upload };
}

/** What became of a document; without one its analysis takes longer than anybody waits. */
function analysisMessage(document: HealthDocument | undefined): ToastMessage {
  const say = (type: ToastMessage['type'], title: TextKey, text2: string): ToastMessage => ({
    type,
    text1: t(title),
    text2,
  });
  const saved = { p0: document?.saved_metrics?.length ?? 0 };
  switch (document?.status) {
    case undefined:
      return say('info', 'native.n39402c4d8636', t('calendarUpload.pending'));
    case 'failed':
      return say(
        'error',
        'native.n28954419dfe6',
        document.error_message || t('display.s96c62ad19e50'),
      );
    case 'partial':
      return say('info', 'native.n531335b2e1db', t('native.nb13da9a3d5d9', saved));
    default:
      return say('success', 'native.n13ba0e29351e', t('native.n45a36bb6408b', saved));
  }
}
