/*
 * Serves the tree of sports and the calendar events of a user. The event routes exist under two
 * prefixes with the same handlers, the second behind a guard for coaches. Reading, changing and
 * deleting go through eventOf, which finds the event and checks the rights to its owner; adding
 * and changing share readEvent, which validates whatever fields were sent. Events are changed in
 * place in the store's map.
 */
import type { CalendarEvent } from '../data/entries.ts';
import type { Permissions } from '../data/people.ts';
import {
  day,
  type Fields,
  number,
  record,
  requiredDay,
  requiredNumber,
  requiredText,
  text,
} from '../http/fields.ts';
import { demand, notFound } from '../http/problem.ts';
import { type App, bodyOf, type Call, done, forCoaches, ok, subject } from '../http/session.ts';
import { rangeOf } from './calendar.ts';

type Sport = [id: number, name: string, persian: string, children?: Sport[]];

/**
 * Ids are unique across both levels, since an event stores just one number that may name a group
 * or a sport within it. Cycling, for instance, is both group 1 and sport 17.
 */
const SPORTS: Sport[] = [
  [
    1,
    'Cycling',
    'دوچرخه سواری',
    [
      [13, 'Road cycling', 'دوچرخه جاده'],
      [14, 'Mountain biking', 'دوچرخه کوهستان'],
      [15, 'Cyclocross', 'سایکلو کراس'],
      [16, 'Track cycling', 'دوچرخه پیست'],
      [17, 'Cycling', 'دوچرخه سواری'],
    ],
  ],
  [
    2,
    'Swimming',
    'شنا',
    [
      [18, 'Open-water swimming', 'شنا آب‌های آزاد'],
      [19, 'Pool swimming', 'شنا استخر'],
    ],
  ],
  [
    3,
    'Running',
    'دوندگی',
    [
      [8, 'Road running', 'دوندگی جاده'],
      [9, 'Trail running', 'دوندگی طبیعت'],
      [10, 'Track and field', 'دوومیدانی'],
      [11, 'Cross-country running', 'کراس کانتری'],
      [12, 'Running', 'دوندگی'],
    ],
  ],
  [
    4,
    'Multisport',
    'ورزش‌های چندگانه',
    [
      [20, 'Triathlon', 'سه‌گانه'],
      [21, 'XTERRA', 'اکسترا'],
      [22, 'Duathlon', 'دوگانه'],
      [23, 'Aquabike', 'آکوا بایک'],
      [24, 'Aquathlon', 'آکواتلون'],
      [25, 'Multisport', 'چندرشته‌ای'],
    ],
  ],
  [
    5,
    'Rowing',
    'پاروسواری',
    [
      [26, 'Regatta', 'رگاتا'],
      [27, 'Rowing', 'پاروسواری'],
    ],
  ],
  [
    6,
    'Snow sports',
    'برفی',
    [
      [28, 'Alpine skiing', 'اسکی آلپاین'],
      [29, 'Nordic skiing', 'اسکی نوردیک'],
      [30, 'Ski mountaineering', 'اسکی کوهنوردی'],
      [31, 'Snowshoeing', 'پیاده‌روی برفی'],
      [32, 'Snow sports', 'ورزش برفی'],
    ],
  ],
  [
    7,
    'Other',
    'سایر',
    [
      [33, 'Adventure racing', 'ماجراجویی'],
      [34, 'Obstacle course racing', 'مسیر با مانع'],
      [35, 'Speed skating', 'اسکیت سرعت'],
      [36, 'Other', 'سایر'],
    ],
  ],
];

interface SportNode {
  id: number;
  name: string;
  title: string;
  persian_name: string;
  child: SportNode[];
}

/**
 * The default empty list gives a leaf an empty child array and also ends the recursion.
 */
const sportNode = ([id, name, persian_name, child = []]: Sport): SportNode => ({
  id,
  name,
  title: name,
  persian_name,
  child: child.map(sportNode),
});

const SPORT_TREE = SPORTS.map(sportNode);
/**
 * Holds groups and their direct children only. A third level would show up in the tree, but its
 * ids would be refused by readEvent.
 */
const SPORT_IDS = new Set(SPORT_TREE.flatMap((root) => [root.id, ...root.child.map((e) => e.id)]));

/**
 * Events are stored with a time of midnight; the listing cuts it off again with the first ten
 * characters.
 */
const midnightOf = (date: string) => `${date} 00:00:00`;

function eventOf(c: Call, right: keyof Permissions = 'view'): CalendarEvent {
  const event = c.var.store.events.get(Number(c.req.param('id')));
  // The path holds just the event's id, so the event must be found before its owner's rights can
  // be checked. Callers that change something pass a stronger right than the default.
  if (!event) throw notFound();
  subject(c, event.user_id, right);
  return event;
}

