import { type Day, dayNumber } from './days.ts';
import type { Person } from './people.ts';
import { randomFrom } from './random.ts';

/** What a linked watch measured of a day and the night before it, in bpm, milliseconds and seconds. */
export function watchedOn({ id }: Person, day: Day) {
  const random = randomFrom(id * 100_000 + dayNumber(day));
  const around = (usual: number, spread: number) =>
    Math.round(usual + spread * random.between(-1, 1));
  return { rhr: around(52, 5), hrv: around(62, 14), sleep: around(26_000, 4500) };
}
