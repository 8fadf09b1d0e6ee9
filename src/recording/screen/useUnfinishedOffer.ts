import { useEffect, useEffectEvent } from 'react';
import { t } from '#/locale/translate';
import { useLocale } from '#/locale/useLocale';
import { systemAlert } from '#/platform/alert';
import { useRequestGuard } from '#/shell/requests/useRequestGuard';
import { RecordingService } from '../engine/RecordingService';
import { RecordingStorage } from '../storage/RecordingStorage';
import type { FinishedRecording, RecordingSession } from '../types';

async function recover({ id }: RecordingSession): Promise<FinishedRecording | null> {
  try {
    return await RecordingStorage.readRecording(id);
  } catch {
    systemAlert(t('recorder.unfinished.failed'), t('recorder.unfinished.empty'));
  }
  try {
    // One that ended before its first sample was kept would be offered for ever.
    RecordingStorage.updateSessionStatus(id, 'finished');
  } catch {
    // A full phone offers it once more.
  }
  return null;
}

interface Offer {
  onReview: (found: FinishedRecording) => void;
  /** There are several. */
  onList: () => void;
}

/** Offers what was cut off, or has never reached the server, whenever the recorder is opened. */
export function useUnfinishedOffer(ownerId: number, { onReview, onList }: Offer) {
  const { locale } = useLocale();
  const { startRead } = useRequestGuard(ownerId);
  const review = useEffectEvent(async ([session, ...others]: RecordingSession[]) => {
    if (others.length > 0) return onList();
    const { isCurrent } = startRead();
    const recording = session && (await recover(session));
    if (recording && isCurrent()) onReview(recording);
  });
  // biome-ignore lint/correctness/useExhaustiveDependencies: asked again in another language
  useEffect(() => {
    let wanted = ownerId > 0;
    const offer = async () => {
      await RecordingStorage.prepare();
      if (!wanted || RecordingService.getStatus() !== 'idle') return;
      const found = RecordingStorage.getOfferedSessions(ownerId);
      const count = found.length;
      if (count === 0) return;
      const text = count > 1 ? 'recorder.unfinished.several' : 'recorder.unfinished.body';
      systemAlert(t('recorder.unfinished.title'), t(text, { count }), [
        { text: t('recorder.unfinished.later'), cancel: true },
        { text: t('recorder.unfinished.review'), onPress: () => void review(found) },
      ]);
    };
    void offer();
    return () => {
      wanted = false;
    };
  }, [ownerId, locale]);
}
