import { ApiService } from '#/backend/api/apiService';
import type { Read } from '#/backend/api/read';
import { answerList, hasList } from '#/backend/api/readers';
import type { CoachDashboardOverview, Id } from '#/backend/types';
import type { ServerDay } from '#/locale/serverDay';
import { serverNumber } from '#/workout-model/numbers';

/** What a coach has to know of an athlete before the day begins. */
export interface AthleteToday {
  /** A whole number; null when nothing is known. */
  form: number | null;
  /** What the athlete said this morning, where it calls for a look. */
  flag?: 'caution' | 'review';
}

type Entry = NonNullable<CoachDashboardOverview['athletes']>[number];

function formOf({ training_load, readiness }: Entry): number | null {
  const factor = readiness?.factors?.tsb;
  const value = serverNumber(training_load?.tsb ?? (factor?.available ? factor.value : null));
  // The sum keeps a zero from being a negative one.
  return value === null ? null : Math.round(value) + 0;
}

function stateOf(entry: Entry): AthleteToday {
  const status = entry.daily_checkin_report?.status;
  const flag = status === 'caution' || status === 'review' ? status : undefined;
  return { form: formOf(entry), flag };
}

type AthletesToday = ReadonlyMap<number, AthleteToday>;

/** How each of a coach's athletes is on a day, by id. */
export const athletesOn = (day: ServerDay): Read<CoachDashboardOverview, AthletesToday> => ({
  name: `athletes:${day}`,
  ask: (options) => ApiService.getCoachDashboardOverview(null, options),
  find: (answer) =>
    hasList(answer, 'athletes')
      ? new Map(answerList(answer, 'athletes').map((each) => [Number(each.id), stateOf(each)]))
      : undefined,
});

const unknownToday: AthleteToday = { form: null };

export const todayOf = (today: AthletesToday | undefined, id: Id): AthleteToday =>
  today?.get(Number(id)) ?? unknownToday;
