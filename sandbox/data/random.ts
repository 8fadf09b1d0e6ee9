/**
 * Makes a seeded number generator, a function with helpers attached that all draw from one shared
 * state. Each call to any of them takes one number, so adding or reordering draws changes what
 * later calls get.
 */
export interface Random {
  (): number;
  between(low: number, high: number): number;
  whole(low: number, high: number): number;
  pick<T>(items: readonly T[]): T;
  chance(share: number): boolean;
}

/** A repeatable stream of numbers in [0, 1); the same seed always gives the same ones. */
export function randomFrom(seed: number): Random {
  let state = seed >>> 0;
  const next = () => {
    state = (state + 0x6d2b79f5) >>> 0;
    let mixed = Math.imul(state ^ (state >>> 15), 1 | state);
    mixed = (mixed + Math.imul(mixed ^ (mixed >>> 7), 61 | mixed)) ^ mixed;
    return ((mixed ^ (mixed >>> 14)) >>> 0) / 4294967296;
  };
  const between = (low: number, high: number) => low + next() * (high - low);
  // Adding 1 makes the high end reachable: whole(1, 6) gives 1 to 6.
  const whole = (low: number, high: number) => Math.floor(between(low, high + 1));
  return Object.assign(next, {
    between,
    whole,
    pick: <T>(items: readonly T[]) => items[whole(0, items.length - 1)] as T,
    chance: (share: number) => next() < share,
  });
}
