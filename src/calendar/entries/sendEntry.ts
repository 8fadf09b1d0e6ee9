import { ApiService } from '#/backend/api/apiService';
import { answerList, recordsOf } from '#/backend/api/readers';
import type { CalendarDayExtra, Id } from '#/backend/types';
import { dayOfDateKey } from '#/locale/serverDay';
import { createDraftSender } from '#/shell/requests/createDraftSender';
import { shownDaysOf } from '../data/shownDays';

interface NewEntry {
  athleteId: Id;
  /** The form's day, such as 1403/01/05. */
  date: string;
  /** All that the form says besides, where that may change between two attempts. */
  content?: unknown;
  send: () => Promise<unknown>;
  /** The calendar names less than is sent: what looks like it may be somebody else's. */
  isVague?: boolean;
  /** Whether this entry is among what the server's record of the day holds besides older ones. */
  isIn: (day: CalendarDayExtra) => boolean | Promise<boolean>;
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

async function readDay(athleteId: Id, date: string): Promise<DayEntry[] | undefined> {
  const day = dayOfDateKey(date);
  // Copies of a whole team's days would push out those that the phone needs without a line.
  const options = { force: true, copy: false } as const;
  const answer = await ApiService.getCalenderEvents(athleteId, day, day, options);
  const [record] = answerList(answer);
  return record && entriesOf(record);
}

const dayOf = (entries: readonly DayEntry[]): CalendarDayExtra =>
  Object.fromEntries(
    KINDS.map((kind) => [
      kind,
      entries.filter((each) => each.kind === kind).map(({ entry }) => entry),
    ]),
  );

/**
 * For a form that adds to the calendar: the day tells what has arrived without an answer. Says for which athletes an
 * earlier attempt that said something else may stand there as well.
 */
export function createEntrySender(): (entry: NewEntry) => Promise<Id[]> {
  const sendDraft = createDraftSender<DayEntry>();
  return ({ athleteId, date, content, isIn, ...entry }) =>
    sendDraft({
      ...entry,
      owner: athleteId,
      content: [date, content],
      // Others may have added to these since they were read: they don't stand for the day as it is now.
      known: shownDaysOf(athleteId).flatMap(({ extra }) => entriesOf(extra)),
      read: () => readDay(athleteId, date),
      isIn: (added) => isIn(dayOf(added)),
    });
}
