/*
 * Reads, sets and clears the outcome recorded for a workout, and lists the activities that can be
 * linked to it. A PUT replaces the whole outcome with what readOutcome builds, where the method
 * decides which statuses are accepted and which fields are kept. Both writes then tell the store
 * whose data has changed.
 */
import { addDays } from '../data/days.ts';
import { effortLoad } from '../data/load.ts';
import { dayOf, type Outcome, type Workout } from '../data/workouts.ts';
import { type Fields, number, record, requiredText, text } from '../http/fields.ts';
import { demand } from '../http/problem.ts';
import { type App, bodyOf, type Call, ok, workoutOf } from '../http/session.ts';
import { outcomeRecord } from './workoutRecords.ts';

/**
 * The keys are the accepted methods and the lists their accepted statuses, so "not_done" goes with
 * "quick" but is refused with "manual".
 */
const METHODS: Record<string, string[]> = {
  quick: ['completed', 'not_done'],
  manual: ['completed', 'partial'],
  linked_activity: ['completed'],
  rest: ['rest_respected', 'rest_active'],
};

function readOutcome(c: Call, workout: Workout, fields: Fields): Outcome {
  const method = requiredText(fields, 'method');
  const status = requiredText(fields, 'status');
  const linked = c.var.store.workouts.get(number(fields.activity_id) ?? 0);
  // Each entry ends up as true or as the message for its field. The optional chaining lets an
  // unknown method fail with messages instead of a crash. A linked activity must belong to the
  // same person and cannot be the workout itself.
  demand({
    method: method in METHODS || 'روش ثبت نتیجه معتبر نیست.',
    status: METHODS[method]?.includes(status) || 'وضعیت نتیجه معتبر نیست.',
    activity_id:
      method !== 'linked_activity' ||
      (linked?.user_id === workout.user_id && linked.id !== workout.id) ||
      'فعالیت انتخاب‌شده پیدا نشد.',
  });
  const outcome: Outcome = { method, status, note: text(fields.note) ?? '' };
  // An activity_id sent along with another method is left out of the outcome.
  if (linked && method === 'linked_activity') outcome.activity_id = linked.id;
  if (method !== 'manual') return outcome;
  const seconds = number(fields.duration_seconds);
  const rpe = number(fields.rpe);
  return {
    ...outcome,
    load_method: text(fields.load_method),
    duration_seconds: seconds,
    distance_meters: number(fields.distance_meters),
    // Without a typed load the effort of the session stands for it.
    tss_actual:
      number(fields.tss_actual) ?? (seconds && rpe ? effortLoad(seconds / 60, rpe) : null),
    rpe,
    details: record(fields.details),
  };
}

export function outcomeRoutes(app: App) {
  const path = '/api/v1/mobile/workout';

  app.get(`${path}/:id{[0-9]+}/outcome`, (c) =>
    ok(c, { outcome: outcomeRecord(c.var.store, workoutOf(c, c.req.param('id'))) }),
  );

  app.put(`${path}/:id{[0-9]+}/outcome`, (c) => {
    const workout = workoutOf(c, c.req.param('id'), 'edit_workouts');
    // readOutcome throws on bad input before the assignment happens, so a refused request leaves
    // the earlier outcome standing.
    workout.athlete_outcome = readOutcome(c, workout, bodyOf(c));
    c.var.store.changed(workout.user_id);
    return ok(c, { user_id: workout.user_id, outcome: outcomeRecord(c.var.store, workout) });
  });

  app.delete(`${path}/:id{[0-9]+}/outcome`, (c) => {
    const workout = workoutOf(c, c.req.param('id'), 'edit_workouts');
    workout.athlete_outcome = null;
    c.var.store.changed(workout.user_id);
    return ok(c, { user_id: workout.user_id, outcome: null });
  });

  app.get(`${path}/:id{[0-9]+}/outcome/activities`, (c) => {
    const workout = workoutOf(c, c.req.param('id'));
    const search = (c.req.query('search') ?? '').toLowerCase();
    // This bound holds only when there is no search text; a search looks through titles of any
    // age. It has no upper end, so later activities are offered too.
    const near = addDays(dayOf(workout), -14);
    // The last thirty in the store's order are taken first and then turned round; reversing before
    // the slice would pick the other end of the list.
    const found = c.var.store
      .workoutsOf(workout.user_id)
      .filter((each) => each.recording && each.id !== workout.id)
      .filter((each) => (search ? each.title.toLowerCase().includes(search) : dayOf(each) >= near))
      .slice(-30)
      .reverse();
    const activities = found.map(({ id, title, workout_day, total_time }) => ({
      id,
      title,
      workout_day,
      total_time,
    }));
    return ok(c, { activities });
  });
}
