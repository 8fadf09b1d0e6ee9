import equal from 'fast-deep-equal';
import { useState } from 'react';
import { ApiService } from '#/backend/api/apiService';
import { answerField, answerList } from '#/backend/api/readers';
import { noteSaved } from '#/backend/store/saved';
import { useAppSelector } from '#/backend/store/store';
import type { CalendarEvent, Id, SportTypeNode } from '#/backend/types';
import type { TextKey } from '#/locale/texts';
import { t } from '#/locale/translate';
import { Toaster } from '#/shell/chrome/Toaster';
import type { EventFormParams } from '#/shell/navigation/routeParams';
import { createJoin, newestRecord } from '#/shell/requests/joinChanges';
import { reportFailure } from '#/shell/requests/reportFailure';
import { useLoad } from '#/shell/requests/useLoad';
import { useRequestGuard } from '#/shell/requests/useRequestGuard';
import { useEntryAthlete } from '../entryAthlete';
import { savedText } from '../savedText';
import { usesAthleteEvents } from './asAthlete';
import {
  draftOfEvent,
  draftOfParams,
  type EventDraft,
  eventBody,
  whatIsMissing,
} from './eventDraft';
import { createEventSender } from './sendEvent';

const refuse = (text: TextKey): void =>
  Toaster({ type: 'error', text1: t('native.n28954419dfe6'), text2: t(text) });

/** The event that is made, or changed when it has an id, and its way to the server. */
export function useEventForm(eventId: Id | undefined, data: EventFormParams['data']) {
  const asAthlete = useAppSelector(({ Me }) => usesAthleteEvents(Me?.user));
  const athleteId = useEntryAthlete();
  // A change goes to the athlete whose event was opened, whoever is selected by now.
  const [openedFor] = useState(athleteId);
  const [event, setEvent] = useState<CalendarEvent>();
  const known = event?.user_id ?? data?.user_id ?? openedFor;
  const owner = eventId === undefined ? athleteId : (known ?? athleteId);

  const [types, setTypes] = useState<SportTypeNode[]>([]);
  const [draft, setDraft] = useState(() => draftOfParams(data));
  /** As it was before the user changed it. */
  const [origin, setOrigin] = useState(draft);
  const [saved, setSaved] = useState<number>();
  const { busy, write, startRead } = useRequestGuard();
  const [sendEvent] = useState(createEventSender);
  const [join] = useState(createJoin);

  const { loading, error, load } = useLoad({
    startRead,
    // Another way to the server.
    about: asAthlete,
    async read() {
      const [sports, answer] = await Promise.all([
        ApiService.getEventTypes(),
        eventId === undefined ? undefined : ApiService.getEventDay(eventId, asAthlete),
      ]);
      const found = answerField(answer, 'event');
      if (eventId !== undefined && !found) throw new Error(t('common.retry'));
      return { found, list: answerList(sports, 'sportTypes') };
    },
    show({ found, list }) {
      const loaded = found ? draftOfEvent(found, list, draft.date) : draftOfParams(data, list);
      setTypes(list);
      setEvent(found);
      setDraft(loaded);
      setOrigin(loaded);
    },
  });

  const isNew = eventId === undefined;
  const send = (athlete: Id) =>
    write(async (answer) => {
      const body = eventBody(draft, athlete);
      let others: Id[] = [];
      try {
        if (isNew) {
          others = await sendEvent(draft, athlete, asAthlete);
        } else {
          const found = answerField(await ApiService.getEventDay(eventId, asAthlete), 'event');
          const now = newestRecord(found, event);
          const opened = eventBody(origin, athlete);
          const newest = eventBody(draftOfEvent(now, types, origin.date), athlete);
          const data = join(body.data, opened.data, newest.data);
          await join.send(() => ApiService.updateEventDay(eventId, { ...body, data }, asAthlete));
        }
      } catch (failure) {
        return reportFailure(failure, answer);
      }
      const token = noteSaved(athlete);
      if (!answer.isSameSession()) return;
      if (isNew) {
        const text2 = savedText('native.n8359f2bccaf3', draft.date, athlete, others);
        Toaster({ type: 'success', text1: t('native.n86a68c618943'), text2 });
      }
      setSaved(token);
    });
  const save = (): void => {
    const missing = whatIsMissing(draft, isNew);
    if (missing) refuse(missing);
    else if (owner === undefined) refuse('native.n773563281486');
    else void send(owner);
  };

  return {
    owner,
    types,
    draft,
    change: (part: Partial<EventDraft>) => setDraft((before) => ({ ...before, ...part })),
    busy: loading || busy,
    error,
    load,
    save,
    saved,
    dirty: !equal(draft, origin),
  };
}
