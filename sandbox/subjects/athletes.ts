/*
 * Builds the views of athletes: lists and details, the home page, the coach's overview and the
 * insights. Routes resolve a single person through subject or several through the roster, then put
 * figures together from the store's workouts, daily load and check-ins. Nothing is written here.
 * Home and the overview share readinessOf, and both leave readiness null for a person without a
 * recorded workout, so that no score is shown with no training behind it.
 */
import { addDays, type Day } from '../data/days.ts';
import { type Person, UNRATED_ID } from '../data/people.ts';
import type { Store } from '../data/store.ts';
import { watchedOn } from '../data/watch.ts';
import { dayOf } from '../data/workouts.ts';
import { day, number } from '../http/fields.ts';
import { forbidden } from '../http/problem.ts';
import { type App, type Call, ok, subject } from '../http/session.ts';
import { latestCheckin } from './checkins.ts';
import { insightsFor } from './insights.ts';
import { athleteRecord, roster } from './userRecords.ts';
import { workoutSummary } from './workoutRecords.ts';

/** The figure of a day and the one the athlete planned for it. */
function daySummary(store: Store, athleteId: number, date: Day) {
  const workouts = store.workoutsBetween(athleteId, date, date);
  // A missing figure counts as 0, and the total is rounded, not its parts: 1.4 and 1.4 give 3.
  const sum = (read: (workout: (typeof workouts)[number]) => number | null | undefined) =>
    Math.round(workouts.reduce((total, each) => total + (read(each) ?? 0), 0));
  // Time and distance come from the recording, or from what the athlete reported if there is none.
  // The actual load is the store's figure for the whole day, not a sum over these workouts.
  return {
    date,
    summary: {
      total_time: {
        actual: sum((each) => each.total_time ?? each.athlete_outcome?.duration_seconds),
        planned: sum((each) => each.total_time_planned),
      },
      total_distance: {
        actual: sum((each) => each.distance ?? each.athlete_outcome?.distance_meters),
        planned: sum((each) => each.distance_planned),
      },
      total_tss: {
        actual: store.load(athleteId).get(date)?.tss ?? 0,
        planned: sum((each) => each.tss_planned),
      },
    },
  };
}

/**
 * Has to stay in falling order, since the first bound that the score reaches decides: 79 misses 80
 * and is good.
 */
const LEVELS: [atLeast: number, level: string][] = [
  [80, 'optimal'],
  [60, 'good'],
  [40, 'fair'],
  [0, 'poor'],
];

/** Readiness weighs form with what the last check-in said. */
function readinessOf(store: Store, person: Person, date = store.today) {
  const tsb = store.load(person.id).get(date)?.tsb;
  if (tsb === undefined) return null;
  // A check-in from the day before still counts, so there can be a score before today's is filled
  // in.
  const checkin = latestCheckin(store, person.id, addDays(date, -1), date);
  const factor = (value: unknown) => ({ available: number(value) !== null, value: number(value) });
  const answers = checkin?.answers ?? {};
  // Soreness and stress are turned round with 6 minus the answer, so that higher is better in all
  // four. Sleep 4, energy 3, soreness 2 and stress 2 add up to 15 and give 75. Without a check-in,
  // 60 is used.
  const felt = checkin
    ? (Number(answers.sleep_quality) +
        Number(answers.energy) +
        (6 - Number(answers.muscle_soreness)) +
        (6 - Number(answers.mental_stress))) *
      5
    : 60;
  // Maps a form of -30 to 30 onto 0 to 100 and cuts off what lies outside. A form of -10 gives
  // 33.3; averaged with 75 from the check-in, that makes a score of 54, which is fair.
  const form = Math.min(100, Math.max(0, ((tsb + 30) / 60) * 100));
  const score = Math.round((form + felt) / 2);
  // Fatigue is energy turned round, so energy 2 is sent as fatigue 4. The factors are there to be
  // shown; stress counts in the score but isn't among them, and hrv is among them but doesn't
  // count.
  return {
    score,
    level: LEVELS.find(([atLeast]) => score >= atLeast)?.[1] ?? 'poor',
    factors: {
      tsb: factor(tsb),
      hrv: factor(checkin?.biometrics.hrv?.value),
      sleep: factor(answers.sleep_quality),
      fatigue: factor(checkin ? 6 - Number(answers.energy) : null),
      soreness: factor(answers.muscle_soreness),
    },
  };
}

/** What measures nights, besides workouts or in their place. */
const NIGHT_APPS = ['garmin', 'whoop'];

/**
 * An app may be stored with a false value, so having the key isn't enough to be linked.
 */
const linkedApps = (person: Person) =>
  Object.keys(person.connected_apps).filter((app) => person.connected_apps[app]);

function devicesOf(person: Person, today: Day) {
  const linked = (provider: string) => ({ provider, connected: true, device_name: null });
  const { sleep, hrv } = watchedOn(person, today);
  const recorded_at = `${today} 06:10:00`;
  // Sleep comes in seconds and goes out in hours with two decimals: 27000 becomes 750, then 7.5.
  const night = {
    sleep: { value: Math.round(sleep / 36) / 100, unit: 'h', recorded_at },
    hrv: { value: hrv, unit: 'ms', recorded_at, measurement_type: 'RMSSD' },
  };
  const apps = linkedApps(person);
  // The two lists overlap: garmin appears in both, in the first without night figures. Whoop
  // appears under recovery alone.
  return {
    user_id: person.id,
    cycling: apps
      .filter((app) => app !== 'whoop')
      .map((app) => ({ ...linked(app), sleep: null, hrv: null })),
    recovery: apps
      .filter((app) => NIGHT_APPS.includes(app))
      .map((app) => ({ ...linked(app), ...night })),
  };
}

