/*
 * Loads the check-ins at once, on a timer and when the app returns, as long as the screen has
 * focus. Each outcome goes through show, which folds it into the held state. A failure keeps the
 * earlier records unless isRefused recognises it as a refusal, which empties them.
 */
import { useIsFocused } from '@react-navigation/native';
import { useEffect, useState } from 'react';
import { isRefused } from '#/backend/http/errors';
import { subscribeAppReturn } from '#/backend/services/appReturn';
import { isAppActive } from '#/platform/appState';
import { dailyCheckinApi } from '../checkinApi';
import type { DailyCheckinRecord } from '../types';

const RELOAD_MS = 60_000;

interface AthleteCheckins {
  athleteId: number;
  records: DailyCheckinRecord[];
  state: 'loading' | 'failed' | 'loaded';
}

const none = (athleteId: number): AthleteCheckins => ({ athleteId, records: [], state: 'loading' });

/** An athlete's check-ins for his coach, read again every minute while somebody looks at them. */
export function useAthleteCheckins(athleteId: number, coachId: number): AthleteCheckins {
  const focused = useIsFocused();
  const [held, setHeld] = useState<AthleteCheckins>();
  useEffect(() => {
    if (!focused) return undefined;
    const api = dailyCheckinApi(coachId);
    // Set on cleanup, so that an answer arriving after a change of athlete, coach or focus is
    // dropped.
    let left = false;
    const show = (read: (before: AthleteCheckins) => AthleteCheckins) => {
      if (left) return;
      setHeld((held) => {
        const next = read(held?.athleteId === athleteId ? held : none(athleteId));
        // What says nothing new draws nothing anew.
        return JSON.stringify(next) === JSON.stringify(held) ? held : next;
      });
    };
    const load = () => {
      // The timer keeps running in the background, but sends nothing there.
      if (!isAppActive()) return;
      api.history(athleteId).then(
        (records) => show(() => ({ athleteId, records, state: 'loaded' })),
        (failure) =>
          show(({ records }) => ({
            athleteId,
            records: isRefused(failure) ? [] : records,
            state: 'failed',
          })),
      );
    };
    load();
    const timer = setInterval(load, RELOAD_MS);
    const stopListening = subscribeAppReturn(load);
    return () => {
      left = true;
      clearInterval(timer);
      stopListening();
    };
  }, [athleteId, coachId, focused]);
  // Right after athleteId changes, held still belongs to the previous athlete; his records must
  // not appear under the new one.
  return held?.athleteId === athleteId ? held : none(athleteId);
}
