import { recordsOf } from '#/backend/api/readers';
import { calendarDayTimestamp, chartTime, DAY_MS } from '#/charts/render/kit/days';
import { nearestAt } from '#/charts/render/kit/nearest';
import { readDayNumber } from '#/locale/dayNumbers';
import { clamp } from '#/platform/clamp';
import { serverNumber } from '#/workout-model/numbers';
import { actualLoad } from '#/workout-model/outcomes/outcome';
import { applyDailyCtl } from '../maths/fitness';
import { type PlanWeek, parseWeekDetails, weekTss } from '../model/plan';
import { isDayOff, type SeasonDays } from '../season/weekLoad';

/** A week of the plan beside what came of it. Times are those at which charts draw days. */
export interface AnnualPerformanceWeek {
  start: number;
  end: number;
  /** Where the week is drawn. */
  x: number;
  plannedTss: number;
  /** Nothing unless all of the week's days so far are known. */
  actualTss: number | null;
  plannedCtl: number | null;
  /** The server didn't plan it: it follows from the loads. */
  plannedCtlProjected: boolean;
  actualCtl: number | null;
  actualCtlDate: string | null;
  phase: string;
  /** It has begun and isn't over. */
  incomplete: boolean;
  future: boolean;
}

function actualsOf(start: string, elapsed: number, days: SeasonDays) {
  const first = readDayNumber(start) ?? Number.NaN;
  const known = Array.from({ length: elapsed }, (_, index) => days.get(first + index) ?? []).flat();
  const covered = elapsed > 0 && known.length === elapsed;
  const workouts = new Map(
    known
      .flatMap(({ workouts: list }) => recordsOf(list))
      .filter((workout) => !isDayOff(workout))
      .map((workout) => [workout.id ?? workout, workout]),
  );
  const loads = [...workouts.values()].flatMap((workout) => actualLoad(workout) ?? []);
  const isKnown = covered && (workouts.size === 0 || loads.length > 0);
  const rated = known.findLast(({ today }) => serverNumber(today?.ctl) !== null);
  return {
    actualTss: isKnown ? loads.reduce((sum, load) => sum + load, 0) : null,
    actualCtl: covered ? serverNumber(rated?.today?.ctl) : null,
    actualCtlDate: rated?.day ?? null,
  };
}

/** @param weeks In order of their days. */
export function annualPerformanceWeeks(
  weeks: readonly PlanWeek[],
  days: SeasonDays,
  today: number = calendarDayTimestamp(),
  startCtl: number | null = null,
): AnnualPerformanceWeek[] {
  let ctl = startCtl;
  return weeks.map((week) => {
    const start = chartTime(week.start_day);
    const elapsed = clamp(Math.floor((today - start) / DAY_MS) + 1, 0, 7);
    const plannedTss = weekTss(week);
    for (let day = 0; ctl !== null && day < 7; day += 1) ctl = applyDailyCtl(ctl, plannedTss / 7);
    ctl = week.ctl ?? ctl;
    return {
      start,
      end: start + 6 * DAY_MS,
      x: start + 3 * DAY_MS,
      plannedTss,
      ...actualsOf(week.start_day, elapsed, days),
      plannedCtl: ctl,
      plannedCtlProjected: week.ctl === null && ctl !== null,
      phase: parseWeekDetails(week.details).phase_key ?? week.period ?? '',
      incomplete: elapsed > 0 && elapsed < 7,
      future: elapsed === 0,
    };
  });
}

/** The week at the cursor; without one the latest that is over, else the first. */
export function selectedWeek(
  weeks: readonly AnnualPerformanceWeek[],
  cursor: number | null,
): AnnualPerformanceWeek | undefined {
  if (cursor !== null) return weeks[nearestAt(weeks, cursor, ({ x }) => x)];
  return (
    weeks.findLast(({ future, incomplete }) => !future && !incomplete) ??
    weeks.find(({ future }) => !future) ??
    weeks[0]
  );
}

/** Between the whole numbers that stand beside it. */
export function ctlDifference(
  week: Pick<AnnualPerformanceWeek, 'actualCtl' | 'plannedCtl'> | undefined,
): number | null {
  const { actualCtl = null, plannedCtl = null } = week ?? {};
  return actualCtl === null || plannedCtl === null
    ? null
    : Math.round(actualCtl) - Math.round(plannedCtl);
}

/** The days that are seen: the whole season, or so many up to today. */
export function spanOf(
  weeks: readonly AnnualPerformanceWeek[],
  days: number,
  today: number,
): [start: number, end: number] {
  const first = weeks[0]?.start ?? 0;
  const last = weeks.at(-1)?.end ?? 0;
  if (days === 0) return [first, last];
  const end = Math.max(first, Math.min(today, last));
  return [Math.max(first, end - (days - 1) * DAY_MS), end];
}

export interface PhaseSegment {
  phase: string;
  start: number;
  /** How much of the span it takes. */
  days: number;
}

/** The phases of a span, each as wide as its days in it. */
export function phaseSegments(
  weeks: readonly AnnualPerformanceWeek[],
  [from, to]: readonly [number, number],
): PhaseSegment[] {
  const phases: { phase: string; start: number; end: number }[] = [];
  for (const { phase, start, end } of weeks) {
    const last = phases.at(-1);
    if (last?.phase === phase) last.end = end;
    else phases.push({ phase, start, end });
  }
  return phases
    .filter(({ start, end }) => start <= to && end >= from)
    .map(({ phase, start, end }) => ({
      phase,
      start,
      days: (Math.min(end, to) - Math.max(start, from)) / DAY_MS + 1,
    }));
}
