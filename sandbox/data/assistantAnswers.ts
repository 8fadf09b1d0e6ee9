import type { Language } from '../http/texts.ts';
import { addDays, type Day } from './days.ts';
import { fullName, type Person } from './people.ts';
import { streamOf } from './statistics.ts';
import type { Store } from './store.ts';
import { METRIC_OF, type Structure, TYPE_OF } from './structures.ts';
import { blocksOf } from './wishes.ts';
import { dayOf, rounded, typeRecord, type Workout } from './workouts.ts';

export interface Asked {
  store: Store;
  language: Language;
  question: string;
  people: Person[];
  days: number;
}

type Words = readonly [fa: string, en: string, ar: string];
type Row = Record<string, string | number | null | undefined>;
type Column = [key: string, label: string, unit?: string];

const speaker = (language: Language) => {
  const place = ['fa', 'en', 'ar'].indexOf(language);
  return (words: Words): string => words[place] ?? words[0];
};

interface BlockParts {
  id: string;
  type: 'table' | 'line' | 'bar';
  title: string;
  x: string;
  /** Key, label and unit of each column, the one along the axis first. */
  columns: Column[];
  rows: Row[];
  athlete?: Person | undefined;
  /** Of how many stored samples these rows are a part. */
  samples?: { total: number; included: number; grouped?: boolean };
  source: string;
}

function block({ id, type, title, x, columns, rows, athlete, samples, source }: BlockParts) {
  const { total, included, grouped } = samples ?? { total: rows.length, included: rows.length };
  return {
    id,
    type,
    title,
    x_key: x,
    value_keys: columns.map(([key]) => key).filter((key) => key !== x),
    dataset: {
      columns: columns.map(([key, label, unit]) => ({ key, label, ...(unit && { unit }) })),
      rows,
      coverage: {
        complete: included === total,
        total_samples: total,
        included_samples: included,
        aggregation: grouped ? 'sample_buckets' : 'none',
        source,
      },
      ...(athlete && { athlete_id: athlete.id }),
    },
  };
}

const source = (person: Person, tool: string, from: string, workout?: Workout) => ({
  id: [tool, person.id, workout?.id].join(' '),
  athlete_id: person.id,
  athlete_name: fullName(person),
  tool,
  from,
  ...(workout && { workout_id: workout.id }),
});

const done = (...names: string[]) => names.map((name) => ({ name, status: 'complete' }));

const daysOf = (store: Store, days: number): Day[] =>
  Array.from({ length: days }, (_, at) => addDays(store.today, at + 1 - days));

const FITNESS: Words = ['آمادگی', 'Fitness', 'اللياقة'];
const FATIGUE: Words = ['خستگی', 'Fatigue', 'الإرهاق'];
const FORM: Words = ['تعادل', 'Form', 'الجاهزية'];
const LOAD: Words = ['بار تمرین', 'Training load', 'حمل التدريب'];
const DAY: Words = ['روز', 'Day', 'اليوم'];
const ATHLETE: Words = ['ورزشکار', 'Athlete', 'الرياضي'];

