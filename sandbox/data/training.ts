/*
 * Makes up an athlete's training from a person, a day and a seed: thresholds over time, past
 * workouts with their recordings, and the plan ahead. thresholdHistory() comes first, since
 * trainingOf() needs its result to scale each day. trainingOf() then walks day by day, picks a
 * session and a level, lays the plan on a workout and, for most past days, records a performance
 * over it. Its draws come from one seeded sequence, so adding, dropping or moving a draw changes
 * what follows it. Plans and tracks are cached for the life of the module and shared between
 * athletes.
 */
import { readFileSync } from 'node:fs';
import { join } from 'node:path';
import { addDays, type Day, dayNumber, dayText, weekday } from './days.ts';
import { pdfOf } from './documents.ts';
import { effortLoad } from './load.ts';
import { type Person, type Sport, UNPOWERED_ID } from './people.ts';
import { type Random, randomFrom } from './random.ts';
import {
  KINDS,
  type KindName,
  type Load,
  plannedLoad,
  type Structure,
  stretchesOf,
  structureOf,
  TYPE_OF,
} from './structures.ts';
import { perform, type Track } from './tracks.ts';
import {
  kilocalories,
  midnight,
  newWorkout,
  rounded,
  type StoredFile,
  scaleFor,
  summarise,
  type Thresholds,
  unixSeconds,
  type Workout,
} from './workouts.ts';

export const HISTORY_DAYS = 730;
const PLANNED_DAYS = 35;
/**
 * 730 / 56 rounds up to 14 sets, which reach back 784 days, so the oldest set begins before a full
 * history does.
 */
const THRESHOLD_DAYS = 56;

/**
 * null leaves the day without a workout, while 'rest' may still produce an entry for it.
 */
type Session = KindName | 'strength' | 'rest' | null;

/** Sunday to Saturday; the week ends on Friday with the long workout. */
const WEEKS: Record<Sport, Session[]> = {
  bike: ['power', 'endurance', 'threshold', 'strength', 'tempo', 'long', 'rest'],
  run: ['fast', 'easy', 'tempo', 'strength', 'endurance', 'long', 'rest'],
  swim: ['fast', 'endurance', 'tempo', 'strength', 'easy', 'long', 'rest'],
};

const STRENGTH = { title: 'قدرتی و میان‌تنه', description: 'اسکوات، ددلیفت، پلانک؛ سه ست.' };

/** A short second session, so that some days hold two. */
const EVENING = {
  title: 'پیاده‌روی و کشش',
  description: 'سبک و بدون فشار، برای بازیابی.',
  workout_type_id: 14,
  total_time_planned: 1800,
};

const tracks = new Map<string, Track>();

/** A few ways to carry out each workout, shared by everyone: only the thresholds differ. */
function trackFor(sport: Sport, kind: KindName, level: number, variant: number): Track {
  // Neither the person nor the season's seed is part of the key, so a track must not depend on
  // them; record() adds what is personal through the scale.
  const key = `${sport} ${kind} ${level} ${variant}`;
  let track = tracks.get(key);
  if (!track) {
    const seed = [...key].reduce((sum, letter) => sum * 31 + letter.charCodeAt(0), 7) >>> 0;
    track = perform(sport, stretchesOf(planFor(sport, kind, level).structure), seed);
    tracks.set(key, track);
  }
  return track;
}

/**
 * Returns the sets oldest first, the order thresholdsAt() relies on. The maximum heart rate is
 * drawn once and stays the same in all sets, while power and speeds move with the form.
 */
export function thresholdHistory(person: Person, today: Day, seed: number): Thresholds[] {
  const random = randomFrom(seed + person.id);
  // Compares calendar years only, so the age can be one too high before the birthday. At 35 the
  // maximum starts from 211 − 22 = 189.
  const age = Number(today.slice(0, 4)) - Number((person.birthday ?? '1990').slice(0, 4));
  const maximum = 211 - Math.round(0.64 * age) + random.whole(-4, 4);
  const talent = random.between(0.9, 1.1);
  const perKilo = (person.gender === 2 ? 3.2 : 3.6) * talent * (person.sport === 'bike' ? 1 : 0.85);
  const steps = Math.ceil(HISTORY_DAYS / THRESHOLD_DAYS);
  return Array.from({ length: steps }, (_, step) => {
    // Two seasons: each builds up, and falls back a little in between.
    const form = 0.9 + (0.1 * step) / steps + 0.03 * Math.sin((step / steps) * 4 * Math.PI);
    // The first set starts 14 × 56 days before today and the last 56 days before, so the last also
    // serves the coming weeks. With a talent of 1, a 70 kg rider at 3.6 W/kg starts at a form of
    // 0.9, or 227 W.
    return {
      from: addDays(today, (step - steps) * THRESHOLD_DAYS),
      ftp: Math.round(perKilo * (person.weight ?? 70) * form),
      lt_hr: Math.round(maximum * 0.9) + random.whole(-1, 1),
      max_hr: maximum,
      rest_hr: 54 - Math.round(8 * form * talent) + 4,
      run: rounded((person.gender === 2 ? 3.6 : 3.95) * talent * form, 3),
      swim: rounded(1.18 * talent * form, 3),
    };
  });
}

