/*
 * Makes blank objectives for a week or a phase, and removes, replaces and checks them. Lists go in
 * read-only and come out as new arrays, and an objective is recognised by its id alone.
 */
import type { AtpObjective, AtpPhaseKey } from '#/backend/types';
import { type PlanWeek, weekPhase } from '../model/plan';
import { addDaysISO } from '../model/planDays';

export const OBJECTIVE_STATUSES = [
  'pending',
  'achieved',
  'not_achieved',
  'insufficient_data',
] as const;

/** What an objective is made for: the selected week, or the phase that it lies in. */
interface Place {
  week: PlanWeek;
  weeks: readonly PlanWeek[];
  planEnd: string;
}

/**
 * A random number of exactly 0 prints as "0", and cutting two characters off that leaves nothing,
 * hence the "0" put in its place.
 */
const newId = (): string => `mobile-${Date.now()}-${Math.random().toString(36).slice(2) || '0'}`;

export function newObjective(
  scope: AtpObjective['scope'],
  { week, weeks, planEnd }: Place,
): AtpObjective {
  const phase = weekPhase(week);
  const texts = { title: '', criterion: '', result: '' };
  const common = { id: newId(), scope, ...texts, status: 'pending' } as const;
  if (scope === 'week') {
    const last = addDaysISO(week.start_day, 6);
    // ISO days sort as text, so this picks the earlier one: a plan that ends on the fourth day of
    // its last week makes that day the due date.
    const due_date = planEnd < last ? planEnd : last;
    return { ...common, week_start: week.start_day, phase_key: null, due_date };
  }
  // Searches from the end, so a phase that occurs in two separate blocks is due at the end of the
  // later one.
  const lastOfPhase = weeks.findLast((each) => weekPhase(each) === phase);
  return {
    ...common,
    week_start: null,
    phase_key: phase as AtpPhaseKey,
    due_date: lastOfPhase ? addDaysISO(lastOfPhase.start_day, 6) : planEnd,
  };
}

export const withoutObjective = (objectives: readonly AtpObjective[], id: string): AtpObjective[] =>
  objectives.filter((each) => each.id !== id);

/** What was saved last stands last. */
export const withObjective = (
  objectives: readonly AtpObjective[],
  objective: AtpObjective,
): AtpObjective[] => [...withoutObjective(objectives, objective.id), objective];

/**
 * Text made of spaces alone counts as missing, and so does null.
 */
export const isComplete = ({ title, criterion }: AtpObjective): boolean =>
  [title, criterion].every((text) => String(text ?? '').trim() !== '');
