/*
 * Answers with a person's training zones and changes them, through routes that name the person by
 * id and routes for the signed-in user. Writing means setting a threshold with a calculation
 * method, renaming zones, or storing zones made by hand. The shared state is the store's
 * thresholds and its zone choice for each person and kind, which the handlers change in place.
 * Each of them ends in zonesAnswer, which reads that state again, so the client gets the zones as
 * they now stand.
 */
import type { Person } from '../data/people.ts';
import type { Thresholds } from '../data/workouts.ts';
import { thresholdOf, ZONE_METHODS, type Zone, type ZoneKind, zonesOf } from '../data/zones.ts';
import { type Fields, list, number, record, text } from '../http/fields.ts';
import { demand } from '../http/problem.ts';
import { type App, bodyOf, type Call, forCoaches, ok, subject } from '../http/session.ts';

/**
 * The order is part of the answer: the place in this list plus one is sent as the type, so
 * heart_rate is 1, power 2 and speed 3.
 */
const KINDS: ZoneKind[] = ['heart_rate', 'power', 'speed'];

/**
 * Keeps one decimal: 0.8543 becomes 854 and then 85.4.
 */
const percent = (value: number) => Math.round(value * 1000) / 10;

function zonesAnswer(c: Call, person: Person) {
  const { store } = c.var;
  const now = store.thresholdsOn(person, store.today);
  const known = store.measured(person);
  const sets = KINDS.map((kind) => {
    // Without a measured threshold the key stays in the answer with null as its value. Speed has
    // no such test and gets its zones either way.
    if (kind === 'power' && !known.ftp) return [`${kind}_zones`, null];
    if (kind === 'heart_rate' && !known.lt_hr) return [`${kind}_zones`, null];
    const choice = store.zoneChoice(person.id, kind);
    const zones = zonesOf(kind, now, choice);
    const threshold = thresholdOf(kind, now);
    // The same limits as shares of the threshold: with a threshold of 250, a zone that ends at 225
    // ends at 90 percent.
    const range_percent = zones.map(({ label, minimum, maximum }) => ({
      label,
      minimum: percent(minimum / threshold),
      maximum: percent(maximum / threshold),
    }));
    // The threshold is in metres per second, so 4 gives 250 seconds per kilometre. For the other
    // kinds this is false, and spreading it adds nothing.
    const pace = kind === 'speed' && { pace_seconds_per_km: Math.round(1000 / threshold) };
    const set = {
      calculation_method_id: choice.method,
      // Who knows only a pace gets it back as such.
      threshold: kind === 'speed' && !known.lt_hr ? null : threshold,
      ...pace,
      zones,
      range_percent,
    };
    return [`${kind}_zones`, set];
  });
  return {
    zones: {
      ...known,
      ...Object.fromEntries(sets),
    },
    types: KINDS.map((kind, index) => ({
      type: index + 1,
      methods: ZONE_METHODS[kind].map(({ id, name, calculation_type_id }) => ({
        id,
        name,
        calculation_type_id,
      })),
    })),
  };
}

function kindOf(fields: Fields): ZoneKind {
  const kind = KINDS.find((each) => each === fields.zone_type);
  demand({ zone_type: kind !== undefined || 'نوع ناحیه معتبر نیست.' });
  // An unknown kind is refused by the demand above; the fallback is there for the type.
  return kind ?? 'power';
}

/** The thresholds a body sets; the one its zones hang on has to be there. */
function readThresholds(kind: ZoneKind, fields: Fields): Partial<Thresholds> {
  const pace = number(fields.pace_seconds_per_km);
  // A sent speed wins over a pace. A pace of 250 becomes 4 metres per second, and a pace of 0
  // counts as none, which avoids dividing by it.
  const speed = number(fields.speed) ?? (pace ? 1000 / pace : null);
  const ftp = number(fields.ftp);
  const lt_hr = number(fields.lt_hr);
  const max_hr = number(fields.max_hr);
  const rest_hr = number(fields.rest_hr);
  // Both limits are included, and a missing value fails.
  const between = (value: number | null, low: number, high: number) =>
    value !== null && value >= low && value <= high;
  demand({
    ftp: kind !== 'power' || between(ftp, 30, 1000) || 'FTP معتبر نیست.',
    lt_hr: kind !== 'heart_rate' || between(lt_hr, 60, 250) || 'ضربان آستانه معتبر نیست.',
    speed: kind !== 'speed' || between(speed, 0.3, 10) || 'سرعت آستانه معتبر نیست.',
  });
  // Just the thresholds of the chosen kind are returned: an ftp sent along with heart rate zones
  // is not passed on. The one for speed is kept under run.
  if (kind === 'power') return { ftp: ftp ?? 0 };
  if (kind === 'speed') return { run: speed ?? 0 };
  // The highest and resting heart rates are optional; missing or 0, they are left out of the
  // object altogether.
  return { lt_hr: lt_hr ?? 0, ...(max_hr && { max_hr }), ...(rest_hr && { rest_hr }) };
}

