import type { Day } from '../data/days.ts';
import { CHECKIN_QUESTIONS, CHECKIN_ZONE, type Checkin, checkinMetrics } from '../data/entries.ts';
import type { Store } from '../data/store.ts';
import { day, number, record, requiredText, text } from '../http/fields.ts';
import { demand, forbidden, Problem } from '../http/problem.ts';
import { type App, bodyOf, type Call, done, ok, subject } from '../http/session.ts';

const PROMPT_HOUR = 6;

/** Low sleep and energy, or high soreness and stress, call for care. */
function assess({ answers }: Checkin): { status: string; reasons: string[] } {
  const poor = CHECKIN_QUESTIONS.filter((key, index) => {
    const answer = Number(answers[key]);
    return index < 2 ? answer <= 2 : answer >= 4;
  });
  if (answers.illness_or_unusual_pain) return { status: 'review', reasons: ['symptoms', ...poor] };
  return { status: poor.length > 1 ? 'caution' : 'normal', reasons: poor.length > 1 ? poor : [] };
}

function checkinRecord(checkin: Checkin) {
  const { user_id: _, request_id: __, ...fields } = checkin;
  const { hrv, rhr, measurement_type = null, observed_at = null } = checkin.manual_metrics;
  const reading = (value: unknown, unit: string, type: unknown) =>
    number(value) === null
      ? null
      : {
          value: number(value),
          unit,
          source: 'manual',
          measurement_type: type,
          quality_status: 'self_reported',
          observed_at,
        };
  return {
    ...fields,
    ...assess(checkin),
    biometrics: {
      hrv: reading(hrv, 'ms', measurement_type),
      rhr: reading(rhr, 'bpm', null),
      sleep_duration: null,
    },
  };
}

const checkinsOf = (store: Store, userId: number) =>
  [...store.checkins.values()]
    .filter((each) => each.user_id === userId)
    .sort((a, b) => b.local_date.localeCompare(a.local_date));

export function latestCheckin(store: Store, userId: number, since: Day, until: Day) {
  const latest = checkinsOf(store, userId).find(({ local_date }) => local_date <= until);
  return latest && latest.local_date >= since ? checkinRecord(latest) : null;
}

function readAnswers(value: unknown) {
  const sent = record(value);
  const answers = Object.fromEntries(CHECKIN_QUESTIONS.map((key) => [key, number(sent[key]) ?? 0]));
  demand(
    Object.fromEntries(
      CHECKIN_QUESTIONS.map((key) => [
        `answers.${key}`,
        [1, 2, 3, 4, 5].includes(answers[key] ?? 0) || 'پاسخ باید بین ۱ تا ۵ باشد.',
      ]),
    ),
  );
  return { ...answers, illness_or_unusual_pain: sent.illness_or_unusual_pain === true };
}

export function checkinRoutes(app: App) {
  const path = '/api/v1/mobile/me';
  const dismissed = (store: Store) => store.part('dismissed check-ins', () => new Set<number>());

  const athleteOnly = (c: Call) => {
    if (c.var.user.role !== 'athlete') throw forbidden();
    return c.var.user;
  };

  app.get(`${path}/daily-checkin/today`, (c) => {
    const { id } = athleteOnly(c);
    const { store } = c.var;
    const checkin = checkinsOf(store, id).find((each) => each.local_date === store.today);
    return ok(c, {
      local_date: store.today,
      timezone: text(c.req.query('timezone')) ?? CHECKIN_ZONE,
      prompt_due: !checkin && !dismissed(store).has(id),
      prompt_hour: PROMPT_HOUR,
      checkin: checkin ? checkinRecord(checkin) : null,
      metrics: {},
    });
  });

  app.put(`${path}/daily-checkins/:date`, (c) => {
    const { id: user_id } = athleteOnly(c);
    const { store } = c.var;
    const fields = bodyOf(c);
    const date = day(c.req.param('date'));
    demand({ local_date: (date !== null && date <= store.today) || 'تاریخ معتبر نیست.' });
    const request_id = requiredText(fields, 'request_id');
    const known = checkinsOf(store, user_id).find((each) => each.local_date === date);
    if (known?.request_id === request_id) return ok(c, checkinRecord(known));
    if ((known?.revision ?? 0) > (number(fields.expected_revision) ?? 0)) {
      throw new Problem(409, 'این روز در جای دیگری تغییر کرده است.');
    }
    const checkin: Checkin = {
      id: known?.id ?? store.newId(),
      user_id,
      local_date: date ?? store.today,
      timezone: text(fields.timezone) ?? CHECKIN_ZONE,
      revision: (known?.revision ?? 0) + 1,
      request_id,
      answers: readAnswers(fields.answers),
      manual_metrics: record(fields.manual_metrics),
      completed_at: text(fields.completed_at) ?? new Date().toISOString(),
      received_late: date !== store.today,
    };
    store.checkins.set(checkin.id, checkin);
    const metrics = checkinMetrics(checkin);
    store.metricSets.set(metrics.unique_code, metrics);
    return ok(c, checkinRecord(checkin));
  });

  app.put(`${path}/daily-checkin/preferences`, (c) => {
    dismissed(c.var.store).add(athleteOnly(c).id);
    return done(c);
  });

  app.get(`${path}/daily-checkins`, (c) =>
    ok(c, { data: checkinsOf(c.var.store, c.var.user.id).map(checkinRecord) }),
  );

  app.get('/api/v1/mobile/coach/athletes/:id/daily-checkins', (c) => {
    const { id } = subject(c, c.req.param('id'));
    return ok(c, { data: checkinsOf(c.var.store, id).map(checkinRecord) });
  });
}
