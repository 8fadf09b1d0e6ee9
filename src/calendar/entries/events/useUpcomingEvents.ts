import { useEffect, useEffectEvent, useState } from 'react';
import { ApiService } from '#/backend/api/apiService';
import { answerList, recordsOf } from '#/backend/api/readers';
import type { CalendarEvent } from '#/backend/types';
import { leaveEndedSession } from '#/shell/requests/endedSession';
import { useRequestGuard } from '#/shell/requests/useRequestGuard';
import { useAppReturn, useSaves } from '#/shell/requests/useSignals';
import { useEntryAthlete } from '../entryAthlete';

/** The list that the screen was opened with, until there may be a newer one. */
export function useUpcomingEvents(given: CalendarEvent[] | undefined): CalendarEvent[] {
  const athleteId = useEntryAthlete();
  const [list, setList] = useState({ athleteId, events: recordsOf(given) });
  const [opened, setOpened] = useState(given);
  if (opened !== given) {
    setOpened(given);
    setList({ athleteId, events: recordsOf(given) });
  }
  const { startRead } = useRequestGuard(athleteId);

  const reload = async (): Promise<void> => {
    const { isCurrent } = startRead();
    try {
      const answer = await ApiService.getAthleteHome(athleteId, { force: true });
      if (!isCurrent()) return;
      setList({ athleteId, events: answerList(answer, 'up_coming_events') });
    } catch (failure) {
      await leaveEndedSession(failure);
    }
  };
  useSaves(athleteId, reload);
  useAppReturn(reload);

  const isOther = list.athleteId !== athleteId;
  const load = useEffectEvent(() => void reload());
  useEffect(() => {
    if (isOther) load();
  }, [isOther]);
  return isOther ? [] : list.events;
}
