import { ApiService } from '#/backend/api/apiService';
import { answerList, recordsOf } from '#/backend/api/readers';
import { getState } from '#/backend/store/store';
import type { CalendarDayExtra, Id } from '#/backend/types';
import { dayOfDateKey } from '#/locale/serverDay';
import { createSender } from '#/shell/requests/createSender';

interface NewEntry {
  athleteId: Id;
  /** The form's day, such as 1403/01/05. */
  date: string;
  send: () => Promise<unknown>;
  /** Whether this entry is among what the server's record of the day holds besides older ones. */
  isIn: (day: CalendarDayExtra) => boolean;
}

async function readDay({ athleteId, date }: NewEntry): Promise<CalendarDayExtra> {
  const day = dayOfDateKey(date);
  const answer = await ApiService.getCalenderEvents(athleteId, day, day, { force: true });
  return answerList(answer)[0] ?? {};
}

const KINDS = ['workouts', 'events', 'notes', 'userMetrics'] as const;

type Listed = { id?: Id; unique_code?: string | null };

/** The entries of a day, each under a name that no other has. */
const entriesOf = (day: CalendarDayExtra | undefined) =>
  KINDS.flatMap((kind) =>
    recordsOf<Listed>(day?.[kind]).map((entry) => ({
      ...{ kind, entry },
      name: `${kind} ${entry.unique_code ?? entry.id}`,
    })),
  );

/** For a form that adds to the calendar: the day tells what has arrived without an answer. */
export function createEntrySender(): (entry: NewEntry) => Promise<void> {
  const sendOnce = createSender();
  /** What the calendar showed before the first attempt: the same may be wanted a second time. */
  let older: Set<string> | undefined;
  return (entry) => {
    older ??= new Set(
      recordsOf(getState().calendar).flatMap(({ extra }) =>
        entriesOf(extra).map(({ name }) => name),
      ),
    );
    const hasArrived = async () => {
      const day = await readDay(entry);
      const added = entriesOf(day).filter(({ name }) => !older?.has(name));
      const of = (kind: string) =>
        added.filter((each) => each.kind === kind).map((each) => each.entry);
      return entry.isIn({ ...day, ...Object.fromEntries(KINDS.map((kind) => [kind, of(kind)])) });
    };
    return sendOnce({ send: entry.send, hasArrived });
  };
}

const plain = (text: unknown): string =>
  String(text ?? '')
    .replace(/\s+/g, ' ')
    .trim();

/** A text on its way through a form may lose blanks at its ends and get other line breaks. */
export const isSameText = (one: unknown, other: unknown): boolean => plain(one) === plain(other);
