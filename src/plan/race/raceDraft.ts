import type { EventBody } from '#/backend/api/calendarCalls';
import type { Id, SportTypeNode } from '#/backend/types';
import type { ServerDay } from '#/locale/serverDay';
import { eventDateISO, type SeasonEvent } from '../model/events';
import { ATP_PRIORITY_A } from '../model/phases';
import {
  resolveSportTypeSelection,
  type SportTypeSelection,
  selectedSportTypeId,
} from '../model/sports';
import { racePriority } from './priorities';

/** A race as it stands in its sheet. */
export interface RaceDraft {
  name: string;
  priority: number;
  date: ServerDay;
  /** Nothing until the user chooses one: a race keeps the sport that it has. */
  sportId?: number | null;
}

export const raceDraft = (race: SeasonEvent | null, defaultDay: ServerDay): RaceDraft => ({
  name: race?.name ?? '',
  priority: race ? racePriority(race).value : ATP_PRIORITY_A,
  date: race ? eventDateISO(race) : defaultDay,
});

/** The sport that is saved: the chosen one, else the race's own, else for a new race the first. */
export function sportOf(
  draft: RaceDraft,
  race: SeasonEvent | null,
  roots: readonly SportTypeNode[],
): number | null {
  if (draft.sportId !== undefined) return draft.sportId;
  if (race) return race.sport_type_id ?? null;
  const { parent, sub } = resolveSportTypeSelection(roots);
  return selectedSportTypeId(parent, sub);
}

/** What the sheet marks: exactly what is saved, so no branch for a race that has none. */
export function shownSport(
  roots: readonly SportTypeNode[],
  sportId: number | null,
): SportTypeSelection {
  const { parent, sub } = resolveSportTypeSelection(roots, sportId);
  if (Number(sub?.id) === sportId) return { parent, sub };
  return { parent: Number(parent?.id) === sportId ? parent : null, sub: null };
}

export const raceBody = (
  draft: RaceDraft,
  race: SeasonEvent | null,
  sportId: number | null,
  userId: Id,
) =>
  ({
    user_id: userId,
    data: {
      name: draft.name.trim(),
      event_date: `${draft.date} 00:00:00`,
      sport_type_id: sportId ?? undefined,
      atp_priority: draft.priority,
      description: race?.description ?? '',
    },
  }) satisfies EventBody;
