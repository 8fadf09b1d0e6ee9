import { recordsOf } from '#/backend/api/readers';
import type { CoachDashboardOverview, Id } from '#/backend/types';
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

/** The state of each athlete by id. */
export function readAthletesToday(
  overview: CoachDashboardOverview | null | undefined,
): Map<number, AthleteToday> {
  return new Map(
    recordsOf(overview?.athletes).map((entry) => {
      const status = entry.daily_checkin_report?.status;
      const flag = status === 'caution' || status === 'review' ? status : undefined;
      return [Number(entry.id), { form: formOf(entry), flag }];
    }),
  );
}

const unknownToday: AthleteToday = { form: null };

export const todayOf = (today: Map<number, AthleteToday> | undefined, id: Id): AthleteToday =>
  today?.get(Number(id)) ?? unknownToday;
