import { answerRecord, isRecord, recordsOf } from '#/backend/api/readers';
import type {
  AnnualPlan,
  Answer,
  AtpMonitoring,
  AtpObjective,
  AtpPhaseKey,
  AtpPlan,
  AtpWeek,
} from '#/backend/types';
import { serverDay } from '#/locale/serverDay';
import { positiveNumber, serverNumber } from '#/workout-model/numbers';
import { ATP_PHASES } from './phases';
import { addDaysISO, daysBetweenISO, todayISO } from './planDays';

interface WeekDetails {
  phase_key?: AtpPhaseKey | null;
  tss?: number | string | null;
}

/** A week as the plan's reader gives it: it has a day, and its figures are numbers. */
export interface PlanWeek extends AtpWeek {
  start_day: string;
  volume: number;
  details: WeekDetails;
  ctl: number | null;
}

export interface SeasonPlan extends AtpPlan {
  name: string;
  start_week: number | null;
  end_week: number | null;
  ctl_start: number | null;
  ctl_constant: number | null;
  recovery_cycle: 3 | 4;
  monitoring: AtpMonitoring & {
    revision: number;
    objectives: AtpObjective[];
    /** Undefined where the server has one that the app can't read. */
    target_event_id: number | null | undefined;
  };
}

export interface Season {
  plan: SeasonPlan;
  /** In order of their days. */
  weeks: PlanWeek[];
}

/** Details come as a record or as its JSON text. */
export function parseWeekDetails(details: unknown): WeekDetails {
  let read = details;
  if (typeof details === 'string') {
    try {
      read = JSON.parse(details);
    } catch {
      return {};
    }
  }
  return isRecord(read) ? read : {};
}

/** The week's planned load. */
export function weekTss({ volume, details }: Pick<AtpWeek, 'volume' | 'details'>): number {
  const whole = Number.parseInt(String(volume), 10);
  return whole > 0 ? whole : (positiveNumber(parseWeekDetails(details).tss) ?? 0);
}

/** Some weeks name their phase as their period only, which may also be any text. */
export function weekPhase({ details, period }: Pick<AtpWeek, 'details' | 'period'>): string {
  const known = ATP_PHASES.find(({ key }) => key === period);
  return String(parseWeekDetails(details).phase_key || known?.key || 'base');
}

export function groupWeeksByPhase<Week extends AtpWeek>(
  weeks: readonly Week[],
): Map<string, Week[]> {
  const groups = new Map<string, Week[]>();
  for (const week of weeks) {
    const key = weekPhase(week);
    const group = groups.get(key);
    if (group) group.push(week);
    else groups.set(key, [week]);
  }
  return groups;
}

/** Nothing for a week without a day: no view could place it. */
export function readPlanWeek(week: AtpWeek | null | undefined): PlanWeek | null {
  const start_day = serverDay(week?.start_day);
  if (!week || !start_day) return null;
  return {
    ...week,
    start_day,
    volume: weekTss(week),
    details: parseWeekDetails(week.details),
    ctl: serverNumber(week.ctl),
  };
}

/** The race that a plan builds towards. What can't be read is left to the server. */
function readTarget(monitoring: unknown): number | null | undefined {
  const target = isRecord(monitoring) ? monitoring.target_event_id : monitoring;
  return target ? (positiveNumber(target) ?? undefined) : null;
}

export function readSeasonPlan(plan: AtpPlan): SeasonPlan {
  const monitoring = isRecord(plan.monitoring) ? (plan.monitoring as AtpMonitoring) : {};
  return {
    ...plan,
    name: String(plan.name ?? ''),
    start_week: serverNumber(plan.start_week),
    end_week: serverNumber(plan.end_week),
    ctl_start: serverNumber(plan.ctl_start),
    ctl_constant: serverNumber(plan.ctl_constant),
    recovery_cycle: serverNumber(plan.recovery_cycle) === 3 ? 3 : 4,
    monitoring: {
      ...monitoring,
      revision: serverNumber(monitoring.revision) ?? 0,
      objectives: recordsOf(monitoring.objectives),
      target_event_id: readTarget(plan.monitoring),
    },
  };
}

/** The season of an answer that holds a plan; null says that the athlete has none. */
export function readSeason(answer: Answer<AnnualPlan> | null | undefined): Season | null {
  const record = answerRecord(answer);
  if (!isRecord(record?.atp)) return null;
  const weeks = recordsOf(record.weeks)
    .map(readPlanWeek)
    .filter((week) => week !== null)
    .sort((a, b) => a.start_day.localeCompare(b.start_day));
  return { plan: readSeasonPlan(record.atp), weeks };
}

type Weeks = readonly Pick<AtpWeek, 'start_day'>[];

const unixDay = (seconds: unknown): string => {
  const time = positiveNumber(seconds);
  return time === null ? '' : serverDay(new Date(time * 1000).toISOString());
};

/**
 * A server that keeps the midnight of the athlete's place names the day before in UTC. The first
 * week knows the day then.
 */
function daysOff(plan: Pick<AtpPlan, 'start_week'>, weeks: Weeks): number {
  const days = daysBetweenISO(unixDay(plan.start_week), serverDay(weeks[0]?.start_day));
  return Math.abs(days) === 1 ? days : 0;
}

export function planStartISO(plan: Pick<AtpPlan, 'start_week'>, weeks: Weeks = []): string {
  const day = unixDay(plan.start_week);
  return addDaysISO(day, daysOff(plan, weeks)) || serverDay(weeks[0]?.start_day) || todayISO();
}

/** Without an end of its own, a plan ends on the first day of its last week. */
export function planEndISO(
  plan: Pick<AtpPlan, 'start_week' | 'end_week'>,
  weeks: Weeks = [],
): string {
  const day = unixDay(plan.end_week);
  return addDaysISO(day, daysOff(plan, weeks)) || serverDay(weeks.at(-1)?.start_day) || todayISO();
}
