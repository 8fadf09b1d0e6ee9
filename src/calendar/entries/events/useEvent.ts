import { useState } from 'react';
import { ApiService } from '#/backend/api/apiService';
import type { Read } from '#/backend/api/read';
import { answerField } from '#/backend/api/readers';
import { noteSaved } from '#/backend/store/saved';
import { useAppSelector } from '#/backend/store/store';
import type { CalendarEvent, Id } from '#/backend/types';
import { leaveEndedSession } from '#/shell/requests/endedSession';
import { reportFailure } from '#/shell/requests/reportFailure';
import { useRead } from '#/shell/requests/useRead';
import { useRequestGuard } from '#/shell/requests/useRequestGuard';
import { useNextLook } from '#/shell/requests/useSignals';
import { useEntryAthlete } from '../entryAthlete';
import { usesAthleteEvents } from './asAthlete';

const eventOf = (id: Id, asAthlete: boolean): Read<{ event?: CalendarEvent }, CalendarEvent> => ({
  name: `event:${id}:${asAthlete}`,
  ask: (options) => ApiService.getEventDay(id, asAthlete, options),
  find: (answer) => answerField(answer, 'event'),
});

/** An event that is read anew each time the user comes to it, and after each save. */
export function useEvent(id: Id, userId: Id | undefined, onDeleted: () => void) {
  const asAthlete = useAppSelector(({ Me }) => usesAthleteEvents(Me?.user));
  const selected = useEntryAthlete();
  // Not every event names its athlete: it stays that of the one whom it was opened for.
  const [openedFor] = useState(selected);
  const { data: event, error, reading, retry } = useRead(eventOf(id, asAthlete));
  const [undeleted, setUndeleted] = useState<unknown>();
  const { busy, write } = useRequestGuard();
  const owner = event?.user_id ?? userId ?? openedFor ?? selected;
  const load = () => {
    setUndeleted(undefined);
    retry();
  };
  useNextLook(() => {
    if (event) load();
  });

  /** Ends in either case; a failure is among what the screen shows. */
  const remove = () =>
    write(async (answer) => {
      try {
        await ApiService.deleteEvent(id, asAthlete);
      } catch (failure) {
        if (!answer.isInFront()) return reportFailure(failure, answer);
        if (!(await leaveEndedSession(failure, { overForms: true }))) setUndeleted(failure);
        return;
      }
      noteSaved(owner);
      if (answer.isInFront()) onDeleted();
    });

  return { event, owner, busy: reading || busy, failure: undeleted ?? error, load, remove };
}
