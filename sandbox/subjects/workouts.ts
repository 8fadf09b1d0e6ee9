/*
 * Serves single workouts: reading, creating, changing and deleting them, measuring a selected
 * range and searching completed ones. Sent fields pass through readWorkout, which keeps the known
 * names and reads each by its kind, before a route checks them and touches the store. Writes tell
 * the store whose workouts changed, and creating or changing answers with the full record of the
 * stored workout.
 */
import { sentSamples } from '../data/sentSamples.ts';
import { statisticsOf } from '../data/statistics.ts';
import type { Structure } from '../data/structures.ts';
import {
  dayOf,
  EMPTY_FIELDS,
  isDone,
  newWorkout,
  sportOf,
  type Workout,
  type WorkoutFields,
} from '../data/workouts.ts';
import { day, number, record, requiredNumber, revive, text } from '../http/fields.ts';
import { demand, Problem } from '../http/problem.ts';
import { type App, bodyOf, type Call, done, ok, subject, workoutOf } from '../http/session.ts';
import { keepNote } from './comments.ts';
import { workoutDetails, workoutRecord, workoutSummary } from './workoutRecords.ts';

/**
 * Any other field except structure is read as a number, so a new text field has to be named here
 * too.
 */
const TEXTS = new Set(['title', 'description', 'workout_day']);

/** The fields a form sent, as numbers, texts and a structure; the ones it left out stay out. */
export function readWorkout(value: unknown): Partial<WorkoutFields> {
  const fields = record(value);
  // Names that EMPTY_FIELDS lacks are dropped. Only undefined counts as left out: a field sent as
  // null stays in, so a change can tell the two apart.
  const sent = Object.keys(EMPTY_FIELDS).filter((name) => fields[name] !== undefined);
  const read = (name: string) => {
    if (name === 'structure') return readStructure(fields.structure);
    return TEXTS.has(name) ? text(fields[name]) : number(fields[name]);
  };
  return Object.fromEntries(sent.map((name) => [name, read(name)]));
}

function readStructure(value: unknown): Structure | null {
  const structure = revive(value);
  // Null is allowed and means a workout without steps.
  if (structure === null) return null;
  // The cast below rests on this check that the inner structure is an array.
  demand({
    structure: Array.isArray(record(structure).structure) || 'ساختار تمرین خوانده نشد.',
  });
  return structure as Structure;
}

export function addWorkout(c: Call, userId: number, fields: Partial<WorkoutFields>): Workout {
  // The sent fields are spread first, so the id, owner, creator and source set here win over
  // anything among them.
  const workout = newWorkout({
    ...fields,
    title: fields.title ?? '',
    id: c.var.store.newId(),
    user_id: userId,
    created_by: c.var.user.id,
    source: 'manual',
  });
  c.var.store.workouts.set(workout.id, workout);
  c.var.store.changed(userId);
  return workout;
}

