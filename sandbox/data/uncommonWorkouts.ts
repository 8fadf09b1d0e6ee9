/*
 * Builds workouts with unusual recordings, or with none, for one person and relative to a given
 * today. uncommonWorkouts turns an entry's blocks into a structure, takes the planned load from
 * it, performs the same structure into a track, stills that track during stops and lets summarise
 * read the actual figures off the result. workoutsByHand skips all of that and lays typed-in
 * figures over an empty workout. Both derive ids from the person's id and the position in the
 * list, from 9000 and from 9100, so a list of more than 100 entries would run into the second
 * range.
 */
import { addDays, type Day } from './days.ts';
import type { Person, Sport } from './people.ts';
import {
  type Block,
  coolDown,
  METRIC_OF,
  plannedLoad,
  repeat,
  type Structure,
  steady,
  step,
  stretchesOf,
  TYPE_OF,
  warmUp,
} from './structures.ts';
import { perform, Track } from './tracks.ts';
import {
  type DeviceHabits,
  midnight,
  newWorkout,
  scaleFor,
  summarise,
  type Thresholds,
  unixSeconds,
  type Workout,
} from './workouts.ts';

interface Uncommon {
  /** Before today. */
  daysAgo: number;
  sport: Sport;
  /** Where it isn't that of the sport. */
  type?: number;
  title: string;
  description: string;
  metric?: string;
  blocks: Block[];
  /**
   * Kept with the recording as a whole; pauses and silences also flatten the track itself.
   */
  habits: DeviceHabits;
}

/**
 * sportOf maps this type to 'bike' as well, so such a ride still counts as cycling.
 */
const MOUNTAIN_BIKE = 8;

/**
 * The type has to come after the spread, or the one that step() sets would win. The single
 * repetition makes a lone step fit where a block is expected.
 */
const ramp = (intensityClass: string, minutes: number, from: number, to: number): Block => ({
  type: 'step',
  length: { value: 1, unit: 'repetition' },
  steps: [{ ...step(intensityClass, minutes, from, to), type: 'ramp' }],
});

/** Workouts that say little or much, as every device and coach has them now and then. */
export const UNCOMMON: Uncommon[] = [
  {
    daysAgo: 40,
    sport: 'bike',
    title: 'شش ساعت تا دریاچه',
    description: 'آرام شروع کن، تپه‌ها را یکنواخت برو و در راه دو بار بایست.',
    blocks: [
      ramp('warmup', 20, 45, 70),
      repeat(8, step('active', 25, 62, 72), step('interval', 10, 82, 90)),
      steady(30, 60, 68),
      ramp('cooldown', 30, 70, 45),
    ],
    habits: { pauses: [[7200, 7800]], silences: [[14_400, 15_000]], lost: 45 },
  },
  {
    daysAgo: 42,
    sport: 'run',
    title: 'دویدن با ضربان',
    description: 'فقط ضربان مهم است، نه پیس.',
    metric: 'percentOfLTHR',
    blocks: [warmUp(10), repeat(3, step('interval', 8, 88, 94), step('recovery', 4, 75, 82))],
    habits: { columns: true, plainLaps: true },
  },
  {
    daysAgo: 44,
    sport: 'run',
    title: 'پیست با ساعت قدیمی',
    description: 'تناوب‌های یک‌کیلومتری با پیس یکنواخت.',
    blocks: [warmUp(10), repeat(5, step('interval', 4, 94, 98), step('recovery', 2, 70, 75))],
    habits: { timeless: true },
  },
  {
    daysAgo: 46,
    sport: 'bike',
    title: 'تمرین خانگی',
    description: 'روی رولر، بدون توقف.',
    blocks: [warmUp(10), steady(35, 75, 85), coolDown(5)],
    habits: { withoutPeaks: true, indoor: true },
  },
  {
    daysAgo: 48,
    sport: 'bike',
    type: MOUNTAIN_BIKE,
    title: 'کوهستان دارآباد',
    description: 'سربالایی‌ها تند، سرازیری‌ها با احتیاط.',
    blocks: [
      warmUp(15),
      repeat(4, step('interval', 12, 85, 98), step('recovery', 6, 40, 55)),
      coolDown(10),
    ],
    habits: {},
  },
];

