import { useIsFocused } from '@react-navigation/native';
import { useEffect, useEffectEvent, useState } from 'react';
import { ApiService } from '#/backend/api/apiService';
import { answerField } from '#/backend/api/readers';
import { noteSaved } from '#/backend/store/saved';
import { useAppSelector } from '#/backend/store/store';
import type { CalendarEvent, Id } from '#/backend/types';
import { leaveEndedSession } from '#/shell/requests/endedSession';
import type { AnswerChecks } from '#/shell/requests/requestGuard';
import { useRequestGuard } from '#/shell/requests/useRequestGuard';
import { useAppReturn } from '#/shell/requests/useSignals';
import { useEntryAthlete } from '../entryAthlete';
import { usesAthleteEvents } from './asAthlete';

/** An event that is read anew each time the user comes to it, and after each save. */
export function useEvent(id: Id, userId: Id | undefined, onDeleted: () => void) {
  const asAthlete = useAppSelector(({ Me }) => usesAthleteEvents(Me?.user));
  const refresh = useAppSelector((state) => state.refresh);
  const selected = useEntryAthlete();
  const focused = useIsFocused();
  const [event, setEvent] = useState<CalendarEvent>();
  const [loading, setLoading] = useState(false);
  const [failure, setFailure] = useState<unknown>();
  const { busy, write, startRead } = useRequestGuard();
  const owner = event?.user_id ?? userId ?? selected;

  const fail = async (reason: unknown, { isInFront }: AnswerChecks, asked: boolean) => {
    if ((await leaveEndedSession(reason, { overForms: asked })) || !isInFront()) return;
    setFailure(reason);
    setLoading(false);
  };

  const load = async (): Promise<void> => {
    const answer = startRead();
    setLoading(true);
    setFailure(undefined);
    try {
      const found = answerField(await ApiService.getEventDay(id, asAthlete), 'event');
      if (!answer.isInFront()) return;
      setEvent(found);
      setLoading(false);
    } catch (reason) {
      await fail(reason, answer, false);
    }
  };
  const open = useEffectEvent(() => void load());
  // biome-ignore lint/correctness/useExhaustiveDependencies: a save, or another way to the server
  useEffect(() => {
    if (focused) open();
  }, [focused, refresh, asAthlete]);
  useAppReturn(load);

  /** Ends in either case; a failure is among what the screen shows. */
  const remove = () =>
    write(async (answer) => {
      try {
        await ApiService.deleteEvent(id, asAthlete);
      } catch (reason) {
        return fail(reason, answer, true);
      }
      noteSaved(owner);
      if (answer.isInFront()) onDeleted();
    });

  return { event, owner, busy: loading || busy, failure, load, remove };
}
