import { ApiService } from '#/backend/api/apiService';
import { answerList } from '#/backend/api/readers';
import type { CalendarDayExtra, Id } from '#/backend/types';
import { dayOfDateKey } from '#/locale/serverDay';
import { createSender } from '#/shell/requests/createSender';

interface NewEntry {
  athleteId: Id;
  /** The form's day, such as 1403/01/05. */
  date: string;
  send: () => Promise<unknown>;
  /** Whether the server's record of the day holds this entry. */
  isIn: (day: CalendarDayExtra) => boolean;
}

async function readDay({ athleteId, date }: NewEntry): Promise<CalendarDayExtra> {
  const day = dayOfDateKey(date);
  const answer = await ApiService.getCalenderEvents(athleteId, day, day, { force: true });
  return answerList(answer)[0] ?? {};
}

/** For a form that adds to the calendar: the day tells what has arrived without an answer. */
export function createEntrySender(): (entry: NewEntry) => Promise<void> {
  const sendOnce = createSender();
  return (entry) =>
    sendOnce({ send: entry.send, hasArrived: async () => entry.isIn(await readDay(entry)) });
}

const plain = (text: unknown): string =>
  String(text ?? '')
    .replace(/\s+/g, ' ')
    .trim();

/** A text on its way through a form may lose blanks at its ends and get other line breaks. */
export const isSameText = (one: unknown, other: unknown): boolean => plain(one) === plain(other);
