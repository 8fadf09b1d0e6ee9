import type { Athlete } from '#/backend/types';
import { searchKey } from '#/locale/searchKey';

/** The ends of phone numbers are what people know each other by; ids are always different. */
const marks = [
  ({ mobile }: Athlete) => String(mobile ?? '').slice(-4),
  ({ id }: Athlete) => `#${id}`,
];

/** Namesakes get a mark behind their name: a list has to say whom a press concerns. */
export function withDistinctNames(athletes: readonly Athlete[]): Athlete[] {
  const namesakes = new Map<string, Athlete[]>();
  for (const athlete of athletes) {
    const key = searchKey(athlete.full_name ?? '');
    const all = namesakes.get(key);
    if (all) all.push(athlete);
    else if (key) namesakes.set(key, [athlete]);
  }
  const names = new Map<Athlete, string>();
  for (const all of namesakes.values()) {
    if (all.length < 2) continue;
    const markOf = marks.find((each) => {
      const found = new Set(all.map(each));
      return found.size === all.length && !found.has('');
    });
    if (!markOf) continue;
    for (const one of all) names.set(one, `${one.full_name?.trim()} · ${markOf(one)}`);
  }
  return athletes.map((athlete) => {
    const full_name = names.get(athlete);
    return full_name ? { ...athlete, full_name } : athlete;
  });
}
