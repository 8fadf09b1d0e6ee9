import { useEffect, useEffectEvent } from 'react';
import { t } from '#/locale/translate';
import { useLocale } from '#/locale/useLocale';
import { systemAlert } from '#/platform/alert';
import { RecordingService } from '../engine/RecordingService';
import { RecordingStorage } from '../storage/RecordingStorage';
import { isRecordingShown } from '../summary/recordedRides';
import type { RecordingSession } from '../types';

/** Says of recordings that ended before their first sample was kept that nothing is left, and only once. */
function forget(empty: RecordingSession[]): void {
  if (empty.length === 0) return;
  systemAlert(t('recorder.unfinished.failed'), t('recorder.unfinished.empty'));
  for (const { id } of empty) RecordingStorage.reviewSession(id);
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
    if (session && others.length === 0) onReview(session);
    else onList();
  });
  // biome-ignore lint/correctness/useExhaustiveDependencies: asked again in another language
  useEffect(() => {
    let wanted = ownerId > 0;
    const offer = async () => {
      await RecordingStorage.prepare();
      if (!wanted || RecordingService.getStatus() !== 'idle') return;
      const offered = RecordingStorage.getOfferedSessions(ownerId);
      const kept = new Set(RecordingStorage.getStoredRecordings().map(({ id }) => id));
      const found = offered.filter(({ id }) => kept.has(id) && !isRecordingShown(id));
      const count = found.length;
      if (count === 0) return forget(offered.filter(({ id }) => !kept.has(id)));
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
