/*
 * Answers a calendar read with one entry for each day of a range, including days on which nothing
 * happened. The person and the range are checked first, then each kind of item is grouped by day,
 * and a loop over day numbers picks the groups for each date. Grouping beforehand means the items
 * aren't searched again for every day.
 */
import { type Day, dayNumber, dayText } from '../data/days.ts';
import type { Store } from '../data/store.ts';
import { dayOf } from '../data/workouts.ts';
import { day } from '../http/fields.ts';
import { demand } from '../http/problem.ts';
import { type App, type Call, ok, subject } from '../http/session.ts';
import { documentSummary } from './healthDocuments.ts';
import { metricSummary } from './metrics.ts';
import { workoutSummary } from './workoutRecords.ts';

/**
 * Compared with the difference between the two dates, so a range of 800 gives 801 entries.
 */
const LONGEST_DAYS = 800;

/** The range a read asks for; every day of it comes back, so it has to have an end. */
export function rangeOf(c: Call, longest = LONGEST_DAYS): { from: Day; to: Day } {
  const from = day(c.req.query('start_date'));
  const to = day(c.req.query('end_date'));
  // A missing date gives -1, which fails the same check as an end before the start. Equal dates
  // give 0 and pass as a single day.
  const days = from && to ? dayNumber(to) - dayNumber(from) : -1;
  demand({
    start_date: from !== null || 'تاریخ شروع معتبر نیست.',
    end_date: (days >= 0 && days <= longest) || 'تاریخ پایان معتبر نیست.',
  });
  return { from: from ?? '', to: to ?? '' };
}

/**
 * Dates may carry a time, so they are cut to their first ten characters; the keys then match the
 * dates that the loop looks up.
 */
function groupByDay<T>(items: Iterable<T>, dayOfItem: (item: T) => string): Map<Day, T[]> {
  return Map.groupBy(items, (item) => dayOfItem(item).slice(0, 10));
}

/**
 * Days after today have no trend, even if the store holds a load for them. The id is made of
 * athlete and day: athlete 101 on day 20000 gives 10120000, which stays unique while day numbers
 * are below 100000.
 */
function trend(store: Store, athleteId: number, date: Day) {
  if (date > store.today) return null;
  const load = store.load(athleteId).get(date);
  if (!load) return null;
  return {
    id: athleteId * 100_000 + dayNumber(date),
    calculation_date: date,
    ctl: load.ctl,
    atl: load.atl,
    tsb: load.tsb,
  };
}

export function calendarRoutes(app: App) {
  app.get('/api/v1/mobile/calendar/user/:id{[0-9]+}', (c) => {
    const { store, user } = c.var;
    const { id } = subject(c, c.req.param('id'));
    const { from, to } = rangeOf(c);
    // These collections hold items of all people, so they are narrowed to this person before
    // grouping.
    const own = <T extends { user_id: number }>(items: Iterable<T>) =>
      [...items].filter((item) => item.user_id === id);
    const workouts = groupByDay(store.workoutsBetween(id, from, to), dayOf);
    const events = groupByDay(own(store.events.values()), (each) => each.event_date);
    const metrics = groupByDay(own(store.metricSets.values()), (each) => each.date);
    const documents = groupByDay(own(store.documents.values()), (each) => each.test_date);
    // A note hidden from the athlete is left out when they read their own calendar; other readers
    // who got past subject see it.
    const notes = groupByDay(
      own(store.notes.values()).filter((note) => note.is_visible_to_athlete || user.id !== id),
      (each) => each.note_date,
    );
    const days = [];
    // Both ends are included. Workouts were already limited to the range; for the other kinds,
    // this loop is what leaves out items outside it.
    for (let number = dayNumber(from); number <= dayNumber(to); number++) {
      const date = dayText(number);
      days.push({
        day: date,
        workouts: (workouts.get(date) ?? []).map((each) => workoutSummary(store, each)),
        events: events.get(date) ?? [],
        notes: (notes.get(date) ?? []).map(({ id: noteId, title, description }) => ({
          id: noteId,
          title,
          description,
        })),
        userMetrics: (metrics.get(date) ?? []).map(metricSummary),
        healthDocuments: (documents.get(date) ?? []).map(documentSummary),
        today: trend(store, id, date),
      });
    }
    return ok(c, days);
  });
}
