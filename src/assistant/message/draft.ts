import { listIn, recordsOf, textOf } from '#/backend/api/readers';
import { sameId } from '#/backend/store/ids';
import type { AssistantBootstrap, AssistantWorkoutDraft, Id } from '#/backend/types';
import { dateTextOfDay, formatDay, phoneDay, serverDay } from '#/locale/serverDay';
import type { WorkoutFormParams } from '#/shell/navigation/routeParams';

export type AssistantAthletes = AssistantBootstrap['athletes'];

/** The name of one of the coach's own athletes: what an answer calls somebody proves nothing. */
export function ownAthleteName(
  athletes: AssistantAthletes,
  id: Id | null | undefined,
): string | undefined {
  const found = recordsOf(athletes).find((athlete) => sameId(athlete.id, id));
  return found && textOf(found.name);
}

export const textsOf = (list: unknown): string[] =>
  (listIn(list) ?? []).map(textOf).filter(Boolean);

/** The day as the calendar names it; what is no day stays as it was written. */
export const dayLabel = (day: unknown): string =>
  serverDay(day) ? formatDay(serverDay(day)) : textOf(day);

/** The form with a proposed workout, on its day or else today. */
export function draftParams(draft: AssistantWorkoutDraft): WorkoutFormParams {
  const { workout, warnings, athlete_id: athleteId } = draft;
  return {
    data: {
      route: 'add',
      tab: 2,
      athleteId: Number(athleteId),
      assistantDraft: { ...draft, warnings: textsOf(warnings) },
      date: dateTextOfDay(serverDay(workout?.workout_day) || phoneDay()),
    },
  };
}
