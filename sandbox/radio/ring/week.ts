import { type Random, randomFrom } from '../../data/random.ts';

/** One day on the finger, with 0 where nothing was measured. Each list covers the day evenly. */
export interface RingDay {
  pulse: number[];
  steps: number[];
  variability: number[];
  stress: number[];
  /** Tenths of a degree above 20 °C. */
  warmth: number[];
  /** The highest and the lowest of each hour in turn. */
  oxygen: number[];
  /** The night before this day: minutes from its midnight, then the stages with their minutes. */
  night: { start: number; end: number; stages: [number, number][] } | null;
}

/** What the ring holds, and how it is today. Tests change it at any time. */
export interface RingMemory {
  battery: number;
  charging: boolean;
  /** By the number of days since 1970 on the clock on the wall. */
  days: Map<number, RingDay>;
  /** Commands that this ring has never heard of. */
  unknown: Set<number>;
}

const DAY_MIN = 1440;
const MINUTE_MS = 60_000;

/** The ring knows no time zones: it lives by the clock on the wall. */
export function ringClock(): { day: number; minute: number } {
  const now = Date.now();
  const minutes = Math.floor(now / MINUTE_MS) - new Date(now).getTimezoneOffset();
  return { day: Math.floor(minutes / DAY_MIN), minute: minutes % DAY_MIN };
}

/** The values of a day as far as it has come. */
export function measured(values: readonly number[], day: number): number[] {
  const now = ringClock();
  const done = day < now.day ? values.length : (now.minute * values.length) / DAY_MIN;
  return values.map((value, slot) => (slot + 1 <= done ? value : 0));
}

const Stage = { light: 2, deep: 3, rem: 4, awake: 5 };
const WAKES_AT = 405;
const RIDE = { from: 1020, to: 1080 };
const CHARGING = { from: 1200, to: 1230 };
/** The warmth of a table on which the ring lies. */
const TABLE = 45;

const within = (minute: number, { from, to }: { from: number; to: number }) =>
  minute >= from && minute < to;

function nightOf({ whole, chance }: Random): RingDay['night'] {
  const start = -whole(5, 70);
  const stages: [number, number][] = [];
  let end = start;
  while (end < WAKES_AT - 90) {
    const cycle: [number, number][] = [
      [Stage.light, whole(20, 35)],
      [Stage.deep, whole(15, 30)],
      [Stage.light, whole(10, 20)],
      [Stage.rem, whole(10, 25)],
    ];
    if (chance(0.4)) cycle.push([Stage.awake, whole(2, 8)]);
    stages.push(...cycle);
    end += cycle.reduce((sum, [, minutes]) => sum + minutes, 0);
  }
  return { start, end, stages };
}

export function ringDay(seed: number): RingDay {
  const random = randomFrom(seed);
  const { whole, chance } = random;
  const every = (minutes: number, measure: (minute: number) => number) =>
    Array.from({ length: DAY_MIN / minutes }, (_, slot) => measure(slot * minutes));
  const worn = (minutes: number, measure: (asleep: boolean, minute: number) => number) =>
    every(minutes, (minute) => (within(minute, CHARGING) ? 0 : measure(minute < WAKES_AT, minute)));
  return {
    pulse: worn(5, (asleep, minute) => {
      const rest = asleep ? 49 : 69;
      return (within(minute, RIDE) ? 138 : rest) + whole(-5, 6);
    }),
    steps: worn(15, (asleep, minute) =>
      asleep || within(minute, RIDE) || chance(0.4) ? 0 : whole(20, 700),
    ),
    variability: worn(30, (asleep) => (asleep ? 68 : 42) + whole(-9, 9)),
    stress: worn(30, (asleep) => (asleep ? 16 : 38) + whole(-8, 14)),
    warmth: every(30, (minute) => (within(minute, CHARGING) ? TABLE : whole(158, 172))),
    oxygen: every(60, (minute) => (minute < WAKES_AT ? whole(96, 99) : 0)).flatMap((highest) => [
      highest,
      highest && highest - whole(0, 3),
    ]),
    night: nightOf(random),
  };
}

/** What is left of a day after the battery ran flat. */
export function blankDay(): RingDay {
  const none = (count: number) => new Array<number>(count).fill(0);
  return {
    pulse: none(288),
    steps: none(96),
    variability: none(48),
    stress: none(48),
    warmth: none(48),
    oxygen: none(48),
    night: null,
  };
}
