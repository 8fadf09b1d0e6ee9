import type { Store } from '../data/store.ts';
import { type Fields, list, number, record, requiredText, text } from '../http/fields.ts';
import { notFound } from '../http/problem.ts';
import { type App, bodyOf, type Call, done, ok, subject } from '../http/session.ts';
import { workoutOf } from './workouts.ts';

interface Comparison {
  id: number;
  user_id: number;
  name: string;
  created_at: string;
  session: Fields;
  snapshot: { sparkline_a: unknown[]; sparkline_b: unknown[] };
}

const all = (store: Store) => store.part('comparisons', () => new Map<number, Comparison>());

function slot(c: Call, id: number | null) {
  if (id === null) return null;
  const workout = workoutOf(c, id);
  const { title, workout_day, total_time, distance, tss_actual, user_id } = workout;
  return { id, userId: user_id, title, workout_day, total_time, distance, tss_actual };
}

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
    return ok(c, { items: items.reverse() });
  });

  app.post(`${path}/user/:id`, (c) => {
    const { id: user_id } = subject(c, c.req.param('id'));
    const fields = bodyOf(c);
    const config = record(fields.config);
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
        workoutA: slot(c, number(fields.workout_a_id) ?? 0),
        workoutB: slot(c, number(fields.workout_b_id)),
        segmentA: segment(fields.segment_a),
        segmentB: segment(fields.segment_b),
      },
      snapshot: { sparkline_a: list(fields.sparkline_a), sparkline_b: list(fields.sparkline_b) },
    };
    all(c.var.store).set(comparison.id, comparison);
    return ok(c, comparison);
  });

  app.delete(`${path}/:id{[0-9]+}`, (c) => {
    const comparison = all(c.var.store).get(Number(c.req.param('id')));
    if (!comparison) throw notFound();
    subject(c, comparison.user_id);
    all(c.var.store).delete(comparison.id);
    return done(c);
  });
}
