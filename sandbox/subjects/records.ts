/*
 * Answers questions about peak efforts: the history of one person, the histories of several
 * athletes, and where a person's best stands in a crowd. readQuery checks the query string and
 * turns it into a Query, and within applies it to what peakValues returns. comparisonOf sets the
 * person's own best beside crowdRecords, whose values are calculated from the known people and not
 * read from recordings of the crowd.
 */
import { strengthOf } from '../data/crowd.ts';
import { addDays, type Day } from '../data/days.ts';
import type { Person } from '../data/people.ts';
import type { Store } from '../data/store.ts';
import { rounded, typeRecord, type Workout } from '../data/workouts.ts';
import { day, flag, number, text } from '../http/fields.ts';
import { demand, forbidden } from '../http/problem.ts';
import { type App, type Call, ok, subject } from '../http/session.ts';
import { COMMON_PEAKS, isBetter, type PeakValue, peakValues, readPeakType } from './peakRecords.ts';
import { roster } from './userRecords.ts';

const DEFAULT_LIMIT = 80;
const MAX_LIMIT = 500;
const MAX_ATHLETES = 20;

/**
 * Both days belong to the range, and a workoutType of null means every type.
 */
interface Query {
  types: string[];
  from: Day;
  to: Day;
  workoutType: number | null;
  limit: number;
  bestOnly: boolean;
}

function readQuery(c: Call): Query {
  const type = text(c.req.query('peak_type'));
  const from = c.req.query('start_date');
  const to = c.req.query('end_date');
  // An absent type or date passes here and gets its default below; only one that was sent and
  // cannot be read is refused.
  demand({
    peak_type: type === null || readPeakType(type) !== null || 'نوع رکورد معتبر نیست.',
    start_date: !from || day(from) !== null || 'تاریخ شروع معتبر نیست.',
    end_date: !to || day(to) !== null || 'تاریخ پایان معتبر نیست.',
  });
  const allTime = flag(c.req.query('all_time'));
  const { today } = c.var.store;
  // all_time outranks any dates sent with it. Otherwise the range runs from 730 days before today
  // up to today. Days compare as text, so the far bounds enclose every four-digit year. A limit of
  // 900 is cut to 500.
  return {
    types: type ? [type] : COMMON_PEAKS,
    from: allTime ? '0000-01-01' : (day(from) ?? addDays(today, -730)),
    to: allTime ? '9999-12-31' : (day(to) ?? today),
    workoutType: number(c.req.query('workout_type_id')),
    limit: Math.min(MAX_LIMIT, number(c.req.query('limit')) ?? DEFAULT_LIMIT),
    bestOnly: flag(c.req.query('best_only')),
  };
}

const workoutBrief = (workout: Workout) => ({
  id: workout.id,
  title: workout.title,
  workout_day: workout.workout_day,
  total_time: workout.total_time,
  distance: workout.distance,
  tss_actual: workout.tss_actual,
  tss_planned: workout.tss_planned,
  workout_type: typeRecord(workout.workout_type_id),
  workout_type_id: workout.workout_type_id,
});

/**
 * Takes the query first and returns the test, so that it can be handed straight to filter.
 */
const within = (query: Query) => (peak: PeakValue) =>
  peak.day >= query.from &&
  peak.day <= query.to &&
  (!query.workoutType || peak.workout.workout_type_id === query.workoutType);

function historyOf(store: Store, person: Person, query: Query) {
  const records = query.types.flatMap((type, index) => {
    const metric = readPeakType(type)?.metric ?? '';
    let best: number | null = null;
    // The running best goes through all values before the range is applied, so a record inside the
    // range still knows an older best outside it. Values of 250, 240 and 260 get null, 250 and 250
    // as their previous ones.
    const values = peakValues(store, person.id, type).map((peak) => {
      const previous = best;
      if (best === null || isBetter(metric, peak.value, best)) best = peak.value;
      return { ...peak, previous };
    });
    // One workout can appear under several types, so the id combines both: workout 42 under the
    // third type becomes 4202. This stays unique for up to 100 types.
    const found = values.filter(within(query)).map(({ workout, day: date, value, previous }) => ({
      id: workout.id * 100 + index,
      peak_type: type,
      record_date: date,
      value,
      previous_value: previous,
      ...(metric === 'power' && person.weight && { wkg: rounded(value / person.weight, 2) }),
      workout_id: workout.id,
      workout: workoutBrief(workout),
    }));
    // With best_only the limit holds for each type on its own, best first. Otherwise it holds once
    // for all types together, newest first.
    if (!query.bestOnly) return found;
    return found
      .sort((a, b) => (isBetter(metric, a.value, b.value) ? -1 : 1))
      .slice(0, query.limit);
  });
  if (query.bestOnly) return records;
  return records.sort((a, b) => b.record_date.localeCompare(a.record_date)).slice(0, query.limit);
}

/**
 * "30-39" captures both ends, while "60+" captures only 60 and leaves the second group undefined,
 * for which inGroup puts 200.
 */
const AGE_GROUPS = /^(\d+)(?:-(\d+)|\+)$/;

/** Whether somebody belongs to those whom the question is about. */
function inGroup(c: Call, { gender, age }: { gender: number; age: number }): boolean {
  const wanted = c.req.query('gender') ?? 'all';
  if (wanted !== 'all' && gender !== (wanted === 'female' ? 2 : 1)) return false;
  // A missing or unreadable age group gives no match, and then no age is excluded.
  const [, from, to] = AGE_GROUPS.exec(c.req.query('age_group') ?? '') ?? [];
  return !from || (age >= Number(from) && age <= Number(to ?? 200));
}

/**
 * Its from value also serves comparisonOf as the sign that all times are meant.
 */
