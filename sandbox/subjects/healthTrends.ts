/*
 * Serves daily health values next to a rolling baseline, and takes in batches of ring records that
 * feed the same series. Posted records are kept by user in the store, and a trend request merges
 * them with the sample readings. The merged readings are grouped by provider, metric, context,
 * method and aggregation, and each group becomes one series with a point for every day of the
 * window. Readings are fetched from 28 days before the window, so that its first day can have a
 * baseline too.
 */
import { addDays, type Day, dayNumber } from '../data/days.ts';
import { type HealthReading, healthReadings } from '../data/healthReadings.ts';
import type { Person } from '../data/people.ts';
import type { Store } from '../data/store.ts';
import { localClock, rounded } from '../data/workouts.ts';
import { day, list, number, record, requiredNumber, text } from '../http/fields.ts';
import { demand, forbidden } from '../http/problem.ts';
import { type App, bodyOf, type Call, ok } from '../http/session.ts';

const BASELINE_DAYS = 28;
const LEAST_DAYS = 7;
const MOST_DAYS = 400;
const BATCH = 100;

/** Readings of rings, by owner and by ring and the name the phone gave each, so that none counts twice. */
const ringReadings = (store: Store) =>
  store.part('ring readings', () => new Map<number, Map<string, HealthReading[]>>());

/** What a ring has sent takes the place of the sample readings of its days. */
function readingsOf(store: Store, person: Person, from: Day, to: Day): HealthReading[] {
  const sent = [...(ringReadings(store).get(person.id)?.values() ?? [])].flat();
  // The match is by day alone: one sent reading hides the 'qring' samples of that day for every
  // metric.
  const days = new Set(sent.map(({ day }) => day));
  const others = healthReadings(store, person, from, to).filter(
    ({ provider, day }) => provider !== 'qring' || !days.has(day),
  );
  return [...sent, ...others];
}

/**
 * Any aggregation other than the three named gives the average: 4 and 8 make 12 as 'total', 4 as
 * 'min' and 6 as 'mean'. The list must not be empty, or the average would be NaN.
 */
function combine(aggregation: string, values: number[]): number {
  const sum = values.reduce((total, value) => total + value, 0);
  if (aggregation === 'total') return sum;
  if (aggregation === 'min') return Math.min(...values);
  if (aggregation === 'max') return Math.max(...values);
  return sum / values.length;
}

/** Every day of the window, next to what the four weeks before it would lead one to expect. */
function pointsOf(readings: HealthReading[], from: Day, to: Day) {
  const byDay = Map.groupBy(readings, (reading) => reading.day);
  const known = (date: Day) => {
    const values = byDay.get(date)?.map((reading) => reading.value);
    return values ? combine(readings[0]?.aggregation ?? 'mean', values) : null;
  };
  const points = [];
  for (let date = from; date <= to; date = addDays(date, 1)) {
    const value = known(date);
    // Counting starts at the day before, so a day has no part in its own baseline: 10 May looks at
    // 9 May back to 12 April.
    const before = Array.from({ length: BASELINE_DAYS }, (_, back) =>
      known(addDays(date, -1 - back)),
    );
    // Days without readings drop out, but a value of 0 stays and counts.
    const valid = before.filter((each) => each !== null);
    const baseline =
      valid.length >= LEAST_DAYS && readings[0]?.quality !== 'unverified'
        ? rounded(combine('mean', valid), 1)
        : null;
    // The baseline is already rounded when it is subtracted, so delta agrees with the numbers
    // shown: 61.34 against 58.4 gives 61.3 and 2.9.
    points.push({
      date,
      value: value === null ? null : rounded(value, 1),
      baseline,
      delta: value === null || baseline === null ? null : rounded(value - baseline, 1),
      sample_count: (byDay.get(date) ?? []).reduce((sum, { samples }) => sum + samples, 0),
    });
  }
  return points;
}

function readRecord(value: unknown): [string, HealthReading[]] | null {
  const sent = record(value);
  const name = text(sent.external_id);
  const started = Date.parse(text(sent.started_at) ?? '') / 1000;
  // An unreadable date has become NaN, which is falsy like a missing name.
  if (!name || !started) return null;
  const readings = list(sent.observations).map((each) => {
    const observation = record(each);
    const word = (key: string) => text(observation[key]) ?? '';
    return {
      metric: word('metric'),
      provider: 'qring',
      context: word('context'),
      method: word('method'),
      aggregation: word('aggregation'),
      unit: word('unit'),
      quality: word('quality'),
      day: localClock(started).day,
      value: number(observation.value) ?? Number.NaN,
      samples: 1,
    };
  });
  // A missing value was read as NaN and fails this test just as a negative one does, while 0
  // passes. One bad observation refuses the whole record.
  return readings.length && readings.every((each) => each.value >= 0) ? [name, readings] : null;
}

export function healthTrendRoutes(app: App) {
  const path = '/api/v1/mobile/health';

  app.get(`${path}/trends`, (c: Call) => {
    const from = day(c.req.query('from'));
    const to = day(c.req.query('to'));
    // A missing end gives -1 and fails like a window that runs backwards. 1 to 3 May gives 2 but
    // covers three days, so the longest window has 400.
    const days = from && to ? dayNumber(to) - dayNumber(from) : -1;
    demand({ to: (days >= 0 && days < MOST_DAYS) || 'بازه معتبر نیست.' });
    if (!from || !to) return ok(c, null);
    const { store, user } = c.var;
    const readings = readingsOf(store, user, addDays(from, -BASELINE_DAYS), to);
    const groups = Map.groupBy(readings, ({ provider, metric, context, method, aggregation }) =>
      [provider, metric, context, method, aggregation].join(':'),
    );
    const series = [...groups].flatMap(([id, group]) => {
      if (!group[0]) return [];
      // Unit and quality are not part of the group key, so the first reading speaks for the group.
      const { day: _, value: __, samples: ___, ...about } = group[0];
      return { id, ...about, points: pointsOf(group, from, to) };
    });
    return ok(c, { schema_version: 1, from, to, series });
  });

  app.post(`${path}/ring/records`, (c) => {
    const fields = bodyOf(c);
    if (requiredNumber(fields, 'owner_id') !== c.var.user.id) throw forbidden();
    const ring = text(fields.device_id) ?? '';
    const sent = list(fields.records);
    const records = sent.flatMap((each) => {
      const read = readRecord(each);
      return read ? [read] : [];
    });
    // A batch is taken whole or not at all: one unreadable record makes the two lengths differ.
    demand({
      records:
        (records.length > 0 && records.length === sent.length && sent.length <= BATCH) ||
        'رکوردها خوانده نشد.',
    });
    const all = ringReadings(c.var.store);
    const own = all.get(c.var.user.id) ?? new Map<string, HealthReading[]>();
    all.set(c.var.user.id, own);
    // A record sent again under the same ring and name replaces the earlier one.
    for (const [name, readings] of records) own.set(`${ring}/${name}`, readings);
    return ok(c, { accepted: records.length });
  });
}