/**
 * Takes the last set that began on or before the day, comparing the days as text, which works
 * while they are written year first. A day before the first set gets the oldest one; only an empty
 * history throws.
 */
export function thresholdsAt(history: Thresholds[], day: Day): Thresholds {
  const found = history.findLast((each) => each.from <= day) ?? history[0];
  if (!found) throw new Error('An athlete needs at least one set of thresholds.');
  return found;
}

/**
 * Workouts of the same sport, kind and level hold the same structure object, so editing it through
 * one would change the others.
 */
const plans = new Map<string, { structure: Structure; load: Load }>();

function planFor(sport: Sport, kind: KindName, level: number) {
  const key = `${sport} ${kind} ${level}`;
  let plan = plans.get(key);
  if (!plan) {
    const structure = structureOf(sport, kind, level);
    plan = { structure, load: plannedLoad(structure) };
    plans.set(key, plan);
  }
  return plan;
}

function planned(person: Person, sport: Sport, kind: KindName, level: number, now: Thresholds) {
  const { structure, load } = planFor(sport, kind, level);
  // The bike's exponent matches the one in perform(): speed grows much more slowly than effort, so
  // an intensity of 0.64 still gives about 84% of the threshold speed.
  const kmh = scaleFor(sport, person, now).speed * load.intensity ** (sport === 'bike' ? 0.4 : 1);
  // The names are those of the workout's own fields, because trainingOf() copies this object
  // straight onto it. Seconds / 3.6 × km/h gives metres: an hour at 30 km/h is 30,000.
  return {
    structure,
    title: KINDS[kind].title,
    description: KINDS[kind].description,
    total_time_planned: load.seconds,
    distance_planned: Math.round((load.seconds / 3.6) * kmh),
    tss_planned: Math.round(load.tss),
    if_planned: rounded(load.intensity, 2),
    calories_planned: kilocalories(sport, person, load),
  };
}

const OPINIONS = ['پاها سنگین بود ولی تمام شد.', 'خیلی خوب پیش رفت.', 'باد مخالف اذیت کرد.'];
const ADVICE = ['عالی بود، همین‌طور ادامه بده.', 'دفعه بعد آرام‌تر شروع کن.', 'بازیابی را جدی بگیر.'];

export interface Season {
  workouts: Workout[];
  /** Days of races, past and coming. */
  races: Day[];
}

