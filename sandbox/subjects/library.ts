/*
 * Keeps people's libraries of reusable workouts: folders that belong to a user, and exercises that
 * belong to a folder. Both sit in flat maps by id within one part of the store, so an exercise has
 * no owner of its own and access to it is settled through its folder. An exercise holds only the
 * fields it was given, and the gaps are filled when it is sent out. Adding one to a calendar
 * copies its fields into a new workout, so later edits on one side don't reach the other.
 */
import { IMPORTED } from '../data/importedWorkouts.ts';
import type { Person, Sport } from '../data/people.ts';
import type { Store } from '../data/store.ts';
import {
  KINDS,
  type KindName,
  plannedLoad,
  structureOf,
  TYPE_OF,
  typeNames,
} from '../data/structures.ts';
import { EMPTY_FIELDS, rounded, typeRecord, type WorkoutFields } from '../data/workouts.ts';
import { record, requiredDay, requiredNumber, requiredText } from '../http/fields.ts';
import { demand, notFound } from '../http/problem.ts';
import { type App, bodyOf, type Call, done, ok, subject } from '../http/session.ts';
import { say } from '../http/texts.ts';
import { workoutRecord } from './workoutRecords.ts';
import { addWorkout, readWorkout } from './workouts.ts';

interface Exercise {
  id: number;
  folder_id: number;
  fields: Partial<WorkoutFields>;
}

interface Folder {
  id: number;
  user_id: number;
  lib_name: string;
}

interface Library {
  folders: Map<number, Folder>;
  exercises: Map<number, Exercise>;
}

const SAMPLE: [name: string, sport: Sport, kinds: KindName[]][] = [
  ['دوچرخه', 'bike', ['endurance', 'tempo', 'threshold', 'power']],
  ['دویدن', 'run', ['easy', 'tempo', 'fast', 'long']],
];

/** What people keep beside their usual workouts. */
const MIXED: Partial<WorkoutFields>[] = [
  {
    title: 'شنای دو کیلومتری',
    workout_type_id: TYPE_OF.swim,
    total_time_planned: 2700,
    distance_planned: 2000,
    tss_planned: 42.6,
  },
  { title: 'قدرتی بدون وسیله', workout_type_id: TYPE_OF.strength, total_time_planned: 1800 },
  { title: 'نرمش صبحگاهی', workout_type_id: 0, total_time_planned: 45 },
];

/**
 * Opens the folder at once and returns a function that puts one exercise into it with each call.
 */
function keepFolder(store: Store, library: Library, user_id: number, lib_name: string) {
  const folder_id = store.newId();
  library.folders.set(folder_id, { id: folder_id, user_id, lib_name });
  return (fields: Partial<WorkoutFields>) => {
    const id = store.newId();
    library.exercises.set(id, { id, folder_id, fields });
  };
}

/**
 * Time, load and intensity are worked out from the structure, so the planned figures agree with
 * the steps.
 */
function plannedFields(sport: Sport, kind: KindName, level: number): Partial<WorkoutFields> {
  const structure = structureOf(sport, kind, level);
  const load = plannedLoad(structure);
  return {
    title: KINDS[kind].title,
    description: KINDS[kind].description,
    workout_type_id: TYPE_OF[sport],
    structure,
    total_time_planned: load.seconds,
    tss_planned: Math.round(load.tss),
    if_planned: rounded(load.intensity, 2),
  };
}

/** Everyone starts with a folder for each main sport, some mixed ones, and one that is empty. */
const libraries = (store: Store): Library =>
  store.part('library', () => {
    const library: Library = { folders: new Map(), exercises: new Map() };
    for (const person of store.people.values()) {
      const open = (name: string) => keepFolder(store, library, person.id, name);
      for (const [name, sport, kinds] of SAMPLE) {
        const keep = open(name);
        for (const kind of kinds) keep(plannedFields(sport, kind, 2));
      }
      // The folder is opened once, before the first item. forEach also passes an index and the
      // array, which the returned function ignores.
      IMPORTED.forEach(open('از برنامه‌های دیگر'));
      MIXED.forEach(open('گوناگون'));
      // Nothing is put in, which makes this the empty folder.
      open('فصل بعد');
    }
    return library;
  });

const FOLDER_SIZE = 30;

/** Gives somebody a library of many years. */
function fill(store: Store, userId: number, count: number): void {
  const library = libraries(store);
  const kinds = Object.keys(KINDS) as KindName[];
  let keep = keepFolder(store, library, userId, 'بایگانی ۱');
  for (let at = 0; at < count; at += 1) {
    // A new folder opens at 30, 60 and so on; 30 / 30 + 1 makes the second one number 2. With 65
    // workouts the folders hold 30, 30 and 5. The test for 0 is needed because the first folder is
    // already open.
    if (at > 0 && at % FOLDER_SIZE === 0) {
      const name = `بایگانی ${(at / FOLDER_SIZE + 1).toLocaleString('fa')}`;
      keep = keepFolder(store, library, userId, name);
    }
    const kind = kinds[at % kinds.length] ?? 'easy';
    // Sports alternate, starting with bike, and levels run from 0 to 3 and start over.
    const fields = plannedFields(at % 2 ? 'run' : 'bike', kind, at % 4);
    keep({ ...fields, title: `${fields.title} ${at + 1}` });
  }
}