/** Lines over days, a formula and a list. */
function fitness({ store, language, people: [person], days }: Asked) {
  if (!person) return undefined;
  const say = speaker(language);
  const load = store.load(person.id);
  const rows = daysOf(store, days).map((day) => {
    const { ctl, atl, tsb } = load.get(day) ?? {};
    // Decimals may come as text.
    return { day, ctl, atl, tsb: tsb === undefined ? null : tsb.toFixed(1) };
  });
  const now = load.get(store.today);
  const form = rounded(now?.tsb ?? 0, 1);
  return {
    content: say([
      `### روند آمادگی ${fullName(person)}\n- **آمادگی** اکنون ${now?.ctl} و خستگی ${now?.atl} است.\n- تعادل ${form} است؛ از ۱۲ مهر به این سو بالا و پایین می‌رود.\n\nتعادل این‌گونه به دست می‌آید: \\( CTL - ATL \\) و نسبت آن \\frac{ATL}{CTL} \\times 100\\%.`,
      `### Fitness of ${fullName(person)}\n- **Fitness** is ${now?.ctl} now, and fatigue ${now?.atl}.\n- Form is ${form}, and has gone up and down since October.\n\nForm is what is left: \\( CTL - ATL \\), and its share \\frac{ATL}{CTL} \\times 100\\%.`,
      `### لياقة ${fullName(person)}\n- **اللياقة** الآن ${now?.ctl} والإرهاق ${now?.atl}.\n- الجاهزية ${form}.\n\nتُحسب هكذا: \\( CTL - ATL \\)، ونسبتها \\frac{ATL}{CTL} \\times 100\\%.`,
    ]),
    blocks: [
      block({
        id: 'fitness',
        type: 'line',
        title: say(FITNESS),
        x: 'day',
        rows,
        athlete: person,
        columns: [
          ['day', say(DAY)],
          ['ctl', say(FITNESS)],
          ['atl', say(FATIGUE)],
          ['tsb', say(FORM)],
        ],
        source: 'training_load',
      }),
    ],
    sources: [source(person, 'get_training_load', rows[0]?.day ?? '')],
    tools: [
      ...done('get_training_load', 'get_training_metric_guide'),
      { name: 'get_wellness_metrics', status: 'error' },
    ],
  };
}

/** A bar for each athlete. */
function comparison({ store, language, people, days }: Asked) {
  const say = speaker(language);
  const since = addDays(store.today, 1 - days);
  const rows = people.map((person) => {
    const workouts = store.workoutsBetween(person.id, since, store.today);
    const seconds = workouts.reduce((sum, { total_time }) => sum + (total_time ?? 0), 0);
    return { athlete: fullName(person), hours: rounded(seconds / 3600, 1) };
  });
  rows.sort((a, b) => b.hours - a.hours);
  const [most] = rows;
  const hours = say(['ساعت', 'h', 'ساعة']);
  return {
    content: say([
      `**${most?.athlete}** در ${days} روز گذشته با ${most?.hours} ساعت بیش از همه تمرین کرده است.`,
      `**${most?.athlete}** trained most over ${days} days: ${most?.hours} hours.`,
      `تدرّب **${most?.athlete}** أكثر من غيره خلال ${days} يومًا: ${most?.hours} ساعة.`,
    ]),
    blocks: [
      block({
        id: 'hours',
        type: 'bar',
        x: 'athlete',
        rows,
        title: say(['زمان تمرین', 'Training time', 'وقت التدريب']),
        columns: [
          ['athlete', say(ATHLETE)],
          ['hours', say(['زمان', 'Time', 'الوقت']), hours],
        ],
        source: 'workouts',
      }),
    ],
    sources: people.map((person) => source(person, 'get_training_summary', since)),
    tools: done('rank_roster_training', 'present_data'),
  };
}

const GROUP_SECONDS = 30;