/** All training up to today, and the plan of the weeks after it. */
export function trainingOf(
  person: Person,
  history: Thresholds[],
  coachId: number | null,
  today: Day,
  seed: number,
): Season {
  const random = randomFrom(seed * 1000 + person.id);
  const last = dayNumber(today);
  const first = last - (person.trained_days ?? HISTORY_DAYS);
  const races: Day[] = [];
  const raceOffset = random.whole(18, PLANNED_DAYS - 4);
  // Races fall on a Friday, eleven weeks apart.
  let race = last + raceOffset;
  // Steps back to Friday, day 5 when Sunday is 0: (5 + 2) % 7 moves nothing, and a Saturday moves
  // one day. The next race therefore stays inside the planned weeks.
  race -= (weekday(race) + 2) % 7;
  // Goes back 77 days at a time, which keeps the weekday, and puts each race in front so that the
  // list runs from oldest to newest.
  for (; race > first; race -= 77) races.unshift(dayText(race));

  const workouts: Workout[] = [];
  const zeal = random.between(0.25, 0.95);

  for (let number = first; number <= last + PLANNED_DAYS; number++) {
    const day = dayText(number);
    const isRace = races.includes(day);
    // Weeks are counted from the athlete's first day, not from Sunday, so the cycle of four can
    // turn in the middle of a calendar week.
    const week = Math.floor((number - first) / 7) % 4;
    // Zeal sets how steeply the three building weeks rise. The result can't fall below 0, as the
    // least is 0.25 − 0.4 = −0.15, which rounds to 0.
    const level =
      week === 3 ? 0 : Math.min(3, Math.round((week + 1) * zeal + random.between(-0.4, 0.6)));
    const session: Session = isRace ? 'race' : (WEEKS[person.sport][weekday(number)] ?? null);
    // Half of the rest days leave no entry at all.
    if (!session || (session === 'rest' && random.chance(0.5))) continue;

    const now = thresholdsAt(history, day);
    // Ids follow the number of workouts kept so far, so skipped days use none. They have to stay
    // below the 5000 at which eveningsOf() starts its own.
    const workout = newWorkout({
      id: person.id * 10_000 + workouts.length + 1,
      user_id: person.id,
      created_by: coachId ?? person.id,
      workout_day: midnight(day),
    });
    // Added before it is filled in: the branches below change this same object, and each
    // `continue` leaves it in the list as it stands.
    workouts.push(workout);

    if (session === 'rest') {
      Object.assign(workout, {
        workout_type_id: TYPE_OF.rest,
        title: 'روز استراحت',
        source: 'manual',
      });
      if (number < last && number % 3) workout.athlete_outcome = said('rest', 'rest_respected');
      continue;
    }
    if (session === 'strength') {
      Object.assign(workout, STRENGTH, {
        workout_type_id: TYPE_OF.strength,
        source: 'manual',
        total_time_planned: 2700,
        tss_planned: 30,
      });
      // Of the past sessions that go unreported, those on odd days are marked as not done and the
      // others keep no outcome.
      if (number < last && random.chance(0.8)) report(workout, random);
      else if (number < last && number % 2) workout.athlete_outcome = said('quick', 'not_done');
      continue;
    }

    const sport = person.sport;
    workout.workout_type_id = TYPE_OF[sport];
    // An unplanned workout gets a title and the athlete as its creator but no planned figures. It
    // is also exempt from being missed below, since without a recording it would be empty.
    const unplanned = number < last && !isRace && random.chance(0.08);
    const plan = planned(person, sport, session, level, now);
    if (unplanned) Object.assign(workout, { title: plan.title, created_by: person.id });
    else Object.assign(workout, plan);

    // Today and later days stay plans. Of the past, about 7% are missed, though never a race.
    if (number >= last || (!isRace && !unplanned && random.chance(0.07))) {
      // Some turn out to have been done on another day.
      const done = workouts.findLast(({ recording }) => recording);
      // The search finds the nearest earlier recording, as this workout has none yet. Only misses
      // more than 14 days old, on odd days, are linked to it.
      if (done && number < last - 14 && number % 2) {
        workout.athlete_outcome = { ...said('linked_activity', 'completed'), activity_id: done.id };
      }
      continue;
    }
    // Now and then a workout is done a size smaller than planned.
    const done = random.chance(0.1) ? Math.max(0, level - 1) : level;
    // The plan keeps its level while the track may come from the one below, so the actual load can
    // fall short of the planned one.
    const track = trackFor(sport, session, done, random.whole(0, 1));
    record(workout, person, person.id === UNPOWERED_ID ? track.unpowered : track, now, random);
    if (number > last - 60 && random.chance(0.25)) comment(workout, coachId, random);
    if (number > last - 60 && number % 4 === 0) workout.files = filesOf(workout);
  }
  // Evenings follow the main sessions as a second run of days, so the whole list is not in date
  // order.
  return { workouts: [...workouts, ...eveningsOf(person, coachId, last)], races };
}

const PICTURE = '../../src/assets/Images/calendar-events/open_water-v3.jpg';
/**
 * Read once when the module loads, so a missing picture stops the import itself. The workouts with
 * files share this one object.
 */
const photo = new File([readFileSync(join(import.meta.dirname, PICTURE))], 'طلوع کنار دریا.jpg', {
  type: 'image/jpeg',
});

/** What people keep with a workout. */
function filesOf({ id }: Workout): StoredFile[] {
  // Multiplying by ten leaves room for ten files per workout without a clash: workout 30017 gets
  // 300170 and 300171.
  return [pdfOf('warm-up.pdf', 'Warm up'), photo].map((content, index) => ({
    id: id * 10 + index,
    file_name: content.name,
    mime_type: content.type,
    file_size: content.size,
    file_path: `/workout/${id * 10 + index}`,
    private: true,
    content,
  }));
}

