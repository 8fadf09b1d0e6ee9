/*
 * Turns a sport, a kind of session and a level from 0 to 3 into a nested plan, and reduces such a
 * plan to its time, mean effort and stress. structureOf() runs the recipe of the kind, which
 * builds blocks of steps, and rescales the targets unless the sport is the bike. stretchesOf()
 * flattens the blocks into timed efforts, and plannedLoad() sums those. Targets are percentages of
 * the threshold inside a plan and fractions of it from stretchesOf() onwards.
 */
import type { Sport } from './people.ts';

/**
 * openDuration holds a word, not a boolean: stretchesOf() compares it with 'true', so a real true
 * would count as closed.
 */
export interface Step {
  type: 'step' | 'ramp';
  name: string;
  intensityClass: string;
  length: { value: number; unit: string };
  targets: { minValue: number; maxValue: number; unit: string }[];
  openDuration: string;
}

/**
 * In a repetition the length is the number of rounds and the steps are stored once; in a plain
 * step block stretchesOf() ignores the length.
 */
export interface Block {
  type: 'step' | 'repetition';
  length: { value: number; unit: string };
  steps: Step[];
}

export interface Structure {
  primaryLengthMetric: string;
  primaryIntensityMetric: string;
  primaryIntensityTargetOrRange: string;
  structure: Block[];
}

/** Workout types by the numbers the app gives them. */
export const WORKOUT_TYPES = [
  'Run',
  'Bike',
  'Swim',
  'Brick',
  'Crosstrain',
  'Race',
  'Day Off',
  'Mountain Bike',
  'Strength',
  'Custom',
  'XC-Ski',
  'Rowing',
  'Other',
  'Walk',
];

/**
 * Each number is a place in WORKOUT_TYPES counted from 1, so reordering that list breaks these:
 * strength is 9, and WORKOUT_TYPES[8] is 'Strength'.
 */
export const TYPE_OF: Record<Sport | 'strength' | 'rest', number> = {
  run: 1,
  bike: 2,
  swim: 3,
  strength: 9,
  rest: 7,
};

export const METRIC_OF: Record<Sport, string> = {
  run: 'percentOfThresholdSpeed',
  bike: 'percentOfFtp',
  swim: 'percentOfThresholdSpeed',
};

const NAMES: Record<string, string> = {
  warmup: 'گرم‌کردن',
  active: 'بخش اصلی',
  interval: 'تناوب',
  recovery: 'بازیابی',
  cooldown: 'سردکردن',
};

export function step(intensityClass: string, minutes: number, low: number, high: number): Step {
  return {
    type: 'step',
    name: NAMES[intensityClass] ?? intensityClass,
    intensityClass,
    length: { value: Math.round(minutes * 60), unit: 'second' },
    targets: [{ minValue: low, maxValue: high, unit: 'percent' }],
    openDuration: 'false',
  };
}

const single = (only: Step): Block => ({
  type: 'step',
  length: { value: 1, unit: 'repetition' },
  steps: [only],
});

export const repeat = (count: number, ...steps: Step[]): Block => ({
  type: 'repetition',
  length: { value: count, unit: 'repetition' },
  steps,
});

export const warmUp = (minutes: number) => single(step('warmup', minutes, 50, 65));
export const coolDown = (minutes: number) => single(step('cooldown', minutes, 45, 55));
export const steady = (minutes: number, low: number, high: number) =>
  single(step('active', minutes, low, high));

/**
 * blocks() has to build new steps on each call, because structureOf() overwrites their targets; a
 * shared constant would be rescaled again on each use.
 */
export interface Kind {
  title: string;
  description: string;
  /** The blocks at a level from 0, a recovery week, to 3, the hardest week of a cycle. */
  blocks(level: number): Block[];
}

// Running targets stay at or below the threshold speed, which is the most a pace target can ask.
export const KINDS = {
  easy: {
    title: 'ریکاوری سبک',
    description: 'آرام و راحت؛ فقط برای بازیابی.',
    blocks: (level) => [steady(35 + level * 5, 50, 60)],
  },
  endurance: {
    title: 'استقامت پایه',
    description: 'شدت یکنواخت در ناحیه ۲.',
    blocks: (level) => [warmUp(10), steady(40 + level * 15, 62, 72), coolDown(5)],
  },
  long: {
    title: 'تمرین طولانی',
    description: 'تغذیه و آب را هر ۳۰ دقیقه فراموش نکن.',
    blocks: (level) => [warmUp(15), steady(75 + level * 25, 64, 74), coolDown(10)],
  },
  tempo: {
    title: 'تمپو',
    description: 'دو بخش پیوسته زیر آستانه.',
    // The level lengthens the intervals, not their number: level 3 takes 15 + 2 × (21 + 5) + 10 =
    // 77 minutes.
    blocks: (level) => [
      warmUp(15),
      repeat(2, step('interval', 12 + level * 3, 80, 88), step('recovery', 5, 50, 55)),
      coolDown(10),
    ],
  },
  threshold: {
    title: 'تناوب آستانه',
    description: 'روی آستانه بمان و با ریتم ثابت تمام کن.',
    // Here the level adds rounds of 12 minutes: two at level 0 and five at level 3, so 49 to 85
    // minutes in all.
    blocks: (level) => [
      warmUp(15),
      repeat(2 + level, step('interval', 8, 95, 100), step('recovery', 4, 45, 55)),
      coolDown(10),
    ],
  },
  power: {
    title: 'تناوب توان هوازی',
    description: 'تناوب‌های کوتاه و سخت با بازیابی کامل.',
    // These targets lie above 100, and paceTarget() would leave them above it, so the weeks in
    // training.ts give this kind to the bike alone.
    blocks: (level) => [
      warmUp(15),
      repeat(3 + level, step('interval', 3, 110, 118), step('recovery', 3, 45, 50)),
      coolDown(10),
    ],
  },
  fast: {
    title: 'تناوب سرعت',
    description: 'تناوب‌های کوتاه نزدیک سرعت آستانه.',
    blocks: (level) => [
      warmUp(12),
      repeat(4 + level, step('interval', 4, 96, 100), step('recovery', 2, 50, 60)),
      coolDown(8),
    ],
  },
  race: {
    title: 'مسابقه',
    description: 'با برنامه شروع کن و نیمه دوم را قوی‌تر برو.',
    blocks: (level) => [warmUp(10), steady(45 + level * 20, 92, 99)],
  },
} satisfies Record<string, Kind>;

