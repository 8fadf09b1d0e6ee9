import type { EventBody } from '#/backend/api/calendarCalls';
import { isRecord, recordsOf } from '#/backend/api/readers';
import type { CalendarEvent, Id, SportTypeNode } from '#/backend/types';
import { dateKeyOfDay, serverDay } from '#/locale/serverDay';
import type { TextKey } from '#/locale/texts';
import { typedNumber } from '#/locale/typedNumber';
import type { EventFormParams } from '#/shell/navigation/routeParams';
import { paddedDateKey } from '../../days/dayKeys';
import { formDay, startOfFormDay } from '../formDay';

type Status = NonNullable<CalendarEvent['participation_status']>;

/** An event as it stands in the form. */
export interface EventDraft {
  name: string;
  /** A Jalali date such as 1403/01/05. */
  date: string;
  /** The sport, and the branch of it when one is chosen. */
  typeId?: Id;
  branchId?: Id;
  status: Status;
  /** As typed. */
  rank: string;
  result: string;
  feedback: string;
  description: string;
}

const textOf = (value: unknown): string => String(value ?? '');

const draftOf = (event: Partial<CalendarEvent>, date: string): EventDraft => ({
  name: textOf(event.name),
  date,
  status: event.participation_status ?? '',
  rank: textOf(event.result_rank),
  result: textOf(event.result_text),
  feedback: textOf(event.athlete_feedback),
  description: textOf(event.description),
});

/** What the form's opener knows; there `id` names the sport, the event itself is the `eventId`. */
export function draftOfParams(
  data: EventFormParams['data'] = {},
  types: readonly SportTypeNode[] = [],
): EventDraft {
  const sport = data.sport_type_id ?? data.sport_type ?? data.id;
  return { ...draftOf(data, formDay(data.date)), ...findSport(types, sport) };
}

/** The event as the server has it; one without a readable day keeps the given one. */
export function draftOfEvent(
  event: CalendarEvent,
  types: readonly SportTypeNode[],
  date: string,
): EventDraft {
  const day = dateKeyOfDay(serverDay(event.event_date));
  const sport = event.sport_type_id ?? event.sport_type;
  return { ...draftOf(event, day ? paddedDateKey(day) : date), ...findSport(types, sport) };
}

/** Finds a sport, or the one that it is a branch of. */
function findSport(
  types: readonly SportTypeNode[],
  sport: unknown,
): Pick<EventDraft, 'typeId' | 'branchId'> {
  const id = isRecord(sport) ? sport.id : sport;
  const isSought = (node: SportTypeNode) => String(node.id) === String(id);
  for (const type of types) {
    const branch = recordsOf(type.child).find(isSought);
    if (branch || isSought(type)) return { typeId: type.id, branchId: branch?.id };
  }
  return {};
}

/** The key of the text that says what is missing. */
export function whatIsMissing(draft: EventDraft, isNew: boolean): TextKey | undefined {
  if (!draft.name.trim()) return isNew ? 'native.n7f1a02a344c9' : 'native.n7223a65de3cf';
  return draft.typeId === undefined ? 'native.n4ec40aee0526' : undefined;
}

export const isPlaceWrong = (rank: string): boolean => Number.isNaN(typedNumber(rank));

export const eventBody = (draft: EventDraft, athleteId: Id): EventBody => ({
  user_id: athleteId,
  data: {
    name: draft.name,
    event_date: startOfFormDay(draft.date),
    sport_type_id: draft.branchId ?? draft.typeId,
    description: draft.description,
    participation_status: draft.status || null,
    result_rank: isPlaceWrong(draft.rank) ? null : typedNumber(draft.rank),
    result_text: draft.result || null,
    athlete_feedback: draft.feedback || null,
  },
});
