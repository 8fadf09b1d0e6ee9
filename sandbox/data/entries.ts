/*
 * Makes up a person's calendar: races, measurements, notes and morning check-ins, dated around the
 * `today` that is passed in. Measurements and check-ins draw from a generator seeded with the
 * person's id and step through the days from oldest to newest, so the number and order of draws
 * decide the later values. Ids are built from the person's id plus a position in the list, which
 * makes them depend on order too. A check-in can also be turned into a set of measurements, so
 * that both kinds share one shape.
 */
import { addDays, clockText, type Day, dayNumber, weekday } from './days.ts';
import { pdfOf } from './documents.ts';
import { CHECKIN_METRICS, RESTING_HEART_RATE, SLEEP_HOURS, WEIGHT } from './metrics.ts';
import { ATHLETE_ID, FINISHED_SEASON_ID, type Person, type Sport } from './people.ts';
import { randomFrom } from './random.ts';
import { isIll } from './squad.ts';
import type { StoredFile, Thresholds } from './workouts.ts';

export interface CalendarEvent {
  id: number;
  user_id: number;
  name: string;
  event_date: string;
  /** Events from the old app have it as text. */
  sport_type_id: number | string | null;
  description: string;
  participation_status: string | null;
  result_rank: number | null;
  result_text: string | null;
  athlete_feedback: string | null;
  atp_priority: number | null;
}

/** The values measured at one time. */
export interface MetricSet {
  unique_code: string;
  user_id: number;
  date: string;
  values: { id: number; metric_type_id: number; value: string | number }[];
}

export interface Note {
  id: number;
  user_id: number;
  created_by: number;
  note_date: string;
  title: string;
  description: string;
  is_visible_to_athlete: boolean;
  files: StoredFile[];
}

export interface Checkin {
  id: number;
  user_id: number;
  local_date: Day;
  timezone: string;
  revision: number;
  /** The request that wrote this revision, so that a repeated one is recognised. */
  request_id: string | null;
  answers: Record<string, number | boolean>;
  manual_metrics: Record<string, unknown>;
  completed_at: string;
  received_late: boolean;
}

/**
 * The number is the `sport_type_id` of the events. The names are reused in turn, so a fourth race
 * gets the first name again.
 */
const RACES: Record<Sport, { sport: number; names: string[] }> = {
  bike: { sport: 13, names: ['جام دوچرخه‌سواری چیتگر', 'تور البرز', 'قهرمانی جاده تهران'] },
  run: { sport: 8, names: ['نیمه‌ماراتن تهران', 'دوی ۱۰ کیلومتر چیتگر', 'نیمه‌ماراتن کیش'] },
  swim: { sport: 18, names: ['شنای آب‌های آزاد کیش', 'شنای دریاچه چیتگر', 'شنای خلیج فارس'] },
};

/** Small races between the great ones, entered by hand: nobody said how important they are. */
const SIDE_RACES = [
  { after: 44, name: 'سه‌گانه محلی لواسان', sport_type_id: 4 },
  { after: 72, name: 'دوی تریل دربند', sport_type_id: '9' },
];

/**
 * Expects `races` from oldest to newest, since both the last race and the latest past one are
 * searched for from the end. With no races at all, the autumn one is counted from today.
 */
export function eventsOf(person: Person, races: Day[], today: Day): CalendarEvent[] {
  const { sport, names } = RACES[person.sport];
  const autumn = addDays(races.at(-1) ?? today, 91);
  // Stays undefined when no race lies before today; then nothing counts as past and only autumn
  // can be a goal.
  const latest = races.findLast((day) => day < today);
  // Goals get priority 1, the other main races 2 and 3 in turn. For the finished season the autumn
  // race is still listed, but only with such a lower priority.
  const goals = person.id === FINISHED_SEASON_ID ? [latest] : [latest, autumn];
  const main = [...races, autumn].map((day, index) => {
    // Of the latest race nothing has been said yet.
    const past = day < today && day !== latest;
    // Gives a rank from 3 to 42 without a random draw: person 103 at index 0 has 721 % 40 = 1, so
    // rank 4.
    const rank = 3 + ((person.id * 7 + index * 5) % 40);
    return {
      id: person.id * 1000 + index + 1,
      user_id: person.id,
      name: names[index % names.length] ?? '',
      event_date: clockText(day, 0),
      // The oldest one was entered before races had a sport.
      sport_type_id: index === 0 ? null : sport,
      description: past ? '' : 'ساعت شروع ۷ صبح؛ تحویل شماره از روز قبل.',
      participation_status: past ? 'participated' : null,
      result_rank: past ? rank : null,
      result_text: past ? `نفر ${rank}` : null,
      athlete_feedback: past && index % 2 ? 'شروع خوبی داشتم، آخرش کم آوردم.' : null,
      atp_priority: goals.includes(day) ? 1 : (index % 2) + 2,
    };
  });
  // Taking `after` out keeps it from ending up on the event. Ids begin at 900 within the person's
  // thousand, 103900 and 103901 for person 103, well away from those of the main races.
  const side = SIDE_RACES.map(({ after, ...race }, index) => ({
    ...race,
    id: person.id * 1000 + 900 + index,
    user_id: person.id,
    event_date: clockText(addDays(today, after), 0),
    description: '',
    participation_status: null,
    result_rank: null,
    result_text: null,
    athlete_feedback: null,
    atp_priority: null,
  }));
  // Joined without sorting, so whoever needs the events by date has to sort them.
  return [...main, ...side];
}

