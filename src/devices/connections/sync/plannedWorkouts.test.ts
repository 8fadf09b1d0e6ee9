/*
 * Checks which planned workouts are chosen for a device, when one is uploaded again, and that one
 * bad file doesn't stop the others. Downloads and the calendar are mocks that read `answers` and
 * `week`, and `push` collects the uploads in `sent`; all three are reset before each test. The
 * record of what a device got is stored under the device's id, so each test pushes to a device
 * name of its own.
 */
import { beforeEach, expect, test, vi } from 'vitest';
import { ApiService } from '#/backend/api/apiService';
import { persistAuthToken } from '#/backend/session/authSession';
import type { WorkoutRecord } from '#/backend/types';
import { fitFile } from '#/devices/protocols/fit/fit.fixture';
import { download } from '#/platform/download';
import {
  type PushOptions,
  plannedDeviceWorkouts,
  syncDevicePlannedWorkouts,
} from './plannedWorkouts';

vi.mock('#/platform/download', () => ({ download: vi.fn() }));

/**
 * Month 2 is March. It is 23:30 in local time on the 20th, when UTC may have the 21st already.
 */
const NOW = new Date(2027, 2, 20, 23, 30).getTime();
/**
 * By default a bike workout of the next day with one step, which both families take.
 */
const planned = (id: number, changes: Partial<WorkoutRecord> = {}): WorkoutRecord => ({
  id,
  user_id: 7,
  workout_day: '2027-03-21',
  workout_type: { id: 2 } as never,
  structure: { structure: [{ type: 'step', steps: [{}] }] },
  ...changes,
});

test('a device gets what is planned from today to a week from now', () => {
  const workouts = [
    planned(9, { workout_day: '2027-03-20 07:00:00' }),
    planned(3, { workout_day: '2027-03-27' }),
    planned(2, { workout_day: '2027-03-27' }),
    planned(4, { workout_day: '2027-03-28' }),
    planned(5, { total_time: 3600 }),
    planned(6, { fit_file: 'ride.fit' }),
    planned(7, { user_id: 8 }),
    planned(8, { workout_type: { id: 3 } as never }),
    planned(10, { structure: null }),
    planned(11, { structure: { structure: [] } }),
  ];
  const days = [{ workouts: workouts.slice(0, 5) }, { workouts: workouts.slice(5) }, null];
  const found = plannedDeviceWorkouts(days as never, 7, '2027-03-20', '2027-03-27');
  // 9 is on the first day despite its time of day; 2 and 3 share the last day and go by id. 4 is a
  // day late, 5 and 6 are done, 7 is another user's, 8 another sport, and 10 and 11 have no steps.
  // The null day is passed over.
  expect(found.map(({ id }) => id)).toEqual([9, 2, 3]);
});

/** As the server makes it of a workout's steps: it says of itself that it is a planned one. */
const workoutFile = (seed: number) => fitFile([0x40, 0, 0, 0, 0, 1, 0, 1, 0, 0, 5, 0, seed]);
/**
 * By the id in the download's address. An id without an entry gets status 200 and a file made from
 * that id.
 */
const answers = new Map<string, { status?: number; file?: Uint8Array }>();
let week: WorkoutRecord[];
let sent: [id: number, name: string][];

beforeEach(async () => {
  await persistAuthToken('token-of-a-user');
  answers.clear();
  sent = [];
  week = [planned(1), planned(2), planned(3, { workout_type: { id: 1 } as never })];
  vi.mocked(download).mockImplementation(async (url) => {
    const id = /workout\/(\d+)/.exec(url)?.[1] ?? '';
    const { status = 200, file = workoutFile(Number(id)) } = answers.get(id) ?? {};
    return { status, bytes: file.length, content: new Blob([file as Uint8Array<ArrayBuffer>]) };
  });
  vi.spyOn(ApiService, 'getCalenderEvents').mockImplementation(async () => ({
    data: [{ workouts: week }] as never,
  }));
});

const push = (device: string, changes: Partial<PushOptions> = {}) =>
  syncDevicePlannedWorkouts({
    family: 'garmin',
    account: 7,
    athlete: 7,
    device,
    now: NOW,
    active: () => true,
    signal: new AbortController().signal,
    upload: async (_file, _fileId, _signal, _progress, { id, name }) => void sent.push([id, name]),
    progress: () => undefined,
    ...changes,
  });

test('a workout goes to a device once, and again when its steps have changed', async () => {
  const progress = vi.fn();
  await push('a', { progress });
  expect(sent.map(([id]) => id)).toEqual([1, 2, 3]);
  expect(progress).toHaveBeenLastCalledWith({ total: 3, sent: 3, bytes: 0, size: 0 });
  answers.set('2', { file: workoutFile(99) });
  await push('a', { progress });
  expect(sent.map(([id]) => id)).toEqual([1, 2, 3, 2]);
  // One upload, yet `sent` reaches 3: it also counts workouts that the device has already.
  expect(progress).toHaveBeenLastCalledWith({ total: 3, sent: 3, bytes: 0, size: 0 });
});

test('a bike computer gets no runs, and hears of another day', async () => {
  await push('b', { family: 'igp' });
  // The file of workout 1 stays the same; its new day changes the name alone, and that is enough
  // to send it again.
  week = [planned(1, { workout_day: '2027-03-22' }), planned(2)];
  await push('b', { family: 'igp' });
  expect(sent).toEqual([
    [1, '2027-03-21 XELTO-1'],
    [2, '2027-03-21 XELTO-2'],
    [1, '2027-03-22 XELTO-1'],
  ]);
});

// The long file is one byte above 2 MiB, and the broken one lacks its first byte. For this family
// the validator's own error comes through unchanged.
test.each<[string, { status?: number; file?: Uint8Array }, string]>([
  ['no file', { status: 204 }, 'GARMIN_WORKOUT_EXPORT'],
  ['a file that is too long', { file: new Uint8Array(2_097_153) }, 'GARMIN_WORKOUT_EXPORT'],
  ['a broken file', { file: workoutFile(1).slice(1) }, 'IGP_FIT_HEADER'],
])('%s of one workout keeps the others not away', async (name, answer, code) => {
  answers.set('1', answer);
  await expect(push(name)).rejects.toThrow(code);
  expect(sent.map(([id]) => id)).toEqual([2, 3]);
});

test('a chosen workout is sent again, unless it is somebody else’s', async () => {
  const read = vi.spyOn(ApiService, 'getWorkoutDay');
  // A `total_time` makes the workout a done one, which the week's choice would leave out; a chosen
  // one is sent all the same.
  read.mockResolvedValue({ data: { workout: planned(1, { total_time: 60 }) } });
  await push('c', { workoutIds: [1] });
  await push('c', { workoutIds: [1] });
  expect(sent).toHaveLength(2);
  read.mockResolvedValue({ data: { workout: planned(1, { user_id: 8 }) } });
  await expect(push('c', { workoutIds: [1] })).rejects.toThrow('GARMIN_WORKOUT_OWNER');
});