/** Every other Monday and Wednesday; most of them were ticked off without a word. */
function eveningsOf(person: Person, coachId: number | null, last: number): Workout[] {
  const past = person.trained_days ?? HISTORY_DAYS;
  const days = Array.from(
    { length: past + PLANNED_DAYS },
    (_, index) => last - past + index,
  ).filter((number) => [1, 3].includes(weekday(number)) && Math.floor(number / 7) % 2);
  // The index counts the days that passed the filter. Four in five past ones are ticked off, and
  // one in eight of those over a week old has a time and a distance.
  return days.map((number, index) =>
    newWorkout({
      ...EVENING,
      id: person.id * 10_000 + 5000 + index,
      user_id: person.id,
      created_by: coachId ?? person.id,
      workout_day: midnight(dayText(number)),
      athlete_outcome: number < last && index % 5 ? said('quick', 'completed') : null,
      // A phone that counts nothing but steps has the time and the way of some, and no load.
      ...(number < last - 7 && index % 8 === 1 && { total_time: 1860, distance: 2300 }),
    }),
  );
}

/** What the athlete says of a day with one press, without any numbers. */
const said = (method: string, status: string) => ({ method, status, note: '' });

function record(workout: Workout, person: Person, track: Track, now: Thresholds, random: Random) {
  const sport = person.sport;
  // Drawn in minutes and turned into seconds after midnight, so starts fall between 5:00 and 8:00
  // on a whole minute.
  const startsAt = random.whole(5 * 60, 8 * 60) * 60;
  workout.recording = {
    track,
    scale: scaleFor(sport, person, now, random.between(0.95, 1.04)),
    startsAt: unixSeconds(workout.workout_day.slice(0, 10), startsAt),
    loop:
      sport === 'swim' || (sport === 'bike' && random.chance(0.2)) ? null : random.whole(0, 999),
  };
  // summarise() reads the recording, so that must be set first.
  Object.assign(workout, summarise(sport, person, now, workout.recording), {
    source: 'garmin_fit',
  });
  if (random.chance(0.7)) {
    workout.feeling = random.whole(2, 5);
    // An if_actual of 0.8 gives 7.2 plus a draw between −1 and 0, so 6 or 7. The limits keep
    // extreme efforts on the scale of 1 to 10.
    workout.rpe = Math.min(
      10,
      Math.max(1, Math.round((workout.if_actual ?? 0.7) * 9 + random() - 1)),
    );
  }
}

/** Without a device the athlete types in what was done. */
function report(workout: Workout, random: Random) {
  // Less than 40 of the 45 planned minutes counts as partial. No recording is set, so a missed
  // workout is never linked to a strength session.
  const minutes = random.whole(35, 55);
  const rpe = random.whole(4, 7);
  workout.athlete_outcome = {
    method: 'manual',
    status: minutes < 40 ? 'partial' : 'completed',
    note: '',
    load_method: 'rpe',
    duration_seconds: minutes * 60,
    tss_actual: effortLoad(minutes, rpe),
    rpe,
    details: {},
  };
}

/**
 * The athlete writes first and the coach, if there is one, second; ids and times both rely on that
 * order.
 */
function comment(workout: Workout, coachId: number | null, random: Random) {
  const authors: [number, string[]][] = [[workout.user_id, OPINIONS]];
  if (coachId && random.chance(0.6)) authors.push([coachId, ADVICE]);
  workout.comments = authors.map(([userId, texts], index) => ({
    id: workout.id * 10 + index,
    workout_id: workout.id,
    user_id: userId,
    comment_type: 2,
    description: random.pick(texts),
    created_at: `${workout.workout_day.slice(0, 10)} ${index ? '20:15:00' : '18:40:00'}`,
  }));
  const [, advice] = workout.comments;
  // Only odd workouts with advice get a reply. Spreading thanks last replaces the coach's id, text
  // and time, and the id moves on by one: 300171 is answered by 300172.
  if (advice && workout.id % 2) {
    const created_at = `${workout.workout_day.slice(0, 10)} 21:05:00`;
    const thanks = { user_id: workout.user_id, description: 'ممنون، حتماً.', created_at };
    workout.comments.push({ ...advice, ...thanks, id: advice.id + 1 });
  }
}
