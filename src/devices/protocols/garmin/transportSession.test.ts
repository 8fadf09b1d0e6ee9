/*
 * Runs the transport session against a simulated watch under fake timers and compares the messages
 * and raw writes that reach the watch with what is expected. A test sets up the watch first, then
 * connects through `connected`, which moves the clock so that the handshake can finish. Errors
 * reported after connecting collect in one shared array. Expected rejections are attached before
 * the clock moves, so that they have a handler when they happen.
 */
import { afterEach, beforeEach, expect, it, vi } from 'vitest';
import { typedFit, u16, u32 } from '../fit/fit.fixture';
import { ADDRESS, HANDLE, ML, nearbyWatch, TAG, V1 } from './nearbyWatch.fixture';
import { GARMIN_ML, GARMIN_V1, garminUuid } from './services';
import { createGarminTransportSession } from './transportSession';
import { agree } from './watch.fixture';

const errors: string[] = [];
async function connected(options = {}) {
  const session = createGarminTransportSession('1', options);
  const connecting = session.connect(ADDRESS, undefined, ({ message }) => errors.push(message));
  // Marks a failure during the next 10 ms as handled; otherwise it would count as an unhandled
  // rejection before anyone awaits it. The `await` below still throws it.
  connecting.catch(() => undefined);
  await vi.advanceTimersByTimeAsync(10);
  return { session, identity: await connecting };
}

beforeEach(() => {
  // Only these timers are faked. `setImmediate` and promises go on for real, so simulated answers
  // can arrive while the clock stands still.
  vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout', 'setInterval', 'clearInterval'] });
  errors.length = 0;
});
afterEach(() => void vi.useRealTimers());

it('gets to know the watch, agrees with it on a session and ends that', async () => {
  const { told } = nearbyWatch();
  const { session, identity } = await connected();
  expect(identity).toMatchObject({ product: 3122, unit: 77, firmware: '23.05', name: 'Edge' });
  await session.prepare();
  // The watch speaks first: the phone's first message is an answer, 5000, that names 5024 as the
  // bytes 160 and 19 and adds status 0.
  expect(told[0]).toEqual({ id: 5000, body: [...u16(5024), 0] });
  expect(told.slice(2)).toEqual([
    { id: 5050, body: [1, 41] },
    { id: 5031, body: [] },
    { id: 5026, body: [1, 6, 1, 1] },
    { id: 5030, body: [6, 0] },
    { id: 5030, body: [8, 0] },
  ]);
  await session.finishSync();
  expect(told.at(-1)).toEqual({ id: 5030, body: [0, 0] });
  await session.disconnect();
  // An end that the caller asked for is not an error, so `onError` stays silent.
  expect(errors).toEqual([]);
});

it('opens a channel among others, and writes no more than phones pass on', async () => {
  const workout = typedFit(5, 900);
  const { told, writes } = nearbyWatch({
    routes: { [GARMIN_ML]: ML, [GARMIN_V1]: {} },
    answer(message, tell) {
      agree(message, tell);
      const { id, body } = message;
      if (id === 5005) tell(5000, [...u16(id), 0, 0, ...u16(9), 128, 5, 0, 0]);
      if (id === 5003) tell(5000, [...u16(id), 0, 0, ...u32(0), ...u32(workout.length), 0, 0]);
      // The next offset is the chunk's own offset plus its data, which is the body without 7
      // leading bytes. Offset bytes 44 and 1 mean 300; with a body of 107 bytes the answer is 400.
      // Two offset bytes are enough for a file this small.
      const end = (body[3] ?? 0) + (body[4] ?? 0) * 256 + body.length - 7;
      if (id === 5004) tell(5000, [...u16(id), 0, 0, ...u32(end)]);
    },
  });
  const { session } = await connected();
  await session.uploadWorkout(workout, new Uint8Array(8));
  expect(writes.slice(0, 2)).toEqual([
    [0, 5, ...TAG, 0, 0, 0],
    [0, 0, ...TAG, 1, 0, 2],
  ]);
  expect(writes.slice(2).every(([handle]) => handle === HANDLE)).toBe(true);
  // The exact number checks both sides: no write is longer than 512 bytes, and the long ones do
  // use the full length.
  expect(Math.max(...writes.map((bytes) => bytes.length))).toBe(512);
  expect(told.find(({ id }) => id === 5050)?.body).toHaveLength(13);
});

// Both watches have an empty directory. Where GARMIN_ML is on offer but gives no file access, that
// proves nothing about the workouts, so the caller gets an error instead of an empty list.
it('tells an empty watch from one that lists its files over another route', async () => {
  nearbyWatch();
  expect(await (await connected()).session.listWorkouts()).toEqual([]);
  nearbyWatch({ routes: { [GARMIN_V1]: V1, [GARMIN_ML]: ML } });
  await expect((await connected()).session.listWorkouts()).rejects.toThrow(
    'GARMIN_FILE_ACCESS_UNSUPPORTED',
  );
});

