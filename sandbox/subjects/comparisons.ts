/*
 * Saves, lists and deletes side-by-side views of two workouts or of two segments. Every route
 * reaches the saved entries through the same part of the store, which sampleComparisons fills at
 * the start. A saved entry holds copied workout fields and the client's own sparklines rather than
 * links to workouts, so listing needs no further lookup.
 */
import { ATHLETE_ID } from '../data/people.ts';
import type { Store } from '../data/store.ts';
import type { Workout } from '../data/workouts.ts';
import { type Fields, list, number, record, requiredText, text } from '../http/fields.ts';
import { notFound } from '../http/problem.ts';
import { type App, bodyOf, done, ok, subject, workoutOf } from '../http/session.ts';

interface Comparison {
  id: number;
  user_id: number;
  name: string;
  created_at: string;
  /** Those of an old version of the app have none. */
  session?: Fields;
  /**
   * Kept as the client sent them, without a look at the elements; the samples have empty lists.
   */
  snapshot: { sparkline_a: unknown[]; sparkline_b: unknown[] };
}

/**
 * Picks the values as they are at the time of saving, so a later change of title or distance does
 * not reach a saved comparison.
 */
const slot = ({ id, title, workout_day, total_time, distance, tss_actual, user_id }: Workout) => ({
  id,
  userId: user_id,
  title,
  workout_day,
  total_time,
  distance,
  tss_actual,
});

/**
 * Spread first in the samples, so that the fields written after it win.
 */
const PLAIN = {
  mode: 'two-workouts',
  viewMode: 'full',
  metric: 'power',
  alignment: 'time',
  segmentA: null,
  segmentB: null,
};

/** A ride in which two climbs can be compared. */
const LONG_RIDE = ATHLETE_ID * 10_000 + 9000;
const TEAM_MATES = [102, 104] as const;

/** What was saved before the sandbox began. */
function sampleComparisons(store: Store): Map<number, Comparison> {
  const saved = new Map<number, Comparison>();
  // Leaving out the session gives an entry like those the interface describes for old versions.
  const save = (user_id: number, name: string, session?: Fields) => {
    const id = store.newId();
    const created_at = store.now.toISOString();
    const snapshot = { sparkline_a: [], sparkline_b: [] };
    saved.set(id, { id, user_id, name, created_at, session, snapshot });
  };
  const ride = store.workouts.get(LONG_RIDE);
  save(ATHLETE_ID, 'مقایسهٔ قدیمی');
  if (ride) {
    // Both sides are the same ride and only the segments differ: seconds 2700 to 3300 and 17,400
    // to 18,000, ten minutes each.
    save(ATHLETE_ID, 'تپهٔ اول و تپهٔ آخر', {
      ...PLAIN,
      mode: 'one-workout-segments',
      viewMode: 'segments',
      alignment: 'distance',
      workoutA: slot(ride),
      workoutB: slot(ride),
      segmentA: { startSec: 2700, endSec: 3300 },
      segmentB: { startSec: 17_400, endSec: 18_000 },
    });
  }
  // Takes each team mate's last workout with a recording, in the store's order. If either has
  // none, the sample below is skipped.
  const [one, other] = TEAM_MATES.map((id) =>
    store.workoutsOf(id).findLast(({ recording }) => recording),
  );
  if (one && other) {
    save(one.user_id, 'دو هم‌تیمی', {
      ...PLAIN,
      alignment: 'distance',
      workoutA: slot(one),
      workoutB: slot(other),
    });
  }
  return saved;
}

const all = (store: Store) => store.part('comparisons', () => sampleComparisons(store));

/**
 * A segment needs both ends: a start of 60 without an end becomes null. The test is against null,
 * so a start at second 0 is kept.
 */
function segment(value: unknown) {
  const startSec = number(record(value).start_sec);
  const endSec = number(record(value).end_sec);
  return startSec === null || endSec === null ? null : { startSec, endSec };
}

export function comparisonRoutes(app: App) {
  const path = '/api/v1/mobile/comparisons';

  app.get(`${path}/user/:id`, (c) => {
    const { id } = subject(c, c.req.param('id'));
    const items = [...all(c.var.store).values()].filter((each) => each.user_id === id);
    // A Map keeps the order of insertion, so reversing puts the newest first. The filtered array
    // is a fresh one, so the stored order is untouched.
    return ok(c, { items: items.reverse() });
  });

  app.post(`${path}/user/:id`, (c) => {
    const { id: user_id } = subject(c, c.req.param('id'));
    const fields = bodyOf(c);
    const config = record(fields.config);
    const first = workoutOf(c, number(fields.workout_a_id) ?? 0);
    const second = number(fields.workout_b_id);
    // The first workout has to belong to the user in the path. The second is only looked up
    // through workoutOf, so it may have another owner.
    if (first.user_id !== user_id) throw notFound();
    const comparison: Comparison = {
      id: c.var.store.newId(),
      user_id,
      name: requiredText(fields, 'name'),
      created_at: new Date().toISOString(),
      session: {
        mode: text(config.mode) ?? 'two-workouts',
        viewMode: text(config.viewMode) ?? 'full',
        metric: text(config.metric) ?? 'power',
        alignment: text(config.alignment) ?? 'time',
        workoutA: slot(first),
        workoutB: second === null ? null : slot(workoutOf(c, second)),
        segmentA: segment(fields.segment_a),
        segmentB: segment(fields.segment_b),
      },
      snapshot: { sparkline_a: list(fields.sparkline_a), sparkline_b: list(fields.sparkline_b) },
    };
    // Comes after the lookups and the required name, so a refused request leaves nothing behind.
    all(c.var.store).set(comparison.id, comparison);
    return ok(c, comparison);
  });

  app.delete(`${path}/:id{[0-9]+}`, (c) => {
    const comparison = all(c.var.store).get(Number(c.req.param('id')));
    if (!comparison) throw notFound();
    // The path carries no user, so the owner is known only once the entry is found; the check must
    // still come before the deletion.
    subject(c, comparison.user_id);
    all(c.var.store).delete(comparison.id);
    return done(c);
  });
}
