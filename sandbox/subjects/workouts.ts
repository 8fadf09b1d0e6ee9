import { addDays, clockText } from '../data/days.ts';
import { effortLoad } from '../data/load.ts';
import type { Permissions } from '../data/people.ts';
import { sentSamples } from '../data/sentSamples.ts';
import { statisticsOf } from '../data/statistics.ts';
import type { Structure } from '../data/structures.ts';
import {
  dayOf,
  EMPTY_FIELDS,
  isDone,
  newWorkout,
  type Outcome,
  sportOf,
  type Workout,
  type WorkoutFields,
} from '../data/workouts.ts';
import {
  day,
  type Fields,
  list,
  number,
  record,
  requiredNumber,
  requiredText,
  revive,
  text,
} from '../http/fields.ts';
import { demand, notFound, Problem } from '../http/problem.ts';
import { type App, bodyOf, type Call, done, ok, subject } from '../http/session.ts';
import { sendFile, storeFiles } from './files.ts';
import { appliedThresholds, ftpRecommendation } from './ftpOffers.ts';
import { addNotice } from './notices.ts';
import { powerQuality, requestReview } from './powerQuality.ts';
import {
  fileRecord,
  outcomeRecord,
  workoutDetails,
  workoutRecord,
  workoutSummary,
} from './workoutRecords.ts';

const TEXTS = new Set(['title', 'description', 'workout_day']);

/** The fields a form sent, as numbers, texts and a structure; the ones it left out stay out. */
export function readWorkout(value: unknown): Partial<WorkoutFields> {
  const fields = record(value);
  const sent = Object.keys(EMPTY_FIELDS).filter((name) => fields[name] !== undefined);
  const read = (name: string) => {
    if (name === 'structure') return readStructure(fields.structure);
    return TEXTS.has(name) ? text(fields[name]) : number(fields[name]);
  };
  return Object.fromEntries(sent.map((name) => [name, read(name)]));
}

function readStructure(value: unknown): Structure | null {
  const structure = revive(value);
  if (structure === null) return null;
  demand({
    structure: Array.isArray(record(structure).structure) || 'ساختار تمرین خوانده نشد.',
  });
  return structure as Structure;
}

export function workoutOf(c: Call, id: unknown, right: keyof Permissions = 'view'): Workout {
  const workout = c.var.store.workouts.get(Number(id));
  if (!workout) throw notFound();
  subject(c, workout.user_id, right);
  return workout;
}