/** The samples of the last recorded workout: in groups, or every one when that is asked for. */
function lastWorkout({ store, language, question, people }: Asked) {
  const say = speaker(language);
  const found = people
    .flatMap((person) => {
      const workout = store.workoutsOf(person.id).findLast(({ recording }) => recording);
      return workout ? [{ person, workout }] : [];
    })
    .sort((a, b) => b.workout.workout_day.localeCompare(a.workout.workout_day))[0];
  if (!found?.workout.recording) return undefined;
  const { person, workout } = found;
  const { track, startsAt } = found.workout.recording;
  const samples = streamOf(found.workout.recording);
  const every = /every second|ثانیه به ثانیه|كل ثانية/i.test(question) ? 1 : GROUP_SECONDS;
  const kept = samples.filter((_, at) => at % every === 0).slice(0, 3600);
  const rows = kept.map((sample) => ({
    time: new Date((startsAt + sample.elapsed_time) * 1000).toISOString().slice(0, 19),
    power: sample.power ?? null,
    heart_rate: sample.heart_rate ?? null,
    cadence: sample.cadence ?? null,
    speed: sample.speed ?? null,
  }));
  const time: Column = ['time', say(['زمان', 'Time', 'الوقت'])];
  const power: Column = ['power', say(['توان', 'Power', 'القدرة']), 'W'];
  const heart: Column = ['heart_rate', say(['ضربان قلب', 'Heart rate', 'معدل القلب']), 'bpm'];
  const common = {
    x: 'time',
    rows,
    athlete: person,
    source: 'workout_streams',
    samples: {
      total: track.seconds,
      included: every === 1 ? rows.length : Math.min(track.seconds, rows.length * every),
      grouped: every > 1,
    },
  };
  const day = dayOf(workout);
  return {
    content: say([
      `[${workout.title}](view-workout-${workout.id}) در ${day} آخرین تمرین ${fullName(person)} بود.\n\n* توان و ضربان قلب جدا از هم آمده‌اند.\n* میانگین توان ${workout.power_average ?? '—'} W بود.`,
      `[${workout.title}](view-workout-${workout.id}) of ${day} was the latest workout of ${fullName(person)}.\n\n* Power and heart rate stand apart.\n* Power was ${workout.power_average ?? '—'} W on average.`,
      `كان [${workout.title}](view-workout-${workout.id}) في ${day} آخر تمرين لـ${fullName(person)}.\n\n* القدرة ومعدل القلب منفصلان.\n* متوسط القدرة ${workout.power_average ?? '—'} W.`,
    ]),
    blocks:
      every === 1
        ? [
            block({
              ...common,
              id: 'samples',
              type: 'table',
              title: workout.title,
              columns: [time, power, heart, ['cadence', 'RPM'], ['speed', 'km/h']],
            }),
          ]
        : [power, heart].map((column) => {
            const [id, title] = column;
            return block({ ...common, id, type: 'line', title, columns: [time, column] });
          }),
    workouts: [
      {
        id: `shown-${workout.id}`,
        kind: 'existing',
        athlete_id: person.id,
        athlete_name: fullName(person),
        workout: {
          id: workout.id,
          title: workout.title,
          description: workout.description,
          workout_day: workout.workout_day,
          structure: workout.structure,
          workout_type: typeRecord(workout.workout_type_id),
        },
      },
    ],
    sources: [source(person, 'get_workout_streams', day, workout)],
    tools: done('search_workouts', 'get_workout_streams', 'show_workout'),
  };
}

/** A bar for each day, with gaps. */
function dailyLoad({ store, language, people: [person], days }: Asked) {
  if (!person) return undefined;
  const say = speaker(language);
  const load = store.load(person.id);
  const rows = daysOf(store, days).map((day) => {
    const tss = Math.round(load.get(day)?.tss ?? 0);
    return { day, tss: tss || null };
  });
  const empty = rows.filter(({ tss }) => tss === null).length;
  return {
    content: say([
      `بار روزانهٔ ${fullName(person)}؛ ${empty} روز بدون داده است.`,
      `The daily load of ${fullName(person)}; ${empty} days have no data.`,
      `الحمل اليومي لـ${fullName(person)}؛ ${empty} من الأيام بلا بيانات.`,
    ]),
    blocks: [
      block({
        id: 'load',
        type: 'bar',
        title: say(LOAD),
        x: 'day',
        rows,
        athlete: person,
        columns: [
          ['day', say(DAY)],
          ['tss', say(LOAD), 'TSS'],
        ],
        samples: { total: days, included: days - empty },
        source: 'training_load',
      }),
    ],
    sources: [source(person, 'get_training_load', rows[0]?.day ?? '')],
    tools: done('get_training_load'),
  };
}

