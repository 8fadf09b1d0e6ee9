import { daysBetweenISO, latestISO, todayISO } from '../model/planDays';

/** The share of the way to the day's load that fitness (CTL) goes in a day. */
export const CTL_DAILY_WEIGHT = 1 - Math.exp(-1 / 42);

export const applyDailyCtl = (ctl: number, load: number): number =>
  ctl + (load - ctl) * CTL_DAILY_WEIGHT;

export function simulateCtlWeeks(startCtl: number, weeks: number, weeklyTss: number): number {
  const load = weeklyTss / 7;
  let ctl = startCtl;
  for (let day = 0; day < weeks * 7; day++) ctl = applyDailyCtl(ctl, load);
  return ctl;
}

/** The fitness that weeks of these loads give after so many days, or at their end. */
export function projectCtlFromWeeklySeries(
  startCtl: number,
  weeklyTss: readonly number[],
  days = Number.POSITIVE_INFINITY,
): number {
  let ctl = startCtl;
  for (let day = 0; day < Math.min(days, weeklyTss.length * 7); day++) {
    ctl = applyDailyCtl(ctl, (weeklyTss[Math.floor(day / 7)] ?? 0) / 7);
  }
  return Math.round(ctl);
}

const HALVINGS = 48;

/**
 * The load a week that brings fitness to the target. A target that is out of reach gives the
 * highest load that the search allows: twice the load that holds the target.
 */
export function solveWeeklyTssForCtlTarget(base: number, target: number, weeks: number): number {
  if (weeks <= 0) return Math.round(Math.max(base, target) * 7);
  if (target <= base) return Math.round(base * 7);
  let low = base * 7;
  let high = Math.max(target * 14, base * 7 + 100);
  for (let step = 0; step < HALVINGS; step++) {
    const middle = (low + high) / 2;
    if (simulateCtlWeeks(base, weeks, middle) < target) low = middle;
    else high = middle;
  }
  return Math.round((low + high) / 2);
}

/** At least one; a week that has begun counts as a whole one. */
export const computePlanWeeksSpan = (startISO: string, endISO: string): number =>
  Math.ceil(Math.max(daysBetweenISO(startISO, endISO), 1) / 7);

export interface ARaceCtlMetrics {
  aRaceDateISO: string;
  /** From here on fitness can still be built: the plan's start or, later, today. */
  rampStartISO: string;
  weeksToARace: number;
  ctlRampPerWeek: number;
  estimatedWeeklyTss: number;
}

export function computeARaceCtlMetrics(input: {
  ctlBase: number;
  ctlTarget: number;
  planStartISO: string;
  aRaceDateISO: string;
  today?: string;
}): ARaceCtlMetrics {
  const { ctlBase, ctlTarget, planStartISO, aRaceDateISO, today = todayISO() } = input;
  const rampStartISO = latestISO(planStartISO, today);
  const weeksToARace = computePlanWeeksSpan(rampStartISO, aRaceDateISO);
  return {
    aRaceDateISO,
    rampStartISO,
    weeksToARace,
    ctlRampPerWeek: (ctlTarget - ctlBase) / weeksToARace,
    estimatedWeeklyTss: solveWeeklyTssForCtlTarget(ctlBase, ctlTarget, weeksToARace),
  };
}

const isDay = (date: string | null): date is string => (date ?? '').length >= 10;

/** How many weeks a plan up to the chosen end, or else up to the A race, has; null for neither. */
export function resolveRequiredPlanWeeks(
  planStartISO: string,
  chosenEndISO: string | null,
  aRaceDateISO: string | null,
): number | null {
  const end = [chosenEndISO, aRaceDateISO].find(isDay);
  return end ? computePlanWeeksSpan(planStartISO, end) : null;
}
