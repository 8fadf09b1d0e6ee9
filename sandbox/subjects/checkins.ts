/*
 * Takes one check-in for each person and day, and reports it with an assessment and the body
 * readings that go with it. A save passes through ownerOf, clockOf, readAnswers and readTyped
 * before it reaches the store, and is also written as a set of metrics. Reading goes through
 * checkinRecord, which works out status and readings anew each time. What day it is depends on the
 * caller's time zone, so dates come from clockOf.
 */
import { addDays, type Day, dayNumber, zoneClock } from '../data/days.ts';
import { CHECKIN_QUESTIONS, CHECKIN_ZONE, type Checkin, checkinMetrics } from '../data/entries.ts';
import type { Person } from '../data/people.ts';
import type { Store } from '../data/store.ts';
import { watchedOn } from '../data/watch.ts';
import { day, flag, number, record, requiredText, text } from '../http/fields.ts';
import { demand, forbidden, Problem } from '../http/problem.ts';
import { type App, bodyOf, type Call, done, ok, subject } from '../http/session.ts';

const PROMPT_HOUR = 6;
const HISTORY_LENGTH = 60;

/** Low sleep and energy, or high soreness and stress, call for care. */
function assess({ answers }: Checkin): { status: string; reasons: string[] } {
  // The order of CHECKIN_QUESTIONS matters: the first two are poor at 2 or less, the others at 4
  // or more. One poor answer still counts as normal and is not reported. Answers of 2, 3, 4 and 1
  // have two poor ones, the first and third, and give caution. Illness or pain means review
  // whatever the rest says.
  const poor = CHECKIN_QUESTIONS.filter((key, index) => {
    const answer = Number(answers[key]);
    return index < 2 ? answer <= 2 : answer >= 4;
  });
  if (answers.illness_or_unusual_pain) return { status: 'review', reasons: ['symptoms', ...poor] };
  return { status: poor.length > 1 ? 'caution' : 'normal', reasons: poor.length > 1 ? poor : [] };
}

interface Reading {
  value: number;
  unit: string;
  source: string;
  measurement_type: string | null;
  quality_status: 'valid' | 'self_reported' | 'stale' | 'invalid';
  observed_at: string | null;
}

type Readings = Partial<Record<'hrv' | 'rhr' | 'sleep_duration', Reading | null>>;

/** What the athlete's devices have sent by the morning; not all of it can be used. */
function measuredOn(person: Person, date: Day): Readings {
  const { hrv, rhr, sleep } = watchedOn(person, date);
  const reading = (
    value: number,
    unit: string,
    source: string,
    quality_status: Reading['quality_status'] = 'valid',
    type: string | null = null,
  ): Reading => ({
    value,
    unit,
    source,
    measurement_type: type,
    quality_status,
    observed_at: `${addDays(date, quality_status === 'stale' ? -2 : 0)}T02:40:00.000Z`,
  });
  // With garmin connected all three readings come, though the rhr is stale on every fourth day
  // number. Without it a person gets a single reading that usable turns down: an invalid hrv for
  // odd ids, a stale rhr for even ones.
  if (person.connected_apps.garmin) {
    return {
      hrv: reading(hrv, 'ms', 'garmin', 'valid', 'RMSSD'),
      rhr: reading(rhr, 'bpm', 'garmin', dayNumber(date) % 4 === 0 ? 'stale' : 'valid'),
      sleep_duration: reading(sleep / 60, 'min', 'garmin'),
    };
  }
  if (person.id % 2) return { hrv: reading(hrv, 'ms', 'zepp', 'invalid') };
  return { rhr: reading(rhr, 'bpm', 'whoop', 'stale') };
}