function exerciseRecord(c: Call, { id, folder_id, fields }: Exercise, setting?: object) {
  // The exercise's own fields come last and win over the empty ones. The day is dropped, since a
  // workout in a library has none.
  const { workout_day: _, ...planned } = { ...EMPTY_FIELDS, ...fields };
  const type = typeRecord(planned.workout_type_id);
  // A type id of 0, as the last workout in MIXED has, is sent as no type at all.
  const workout_type = planned.workout_type_id
    ? { ...type, name: say(c, typeNames(type.id).persian_title) || type.name }
    : null;
  return { id, library_id: folder_id, ...planned, workout_type, setting };
}

const ownFolder = (c: Call, user: Person, id: number): Folder => {
  const folder = libraries(c.var.store).folders.get(id);
  // A folder that doesn't exist has no user_id and fails the same comparison, so it gives the same
  // answer as somebody else's.
  if (folder?.user_id !== user.id) throw notFound();
  return folder;
};

const folderOf = (c: Call) => ownFolder(c, c.var.user, Number(c.req.param('id')));

function exerciseOf(c: Call): Exercise {
  const exercise = libraries(c.var.store).exercises.get(Number(c.req.param('id')));
  if (!exercise) throw notFound();
  // Called only for its check, which throws if the exercise's folder is not the user's own.
  ownFolder(c, c.var.user, exercise.folder_id);
  return exercise;
}

/**
 * Serves both creating and changing, so an update must send the title again too.
 */
function readExercise(c: Call) {
  const fields = readWorkout(record(bodyOf(c).data).exercise);
  demand({ title: Boolean(fields.title) || 'نام تمرین الزامی است.' });
  return fields;
}

export function libraryRoutes(app: App) {
  const path = '/api/v1/mobile/library';

  app.post('/sandbox/library', async (c) => {
    const { user_id, workouts } = record(await c.req.json());
    fill(c.var.store, Number(user_id), Number(workouts));
    return c.json({});
  });

  app.get('/api/v1/mobile/athlete/library/all-libraries', (c) => {
    const { folders, exercises } = libraries(c.var.store);
    const own = [...folders.values()].filter((folder) => folder.user_id === c.var.user.id);
    // Grouping once spares a search through all exercises for each folder. An empty folder has no
    // group, hence the empty list below.
    const inside = Map.groupBy(exercises.values(), (exercise) => exercise.folder_id);
    const answer = own.map(({ id, lib_name }) => ({
      id,
      lib_name,
      exercises: (inside.get(id) ?? []).map((each) => exerciseRecord(c, each)),
    }));
    return ok(c, answer);
  });

  app.post(`${path}/create`, (c) => {
    const lib_name = requiredText(bodyOf(c), 'lib_name');
    const folder = { id: c.var.store.newId(), user_id: c.var.user.id, lib_name };
    libraries(c.var.store).folders.set(folder.id, folder);
    return ok(c, { id: folder.id, lib_name });
  });

  app.put(`${path}/:id{[0-9]+}`, (c) => {
    const folder = folderOf(c);
    folder.lib_name = requiredText(bodyOf(c), 'lib_name');
    return ok(c, { id: folder.id, lib_name: folder.lib_name });
  });

  app.delete(`${path}/:id{[0-9]+}`, (c) => {
    const { folders, exercises } = libraries(c.var.store);
    const { id } = folderOf(c);
    folders.delete(id);
    // Exercises left behind would have no folder, and every route that looks one up by id would
    // answer that it isn't found. A Map allows deleting entries while it is being walked.
    for (const exercise of exercises.values()) {
      if (exercise.folder_id === id) exercises.delete(exercise.id);
    }
    return done(c);
  });

  app.post(`${path}/:id{[0-9]+}/exercise/create`, (c) => {
    const folder_id = folderOf(c).id;
    const exercise = { id: c.var.store.newId(), folder_id, fields: readExercise(c) };
    libraries(c.var.store).exercises.set(exercise.id, exercise);
    return ok(c, { id: exercise.id, exercise: exerciseRecord(c, exercise) });
  });

  app.get(`${path}/exercise/:id`, (c) => {
    // Of the exercise answers, only this one carries a setting, with the current user's own
    // measured values.
    const { ftp, lt_hr, max_hr } = c.var.store.measured(c.var.user);
    return ok(c, { exercise: exerciseRecord(c, exerciseOf(c), { ftp, lt_hr, max_hr }) });
  });

  app.put(`${path}/exercise/:id`, (c) => {
    const exercise = exerciseOf(c);
    // The new fields are laid over the old ones, so a field that readExercise leaves out keeps its
    // value.
    exercise.fields = { ...exercise.fields, ...readExercise(c) };
    return ok(c, { exercise: exerciseRecord(c, exercise) });
  });

  app.delete(`${path}/exercise/:id`, (c) => {
    libraries(c.var.store).exercises.delete(exerciseOf(c).id);
    return done(c);
  });

  app.post(`${path}/exercise/:id/add-to-workout`, (c) => {
    const exercise = exerciseOf(c);
    const fields = bodyOf(c);
    // The exercise must come from the user's own library, but the workout may go to another
    // athlete whose workouts the user may edit.
    const { id } = subject(c, requiredNumber(fields, 'user_id'), 'edit_workouts');
    const day = requiredDay(fields, 'selected_day');
    // The structure is a nested object, which a shallow copy would share between the library and
    // the new workout.
    const copy = structuredClone(exercise.fields);
    // The chosen day comes after the copied fields, so it wins over any day among them.
    const workout = addWorkout(c, id, { ...copy, workout_day: `${day} 00:00:00` });
    return ok(c, { workout: workoutRecord(c.var.store, workout) });
  });
}
