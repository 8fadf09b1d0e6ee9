/*
 * Brings planned workouts to a device: it picks them from the calendar or by given ids, downloads
 * and validates their files, and uploads those whose content or shown name differs from what was
 * noted for this device. `prepare` runs for all workouts at once, while `send` takes the results
 * one by one in order. Notes are stored after each upload, so a run that breaks off keeps what it
 * reached. `check` follows the awaits, so that a rejection there comes before their results are
 * used.
 */
import { ApiService } from '#/backend/api/apiService';
import { read } from '#/backend/api/read';
import { isRecord, listIn, recordsOf } from '#/backend/api/readers';
import { workoutOf } from '#/backend/api/workoutReads';
import { SERVER_URL } from '#/backend/config';
import { sameId } from '#/backend/store/ids';
import type { CalendarDayExtra, Id, WorkoutRecord } from '#/backend/types';
import { validateGarminWorkoutFit } from '#/devices/protocols/garmin/workoutFit';
import { addDays, phoneDay, type ServerDay, serverDay } from '#/locale/serverDay';
import { download } from '#/platform/download';
import { files } from '#/platform/files';
import { sha256Hex } from '#/platform/hash';
import { parseJson } from '#/platform/parseJson';
import { steadyDownload } from '#/platform/steadyDownload';
import { positiveNumber } from '#/workout-model/numbers';
import { BIKE, RUN } from '#/workout-model/sports/sportIds';
import { hasCalendarStructure } from '#/workout-model/structure/hasStructure';
import { workoutFitDownloadPath } from '../fitDownloadPath';
import type { DeviceLink } from './deviceLink';
import { deviceTexts } from './deviceTexts';
import { openSessionCheck } from './sessionCheck';

type Family = 'garmin' | 'igp';

const CODES = { garmin: 'GARMIN', igp: 'IGP' };
/**
 * `plannedDeviceWorkouts` filters by the garmin list whatever the family, and the family's own
 * list then narrows it. A sport that is added to `igp` alone would never get through.
 */
const SPORTS: Record<Family, number[]> = { garmin: [RUN, BIKE], igp: [BIKE] };
const DAYS_AHEAD = 7;
const SMALLEST_FILE = 14;
const LARGEST_FILE = 2 * 1024 * 1024;
const SILENCE_MS = 30_000;

/**
 * `sent` also counts workouts that the device had already. `bytes` and `size` are those of the
 * file being written, and 0 between files.
 */
export interface PushProgress {
  total: number;
  sent: number;
  bytes: number;
  size: number;
}

export interface PushOptions {
  family: Family;
  /** The signed-in user, whose device it is. */
  account: number;
  /**
   * Whose workouts are sent; it may differ from `account`, and both are part of the record's key.
   */
  athlete: number;
  device: string;
  active(): boolean;
  signal: AbortSignal;
  /** In place of the week's workouts: these are sent even when they were sent before. */
  workoutIds?: readonly Id[];
  now?: number;
  /** Writes a workout to the device, which tells workouts apart by the 8 bytes of `fileId`. */
  upload: DeviceLink['sendWorkout'];
  progress(news: PushProgress): void;
}

const typeOf = ({ workout_type, workout_type_id }: WorkoutRecord): number | null =>
  positiveNumber(workout_type?.id ?? workout_type_id);

const isOf = (workout: WorkoutRecord, athlete: number): boolean =>
  sameId(workout.user_id ?? workout.user?.id, athlete);