/** A workout for each of the first athletes. */
function drafts({ store, language, question, people }: Asked) {
  const say = speaker(language);
  const wanted = /three|سه نفر|ثلاثة/i.test(question) ? 3 : 1;
  const workouts = people.slice(0, wanted).map((person) => {
    const metric = METRIC_OF[person.sport];
    const { blocks, title, eased } = blocksOf(question, metric === 'percentOfFtp' ? 200 : 100);
    const structure: Structure = {
      primaryLengthMetric: 'duration',
      primaryIntensityMetric: metric,
      primaryIntensityTargetOrRange: 'range',
      structure: blocks,
    };
    const tired = (store.load(person.id).get(store.today)?.tsb ?? 0) < 0;
    return {
      id: String(store.newId()),
      kind: 'draft',
      athlete_id: person.id,
      athlete_name: fullName(person),
      workout: {
        title,
        description: '',
        workout_day: addDays(store.today, 1),
        structure,
        workout_type: typeRecord(TYPE_OF[person.sport]),
      },
      warnings: [
        ...(tired
          ? [
              say([
                'ورزشکار خسته است؛ شدت را در نظر بگیر.',
                'The athlete is tired: mind the intensity.',
                'الرياضي مرهق؛ انتبه للشدة.',
              ]),
            ]
          : []),
        ...(eased
          ? [say(['شدت پایین آورده شد.', 'The intensity was lowered.', 'خُفّضت الشدة.'])]
          : []),
      ],
    };
  });
  return {
    content: say([
      'یک پیش‌نویس تمرین آماده کردم؛ پیش از ذخیره آن را ببین.',
      'I drafted a workout; have a look before you save it.',
      'أعددت مسودة تمرين؛ اطّلع عليها قبل حفظها.',
    ]),
    blocks: [],
    workouts,
    sources: [],
    tools: done('get_athlete_profile', 'generate_workout'),
  };
}

/** The load of all athletes in question, the most tired ones first. */
function overview({ store, language, people, days }: Asked) {
  const say = speaker(language);
  const since = addDays(store.today, 1 - days);
  const rows = people.map((person) => {
    const load = store.load(person.id);
    const now = load.get(store.today);
    const period = [...load.values()].filter(({ date }) => date >= since);
    const tss = Math.round(period.reduce((sum, day) => sum + day.tss, 0));
    return { athlete: fullName(person), ctl: now?.ctl, atl: now?.atl, tsb: now?.tsb, tss };
  });
  rows.sort((a, b) => (a.tsb ?? 0) - (b.tsb ?? 0));
  return {
    content: say([
      `بار تمرین ${people.length} ورزشکار در ${days} روز گذشته را بررسی کردم. **کمترین تعادل** بالای جدول است.`,
      `I looked at the training load of ${people.length} athletes over ${days} days. The **lowest form** is on top.`,
      `راجعت حمل التدريب لـ${people.length} من الرياضيين خلال ${days} يومًا. **أدنى جاهزية** في الأعلى.`,
    ]),
    blocks: [
      block({
        id: 'overview',
        type: 'table',
        title: say(LOAD),
        x: 'athlete',
        rows,
        columns: [
          ['athlete', say(ATHLETE)],
          ['ctl', say(FITNESS)],
          ['atl', say(FATIGUE)],
          ['tsb', say(FORM)],
          ['tss', say(['بار دوره', 'Load', 'الحمل'])],
        ],
        source: 'training_load',
      }),
    ],
    sources: people.slice(0, 5).map((person) => source(person, 'get_training_load', since)),
    tools: done('get_training_load', 'compare_athletes'),
  };
}

const subjects: [words: RegExp, answer: (asked: Asked) => object | undefined][] = [
  [/draft|session|interval|build a workout|تمرین بساز|طراحی|پیش‌نویس|مسودة/i, drafts],
  [/CTL|fitness|آمادگی|لياقة/i, fitness],
  [/compare|مقایسه|قارن/i, comparison],
  [/latest|every second|آخرین تمرین|ثانیه به ثانیه|آخر تمرين|كل ثانية/i, lastWorkout],
  [/daily|روزانه|اليومي/i, dailyLoad],
];

/** There is no model here: the words of a question decide which kind of answer it gets. */
export function answerOf(asked: Asked): object {
  const [, answer] = subjects.find(([words]) => words.test(asked.question)) ?? [];
  return answer?.(asked) ?? overview(asked);
}
