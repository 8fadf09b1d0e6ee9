/*
 * Takes in FIT and TCX uploads and gzipped recordings, turns them into workouts, and gives
 * workouts back as FIT files. The upload routes hand their parser to take, which looks for an
 * earlier row of the same file and runs the parser only if there is none. The workout is made
 * within the request itself, while readyAt keeps the row at 'processing' a little longer. The list
 * of rows lives in the store and starts out with entries for watch activities that are already
 * there.
 */
import { gunzipSync } from 'node:zlib';
import { clockText } from '../data/days.ts';
import { activityFile, activityOf, type Samples, workoutFile } from '../data/fit.ts';
import type { Person } from '../data/people.ts';
import { trackOfSamples } from '../data/statistics.ts';
import type { Store } from '../data/store.ts';
import { TYPE_OF, typeNames, WORKOUT_TYPES } from '../data/structures.ts';
import {
  dayOf,
  isDone,
  localClock,
  type Recording,
  sportOf,
  summarise,
  type Workout,
} from '../data/workouts.ts';
import { file, list, number, record, requiredNumber, text } from '../http/fields.ts';
import { demand, notFound, Problem } from '../http/problem.ts';
import { type App, bodyOf, type Call, ok, subject, workoutOf } from '../http/session.ts';
import { say } from '../http/texts.ts';
import { addWorkout } from './workouts.ts';

/**
 * One file that was taken in. The user, file name and size together tell whether a file has been
 * sent before.
 */
interface Import {
  id: number;
  user_id: number;
  filename: string;
  file_size: number;
  /**
   * Seconds since the epoch, or null while nothing could be read from the file.
   */
  start_time: number | null;
  source: string;
  /**
   * Set as soon as the workout exists, but importRecord shows it only once the row is ready.
   */
  workout_id: number | null;
  error_message: string | null;
  /** It couldn't even be read; others are taken in and may fail later. */
  refused?: boolean;
  /** Files are worked through in the background, as on a real server. */
  readyAt: number;
}

const WORK_MS = 1500;
const MAX_BYTES = 20 * 1024 * 1024;
/**
 * Keyed by the sport number found in a file. A sport that isn't listed falls back to bike in
 * upload.
 */
const TYPE_OF_SPORT: Record<number, number> = { 1: TYPE_OF.run, 2: TYPE_OF.bike, 5: TYPE_OF.swim };

/** By heart rate alone nobody knows the sport. */
const TYPE_OF_RECORDING: Record<string, number> = {
  running: TYPE_OF.run,
  heartRate: WORKOUT_TYPES.indexOf('Other') + 1,
};

const KNOWN_EACH = 12;
const BYTES_A_SECOND = 21;

/** The latest activities that came from a watch's own service. */
function earlierImports(store: Store): Import[] {
  // The file size is made up from the length: an hour gives 900 + 3600 × 21 = 76500. A readyAt of
  // 0 is long past, so these rows show as processed at once.
  return [...store.people.keys()].flatMap((user_id) =>
    store
      .workoutsOf(user_id)
      .filter(({ source, recording }) => source === 'garmin_fit' && recording)
      .slice(-KNOWN_EACH)
      .map(({ id, recording, total_time }) => ({
        id: store.newId(),
        user_id,
        filename: `${id}_ACTIVITY.fit`,
        file_size: 900 + Math.round((total_time ?? 0) * BYTES_A_SECOND),
        start_time: recording?.startsAt ?? null,
        source: 'garmin',
        workout_id: id,
        error_message: null,
        readyAt: 0,
      })),
  );
}

const imports = (store: Store) => store.part('imports', () => earlierImports(store));

/**
 * A refused row is final at once. One that was read but proved too short says 'processing' until
 * readyAt and only then 'failed'.
 */
function importRecord({ user_id: _, readyAt, refused, ...row }: Import) {
  const ready = refused || Date.now() >= readyAt;
  const status = !ready ? 'processing' : row.error_message ? 'failed' : 'processed';
  return {
    ...row,
    normalized_filename: row.filename.toLowerCase(),
    workout_id: ready ? row.workout_id : null,
    status,
  };
}