/** The workouts that a device can take, in the order in which they are done. */
export function plannedDeviceWorkouts(
  days: readonly CalendarDayExtra[],
  athlete: number,
  first: ServerDay,
  last: ServerDay,
): WorkoutRecord[] {
  // By id, so that a workout listed under two days is sent once.
  const found = new Map<number, WorkoutRecord>();
  for (const workout of recordsOf(days).flatMap((day) => recordsOf(day.workouts))) {
    const day = serverDay(workout.workout_day);
    const isDone = Boolean(Number(workout.total_time ?? 0) || workout.fit_file);
    // Days compare as text, year first. Both ends count: from 2027-03-20 to 2027-03-27, the 27th
    // is still in and the 28th is out.
    const isAhead = day !== '' && day >= first && day <= last;
    if (!Number.isInteger(positiveNumber(workout.id)) || !isAhead || isDone) continue;
    if (!isOf(workout, athlete) || !SPORTS.garmin.includes(typeOf(workout) ?? 0)) continue;
    if (hasCalendarStructure(workout)) found.set(Number(workout.id), workout);
  }
  // The whole text, with a time of day if it has one, so that the order holds within a day too;
  // ids settle ties.
  const orderOf = (workout: WorkoutRecord) => String(workout.workout_day);
  return [...found.values()].sort(
    (a, b) => orderOf(a).localeCompare(orderOf(b)) || Number(a.id) - Number(b.id),
  );
}

/** What was sent to a device, by the workouts' ids. */
async function openSentRecord(key: string) {
  const stored = parseJson(await deviceTexts.get(key));
  // Anything stored that isn't a record counts as nothing sent, which leads to new uploads rather
  // than to missing workouts.
  const sent = isRecord(stored) ? stored : {};
  return {
    has: (id: number, value: string) => sent[id] === value,
    knows: (id: number) => sent[id] !== undefined,
    async note(id: number, value: string) {
      sent[id] = value;
      await deviceTexts.set(key, JSON.stringify(sent));
    },
  };
}

/**
 * Writes the workouts of the coming week to a device, those alone that it hasn't got like this. One
 * that fails doesn't keep the others away; the first failure is told at the end.
 */