/** Has a scale that sends every weight by itself, with a share of fat that it only guesses. */
const WEIGHED_DAILY = 103;
const GUESSED_FAT = { metric_type_id: 4, value: 21.5 };

/** Measured every Saturday morning. */
export function metricSetsOf(person: Person, history: Thresholds[], today: Day, days: number) {
  const random = randomFrom(person.id * 31);
  const sets: MetricSet[] = [];
  const last = dayNumber(today);
  // Counts down to 0, so today is included and the sets come out oldest first, which the
  // correction after the loop relies on.
  for (let back = days; back >= 0; back--) {
    const saturday = weekday(last - back) === 6;
    const daily = person.id === WEIGHED_DAILY;
    // Skips before anything is drawn, so days without a set use up no random numbers.
    if (!saturday && !daily) continue;
    const day = addDays(today, -back);
    // Takes the last thresholds that had begun by that day, which needs `history` in ascending
    // order. Before the first entry it falls back to 50.
    const rest = history.findLast((each) => each.from <= day)?.rest_hr ?? 50;
    // The person starts about 2.5 above the present weight and comes down evenly: with 100 days,
    // 40 days back adds 2.5 * 0.4 = 1, give or take 0.6.
    const change = 2.5 * (back / days) + random.between(-0.6, 0.6);
    // Weight has to stay the first value, because the last set is corrected through `values[0]`.
    const values = person.weight
      ? [{ metric_type_id: WEIGHT, value: Math.round((person.weight + change) * 10) / 10 }]
      : [];
    if (daily) values.push(GUESSED_FAT);
    if (saturday) {
      values.push(
        { metric_type_id: RESTING_HEART_RATE, value: rest + random.whole(-2, 4) },
        { metric_type_id: SLEEP_HOURS, value: Math.round(random.between(6, 8.6) * 10) / 10 },
      );
    }
    // Steps of ten leave room for the ids of the values, of which a set has at most four.
    const id = person.id * 100_000 + sets.length * 10;
    sets.push({
      unique_code: `measurement-${person.id}-${day}`,
      user_id: person.id,
      date: clockText(day, 7 * 3600 + random.whole(0, 59) * 60),
      values: values.map((value, index) => ({ id: id + index, ...value })),
    });
  }
  // The latest reading is the weight that the account shows.
  const latest = sets.at(-1)?.values[0];
  // Without a weight the first value would be another metric, hence the second check. The object
  // is the copy made for this set, so no shared constant changes.
  if (latest && person.weight) latest.value = person.weight;
  return sets;
}

const NOTES = [
  ['تغذیه قبل از تمرین', 'دو ساعت قبل از تمرین طولانی، کربوهیدرات ساده و کم‌چرب.'],
  ['سفر کاری', 'سه روز فقط دسترسی به تردمیل و دوچرخه ثابت.'],
  ['بررسی وسایل', 'زنجیر و لنت‌ها پیش از مسابقه عوض شود.'],
  ['هدف این ماه', 'ثبات در خواب و انجام هر سه تمرین کلیدی هفته.'],
];

/** What the coach keeps to himself. */
const HIDDEN_NOTE = ['نظر مربی', 'زیر فشار کار است؛ هفته‌ی بعد را سبک‌تر بچینم.'];
/**
 * An odd position, because odd notes are the ones the coach writes. At an even one the athlete
 * would be the author of a note hidden from him.
 */
const HIDDEN_AT = 1;

/** The note about food has the plan with it. */
function mealPlan(noteId: number): StoredFile {
  const content = pdfOf('برنامه غذایی.pdf', 'Meal plan');
  return {
    id: noteId * 10,
    file_name: content.name,
    mime_type: content.type,
    file_size: content.size,
    file_path: '',
    private: false,
    content,
  };
}