/**
 * `satisfies` checks the entries against Kind but keeps their literal keys, which makes this a
 * union of names instead of plain string.
 */
export type KindName = keyof typeof KINDS;

/** Easy paces lie closer to the threshold than easy watts do. */
const paceTarget = (percent: number) => Math.round(45 + percent * 0.55);

export function structureOf(sport: Sport, kind: KindName, level: number): Structure {
  const blocks = KINDS[kind].blocks(level);
  if (sport !== 'bike') {
    // Changes the fresh blocks in place. An easy 50 to 60 becomes 73 to 78, while 100 stays 100.
    for (const target of blocks.flatMap((block) => block.steps.flatMap((each) => each.targets))) {
      target.minValue = paceTarget(target.minValue);
      target.maxValue = paceTarget(target.maxValue);
    }
  }
  return {
    primaryLengthMetric: 'duration',
    primaryIntensityMetric: METRIC_OF[sport],
    primaryIntensityTargetOrRange: 'range',
    structure: blocks,
  };
}

export interface Stretch {
  seconds: number;
  /** The middle of the target, as a fraction of the threshold. */
  effort: number;
  intensityClass: string;
}

const SECONDS_PER_UNIT: Record<string, number> = { second: 1, minute: 60 };

/** The steps in the order they are done, repeats written out. An open step may end at once. */
export function stretchesOf(structure: Structure, thresholdSpeed = 4): Stretch[] {
  return structure.structure.flatMap((block) => {
    // A repetition whose count is missing, zero or not a number still runs once.
    const rounds = block.type === 'repetition' ? Math.max(1, Number(block.length.value) || 1) : 1;
    const once = (block.steps ?? []).map((each) => {
      // Only the first target counts. Dividing by 200 takes the middle and turns percent into a
      // fraction: 80 and 88 give 0.84.
      const target = each.targets?.[0];
      const value = Number(each.length?.value) || 0;
      const effort = target ? (Number(target.minValue) + Number(target.maxValue)) / 200 : 0.6;
      // A unit without an entry in the table is read as a distance in metres and divided by the
      // speed at this effort: 400 at full threshold and 4 m/s takes 100 seconds.
      const scale = SECONDS_PER_UNIT[each.length?.unit] ?? 1 / (thresholdSpeed * effort);
      return {
        seconds: each.openDuration === 'true' ? 0 : Math.round(value * scale),
        effort,
        intensityClass: each.intensityClass,
      };
    });
    // The cap keeps a huge count from filling memory. The rounds share the same stretch objects,
    // so changing one changes its repeats.
    return Array.from({ length: Math.min(rounds, 100) }, () => once).flat();
  });
}

export interface Load {
  seconds: number;
  intensity: number;
  tss: number;
}

/**
 * One hour at the threshold is 100; the square makes an hour at 0.84 about 71.
 */
export const stress = (seconds: number, intensity: number) =>
  (seconds / 3600) * intensity ** 2 * 100;

/** What a structure asks for, as the app itself counts it. */
export function plannedLoad(structure: Structure, thresholdSpeed?: number): Load {
  const stretches = stretchesOf(structure, thresholdSpeed);
  const seconds = stretches.reduce((sum, each) => sum + each.seconds, 0);
  // Weights each effort by its time, so a long warm-up pulls the mean down more than a short
  // recovery.
  const effort = stretches.reduce((sum, each) => sum + each.seconds * each.effort, 0);
  const intensity = seconds ? effort / seconds : 0;
  return { seconds, intensity, tss: stress(seconds, intensity) };
}

const PERSIAN_TYPES: Record<number, string> = {
  [TYPE_OF.run]: 'دویدن',
  [TYPE_OF.bike]: 'دوچرخه‌سواری',
  [TYPE_OF.swim]: 'شنا',
  [TYPE_OF.strength]: 'تمرین قدرتی',
};

/**
 * An id outside the list, such as 0, becomes 'Other'; a type without a Persian name, such as rest,
 * gets an empty string.
 */
export const typeNames = (id: number) => ({
  title: WORKOUT_TYPES[id - 1] ?? 'Other',
  persian_title: PERSIAN_TYPES[id] ?? '',
});
