import { useEffect, useEffectEvent } from 'react';
import { t } from '#/locale/translate';
import { useLocale } from '#/locale/useLocale';
import { systemAlert } from '#/platform/alert';
import { RecordingService } from '../engine/RecordingService';
import { RecordingStorage } from '../storage/RecordingStorage';
import { isRecordingShown } from '../summary/recordedRides';
import type { RecordingSession } from '../types';

/** One that ended before its first sample was kept would be offered for ever. */
function forget({ id }: RecordingSession): void {
  systemAlert(t('recorder.unfinished.failed'), t('recorder.unfinished.empty'));
  RecordingStorage.reviewSession(id);
}

interface Offer {
  onReview: (found: RecordingSession) => void;
  /** There are several. */
  onList: () => void;
}

/** Offers what was cut off, or has never reached the server, whenever the recorder is opened. */
export function useUnfinishedOffer(ownerId: number, { onReview, onList }: Offer) {
  const { locale } = useLocale();
  const review = useEffectEvent(([session, ...others]: RecordingSession[]) => {
    if (!session || others.length > 0) return onList();
    const isKept = RecordingStorage.getStoredRecordings().some(({ id }) => id === session.id);
    if (isKept) onReview(session);
    else forget(session);
  });
  // biome-ignore lint/correctness/useExhaustiveDependencies: asked again in another language
  useEffect(() => {
    let wanted = ownerId > 0;
    const offer = async () => {
      await RecordingStorage.prepare();
      if (!wanted || RecordingService.getStatus() !== 'idle') return;
      const found = RecordingStorage.getOfferedSessions(ownerId).filter(
        ({ id }) => !isRecordingShown(id),
      );
      const count = found.length;
      if (count === 0) return;
      const text = count > 1 ? 'recorder.unfinished.several' : 'recorder.unfinished.body';
      systemAlert(t('recorder.unfinished.title'), t(text, { count }), [
        { text: t('recorder.unfinished.later'), cancel: true },
        { text: t('recorder.unfinished.review'), onPress: () => review(found) },
      ]);
    };
    void offer();
    return () => {
      wanted = false;
    };
  }, [ownerId, locale]);
}