/** What a recording says beside its samples. */
interface Activity extends Samples {
  laps?: number[];
  metres?: number | undefined;
}

/** A recorded workout is the planned one of its day and sport, where there is one. */
const plannedOn = (c: Call, userId: number, day: string, typeId: number) =>
  [...c.var.store.workouts.values()].find(
    (workout) =>
      workout.user_id === userId &&
      workout.workout_type_id === typeId &&
      dayOf(workout) === day &&
      !isDone(workout) &&
      !workout.athlete_outcome,
  );

/**
 * Only a 'recording' looks for a planned workout to fill; uploaded FIT and TCX files get a workout
 * of their own. The day comes from the local clock at the start of the activity, and both the
 * search for a plan and the thresholds go by it.
 */
function workoutFrom(c: Call, person: Person, activity: Activity, typeId: number, source: string) {
  const { day, seconds } = localClock(activity.startsAt);
  const planned = source === 'recording' ? plannedOn(c, person.id, day, typeId) : undefined;
  const workout =
    planned ??
    addWorkout(c, person.id, {
      title: say(c, typeNames(typeId).persian_title || 'تمرین'),
      workout_type_id: typeId,
      workout_day: clockText(day, seconds),
    });
  const recording: Recording = {
    track: trackOfSamples(activity.samples),
    scale: { power: 1, heart_rate: 1, speed: 1, cadence: 1, altitude: 1, elevation_gain: 1 },
    startsAt: activity.startsAt,
    loop: null,
    ...(activity.laps && { laps: activity.laps }),
  };
  // These are the thresholds of the day of the activity, so an old file is not measured by
  // today's.
  const now = c.var.store.thresholdsOn(person, day);
  // The figures are written onto the workout in place, so a planned one keeps its id and whatever
  // summarise doesn't return.
  Object.assign(workout, summarise(sportOf(typeId), person, now, recording), { recording, source });
  // Comes after the summary so that the recorder's own distance wins. A missing distance or 0
  // leaves the workout as it is.
  if (activity.metres) workout.distance = Math.round(activity.metres);
  c.var.store.changed(person.id);
  return workout;
}

/** Takes in one file; sent again, it keeps the place it already has. */
function take(
  c: Call,
  person: Person,
  sent: { filename: string; size: number; source: string },
  read: () => { activity: Activity; typeId: number },
): Import {
  const rows = imports(c.var.store);
  // Rows with an error don't count as known, so a file that failed can be tried again and gets a
  // new row.
  const known = rows.find(
    (row) =>
      row.user_id === person.id &&
      row.filename === sent.filename &&
      row.file_size === sent.size &&
      !row.error_message,
  );
  // Returning before read is called keeps a repeated file from making a second workout.
  if (known) return known;
  const row: Import = {
    id: c.var.store.newId(),
    user_id: person.id,
    filename: sent.filename,
    file_size: sent.size,
    start_time: null,
    source: sent.source,
    workout_id: null,
    error_message: null,
    readyAt: Date.now() + WORK_MS,
  };
  // Errors from reading the file and from building the workout both end up in the row, so callers
  // get a row back instead of an exception.
  try {
    const { activity, typeId } = read();
    row.start_time = activity.startsAt;
    // A single sample spans no time. Such a row gets an error but isn't refused, since the file
    // itself could be read.
    if (activity.samples.length > 1) {
      row.workout_id = workoutFrom(c, person, activity, typeId, sent.source).id;
    } else row.error_message = 'The activity has no duration.';
  } catch (error) {
    row.error_message = error instanceof Error ? error.message : String(error);
    row.refused = true;
  }
  // Failed rows are kept as well and show up among the synced files.
  rows.push(row);
  return row;
}

