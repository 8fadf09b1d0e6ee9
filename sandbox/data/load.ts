import { type Day, dayNumber, dayText } from './days.ts';

export interface LoadDay {
  date: Day;
  tss: number;
  ctl: number;
  atl: number;
  tsb: number;
}

export interface LoadSettings {
  fitnessDays: number;
  fatigueDays: number;
  fitness: number;
  fatigue: number;
}

export const LOAD_SETTINGS: LoadSettings = {
  fitnessDays: 42,
  fatigueDays: 7,
  // Nobody starts from nothing: the history begins in the middle of a life of training.
  fitness: 35,
  fatigue: 35,
};

/** The load of a session of which only its length and its effort of 1 to 10 are known. */
export const effortLoad = (minutes: number, rpe: number): number =>
  Math.max(1, Math.round((minutes * rpe) / 6));

const round = (value: number) => Math.round(value * 10) / 10;

/** Fitness and fatigue of every day: each moves towards the day's stress, one slowly, one fast. */
export function loadSeries(
  stressOf: Map<Day, number>,
  from: Day,
  to: Day,
  settings: LoadSettings = LOAD_SETTINGS,
): LoadDay[] {
  const slow = 1 - Math.exp(-1 / settings.fitnessDays);
  const fast = 1 - Math.exp(-1 / settings.fatigueDays);
  let { fitness, fatigue } = settings;
  const days: LoadDay[] = [];
  for (let number = dayNumber(from); number <= dayNumber(to); number++) {
    const date = dayText(number);
    const tss = stressOf.get(date) ?? 0;
    fitness += (tss - fitness) * slow;
    fatigue += (tss - fatigue) * fast;
    days.push({
      date,
      tss: round(tss),
      ctl: round(fitness),
      atl: round(fatigue),
      tsb: round(fitness - fatigue),
    });
  }
  return days;
}
