import { ApiService } from '#/backend/api/apiService';
import { recordsOf } from '#/backend/api/readers';
import type { CalendarEvent, Id } from '#/backend/types';
import { isSameText } from '#/shell/requests/sameContent';
import { createEntrySender } from '../sendEntry';
import { type EventDraft, eventBody } from './eventDraft';

/** Sends a new event once, however many attempts it takes. */
export function createEventSender() {
  const sendEntry = createEntrySender<CalendarEvent>();
  return (draft: EventDraft, athleteId: Id, asAthlete: boolean) => {
    const body = eventBody(draft, athleteId);
    return sendEntry({
      athleteId,
      date: draft.date,
      content: body,
      send: () => ApiService.addEvent(body, asAthlete),
      find: ({ events }) => recordsOf(events).find(({ name }) => isSameText(name, draft.name)),
      change: ({ id }) => ApiService.updateEventDay(id, body, asAthlete),
    });
  };
}