const EVER = { from: '0000-01-01', to: '9999-12-31' };
const BINS = 24;
/**
 * With fewer others than this there is no comparison at all; from here up to SURE it is marked as
 * preliminary.
 */
const FEWEST = 5;
const SURE = 30;

/** The best value of a person in a range, as exact as it is shown. */
function bestOf(store: Store, person: Person, type: string, query: Query, perKilo: boolean) {
  const values = peakValues(store, person.id, type)
    .filter(within(query))
    .map((peak) => peak.value);
  // Without a value in the range, or without a weight when one is needed, there is nothing to
  // compare.
  if (!values.length || (perKilo && !person.weight)) return null;
  const lower = readPeakType(type)?.metric === 'pace';
  const best = lower ? Math.min(...values) : Math.max(...values);
  // A best of 280.4 at 70 kilos gives 4.01 per kilo, or 280 as it stands.
  return perKilo ? rounded(best / (person.weight ?? 1), 2) : Math.round(best);
}

/** The records of everybody else: strong or weak beside what the sample athletes reach. */
function crowdRecords(c: Call, type: string, perKilo: boolean, ever: boolean): number[] {
  const { store } = c.var;
  const lower = readPeakType(type)?.metric === 'pace';
  // The yardstick always spans all times, whatever dates were asked for, though the workout type
  // still counts. It is taken per person and not per kilo, because the division by weight follows
  // below with the weight of each crowd member. People without a value drop out.
  const known = [...store.people.values()].flatMap(
    (each) => bestOf(store, each, type, { ...readQuery(c), ...EVER }, false) ?? [],
  );
  const usual = known.reduce((sum, value) => sum + value, 0) / known.length;
  return store.crowd.flatMap((each) => {
    // With nobody known the average above is 0 divided by 0, and this return keeps that NaN out of
    // the results.
    if (!known.length || !inGroup(c, each)) return [];
    // A few weeks seldom hold the best of all times.
    const strength = strengthOf(each) * (ever ? 1 : 0.96);
    // Fewer seconds are better, so strength divides here, and the exponent dampens it: a usual 300
    // at strength 1.2 becomes 269.
    if (lower) return Math.round(usual / strength ** 0.6);
    const watts = usual * strength;
    return perKilo ? rounded(watts / each.weight, 2) : Math.round(watts);
  });
}

/** Where an athlete's record stands among those of everyone else. */
function comparisonOf(c: Call, person: Person) {
  // Without dates all times are meant here.
  const query = { ...readQuery(c), ...(!c.req.query('start_date') && EVER) };
  // Only one type is compared; when none was asked for it is the first of COMMON_PEAKS,
  // "power5sec".
  const type = query.types[0] ?? '';
  const metric = readPeakType(type)?.metric ?? '';
  const perKilo = c.req.query('metric_type') === 'wkg';
  const lower = metric === 'pace';
  const own = bestOf(c.var.store, person, type, query, perKilo);
  if (own === null) return { status: 'no_record', lower_is_better: lower };
  const ever = query.from === EVER.from || c.req.query('comparison_scope') === 'all_time';
  const others = crowdRecords(c, type, perKilo, ever);
  if (others.length < FEWEST) return { status: 'insufficient_data', lower_is_better: lower };
  // The own value joins in so that the range and the bins include it. The percentages below are
  // shares of the others alone.
  const all = [...others, own];
  const min = Math.min(...all);
  const max = Math.max(...all);
  const bins = Array.from({ length: BINS }, () => 0);
  for (const value of all) {
    // Between 200 and 300 a value of 250 falls into bin 12. The maximum would land in bin 24, one
    // past the end, and is pulled back to 23. When all values are equal, the 1 avoids a division
    // by zero and they all go into bin 0.
    const bin = Math.min(BINS - 1, Math.floor(((value - min) / (max - min || 1)) * BINS));
    bins[bin] = (bins[bin] ?? 0) + 1;
  }
  const share = (count: number) => rounded((count / others.length) * 100, 1);
  // Better and worse follow isBetter, so for pace the better ones are those with fewer seconds.
  // Each share is rounded on its own, so the three may miss 100 slightly.
  return {
    status: 'ready',
    own_value: own,
    lower_is_better: lower,
    is_preliminary: others.length < SURE,
    distribution: { min, max, bins },
    better_percent: share(others.filter((value) => isBetter(metric, value, own)).length),
    equal_percent: share(others.filter((value) => value === own).length),
    worse_percent: share(others.filter((value) => isBetter(metric, own, value)).length),
  };
}

export function recordRoutes(app: App) {
  const path = '/api/v1/mobile/records';

  app.get(`${path}/history/user/:id`, (c) =>
    ok(c, historyOf(c.var.store, subject(c, c.req.param('id')), readQuery(c))),
  );

  app.get(`${path}/history-batch`, (c) => {
    if (c.var.user.role === 'athlete') throw forbidden();
    const ids = (c.req.query('athlete_ids') ?? '').split(',').map(Number);
    demand({ athlete_ids: ids.length <= MAX_ATHLETES || 'تعداد ورزشکاران زیاد است.' });
    const own = new Set(roster(c.var.store, c.var.user).map((each) => each.id));
    // A single id outside the roster refuses the whole batch instead of being left out.
    if (!ids.every((id) => own.has(id))) throw forbidden();
    // The query is read once, so every athlete is measured by the same range and limit.
    const query = readQuery(c);
    const histories = ids.map((id) => [id, historyOf(c.var.store, subject(c, id), query)]);
    return ok(c, Object.fromEntries(histories));
  });

  app.get(`${path}/comparison/user/:id`, (c) =>
    ok(c, comparisonOf(c, subject(c, c.req.param('id')))),
  );
}