function calculate(c: Call, person: Person) {
  const fields = bodyOf(c);
  const kind = kindOf(fields);
  // The method may come as an object with an id or as the bare id.
  const sent = number(record(fields.calculation_method).id ?? fields.calculation_method);
  const method = ZONE_METHODS[kind].find((each) => each.id === sent);
  demand({ calculation_method: method !== undefined || 'روش محاسبه را انتخاب کنید.' });
  // The thresholds are read and checked before the store is called, so a refused value leaves both
  // them and the zone choice as they were.
  c.var.store.setThresholds(person, readThresholds(kind, fields));
  // Choosing a method does away with zones made by hand and with names given earlier.
  Object.assign(c.var.store.zoneChoice(person.id, kind), {
    method: method?.id ?? null,
    labels: {},
    custom: null,
  });
  return ok(c, zonesAnswer(c, person));
}

function relabel(c: Call, person: Person) {
  const fields = bodyOf(c);
  const choice = c.var.store.zoneChoice(person.id, kindOf(fields));
  const labels = list(fields.labels).map(record);
  // All labels are checked before the first is written, so one empty name keeps the whole request
  // from taking effect.
  demand({
    labels:
      (labels.length > 0 && labels.every((each) => text(each.label) !== null)) ||
      'نام ناحیه نمی‌تواند خالی باشد.',
  });
  // Names are merged in by index, so zones that the body leaves out keep theirs.
  for (const each of labels) choice.labels[number(each.index) ?? -1] = text(each.label) ?? '';
  return ok(c, zonesAnswer(c, person));
}

function create(c: Call, person: Person) {
  const fields = bodyOf(c);
  const kind = kindOf(fields);
  // The limits may be called minimum and maximum or min and max. A limit that cannot be read
  // becomes NaN, which fails every comparison, so the demand below refuses the zone.
  const zones: Zone[] = list(fields.zones)
    .map(record)
    .map((each) => ({
      label: text(each.label) ?? '',
      minimum: number(each.minimum) ?? number(each.min) ?? Number.NaN,
      maximum: number(each.maximum) ?? number(each.max) ?? Number.NaN,
    }));
  demand({
    zones:
      (zones.length > 0 && zones.every((each) => each.label && each.minimum < each.maximum)) ||
      'هر ناحیه نام، کمینه و بیشینه می‌خواهد.',
  });
  c.var.store.setThresholds(person, readThresholds(kind, fields));
  // The reverse of what calculate stores: custom zones and no method. Earlier names go too, as
  // each zone brings its own label.
  const choice = { method: null, labels: {}, custom: zones };
  Object.assign(c.var.store.zoneChoice(person.id, kind), choice);
  return ok(c, zonesAnswer(c, person));
}

export function zoneRoutes(app: App) {
  const path = '/api/v1/mobile';
  // Changing another person's zones asks for the edit_zones right; the route that only reads them
  // calls subject without it.
  const other = (c: Call) => subject(c, c.req.param('id'), 'edit_zones');

  // Stands before the routes it covers, since middleware and handlers run in the order they are
  // registered.
  app.use(`${path}/athlete/user/*`, forCoaches(false));
  app.get(`${path}/account/athlete-zones/user/:id`, (c) =>
    ok(c, zonesAnswer(c, subject(c, c.req.param('id')))),
  );
  app.patch(`${path}/user/:id{[0-9]+}/calculate-zones`, (c) => calculate(c, other(c)));
  app.patch(`${path}/athlete/user/calculate-zones`, (c) => calculate(c, c.var.user));
  app.patch(`${path}/user/:id{[0-9]+}/update-zone-labels`, (c) => relabel(c, other(c)));
  app.patch(`${path}/athlete/user/update-zone-labels`, (c) => relabel(c, c.var.user));
  app.post(`${path}/account/create-athlete-zones/:id`, (c) => create(c, other(c)));
  app.post(`${path}/athlete/user/create-zones`, (c) => create(c, c.var.user));
}
