import { useEffect, useEffectEvent } from 'react';
import { t } from '#/locale/translate';
import { useLocale } from '#/locale/useLocale';
import { systemAlert } from '#/platform/alert';
import { RecordingService } from '../engine/RecordingService';
import { RecordingStorage } from '../storage/RecordingStorage';
import type { FinishedRecording, RecordingSession } from '../types';

function recover({ id, awaitsUpload }: RecordingSession): FinishedRecording | null {
  let recording: FinishedRecording | null = null;
  try {
    recording = RecordingStorage.readRecording(id);
  } catch {
    systemAlert(t('recorder.unfinished.failed'), t('recorder.unfinished.empty'));
  }
  try {
    // One that ended before its first sample was kept would be offered for ever.
    if (!awaitsUpload || !recording) RecordingStorage.updateSessionStatus(id, 'finished');
  } catch {
    // A full phone offers it once more; what it holds can be sent and exported all the same.
  }
  return recording;
}

/** Offers what was cut off, or has never reached the server, whenever the recorder is opened. */
export function useUnfinishedOffer(ownerId: number, onReview: (found: FinishedRecording) => void) {
  const { locale } = useLocale();
  const review = useEffectEvent((session: RecordingSession) => {
    const recording = recover(session);
    if (recording) onReview(recording);
  });
  // biome-ignore lint/correctness/useExhaustiveDependencies: asked again in another language
  useEffect(() => {
    let wanted = ownerId > 0;
    const offer = async () => {
      await RecordingStorage.prepare();
      if (!wanted || RecordingService.getStatus() !== 'idle') return;
      const session = RecordingStorage.getOfferedSession(ownerId);
      if (!session) return;
      systemAlert(t('recorder.unfinished.title'), t('recorder.unfinished.body'), [
        { text: t('recorder.unfinished.later'), cancel: true },
        { text: t('recorder.unfinished.review'), onPress: () => review(session) },
      ]);
    };
    void offer();
    return () => {
      wanted = false;
    };
  }, [ownerId, locale]);
}
