import { ApiService } from '#/backend/api/apiService';
import { answerList, recordsOf } from '#/backend/api/readers';
import type { CalendarDayExtra, Id } from '#/backend/types';
import { dayOfDateKey } from '#/locale/serverDay';
import { createDraftSender } from '#/shell/requests/createDraftSender';
import { shownDaysOf } from '../data/shownDays';

interface NewEntry<Found> {
  athleteId: Id;
  /** The form's day, such as 1403/01/05. */
  date: string;
  /** All that the form says, where that may change between two attempts. */
  content?: unknown;
  send: () => Promise<unknown>;
  /** This entry among what the server's record of the day holds besides older ones. */
  find: (day: CalendarDayExtra) => Found | undefined;
  /** Makes what an earlier attempt has stored into this entry. */
  change?: (stored: Found) => Promise<unknown>;
}

const KINDS = ['workouts', 'events', 'notes', 'userMetrics'] as const;

type Listed = { id?: Id; unique_code?: string | null };

/** The entries of a day, each under a name that no other has. */
const entriesOf = (day: CalendarDayExtra | undefined) =>
  KINDS.flatMap((kind) =>
    recordsOf<Listed>(day?.[kind]).map((entry) => {
      const id = `${kind} ${entry.unique_code ?? entry.id}`;
      return { id, kind, entry };
    }),
  );

type DayEntry = ReturnType<typeof entriesOf>[number];

async function readDay(athleteId: Id, date: string): Promise<DayEntry[]> {
  const day = dayOfDateKey(date);
  // Copies of a whole team's days would push out those that the phone needs without a line.
  const options = { force: true, copy: false } as const;
  const answer = await ApiService.getCalenderEvents(athleteId, day, day, options);
  return entriesOf(answerList(answer)[0]);
}

const dayOf = (entries: readonly DayEntry[]): CalendarDayExtra =>
  Object.fromEntries(
    KINDS.map((kind) => [
      kind,
      entries.filter((each) => each.kind === kind).map(({ entry }) => entry),
    ]),
  );

/**
 * For a form that adds to the calendar: the day tells what has arrived without an answer. Says for which other athletes
 * that may have happened before.
 */
export function createEntrySender<Found>(): (entry: NewEntry<Found>) => Promise<Id[]> {
  const sendDraft = createDraftSender<DayEntry, Found>();
  return ({ athleteId, date, find, ...entry }) =>
    sendDraft({
      ...entry,
      owner: athleteId,
      // Others may have added to these since they were read: they don't stand for the day as it is now.
      known: shownDaysOf(athleteId).flatMap(({ extra }) => entriesOf(extra)),
      read: () => readDay(athleteId, date),
      find: (added) => find(dayOf(added)),
    });
}
