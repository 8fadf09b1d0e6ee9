import { useEffect, useEffectEvent, useRef } from 'react';
import { sameId } from '#/backend/store/ids';
import type { Athlete, User } from '#/backend/types';
import { t } from '#/locale/translate';
import { useLocale } from '#/locale/useLocale';
import { systemAlert } from '#/platform/alert';
import { athleteName, nameList } from '#/shell/chrome/athleteName';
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
  /** All whom the user may record for. */
  athletes: readonly (Athlete | User)[];
  onReview: (found: RecordingSession) => void;
  /** There are several. */
  onList: () => void;
}

/**
 * Offers what was cut off, or has never reached the server, whenever the recorder is opened. Whom a coach had
 * selected is forgotten when the app ends: where the present athlete has nothing, the last one that was cut off
 * is offered, whosever it is.
 */
export function useUnfinishedOffer(ownerId: number, { athletes, onReview, onList }: Offer) {
  const { locale } = useLocale();
  /** Of another athlete: whoever then chooses one after the other isn't asked each time. */
  const offered = useRef<string>(undefined);
  const review = useEffectEvent(([session, ...others]: RecordingSession[]) => {
    if (session && others.length === 0) onReview(session);
    else onList();
  });
  const look = useEffectEvent(() => {
    const kept = new Set(RecordingStorage.getStoredRecordings().map(({ id }) => id));
    const isLeft = ({ id }: RecordingSession) => kept.has(id) && !isRecordingShown(id);
    const ask = (found: RecordingSession[], text: string) =>
      systemAlert(t('recorder.unfinished.title'), text, [
        { text: t('recorder.unfinished.later'), cancel: true },
        { text: t('recorder.unfinished.review'), onPress: () => review(found) },
      ]);

    const own = RecordingStorage.getOfferedSessions(ownerId);
    const found = own.filter(isLeft);
    const count = found.length;
    if (count > 1) return ask(found, t('recorder.unfinished.several', { count }));
    if (count === 1) return ask(found, t('recorder.unfinished.body'));
    if (own.length > 0) return forget(own.filter(({ id }) => !kept.has(id)));

    const all = RecordingStorage.getOfferedSessions(...athletes.map(({ id }) => Number(id)));
    const last = all.find((session) => session.status !== 'finished' && isLeft(session));
    const athlete = athletes.find(({ id }) => sameId(id, last?.userId));
    if (!last || !athlete || last.id === offered.current) return;
    offered.current = last.id;
    const name = nameList([athleteName(athlete)]);
    ask([last], t('recorder.unfinished.other', { name }));
  });
  // biome-ignore lint/correctness/useExhaustiveDependencies: asked again in another language
  useEffect(() => {
    let wanted = ownerId > 0;
    const offer = async () => {
      await RecordingStorage.prepare();
      if (wanted && RecordingService.getStatus() === 'idle') look();
    };
    void offer();
    return () => {
      wanted = false;
    };
  }, [ownerId, locale]);
}
