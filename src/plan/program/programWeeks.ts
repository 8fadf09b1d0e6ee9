import { serverDay } from '#/locale/serverDay';
import { amountOf } from '#/workout-model/numbers';
import { isRecoveryWeek } from '../maths/planWeeks';
import { type PlanWeek, type SeasonPlan, weekPhase } from '../model/plan';
import { NO_DAYS, type SeasonDays, summarizeWeek, type WeekLoadSummary } from '../season/weekLoad';

export interface ProgramWeek extends WeekLoadSummary {
  week: PlanWeek;
  /** From 1. */
  number: number;
  phase: string;
  recovery: boolean;
}

interface Season {
  plan: Pick<SeasonPlan, 'recovery_cycle'>;
  /** In order of their days. */
  weeks: readonly PlanWeek[];
  /** Nothing while they aren't known. */
  days?: SeasonDays;
  today: string;
  planEnd: string;
}

/** Every week of the plan with what came of it. */
export function programWeeks({ plan, weeks, days, today, planEnd }: Season): ProgramWeek[] {
  const places = new Map<string, number>();
  return weeks.map((week, index) => {
    const phase = weekPhase(week);
    const place = places.get(phase) ?? 0;
    places.set(phase, place + 1);
    return {
      ...summarizeWeek(week, days ?? NO_DAYS, today, planEnd),
      week,
      number: index + 1,
      phase,
      recovery: isRecoveryWeek(phase, place, plan.recovery_cycle),
    };
  });
}

/** The last week that has begun, else the first one. */
export const weekOfDay = (weeks: readonly ProgramWeek[], today: string): ProgramWeek | undefined =>
  weeks.findLast(({ start }) => start <= today) ?? weeks[0];

/** The latest fitness that the calendar knows. */
export function latestFitness(
  days: SeasonDays,
  today: string,
): { day: string; ctl: number } | undefined {
  let latest: { day: string; ctl: number } | undefined;
  for (const { day: date, today: load } of days.values()) {
    const [day, ctl] = [serverDay(date), amountOf(load?.ctl)];
    if (ctl !== null && day <= today && day > (latest?.day ?? '')) latest = { day, ctl };
  }
  return latest;
}