function checkinRecord(store: Store, checkin: Checkin) {
  const { user_id, request_id: _, ...fields } = checkin;
  const { hrv, rhr, measurement_type = null, observed_at = null } = checkin.manual_metrics;
  const person = store.people.get(user_id);
  const measured = person ? measuredOn(person, checkin.local_date) : {};
  // Only valid device readings pass. A value the athlete typed goes before them, and the today
  // route shows the unusable ones separately under metrics.
  const usable = (reading?: Reading | null) =>
    reading?.quality_status === 'valid' ? reading : null;
  const typed = (value: unknown, unit: string, type: unknown) => {
    const about = { source: 'manual', quality_status: 'self_reported' };
    const known = number(value);
    if (known === null) return null;
    return { value: known, unit, ...about, measurement_type: type, observed_at };
  };
  return {
    ...fields,
    ...assess(checkin),
    biometrics: {
      hrv: typed(hrv, 'ms', measurement_type) ?? usable(measured.hrv),
      rhr: typed(rhr, 'bpm', null) ?? usable(measured.rhr),
      sleep_duration: usable(measured.sleep_duration),
    },
  };
}

const checkinsOf = (store: Store, userId: number) =>
  [...store.checkins.values()]
    .filter((each) => each.user_id === userId)
    .sort((a, b) => b.local_date.localeCompare(a.local_date));

export function latestCheckin(store: Store, userId: number, since: Day, until: Day) {
  // This relies on checkinsOf putting the newest first: the first one not after until is the
  // latest. If even that is older than since, the answer is null, as any other would be older
  // still.
  const latest = checkinsOf(store, userId).find(({ local_date }) => local_date <= until);
  return latest && latest.local_date >= since ? checkinRecord(store, latest) : null;
}

function readAnswers(value: unknown) {
  const sent = record(value);
  const ill = sent.illness_or_unusual_pain;
  // A missing answer becomes 0, which is outside 1 to 5 and is therefore refused below. Fractions
  // such as 2.5 are refused as well.
  const answers = Object.fromEntries(CHECKIN_QUESTIONS.map((key) => [key, number(sent[key]) ?? 0]));
  demand({
    ...Object.fromEntries(
      CHECKIN_QUESTIONS.map((key) => [
        `answers.${key}`,
        [1, 2, 3, 4, 5].includes(answers[key] ?? 0) || 'پاسخ باید بین ۱ تا ۵ باشد.',
      ]),
    ),
    'answers.illness_or_unusual_pain': typeof ill === 'boolean' || 'این مورد الزامی است.',
  });
  return { ...answers, illness_or_unusual_pain: ill === true };
}

function readTyped(value: unknown) {
  const sent = record(value);
  const within = (name: string, least: number, most: number) => {
    const reading = number(sent[name]);
    // Both readings are optional, so null passes; the limits themselves are allowed. readTyped
    // returns all that was sent, because checkinRecord also needs measurement_type and
    // observed_at.
    return reading === null || (reading >= least && reading <= most) || 'این مقدار ممکن نیست.';
  };
  demand({
    'manual_metrics.hrv': within('hrv', 1, 500),
    'manual_metrics.rhr': within('rhr', 20, 250),
  });
  return sent;
}

/** Check-ins are the caller's own, and a phone says whose it believes them to be. */
function ownerOf(c: Call, ...named: unknown[]): Person {
  const { user } = c.var;
  const header = c.req.header('x-checkin-owner');
  // The header is compared only if it was sent, but a named owner must be there: a missing
  // owner_id becomes NaN, equals no id and is forbidden.
  const owners = header === undefined ? named : [header, ...named];
  if (owners.some((owner) => Number(owner) !== user.id)) throw forbidden();
  return user;
}

function clockOf(c: Call, zone: unknown) {
  const clock = zoneClock(text(zone) ?? CHECKIN_ZONE, c.var.store.now);
  demand({ timezone: clock !== null || 'منطقهٔ زمانی معتبر نیست.' });
  // A null clock has been refused by the line above; the fallback satisfies the return type.
  return clock ?? { day: c.var.store.today, hour: 0 };
}