/** Reads the points of a TCX file, which lists one after another with plain tags. */
function activityOfTcx(source: string): Samples {
  // Takes the first tag of that name, with or without a namespace prefix, and steps over a nested
  // Value tag, so a HeartRateBpm that wraps a Value of 142 gives 142. A missing tag gives
  // undefined.
  const tag = (inside: string, name: string) =>
    number(new RegExp(`<(?:\\w+:)?${name}>\\s*(?:<Value>)?\\s*([^<\\s]+)`).exec(inside)?.[1]) ??
    undefined;
  const points = source.match(/<Trackpoint>[\s\S]*?<\/Trackpoint>/g) ?? [];
  const times = points.map((point) => Date.parse(/<Time>([^<]+)/.exec(point)?.[1] ?? '') / 1000);
  const first = times[0];
  // An unreadable first time is NaN and ends here too, just like a file without points. The first
  // time is the zero from which every sample is counted.
  if (!first) throw new Error('The file holds no track points.');
  const sport = /<Activity\s+Sport="(\w+)"/.exec(source)?.[1];
  // Whatever is not 'Running', a missing sport included, becomes 2. TCX gives speed in metres a
  // second, and 3.6 turns it into kilometres an hour: 2.5 becomes 9. A point without a speed gets
  // NaN there, where other missing readings are undefined.
  return {
    sport: sport === 'Running' ? 1 : 2,
    startsAt: Math.round(first),
    samples: points.map((point, index) => ({
      second: Math.round((times[index] ?? first) - first),
      heart_rate: tag(point, 'HeartRateBpm'),
      cadence: tag(point, 'Cadence') ?? tag(point, 'RunCadence'),
      altitude: tag(point, 'AltitudeMeters'),
      latitude: tag(point, 'LatitudeDegrees'),
      longitude: tag(point, 'LongitudeDegrees'),
      speed: (tag(point, 'Speed') ?? Number.NaN) * 3.6,
      power: tag(point, 'Watts'),
    })),
  };
}

function activityOfRecorder(payload: unknown): Activity {
  const sent = record(payload);
  const startsAt = Math.round(Date.parse(text(sent.started_at) ?? '') / 1000);
  const samples = list(sent.samples).map(record);
  if (!samples.length || !startsAt) throw new Error('The recording holds no samples.');
  const value = (sample: Record<string, unknown>, name: string) =>
    number(sample[name]) ?? undefined;
  // The sport stays null because the route works out the type from the payload. Laps without a
  // numeric end_t drop out. A sample with t of 1 becomes second 0, and so does one with no t.
  return {
    sport: null,
    startsAt,
    laps: list(sent.laps).flatMap((lap) => number(record(lap).end_t) ?? []),
    metres: number(record(sent.summary).distance) ?? undefined,
    samples: samples.map((sample) => ({
      // A sample tells of the second that ends with it.
      second: (value(sample, 't') ?? 1) - 1,
      power: value(sample, 'power'),
      heart_rate: value(sample, 'hr'),
      cadence: value(sample, 'cadence'),
      speed: value(sample, 'speed'),
      altitude: value(sample, 'alt'),
      latitude: value(sample, 'lat'),
      longitude: value(sample, 'lng'),
    })),
  };
}

async function upload(c: Call, name: string, read: (bytes: Uint8Array) => Samples) {
  const fields = bodyOf(c);
  const person = subject(c, requiredNumber(fields, 'user_id'), 'edit_workouts');
  const sent = file(fields[name]);
  demand({
    [name]: (sent && sent.size > 0 && sent.size <= MAX_BYTES) || 'فایلی فرستاده نشده است.',
  });
  if (!sent) throw notFound();
  // The bytes are fetched here because take calls its reader synchronously and could not wait for
  // them.
  const bytes = new Uint8Array(await sent.arrayBuffer());
  // The field name also yields the source: 'fit_file' gives 'fit' and 'tcx_file' gives 'tcx'.
  const about = { filename: sent.name, size: sent.size, source: name.slice(0, 3) };
  const row = take(c, person, about, () => {
    const activity = read(bytes);
    return { activity, typeId: TYPE_OF_SPORT[activity.sport ?? 0] ?? TYPE_OF.bike };
  });
  // Only a refused file is reported as failed right away; one that was too short goes out as an
  // import and fails later.
  const failed = row.refused ? [{ filename: row.filename, error: row.error_message }] : [];
  return ok(c, {
    imports: failed.length ? [] : [importRecord(row)],
    failed,
    failed_count: failed.length,
  });
}