/** The fields a body carries; a change may leave any of them out. */
function readEvent(sent: Fields): Partial<CalendarEvent> {
  // Only undefined counts as left out. A null was sent on purpose: it empties the description and
  // sets result_rank to null.
  const has = (name: string) => sent[name] !== undefined;
  const status = text(sent.participation_status);
  // Each entry is true or the message to show, and a field that was left out passes. An unreadable
  // sport becomes 0, which is no known id, so it is refused.
  demand({
    name: !has('name') || text(sent.name) !== null || 'نام رویداد الزامی است.',
    event_date: !has('event_date') || day(sent.event_date) !== null || 'تاریخ معتبر نیست.',
    sport_type_id:
      !has('sport_type_id') ||
      SPORT_IDS.has(number(sent.sport_type_id) ?? 0) ||
      'رشته ورزشی را انتخاب کنید.',
    participation_status:
      status === null ||
      ['participated', 'did_not_participate'].includes(status) ||
      'وضعیت شرکت معتبر نیست.',
  });
  // Spreading false adds nothing, so a field left out has no key here at all. That is what lets
  // the result be laid over an existing event without wiping the rest.
  return {
    ...(has('name') && { name: text(sent.name) ?? '' }),
    ...(has('event_date') && { event_date: midnightOf(requiredDay(sent, 'event_date')) }),
    ...(has('sport_type_id') && { sport_type_id: number(sent.sport_type_id) ?? 0 }),
    ...(has('description') && { description: text(sent.description) ?? '' }),
    ...(has('participation_status') && { participation_status: status }),
    ...(has('result_rank') && { result_rank: number(sent.result_rank) }),
    ...(has('result_text') && { result_text: text(sent.result_text) }),
    ...(has('athlete_feedback') && { athlete_feedback: text(sent.athlete_feedback) }),
    ...(has('atp_priority') && { atp_priority: number(sent.atp_priority) }),
  };
}

export function eventRoutes(app: App) {
  app.get('/api/v1/mobile/event/sport-types', (c) => ok(c, { sportTypes: SPORT_TREE }));

  app.get('/api/v1/mobile/event/user/:id{[0-9]+}', (c) => {
    const { id } = subject(c, c.req.param('id'));
    const { from, to } = rangeOf(c);
    const events = [...c.var.store.events.values()].filter((event) => {
      const date = event.event_date.slice(0, 10);
      // Dates written as year, month and day sort as text in calendar order, and both ends of the
      // range are included.
      return event.user_id === id && date >= from && date <= to;
    });
    return ok(
      c,
      events.sort((a, b) => a.event_date.localeCompare(b.event_date)),
    );
  });

  // Must be registered before the routes below, because Hono runs matching handlers in the order
  // of registration.
  app.use('/api/v1/mobile/athlete/event/*', forCoaches(false));

  for (const path of ['/api/v1/mobile/event', '/api/v1/mobile/athlete/event']) {
    app.get(`${path}/get-event/:id`, (c) => ok(c, { event: eventOf(c) }));

    app.post(`${path}/add-event`, (c) => {
      const fields = bodyOf(c);
      const { id: user_id } = subject(c, requiredNumber(fields, 'user_id'), 'edit_events');
      const sent = record(fields.data);
      // The name is demanded here because readEvent accepts a body without one, as a change needs.
      // The day and the sport are likewise required below.
      requiredText(sent, 'name');
      // The defaults make the event complete and readEvent comes last, so sent values replace
      // them. It also checks that the sport is a known one, where requiredNumber only asks for a
      // number.
      const event: CalendarEvent = {
        id: c.var.store.newId(),
        user_id,
        name: '',
        event_date: midnightOf(requiredDay(sent, 'event_date')),
        sport_type_id: requiredNumber(sent, 'sport_type_id'),
        description: '',
        participation_status: null,
        result_rank: null,
        result_text: null,
        athlete_feedback: null,
        atp_priority: null,
        ...readEvent(sent),
      };
      c.var.store.events.set(event.id, event);
      return ok(c, event);
    });

    app.patch(`${path}/:id{[0-9]+}`, (c) => {
      const event = eventOf(c, 'edit_events');
      // The arguments are evaluated first, so a body that fails validation throws before the
      // stored event is touched. Object.assign then changes that same object, and no further set
      // is needed.
      return ok(c, Object.assign(event, readEvent(record(bodyOf(c).data))));
    });

    app.delete(`${path}/:id{[0-9]+}`, (c) => {
      // The lookup with its check of rights runs before the deletion, as its result is the
      // argument.
      c.var.store.events.delete(eventOf(c, 'edit_events').id);
      return done(c);
    });
  }
}