export function checkinRoutes(app: App) {
  const path = '/api/v1/mobile/me';
  /** Whose check-in of which day was put off. */
  const dismissed = (store: Store) => store.part('dismissed check-ins', () => new Set<string>());

  app.get(`${path}/daily-checkin/today`, (c) => {
    const user = ownerOf(c);
    const { store } = c.var;
    const timezone = text(c.req.query('timezone')) ?? CHECKIN_ZONE;
    const { day: date, hour } = clockOf(c, timezone);
    const checkin = checkinsOf(store, user.id).find((each) => each.local_date === date);
    const offered = dismissed(store).has(`${user.id} ${date}`);
    // The prompt is due only from PROMPT_HOUR in the caller's zone, and not once the day has been
    // answered or put off.
    return ok(c, {
      local_date: date,
      timezone,
      prompt_due: !checkin && !offered && hour >= PROMPT_HOUR,
      prompt_hour: PROMPT_HOUR,
      checkin: checkin ? checkinRecord(store, checkin) : null,
      metrics: measuredOn(user, date),
    });
  });

  app.put(`${path}/daily-checkins/:date`, (c) => {
    const { store } = c.var;
    const fields = bodyOf(c);
    const { id: user_id } = ownerOf(c, fields.owner_id);
    const date = day(c.req.param('date'));
    const { day: today } = clockOf(c, fields.timezone);
    demand({ local_date: (date !== null && date <= today) || 'تاریخ معتبر نیست.' });
    const request_id = requiredText(fields, 'request_id');
    const known = checkinsOf(store, user_id).find((each) => each.local_date === date);
    // A repeated request, say after a lost reply, gets the stored record back without a new
    // revision. This must come before the revision check, which would refuse the repeat as a
    // conflict.
    if (known?.request_id === request_id) return ok(c, checkinRecord(store, known));
    // If revision 3 is stored, a caller who expects 2 has missed a change and gets 409, while one
    // who expects 3 saves revision 4. A missing expected_revision counts as 0 and so suits only a
    // day's first check-in.
    if ((known?.revision ?? 0) > (number(fields.expected_revision) ?? 0)) {
      throw new Problem(409, 'این روز در جای دیگری تغییر کرده است.');
    }
    // Keeping the known id makes the save replace the day's check-in. Answers and typed values are
    // checked while this object is built, so a refusal leaves the store unchanged.
    const checkin: Checkin = {
      id: known?.id ?? store.newId(),
      user_id,
      local_date: date ?? today,
      timezone: text(fields.timezone) ?? CHECKIN_ZONE,
      revision: (known?.revision ?? 0) + 1,
      request_id,
      answers: readAnswers(fields.answers),
      manual_metrics: readTyped(fields.manual_metrics),
      completed_at: text(fields.completed_at) ?? store.now.toISOString(),
      received_late: date !== today,
    };
    store.checkins.set(checkin.id, checkin);
    const metrics = checkinMetrics(checkin);
    store.metricSets.set(metrics.unique_code, metrics);
    return ok(c, checkinRecord(store, checkin));
  });

  app.put(`${path}/daily-checkin/preferences`, (c) => {
    const { id } = ownerOf(c);
    const { timezone, dismiss } = bodyOf(c);
    // The zone decides which day is put off, so it has to be the one the today route is asked
    // with, or the key may name another date.
    if (flag(dismiss)) dismissed(c.var.store).add(`${id} ${clockOf(c, timezone).day}`);
    return done(c);
  });

  const history = (c: Call, id: number) =>
    ok(c, {
      data: checkinsOf(c.var.store, id)
        .slice(0, HISTORY_LENGTH)
        .map((checkin) => checkinRecord(c.var.store, checkin)),
    });

  app.get(`${path}/daily-checkins`, (c) => history(c, ownerOf(c).id));

  app.get('/api/v1/mobile/coach/athletes/:id/daily-checkins', (c) => {
    // This checks only the phone's header against the caller, here the coach; subject then decides
    // about the athlete.
    ownerOf(c);
    return history(c, subject(c, c.req.param('id')).id);
  });
}