/**
 * Dates run backwards in steps of 17 days: the first note lies 10 days ahead, the second 7 days
 * back, the last 381 days back.
 */
export function notesOf(person: Person, coachId: number | null, today: Day): Note[] {
  return Array.from({ length: 24 }, (_, index) => {
    const id = person.id * 1000 + index + 1;
    // Without a coach nothing is hidden, and this position gets an ordinary note.
    const hidden = index === HIDDEN_AT && coachId !== null;
    // Shifts the cycle by person. For 103 the second note has (1 + 103) % 4 = 0, the one about
    // food, but with a coach the hidden text takes its place and no file is attached.
    const kind = (index + person.id) % NOTES.length;
    const [title = '', description = ''] = (hidden ? HIDDEN_NOTE : NOTES[kind]) ?? [];
    return {
      id,
      user_id: person.id,
      created_by: index % 2 && coachId ? coachId : person.id,
      note_date: clockText(addDays(today, 10 - index * 17), 0),
      title,
      description,
      is_visible_to_athlete: !hidden,
      files: kind === 0 && !hidden ? [mealPlan(id)] : [],
    };
  });
}

export const CHECKIN_ZONE = 'Asia/Tehran';
/**
 * The order must match `CHECKIN_METRICS`, since question and metric are paired by position.
 */
export const CHECKIN_QUESTIONS = ['sleep_quality', 'energy', 'muscle_soreness', 'mental_stress'];

/** Answers show on the calendar as a set of measurements of their own. */
export function checkinMetrics(checkin: Checkin): MetricSet {
  // The answer about illness isn't among the questions and so doesn't appear here. Each question
  // needs an answer, as `Number(undefined)` is NaN.
  return {
    unique_code: `daily-checkin:${checkin.id}`,
    user_id: checkin.user_id,
    date: `${checkin.local_date} 06:30:00`,
    values: CHECKIN_QUESTIONS.map((key, index) => ({
      id: checkin.id * 10 + index,
      metric_type_id: CHECKIN_METRICS[index] ?? 0,
      value: Number(checkin.answers[key]),
    })),
  };
}

/** Who wears a watch leaves this to it. */
function typedReadings(person: Person, random: ReturnType<typeof randomFrom>) {
  // Drawn even when a watch makes them needless, so that the draws that follow are the same with
  // and without one.
  const readings = { hrv: random.whole(48, 92), rhr: random.whole(46, 58) };
  return person.connected_apps.garmin ? { hrv: null, rhr: null } : readings;
}

/** One was changed afterwards, and one waited on a phone without a network. */
const EDITED_BACK = 3;
/**
 * Both are counted in days before today and are exempt from skipping, so everybody has one
 * check-in of revision 2 and one that came late.
 */
const LATE_BACK = 5;

/** Answered on most mornings of the last eight weeks; the sample athlete has yet to do it today. */
export function checkinsOf(person: Person, today: Day): Checkin[] {
  const random = randomFrom(person.id * 57);
  const checkins: Checkin[] = [];
  const latest = person.id === ATHLETE_ID ? 1 : 0;
  for (let back = 56; back >= latest; back--) {
    // Drawn for every day before the exceptions are looked at, so an exception doesn't change how
    // many draws a day begins with.
    const skipped = random.chance(0.15);
    // Illness counts only for today, and it forces a check-in even if the day would have been
    // skipped.
    const ill = back === 0 && isIll(person.id);
    if (skipped && !ill && back !== EDITED_BACK && back !== LATE_BACK) continue;
    const day = addDays(today, -back);
    // The fields draw in the order they are written, so moving them changes the values. Minutes
    // start at 10 and need no padding; 03:10 UTC is 06:40 in Tehran at an offset of three and a
    // half hours.
    checkins.push({
      id: person.id * 1000 + checkins.length + 1,
      user_id: person.id,
      local_date: day,
      timezone: CHECKIN_ZONE,
      revision: back === EDITED_BACK ? 2 : 1,
      request_id: null,
      answers: {
        sleep_quality: random.whole(2, 5),
        energy: random.whole(2, 5),
        muscle_soreness: random.whole(1, 4),
        mental_stress: random.whole(1, 4),
        illness_or_unusual_pain: random.chance(0.03) || ill,
      },
      manual_metrics: {
        ...typedReadings(person, random),
        measurement_type: 'RMSSD',
        observed_at: null,
      },
      completed_at: `${day}T03:${String(random.whole(10, 59))}:00.000Z`,
      received_late: back === LATE_BACK,
    });
  }
  return checkins;
}