export function workoutRoutes(app: App) {
  const path = '/api/v1/mobile/workout';

  // The pattern takes digits only, so a word in this place of the path is not read as an id.
  app.get(`${path}/:id{[0-9]+}`, (c) =>
    ok(c, { workout: workoutRecord(c.var.store, workoutOf(c, c.req.param('id'))) }),
  );

  app.get(`${path}/:id{[0-9]+}/details`, (c) =>
    ok(c, { workoutDetails: workoutDetails(c.var.store, workoutOf(c, c.req.param('id'))) }),
  );

  app.get(`${path}/:id{[0-9]+}/data`, (c) => {
    const { recording } = workoutOf(c, c.req.param('id'));
    // A workout without a recording answers with an empty list, not with an error.
    return ok(c, recording ? sentSamples(recording) : []);
  });

  app.post(`${path}/create-workout`, (c) => {
    const fields = bodyOf(c);
    const { workout: sent, comments } = record(fields.data);
    const userId = requiredNumber(fields, 'user_id');
    // Called for its check of the right to edit, before anything is stored; the person it returns
    // is not needed.
    subject(c, userId, 'edit_workouts');
    const workout = readWorkout(sent);
    demand({
      title: Boolean(workout.title) || 'نام تمرین الزامی است.',
      workout_day: day(workout.workout_day) !== null || 'تاریخ تمرین معتبر نیست.',
      workout_type_id: Boolean(workout.workout_type_id) || 'نوع تمرین را انتخاب کنید.',
    });
    const added = addWorkout(c, userId, workout);
    // This is the very object that addWorkout put into the store, so setting a field on it needs
    // no second write.
    added.rpe = number(record(sent).rpe);
    keepNote(c, added, comments);
    return ok(c, { workout: workoutRecord(c.var.store, added) });
  });

  app.patch(`${path}/:id{[0-9]+}`, (c) => {
    const workout = workoutOf(c, c.req.param('id'), 'edit_workouts');
    const fields = bodyOf(c);
    const data = record(fields.data);
    for (const name of ['feeling', 'rpe'] as const) {
      // Both values may come at the top of the body or inside data.workout. The top one wins even
      // when it is null, because the test asks for the name and not for the value.
      const value = name in fields ? fields[name] : record(data.workout)[name];
      if (value !== undefined) workout[name] = number(value);
    }
    if (data.workout !== undefined) {
      const change = readWorkout(data.workout);
      // What was left out passes, and what was sent has to be valid: an empty title is refused,
      // while a change without a title goes through.
      demand({
        title: !('title' in change) || Boolean(change.title) || 'نام تمرین الزامی است.',
        workout_day:
          !('workout_day' in change) ||
          day(change.workout_day) !== null ||
          'تاریخ تمرین معتبر نیست.',
      });
      // The change holds just the sent fields, so the others keep their stored values.
      Object.assign(workout, change);
      keepNote(c, workout, data.comments);
    }
    c.var.store.changed(workout.user_id);
    return ok(c, { workout: workoutRecord(c.var.store, workout) });
  });

  app.delete(`${path}/:id{[0-9]+}`, (c) => {
    const workout = workoutOf(c, c.req.param('id'), 'edit_workouts');
    c.var.store.workouts.delete(workout.id);
    c.var.store.changed(workout.user_id);
    return done(c);
  });

  app.get(`${path}/calculate-selected-range-data/:id/user/:userId`, (c) => {
    const workout = workoutOf(c, c.req.param('id'));
    // The person is taken from the workout itself, so the thresholds and weight below are those of
    // its owner.
    const person = subject(c, workout.user_id);
    const { recording } = workout;
    if (!recording) throw new Problem(422, 'این تمرین دادهٔ ثبت‌شده ندارد.');
    // The range comes in clock time, or in seconds from the start.
    const second = (name: string) => {
      const value = number(c.req.query(name));
      demand({ [name]: value !== null || 'بازه معتبر نیست.' });
      // With a start at 1700000000, the values 1700000600 and 600 both mean second 600.
      const from = (value ?? 0) >= 1e9 ? (value ?? 0) - recording.startsAt : (value ?? 0);
      // Rounded and held within the track, so a range that reaches past either end is cut and not
      // refused.
      return Math.min(recording.track.seconds, Math.max(0, Math.round(from)));
    };
    // Sorting accepts a range sent backwards: 19 and 10 become 10 and 19, and with the one added
    // below the range runs from 10 up to 20, which is ten samples.
    const [from = 0, last = 0] = [second('start_time'), second('end_time')].sort((a, b) => a - b);
    // The samples at both ends belong to the range.
    const to = Math.min(recording.track.seconds, last + 1);
    const now = c.var.store.thresholdsOn(person, dayOf(workout));
    const sport = sportOf(workout.workout_type_id);
    return ok(c, {
      calculation: statisticsOf(recording, sport, now, person.weight, from, to),
    });
  });

  app.get(`${path}/search-completed/user/:userId`, (c) => {
    const person = subject(c, c.req.param('userId'));
    const search = (c.req.query('q') ?? '').trim().toLowerCase();
    const excluded = number(c.req.query('exclude_id'));
    // Cutting comes after both filters, so up to thirty matches are found however far back they
    // lie. They are the last thirty in the order of workoutsOf, turned round so that the last
    // comes first.
    const workouts = c.var.store
      .workoutsOf(person.id)
      .filter((each) => isDone(each) && each.id !== excluded)
      .filter((each) => `${each.title} ${each.workout_day}`.toLowerCase().includes(search))
      .slice(-30)
      .reverse();
    return ok(c, { workouts: workouts.map((each) => workoutSummary(c.var.store, each)) });
  });
}