function whoopOf(person: Person, today: Day) {
  if (!linkedApps(person).includes('whoop')) return null;
  const { rhr, sleep } = watchedOn(person, today);
  // The recovery score is derived from the length of sleep, so 27000 seconds give 45. The resting
  // heart rate comes from the watch data, and the other metrics are fixed.
  return {
    provider: 'whoop',
    connected: true,
    latest_at: `${today} 06:10:00`,
    metrics: {
      recovery_score: { value: Math.round(sleep / 600) },
      resting_heart_rate: { value: rhr },
      spo2: { value: 96.4 },
      skin_temperature: { value: 33.46 },
      respiratory_rate: { value: 15.2 },
    },
  };
}

function homeOf(store: Store, person: Person) {
  const { today } = store;
  // Oldest first, from 27 days ago up to today. Taking the last seven below relies on this order.
  const past = Array.from({ length: 28 }, (_, index) => addDays(today, index - 27));
  // An event's date can carry a time after the day, so the day is cut out before comparing.
  // Today's events are kept, and split from the coming ones further down.
  const events = [...store.events.values()]
    .filter((event) => event.user_id === person.id && event.event_date.slice(0, 10) >= today)
    .sort((a, b) => a.event_date.localeCompare(b.event_date));
  // One recorded workout is enough. Without it the trends, readiness and daily figures are left
  // empty, while events, workouts and devices are still sent.
  const active = store.workoutsOf(person.id).some((workout) => workout.recording);
  const rated = active && person.id !== UNRATED_ID;
  const trends = rated ? store.load(person.id).get(today) : null;
  const days = past.map((date) => daySummary(store, person.id, date));
  // The same daily summaries serve twice: all 28 as the trend, and the last seven, ending today,
  // as the current week.
  return {
    has_training_history: active,
    workouts: store
      .workoutsBetween(person.id, today, today)
      .map((workout) => workoutSummary(store, workout)),
    events: events.filter((event) => event.event_date.startsWith(today)),
    up_coming_events: events.filter((event) => !event.event_date.startsWith(today)),
    today_trends: trends && { ctl: trends.ctl, atl: trends.atl, tsb: trends.tsb },
    readiness: {
      today: active ? readinessOf(store, person) : null,
      history: active
        ? past.map((date) => ({ date, tsb: store.load(person.id).get(date)?.tsb }))
        : [],
    },
    trend_daily: active ? days : [],
    current_week_summary: { daily: active ? days.slice(-7) : [] },
    devices: devicesOf(person, today),
    whoop_health: whoopOf(person, today),
    primary_sport: person.sport,
  };
}

const SPORT_TYPES = { bike: 1, swim: 2, run: 3 };

/**
 * Refuses athletes before reading the roster. The get-athletes route calls roster directly and has
 * no such check.
 */
const rosterOf = (c: Call) => {
  if (c.var.user.role === 'athlete') throw forbidden();
  return roster(c.var.store, c.var.user);
};

export function athleteRoutes(app: App) {
  const path = '/api/v1/mobile';

  app.get(`${path}/user/get-athletes`, (c) => {
    const { store, user } = c.var;
    return ok(c, { athletes: roster(store, user).map((each) => athleteRecord(store, each, user)) });
  });

  app.get(`${path}/account/athlete-details`, (c) => {
    const person = subject(c, c.req.query('id'));
    return ok(c, {
      details: {
        ...athleteRecord(c.var.store, person, c.var.user),
        primary_sport: person.sport,
        sport_type_id: SPORT_TYPES[person.sport],
        metrics: person.metrics.map((id) => ({ id })),
      },
    });
  });

  app.get(`${path}/athlete/home`, (c) => {
    const person = subject(c, c.req.query('user_id') ?? c.var.user.id);
    return ok(c, homeOf(c.var.store, person));
  });

  app.get(`${path}/coach/dashboard/overview`, (c) => {
    const { store } = c.var;
    // A missing or unreadable date falls back to today instead of being refused.
    const date = day(c.req.query('date')) ?? store.today;
    const athletes = rosterOf(c).map((person) => {
      const load = store.load(person.id).get(date);
      // Looks at this very day, whereas readiness below also accepts a check-in from the day
      // before.
      const report = latestCheckin(store, person.id, date, date);
      const last = store.workoutsOf(person.id).findLast((each) => each.recording);
      return {
        id: person.id,
        training_load: last && load ? { ctl: load.ctl, atl: load.atl, tsb: load.tsb } : null,
        readiness: last ? readinessOf(store, person, date) : null,
        daily_checkin_report: report
          ? { status: report.status, reasons: report.reasons, local_date: report.local_date }
          : null,
        last_workout_day: last ? dayOf(last) : null,
      };
    });
    return ok(c, { date, athletes });
  });

  app.get(`${path}/ai/dashboard/insights`, (c) => {
    const asked = c.req.query('user_id');
    // A named person, or an athlete asking about themselves, goes through subject; a coach who
    // names nobody gets the whole roster.
    const people =
      asked || c.var.user.role === 'athlete' ? [subject(c, asked ?? c.var.user.id)] : rosterOf(c);
    // With several people each gives one insight at most, so nobody fills the list. A single
    // person gives up to three, which also holds for a roster of one.
    const insights = people.flatMap((person) =>
      insightsFor(c, person).slice(0, people.length > 1 ? 1 : 3),
    );
    return ok(c, { insights });
  });
}
