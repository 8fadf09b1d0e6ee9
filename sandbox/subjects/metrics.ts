/*
 * Serves the routes that read, add, change and delete a person's measurements, which are kept as
 * dated sets in store.metricSets under their unique_code. Entries sent by a client pass through
 * enteredValues and readValues, and demandValues refuses a set without a usable value before
 * anything is stored. After each write to a set keepWeight works out the person's weight again
 * from the sets in the store, so it has to run after the change and not before.
 */
import { randomUUID } from 'node:crypto';
import type { MetricSet } from '../data/entries.ts';
import { METRIC_TYPES, metricType, WEIGHT } from '../data/metrics.ts';
import type { Person } from '../data/people.ts';
import {
  day,
  type Fields,
  list,
  number,
  record,
  requiredNumber,
  requiredText,
  text,
} from '../http/fields.ts';
import { demand, notFound, Problem } from '../http/problem.ts';
import { type App, bodyOf, type Call, done, ok, subject } from '../http/session.ts';

/** The one metric that stands for a set on a calendar day. */
export function metricSummary(set: MetricSet) {
  // The first value speaks for the whole set, so the order of set.values matters. item_count tells
  // how many others there are: a set of three values gives 2.
  const [first] = set.values;
  return {
    unique_code: set.unique_code,
    metric_type_id: first?.metric_type_id ?? null,
    metric_type_name: metricType(first?.metric_type_id ?? 0)?.name ?? '',
    value: first?.value ?? null,
    item_count: set.values.length - 1,
    created_at: set.date,
    date: set.date.slice(0, 10),
  };
}

const definition = (id: number) => {
  const type = metricType(id);
  // An id that metricType does not know gives a falsy result here, and spreading that into a
  // record adds no fields.
  return type && { ...type, metric_type_id: id };
};

function setOf(c: Call, code: string | null): MetricSet {
  const set = c.var.store.metricSets.get(code ?? '');
  if (!set) throw notFound();
  return set;
}

/** Sets that came from a check-in or a linked source are changed there. */
function ownSet(c: Call, code: string | null): MetricSet {
  const set = setOf(c, code);
  subject(c, set.user_id, 'edit_events');
  // The start of the code tells where a set came from: "provider:..." is refused with 422, while
  // the "measurement-..." codes made by add-metric-data pass.
  if (/^(daily-checkin|provider):/.test(set.unique_code)) {
    throw new Problem(422, 'این مقدار از منبع دیگری آمده است و اینجا تغییر نمی‌کند.');
  }
  return set;
}

/**
 * Entries of an unknown metric type are dropped silently here, so one of them beside valid entries
 * does not fail the request.
 */
const enteredValues = (value: unknown): Fields[] =>
  list(value)
    .map(record)
    .filter((fields) => metricType(number(fields.metric_type_id) ?? 0));

/** Values as they were sent, but for those that say "null". */
const readValues = (c: Call, value: unknown): MetricSet['values'] =>
  enteredValues(value).flatMap((fields) => {
    const type = metricType(number(fields.metric_type_id) ?? 0);
    const written = text(fields.value);
    if (!type || written === null) return [];
    // An id that was sent is kept, so an edited value stays the same record. A numeric type whose
    // text is no number becomes NaN on purpose: demandValues can then refuse it, where dropping it
    // would lose it unnoticed.
    return [
      {
        id: number(fields.user_metric_data_id) ?? c.var.store.newId(),
        metric_type_id: type.id,
        value: type.data_type === 'text' ? written : (number(written) ?? Number.NaN),
      },
    ];
  });

function demandValues(values: MetricSet['values']): void {
  // One NaN spoils the whole set, even beside valid values, and so does an empty list.
  const valid = values.length > 0 && !values.some(({ value }) => Number.isNaN(value));
  demand({ data: valid || 'دست‌کم یک مقدار معتبر وارد کنید.' });
}