export function addWorkout(c: Call, userId: number, fields: Partial<WorkoutFields>): Workout {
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

const nowText = (c: Call) => {
  const now = new Date();
  const seconds = now.getHours() * 3600 + now.getMinutes() * 60 + now.getSeconds();
  return clockText(c.var.store.today, seconds);
};

/** The planner's own note travels with the form; comments of the discussion stay. */
function keepNote(c: Call, workout: Workout, comments: unknown): void {
  const notes = list(comments).flatMap((each) => text(record(each).description) ?? []);
  workout.comments = [
    ...notes.map((description) => comment(c, workout, 1, description)),
    ...workout.comments.filter((each) => each.comment_type !== 1),
  ];
}

const comment = (c: Call, workout: Workout, type: number, description: string) => ({
  id: c.var.store.newId(),
  workout_id: workout.id,
  user_id: c.var.user.id,
  comment_type: type,
  description,
  created_at: nowText(c),
});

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
  demand({
    method: method in METHODS || 'روش ثبت نتیجه معتبر نیست.',
    status: METHODS[method]?.includes(status) || 'وضعیت نتیجه معتبر نیست.',
    activity_id:
      method !== 'linked_activity' ||
      (linked?.user_id === workout.user_id && linked.id !== workout.id) ||
      'فعالیت انتخاب‌شده پیدا نشد.',
  });
  const outcome: Outcome = { method, status, note: text(fields.note) ?? '' };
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

export function workoutRoutes(app: App) {
  const path = '/api/v1/mobile/workout';

  app.get(`${path}/:id{[0-9]+}`, (c) =>
    ok(c, { workout: workoutRecord(c.var.store, workoutOf(c, c.req.param('id'))) }),
  );

  app.get(`${path}/:id{[0-9]+}/details`, (c) =>
    ok(c, { workoutDetails: workoutDetails(c.var.store, workoutOf(c, c.req.param('id'))) }),
  );

  app.get(`${path}/:id{[0-9]+}/data`, (c) => {
    const { recording } = workoutOf(c, c.req.param('id'));
    return ok(c, recording ? sentSamples(recording) : []);
  });

  app.post(`${path}/create-workout`, (c) => {
    const fields = bodyOf(c);
    const { workout: sent, comments } = record(fields.data);
    const userId = requiredNumber(fields, 'user_id');
    subject(c, userId, 'edit_workouts');
    const workout = readWorkout(sent);
    demand({
      title: Boolean(workout.title) || 'نام تمرین الزامی است.',
      workout_day: day(workout.workout_day) !== null || 'تاریخ تمرین معتبر نیست.',
      workout_type_id: Boolean(workout.workout_type_id) || 'نوع تمرین را انتخاب کنید.',
    });
    const added = addWorkout(c, userId, workout);
    added.rpe = number(record(sent).rpe);
    keepNote(c, added, comments);
    return ok(c, { workout: workoutRecord(c.var.store, added) });
  });

  app.patch(`${path}/:id{[0-9]+}`, (c) => {
    const workout = workoutOf(c, c.req.param('id'), 'edit_workouts');
    const fields = bodyOf(c);
    const data = record(fields.data);
    for (const name of ['feeling', 'rpe'] as const) {
      const value = name in fields ? fields[name] : record(data.workout)[name];
      if (value !== undefined) workout[name] = number(value);
    }
    if (data.workout !== undefined) {
      const change = readWorkout(data.workout);
      demand({
        title: !('title' in change) || Boolean(change.title) || 'نام تمرین الزامی است.',
        workout_day:
          !('workout_day' in change) ||
          day(change.workout_day) !== null ||
          'تاریخ تمرین معتبر نیست.',
      });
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

  app.get(`${path}/:id{[0-9]+}/outcome`, (c) =>
    ok(c, { outcome: outcomeRecord(c.var.store, workoutOf(c, c.req.param('id'))) }),
  );

  app.put(`${path}/:id{[0-9]+}/outcome`, (c) => {
    const workout = workoutOf(c, c.req.param('id'), 'edit_workouts');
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
    const near = addDays(dayOf(workout), -14);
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

  app.get(`${path}/:id{[0-9]+}/ftp-recommendation`, (c) =>
    ok(c, ftpRecommendation(c.var.store, workoutOf(c, c.req.param('id')))),
  );

  app.post(`${path}/:id{[0-9]+}/ftp-recommendation/apply`, (c) => {
    const workout = workoutOf(c, c.req.param('id'), 'edit_zones');
    const offer = ftpRecommendation(c.var.store, workout);
    const person = c.var.store.people.get(workout.user_id);
    if (!person || offer.status !== 'ready' || !offer.proposed_ftp_watts) {
      throw new Problem(422, 'پیشنهادی برای اعمال وجود ندارد.');
    }
    c.var.store.setThresholds(person, { ftp: offer.proposed_ftp_watts });
    appliedThresholds(c.var.store).set(workout.id, [
      offer.current_ftp_watts,
      offer.proposed_ftp_watts,
    ]);
    addNotice(c.var.store, {
      to: workout.user_id,
      about: workout.user_id,
      type: 'Workout',
      item: workout.id,
      description: 'ftp_applied',
    });
    return ok(c, ftpRecommendation(c.var.store, workout));
  });

  app.get(`${path}/:id{[0-9]+}/power-quality`, (c) =>
    ok(c, powerQuality(c.var.store, workoutOf(c, c.req.param('id')))),
  );

  app.post(`${path}/:id{[0-9]+}/power-quality/review-request`, (c) => {
    const workout = workoutOf(c, c.req.param('id'));
    const fields = bodyOf(c);
    demand({ note: requiredText(fields, 'note').length >= 3 || 'توضیح خیلی کوتاه است.' });
    return ok(c, requestReview(c.var.store, workout, requiredNumber(fields, 'version')));
  });

  app.get(`${path}/calculate-selected-range-data/:id/user/:userId`, (c) => {
    const workout = workoutOf(c, c.req.param('id'));
    const person = subject(c, workout.user_id);
    const { recording } = workout;
    if (!recording) throw new Problem(422, 'این تمرین دادهٔ ثبت‌شده ندارد.');
    // The range comes in clock time, or in seconds from the start.
    const second = (name: string) => {
      const value = number(c.req.query(name));
      demand({ [name]: value !== null || 'بازه معتبر نیست.' });
      const from = (value ?? 0) >= 1e9 ? (value ?? 0) - recording.startsAt : (value ?? 0);
      return Math.min(recording.track.seconds, Math.max(0, Math.round(from)));
    };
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
    const workouts = c.var.store
      .workoutsOf(person.id)
      .filter((each) => isDone(each) && each.id !== excluded)
      .filter((each) => `${each.title} ${each.workout_day}`.toLowerCase().includes(search))
      .slice(-30)
      .reverse();
    return ok(c, { workouts: workouts.map((each) => workoutSummary(c.var.store, each)) });
  });

  app.post(`${path}/add-comment`, (c) => {
    const fields = bodyOf(c);
    const workout = workoutOf(c, requiredNumber(fields, 'workout_id'));
    const added = comment(
      c,
      workout,
      number(fields.comment_type) ?? 2,
      requiredText(fields, 'description'),
    );
    workout.comments.push(added);
    return ok(c, { comment: added });
  });

  app.delete(`${path}/comment/:id`, (c) => {
    const id = Number(c.req.param('id'));
    const workout = [...c.var.store.workouts.values()].find((each) =>
      each.comments.some((entry) => entry.id === id),
    );
    workoutOf(c, workout?.id);
    if (workout) workout.comments = workout.comments.filter((entry) => entry.id !== id);
    return done(c);
  });

  app.post(`${path}/:id{[0-9]+}/attach-files`, (c) => {
    const workout = workoutOf(c, c.req.param('id'), 'edit_workouts');
    const added = storeFiles(c, bodyOf(c).files, '/workout');
    workout.files.push(...added);
    return ok(c, { files: added.map(fileRecord) });
  });

  app.get(`${path}/:id{[0-9]+}/attachments/:fileId`, (c) => {
    const workout = workoutOf(c, c.req.param('id'));
    return sendFile(workout.files.find((each) => each.id === Number(c.req.param('fileId'))));
  });

  app.delete(`${path}/file/:id`, (c) => {
    const id = Number(c.req.param('id'));
    const workout = [...c.var.store.workouts.values()].find((each) =>
      each.files.some((entry) => entry.id === id),
    );
    workoutOf(c, workout?.id, 'edit_workouts');
    if (workout) workout.files = workout.files.filter((entry) => entry.id !== id);
    return done(c);
  });
}