export async function syncDevicePlannedWorkouts(options: PushOptions): Promise<void> {
  const { family, account, athlete, device, workoutIds, signal, upload, progress } = options;
  // For example `IGP_WORKOUT_TYPE`.
  const fault = (reason: string) => new Error(`${CODES[family]}_WORKOUT_${reason}`);
  const { token, check } = await openSessionCheck(options.active, signal);
  const today = phoneDay(new Date(options.now ?? Date.now()));

  async function chosenWorkouts(ids: readonly Id[]): Promise<WorkoutRecord[]> {
    const workouts: WorkoutRecord[] = [];
    for (const id of ids) {
      const workout = await read(workoutOf(id));
      await check();
      // One workout of somebody else ends the whole run, before any file is fetched.
      if (!isOf(workout, athlete)) throw fault('OWNER');
      workouts.push(workout);
    }
    return workouts;
  }

  async function workoutsOfTheWeek(): Promise<WorkoutRecord[]> {
    const last = addDays(today, DAYS_AHEAD);
    const { data } = await ApiService.getCalenderEvents(athlete, today, last);
    await check();
    const days = listIn<CalendarDayExtra>(data);
    // An answer without a list is a failure, whereas an empty list is a week with nothing to send.
    if (!days) throw fault('CALENDAR');
    return plannedDeviceWorkouts(days, athlete, today, last).filter((workout) =>
      SPORTS[family].includes(typeOf(workout) ?? 0),
    );
  }

  // An empty `workoutIds` means that nothing was chosen; it doesn't fall back to the week.
  const workouts = await (workoutIds ? chosenWorkouts(workoutIds) : workoutsOfTheWeek());
  const key = `xelto:${family}:planned:${account}:${athlete}:${device}`;
  const hashes = await openSentRecord(key);
  // Bike computers show the day in a workout's name, which its file doesn't hold.
  const names = family === 'igp' ? await openSentRecord(`${key}:names`) : null;
  await check();
  const total = workouts.length;
  let sent = 0;
  const tell = (bytes = 0, size = 0) => progress({ total, sent, bytes, size });

  async function fetchWorkout(id: number, type: number): Promise<Uint8Array> {
    // Downloads run side by side, and the random part keeps two of the same workout in the same
    // millisecond from sharing a path.
    const random = Math.random().toString(36).slice(2);
    const path = `${files.caches ?? ''}/garmin-plan-${account}-${id}-${Date.now()}-${random}.fit`;
    const url = SERVER_URL + workoutFitDownloadPath(id, false, type);
    const headers = { Authorization: `Bearer ${token}`, Accept: 'application/octet-stream' };
    try {
      const request = { headers, signal, silence: SILENCE_MS };
      const { status, bytes, content } = await steadyDownload(download, url, path, request);
      await check();
      if (status !== 200 || bytes < SMALLEST_FILE || bytes > LARGEST_FILE) throw fault('EXPORT');
      // The content comes either in memory or as the file at `path`, which has to be read before
      // `finally` removes it.
      return content ? new Uint8Array(await content.arrayBuffer()) : await files.readBytes(path);
    } finally {
      if (files.caches) await files.remove(path).catch(() => undefined);
    }
  }

  async function prepare(workout: WorkoutRecord) {
    const id = positiveNumber(workout.id) ?? 0;
    const type = typeOf(workout) ?? 0;
    // Chosen workouts haven't been through the calendar's filter, so id and sport are tested here
    // for both ways.
    if (!Number.isInteger(id) || id === 0) throw fault('ID');
    if (!SPORTS[family].includes(type)) throw fault('TYPE');
    const file = await fetchWorkout(id, type);
    try {
      validateGarminWorkoutFit(file);
    } catch (error) {
      throw family === 'igp' ? fault('FIT') : error;
    }
    const name = `${serverDay(workout.workout_day) || today} XELTO-${id}`;
    return { id, name, file, hash: sha256Hex(file) };
  }

  async function send(prepared: ReturnType<typeof prepare>): Promise<void> {
    const { id, name, file, hash } = await prepared;
    await check();
    // False only for a name that was noted and has changed since: after `2027-03-21 XELTO-1`, a
    // move to the 22nd sends the workout again though its hash is the same. Without a names
    // record, or without a note for this id, the hash alone decides.
    const isNamed = !names?.knows(id) || names.has(id, name);
    if (workoutIds || !hashes.has(id, hash) || !isNamed) {
      // The first 16 hex digits of the hash, two for each byte: `a1b2…` begins with 0xa1, 0xb2. A
      // changed file thus gets another id.
      const fileId = Uint8Array.from({ length: 8 }, (_, at) =>
        Number.parseInt(hash.slice(2 * at, 2 * at + 2), 16),
      );
      const told = (bytes: number) => options.active() && tell(bytes, file.length);
      await upload(file, fileId, signal, told, { id, name });
      await check();
      // The name goes first. If the run broke off with only the hash noted, the name would stay
      // unknown, and a later move to another day would go unnoticed.
      await names?.note(id, name);
      await hashes.note(id, hash);
    }
    sent += 1;
    tell();
  }

  tell();
  // The device is connected meanwhile: it mustn't wait for one small file after the other.
  const prepared = workouts.map(prepare);
  // A file may fail long before its turn in the loop below. This handler keeps that from being an
  // unhandled rejection; `send` still gets the error.
  for (const each of prepared) each.catch(() => undefined);
  const failures: unknown[] = [];
  for (const each of prepared) {
    // Outside the `catch`, so that a rejection here ends the loop, while a failure within `send`
    // is collected and the next workout follows.
    await check();
    await send(each).catch((error) => failures.push(error));
  }
  await check();
  if (failures.length > 0) throw failures[0];
}

export type PushWorkouts = (options: Omit<PushOptions, 'family'>) => Promise<void>;

export const syncGarminPlannedWorkouts: PushWorkouts = (options) =>
  syncDevicePlannedWorkouts({ ...options, family: 'garmin' });

export const syncIgpPlannedWorkouts: PushWorkouts = (options) =>
  syncDevicePlannedWorkouts({ ...options, family: 'igp' });
