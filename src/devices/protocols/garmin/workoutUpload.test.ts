import { afterEach, beforeEach, expect, it, vi } from 'vitest';
import { plainCrc, typedFit, u16, u32 } from '../fit/fit.fixture';
import { answerTo, scriptedWatch } from './watch.fixture';
import { GarminWorkoutUpload } from './workoutUpload';

const ID = Uint8Array.of(1, 2, 3, 4, 5, 6, 7, 8);
const workout = typedFit(5, 1000 - 25);
const created = answerTo(5005, 0, 1, ...u16(9), 128, 5, 0, 0);
const resumed = (at: number, crc = plainCrc(workout.slice(0, at))) =>
  answerTo(5003, 0, 0, ...u32(at), ...u32(workout.length), ...u16(crc));

/** Confirms every piece, and has a part of the file already if it is told so. */
function watchHaving(part = 0, packetSize?: number) {
  const pieces: number[][] = [];
  const watch = scriptedWatch(({ id, body }) => {
    if (id === 5005) upload.message(5000, created);
    if (id === 5003) upload.message(5000, resumed(part));
    if (id !== 5004) return;
    pieces.push(body);
    const end = (body[3] ?? 0) + (body[4] ?? 0) * 256 + body.length - 7;
    upload.message(5000, answerTo(5004, 0, 0, ...u32(end)));
  });
  const upload = new GarminWorkoutUpload(watch.send);
  upload.setMaxPacketSize(packetSize);
  return { upload, told: watch.told, pieces };
}

beforeEach(() => void vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout'] }));
afterEach(() => void vi.useRealTimers());

it('writes a workout in confirmed pieces', async () => {
  const { upload, told, pieces } = watchHaving();
  const progress = vi.fn();
  await upload.upload(workout, ID, undefined, progress);
  expect(told.slice(0, 2)).toEqual([
    { id: 5005, body: [...u32(1000), 128, 5, 0, 0, 0, 0, 255, 255, 0, 0, ...ID] },
    { id: 5003, body: [...u16(9), ...u32(1000), 0, 0, 0, 0, 0, 0] },
  ]);
  expect(pieces.flatMap((body) => body.slice(7))).toEqual([...workout]);
  expect(pieces.map((body) => body.slice(0, 7))).toEqual(
    [499, 998, 1000].map((end, piece) => [
      0,
      ...u16(plainCrc(workout.slice(0, end))),
      ...u32(piece * 499),
    ]),
  );
  expect(progress.mock.calls.flat()).toEqual([499, 998, 1000]);
});

it('goes on where an earlier attempt ended', async () => {
  const half = watchHaving(500);
  await half.upload.upload(workout, ID);
  expect(half.pieces.map((body) => body.slice(0, 7))).toEqual([
    [0, ...u16(plainCrc(workout.slice(0, 999))), ...u32(500)],
    [0, ...u16(plainCrc(workout)), ...u32(999)],
  ]);
  const whole = watchHaving(1000);
  const progress = vi.fn();
  await whole.upload.upload(workout, ID, undefined, progress);
  expect(whole.pieces).toEqual([]);
  expect(progress).toHaveBeenCalledWith(1000);
});

it('keeps to the packets that the watch can take', async () => {
  const lengths = async (packetSize: number) => {
    const { upload, pieces } = watchHaving(0, packetSize);
    await upload.upload(workout, ID);
    return pieces.map((body) => body.length - 7);
  };
  expect(await lengths(300)).toEqual([287, 287, 287, 139]);
  expect(await lengths(4096)).toEqual([499, 499, 2]);
  expect(() => watchHaving(0, 27)).toThrow('GARMIN_UPLOAD_RESPONSE');
});

const other = plainCrc(workout) ^ 1;
it.each([
  ['refuses the file', [answerTo(5005, 0, 2)], 'GARMIN_UPLOAD_REJECTED'],
  ['gives it no place', [answerTo(5005, 0, 0, 0, 0, 128, 5, 0, 0)], 'GARMIN_UPLOAD_RESPONSE'],
  ['answers twice', [created, created], 'GARMIN_UPLOAD_RESPONSE'],
  ['has another beginning of the file', [created, resumed(9, other)], 'GARMIN_UPLOAD_RESPONSE'],
  [
    'confirms another piece',
    [created, resumed(0), answerTo(5004, 0, 0, ...u32(498))],
    'GARMIN_UPLOAD_OFFSET',
  ],
  ['falls silent', [created], 'GARMIN_UPLOAD_TIMEOUT'],
])('fails when the watch %s', async (_, replies, code) => {
  const upload = new GarminWorkoutUpload(scriptedWatch().send);
  const failure = expect(upload.upload(workout, ID)).rejects.toThrow(code);
  await expect(upload.upload(workout, ID)).rejects.toThrow('GARMIN_TRANSFER_BUSY');
  for (const reply of replies) expect(upload.message(5000, reply)).toBe(true);
  await vi.advanceTimersByTimeAsync(30_000);
  await failure;
  // Nothing is left of it: the next one begins anew.
  expect(upload.message(5000, created)).toBe(false);
});

it('sends nothing but workouts, and nothing after it was cancelled', async () => {
  const { upload, told } = watchHaving();
  await expect(upload.upload(typedFit(4), ID)).rejects.toThrow('GARMIN_WORKOUT_TYPE');
  await expect(upload.upload(workout, ID.slice(1))).rejects.toThrow('GARMIN_WORKOUT_ID');
  const user = new AbortController();
  const cancelled = upload.upload(workout, ID, user.signal);
  user.abort();
  await expect(cancelled).rejects.toThrow('DEVICE_CANCELLED');
  await expect(upload.upload(workout, ID, user.signal)).rejects.toThrow('DEVICE_CANCELLED');
  expect(told.map(({ id }) => id)).toEqual([5005]);
});