/** The newest weighing is the weight the account shows. */
function keepWeight(c: Call, person: Person): void {
  // Dates begin with the year and compare as text, so the newest weighing ends up last: 70 on
  // 2024-05-01 and 71 on 2024-05-08 give 71. Spreading into a new array keeps the sort away from
  // the store.
  const weighed = [...c.var.store.metricSets.values()]
    .filter((set) => set.user_id === person.id)
    .sort((a, b) => a.date.localeCompare(b.date))
    .flatMap((set) => set.values.filter((each) => each.metric_type_id === WEIGHT));
  // When no weighing is left, the weight stays as it was instead of being cleared.
  person.weight = number(weighed.at(-1)?.value) ?? person.weight;
  c.var.store.changed(person.id);
}

export function metricRoutes(app: App) {
  const path = '/api/v1/mobile/calendar';

  const options = (c: Call) => ok(c, { metrics: METRIC_TYPES });
  app.get('/api/v1/mobile/metric/', options);
  app.get('/api/v1/mobile/metric', options);

  app.patch('/api/v1/mobile/metric/user/:id', (c) => {
    const person = subject(c, c.req.param('id'), 'manage_athlete');
    // An entry may be an object with an id or the bare id itself.
    const ids = list(bodyOf(c).data).map((each) => number(record(each).id ?? each) ?? 0);
    demand({ data: ids.every((id) => metricType(id)) || 'شاخص انتخاب‌شده وجود ندارد.' });
    // The Set drops duplicates and keeps the order of first mention: 3, 1, 3 is stored as 3, 1.
    person.metrics = [...new Set(ids)];
    return ok(c, { metrics: person.metrics });
  });

  app.get(`${path}/get-user-metrics/:id`, (c) => {
    const person = subject(c, c.req.param('id'));
    return ok(c, { metrics: person.metrics.map(definition) });
  });

  app.get(`${path}/get-metric-by-unique-code`, (c) => {
    const set = setOf(c, c.req.query('unique_code') ?? null);
    const person = subject(c, set.user_id);
    const measured = new Map(set.values.map((value) => [value.metric_type_id, value]));
    // Measured types come first, then the followed ones that this set lacks; those get null for
    // value, id and code.
    const ids = new Set([...measured.keys(), ...person.metrics]);
    const metrics = [...ids].map((id) => {
      const found = measured.get(id);
      return {
        ...definition(id),
        value: found?.value ?? null,
        user_metric_data_id: found?.id ?? null,
        unique_code: found ? set.unique_code : null,
      };
    });
    return ok(c, { metrics });
  });

  app.post(`${path}/add-metric-data`, (c) => {
    const fields = bodyOf(c);
    const person = subject(c, requiredNumber(fields, 'user_id'), 'edit_events');
    const date = requiredText(fields, 'date');
    demand({ date: day(date) !== null || 'تاریخ معتبر نیست.' });
    const values = readValues(c, fields.data);
    demandValues(values);
    // A bare day gets midnight as its time, so "2024-05-01" becomes "2024-05-01 00:00:00";
    // anything longer than ten characters keeps the time it came with.
    const set: MetricSet = {
      unique_code: `measurement-${randomUUID()}`,
      user_id: person.id,
      date: date.length > 10 ? date : `${date} 00:00:00`,
      values,
    };
    c.var.store.metricSets.set(set.unique_code, set);
    keepWeight(c, person);
    return ok(c, metricSummary(set));
  });

  app.patch(`${path}/update-metric-data`, (c) => {
    const fields = bodyOf(c);
    const set = ownSet(c, text(fields.unique_code));
    // Types count as sent even when their value is null, and that is how a single value is
    // removed: with types 1 and 2 stored, sending 1 as null keeps only 2.
    const sent = new Set(enteredValues(fields.data).map((each) => number(each.metric_type_id)));
    const kept = set.values.filter((each) => !sent.has(each.metric_type_id));
    const values = [...readValues(c, fields.data), ...kept];
    // The check runs before the assignment, so a refused update leaves the old values in place.
    // Removing the last value is refused too; that takes delete-metrics.
    demandValues(values);
    set.values = values;
    keepWeight(c, subject(c, set.user_id));
    return ok(c, metricSummary(set));
  });

  app.delete(`${path}/delete-metrics`, (c) => {
    const set = ownSet(c, text(bodyOf(c).unique_code));
    c.var.store.metricSets.delete(set.unique_code);
    keepWeight(c, subject(c, set.user_id));
    return done(c);
  });
}