/** Written down afterwards: nothing was recorded. */
const BY_HAND: Partial<Workout>[] = [
  {
    title: 'رکاب‌زنی با دوستان',
    total_time: 5400,
    distance: 38_500,
    tss_actual: 62,
    calories: 980,
    heart_rate_average: 132,
    heart_rate_maximum: 168,
    avg_speed: 25.7,
  },
  {
    title: 'دوچرخه تا محل کار',
    total_time: 2700,
    distance: 17_200,
    tss_actual: 24,
    calories: 410,
  },
];

/**
 * The upper end lies two points above the given one: timeTrial(1, 111) asks for 30 minutes at 111
 * to 113 after a warm-up of 5.
 */
const timeTrial = (daysAgo: number, percent: number): Uncommon => ({
  daysAgo,
  sport: 'bike',
  title: 'تایم‌تریل',
  description: 'کوتاه گرم کن و بعد هر چه داری بگذار.',
  blocks: [warmUp(5), steady(30, percent, percent + 2)],
  habits: {},
});

/** Rides that were harder than the rider's threshold allows: it must have risen. */
export const TIME_TRIALS = [timeTrial(1, 111), timeTrial(4, 108)];

/** Nobody rides on while they stand. */
function standingStill(track: Track, stops: readonly [number, number][]): Track {
  // The new track gets no series but these, so one that is to survive has to be named here.
  const names = ['power', 'heart_rate', 'speed', 'cadence', 'altitude'] as const;
  // A series the track lacks yields an empty list, which flatMap drops, so no empty entry reaches
  // the new track.
  const series = names.flatMap((name) => {
    // Copied because fill() writes in place and would change the series of the track passed in.
    const values = track.series(name)?.slice();
    if (!values) return [];
    // Indices are seconds and the end is exclusive: [7200, 7800] covers 600 samples, 7200 to 7799.
    // Altitude holds its value from the start of the stop, since a zero would be a drop to sea
    // level. Heart rate is left as performed.
    for (const [from, to] of stops) {
      if (name === 'altitude') values.fill(values[from] ?? 0, from, to);
      else if (name !== 'heart_rate') values.fill(0, from, to);
    }
    return [[name, values] as const];
  });
  return new Track(track.seconds, Object.fromEntries(series));
}

export function uncommonWorkouts(
  list: readonly Uncommon[],
  person: Person,
  thresholdsOn: (day: Day) => Thresholds,
  coachId: number | null,
  today: Day,
): Workout[] {
  return list.map((workout, index) => {
    const { daysAgo, sport, type, title, description, metric, blocks, habits } = workout;
    const day = addDays(today, -daysAgo);
    // Thresholds of the workout's own day, not today's; both the scale and the summary have to use
    // the same ones.
    const now = thresholdsOn(day);
    const structure: Structure = {
      primaryLengthMetric: 'duration',
      primaryIntensityMetric: metric ?? METRIC_OF[sport],
      primaryIntensityTargetOrRange: 'range',
      structure: blocks,
    };
    const load = plannedLoad(structure);
    // Nothing about the person goes in here; what is personal about the figures comes from the
    // scale below.
    const track = perform(sport, stretchesOf(structure), 7000 + index);
    // Starts at seven in the morning local time, which unixSeconds turns into 03:30 UTC.
    const recording = {
      track: standingStill(track, [...(habits.pauses ?? []), ...(habits.silences ?? [])]),
      scale: scaleFor(sport, person, now),
      startsAt: unixSeconds(day, 7 * 3600),
      loop: habits.indoor ? null : index,
      habits,
    };
    // The third entry for person 101 gets id 1,019,002. The summary reads the track after the
    // stops were stilled, while total_time still counts those seconds.
    return newWorkout({
      id: person.id * 10_000 + 9000 + index,
      user_id: person.id,
      created_by: coachId ?? person.id,
      workout_day: midnight(day),
      workout_type_id: type ?? TYPE_OF[sport],
      title,
      description,
      structure,
      recording,
      source: 'garmin_fit',
      feeling: 4,
      rpe: 6,
      total_time_planned: load.seconds,
      tss_planned: Math.round(load.tss),
      ...summarise(sport, person, now, recording),
    });
  });
}

/** What a rider has written down without a device. */
export const workoutsByHand = (person: Person, today: Day): Workout[] =>
  BY_HAND.map((fields, index) =>
    newWorkout({
      id: person.id * 10_000 + 9100 + index,
      user_id: person.id,
      created_by: person.id,
      workout_day: midnight(addDays(today, -50 - 2 * index)),
      workout_type_id: TYPE_OF.bike,
      source: 'manual',
      ...fields,
    }),
  );