it('answers what the watch asks by itself', async () => {
  const asked = [
    [5037, 0],
    [5009, 0],
    [5011, 2],
  ] as const;
  const { told } = nearbyWatch({
    answer(message, tell) {
      agree(message, tell);
      if (message.id === 5031) for (const [id] of asked) tell(id, []);
    },
  });
  await (await connected()).session.prepare();
  await vi.advanceTimersByTimeAsync(0);
  // The first two answers belong to the opening; the three after them must come in the order of
  // the questions.
  const answers = told.filter(({ id }) => id === 5000).slice(2);
  expect(answers.map(({ body }) => body)).toEqual(
    asked.map(([id, status]) => [...u16(id), status]),
  );
});

it.each([
  [
    'the link is lost',
    ({ hangUp }: ReturnType<typeof nearbyWatch>) => hangUp(),
    'DEVICE_DISCONNECTED',
  ],
  [
    'the watch closes the channel, for whatever reason',
    ({ close }: ReturnType<typeof nearbyWatch>) => close(3),
    'GARMIN_CONTROL_CLOSED',
  ],
])('ends what is under way when %s, and says so once', async (_, happen, code) => {
  const device = nearbyWatch({
    routes: { [GARMIN_ML]: ML },
    // Message 5007 gets no answer, so the list is still waiting when the link ends.
    answer: (message, tell) => message.id === 5007 || agree(message, tell),
  });
  const { session } = await connected();
  const list = expect(session.listWorkouts()).rejects.toThrow(code);
  await vi.advanceTimersByTimeAsync(0);
  happen(device);
  await list;
  // A second end of the same link must not add a second error.
  device.hangUp();
  await vi.advanceTimersByTimeAsync(0);
  expect(errors).toEqual([code]);
  // The ended connection stays in place until `disconnect`, so later calls fail with the original
  // reason.
  await expect(session.prepare()).rejects.toThrow(code);
});

it('gives up a silent watch after 45 seconds, and at once when nobody waits any more', async () => {
  nearbyWatch({ silent: true });
  const session = createGarminTransportSession();
  const late = expect(session.connect(ADDRESS)).rejects.toThrow('GARMIN_HANDSHAKE_TIMEOUT');
  await vi.advanceTimersByTimeAsync(45_010);
  await late;
  const user = new AbortController();
  // The abort has to come last: a signal stays aborted, and a further `connect` with it would be
  // refused before it opens anything.
  for (const end of [() => void session.disconnect(), () => user.abort()]) {
    const cancelled = expect(session.connect(ADDRESS, user.signal)).rejects.toThrow(
      'DEVICE_CANCELLED',
    );
    await vi.advanceTimersByTimeAsync(10);
    end();
    await cancelled;
  }
});
it('fails when the watch refuses the session, is another one or has no usable service', async () => {
  const refusing: typeof agree = ({ id }, tell) => id === 5050 && tell(5000, [...u16(id), 1]);
  nearbyWatch({ answer: refusing });
  // Connecting succeeds even here, because the session is agreed on only after the watch has
  // introduced itself. The refusal shows in `prepare`.
  const { session } = await connected();
  await expect(session.prepare()).rejects.toThrow('GARMIN_CONFIGURATION_REJECTED');
  await session.disconnect();
  nearbyWatch();
  await expect(connected({ expected: { product: 1 } })).rejects.toThrow('GARMIN_CLASSIC_IDENTITY');
  nearbyWatch({ routes: { [GARMIN_V1]: { [garminUuid('4c80')]: ['read'] } } });
  await expect(connected()).rejects.toThrow('GARMIN_SERVICE_UNSUPPORTED');
});

it('leaves a pairing the time that the user needs on the watch', async () => {
  const { tell } = nearbyWatch({ silent: true });
  const pairing = createGarminTransportSession().connect(ADDRESS);
  const unpaired = expect(pairing).rejects.toThrow('GARMIN_AUTH_OOB_REQUIRED');
  await vi.advanceTimersByTimeAsync(10);
  tell(5101, [0, ...u32(1)]);
  await vi.advanceTimersByTimeAsync(25_000);
  tell(5103, [0, 0, 0, 0, 0, 2]);
  // 55 seconds have now passed, more than the 45 that a silent watch gets, yet the failure must
  // carry the code of the pairing and not that of the timeout.
  await vi.advanceTimersByTimeAsync(30_000);
  await unpaired;
});