const asFile = (bytes: Uint8Array<ArrayBuffer>, name: string) =>
  new Response(bytes, {
    headers: {
      'Content-Type': 'application/octet-stream',
      'Content-Disposition': `attachment; filename="${name}"`,
    },
  });

const fitSport = (workout: Workout) => (workout.workout_type_id === TYPE_OF.run ? 1 : 2);

export function importRoutes(app: App) {
  const path = '/api/v1/mobile/workout';

  app.post(`${path}/upload-fit-file`, (c) => upload(c, 'fit_file', activityOf));
  app.post(`${path}/upload-tcx-file`, (c) =>
    upload(c, 'tcx_file', (bytes) => activityOfTcx(new TextDecoder().decode(bytes))),
  );

  app.post(`${path}/from-recording`, async (c) => {
    const fields = bodyOf(c);
    const person = subject(c, requiredNumber(fields, 'user_id'), 'edit_workouts');
    const sent = file(fields.payload_gzip);
    demand({ payload_gzip: Boolean(sent?.size) || 'داده‌ای فرستاده نشده است.' });
    if (!sent) throw notFound();
    let payload: Record<string, unknown>;
    // Broken gzip and broken JSON end in the same 422.
    try {
      payload = record(JSON.parse(gunzipSync(await sent.arrayBuffer()).toString()));
    } catch {
      throw new Problem(422, 'داده‌های ضبط خوانده نشد.');
    }
    // The recording names its athlete too, and that must be the person whose rights were checked
    // above.
    demand({ user_id: Number(payload.user_id) === person.id || 'ضبط از آن ورزشکار دیگری است.' });
    // The job id becomes the file name, so the same session sent again with the same size finds
    // its earlier row.
    const job = `recording-${text(payload.session_id) ?? text(payload.started_at)}`;
    const sport = text(payload.sport_type) ?? '';
    // A type id in the payload wins over the sport name, and bike is the last resort.
    const typeId = number(payload.workout_type_id) ?? TYPE_OF_RECORDING[sport] ?? TYPE_OF.bike;
    const about = { filename: `${job}.fit`, size: sent.size, source: 'recording' };
    // The returned row is not looked at: a recording that can't be read still answers with its job
    // id, and its error appears in the synced files.
    take(c, person, about, () => ({ activity: activityOfRecorder(payload), typeId }));
    return ok(c, { job_id: job, workout_id: null });
  });

  app.get(`${path}/synced-fit-files`, (c) => {
    const { id } = subject(c, c.req.query('user_id') ?? c.var.user.id);
    const since = number(c.req.query('since')) ?? 0;
    // A row without a start is compared with since itself and so passes, which keeps unreadable
    // files in the list.
    const rows = imports(c.var.store).filter(
      (row) => row.user_id === id && (row.start_time ?? since) >= since,
    );
    // Puts the latest arrivals first. map has made a new array, so the stored order is not
    // touched.
    return ok(c, { items: rows.map(importRecord).reverse() });
  });

  app.get(`${path}/:id{[0-9]+}/download-fit`, (c) => {
    const workout = workoutOf(c, c.req.param('id'));
    if (!workout.recording) throw notFound();
    const bytes = activityFile(workout.recording, fitSport(workout));
    return asFile(bytes, `workout-${workout.id}.fit`);
  });

  app.get(`${path}/:id{[0-9]+}/download-structured-fit`, (c) => {
    const workout = workoutOf(c, c.req.param('id'));
    const person = subject(c, workout.user_id);
    if (!workout.structure) throw notFound();
    const now = c.var.store.thresholdsOn(person, c.var.store.today);
    // The query and not the workout's own type decides between run and bike, for the threshold as
    // well as for the sport number in the file.
    const running = c.req.query('sport_type') === 'RUNNING';
    const threshold = running ? now.run : now.ftp;
    const bytes = workoutFile(workout.title, workout.structure, threshold, running ? 1 : 2);
    return asFile(bytes, `workout-${workout.id}.fit`);
  });
}
