import type { Athlete } from '#/backend/types';
import { searchKey } from '#/locale/searchKey';

/** The ends of phone numbers are what people know each other by; ids are always different. */
const marks = [
  ({ mobile }: Athlete) => String(mobile ?? '').slice(-4),
  ({ id }: Athlete) => `#${id}`,
];

/** Namesakes get a mark behind their name: a list has to say whom a press concerns. */
export function withDistinctNames(athletes: readonly Athlete[]): Athlete[] {
  const keyOf = ({ full_name }: Athlete) => searchKey(full_name ?? '');
  const namesakes = new Map<string, Athlete[]>();
  for (const athlete of athletes) {
    const key = keyOf(athlete);
    namesakes.set(key, [...(namesakes.get(key) ?? []), athlete]);
  }
  return athletes.map((athlete) => {
    const key = keyOf(athlete);
    const all = namesakes.get(key) ?? [];
    const markOf = marks.find((each) => {
      const found = new Set(all.map(each));
      return found.size === all.length && !found.has('');
    });
    if (key === '' || all.length < 2 || !markOf) return athlete;
    return { ...athlete, full_name: `${athlete.full_name?.trim()} · ${markOf(athlete)}` };
  });
}
