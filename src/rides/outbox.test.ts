import { afterEach, beforeEach, expect, onTestFinished, test, vi } from 'vitest';
import { ApiService } from '#/backend/api/apiService';
import * as connectivity from '#/backend/http/connectivity';
import { ApiError } from '#/backend/http/errors';
import { provideRecordingStatus } from '#/backend/services/restartHolds';
import { persistAuthToken } from '#/backend/session/authSession';
import { subscribeSaves } from '#/backend/store/saved';
import type { SyncedFitFile } from '#/backend/types';
import { importsOf } from './importRows';
import { createOutbox } from './outbox';
import type { Ride, RideKind } from './ride';

const ATHLETE = 7;
const HOUR_MS = 3_600_000;

/** What a phone keeps, and a server that makes workouts in five seconds. */
function world(...ids: string[]) {
  const phone = new Map<string, Ride>();
  for (const id of ids) phone.set(id, { id, athleteId: ATHLETE, stage: 'waiting' });
  const rows: SyncedFitFile[] = [];
  const sent: string[] = [];
  const arrive = (id: string, status = 'processed') => {
    const number = rows.length + 1;
    const row = {
      id: number,
      filename: `${id}.fit`,
      status: 'processing',
    } as SyncedFitFile;
    rows.push(row);
    setTimeout(() => Object.assign(row, { status, workout_id: 100 + number }), 5000);
  };
  const isOpen = ({ stage }: Ride) => stage !== 'saved';
  const server = { answer: async (id: string) => arrive(id) };
  const kind: RideKind = {
    open: async () => [...phone.values()].filter(isOpen),
    read: (id) => phone.get(id) ?? null,
    // The app may be ended during an upload.
    note: (ride) =>
      void phone.set(ride.id, { ...ride, ...(ride.stage === 'sending' && { stage: 'waiting' }) }),
    find: ({ id }, imports) =>
      importsOf(imports, { importName: `${id}.fit` }).find(({ status }) => status !== 'failed'),
    async send({ id }) {
      await connectivity.requireConnection();
      sent.push(id);
      await server.answer(id);
      return { importName: `${id}.fit` };
    },
  };
  vi.spyOn(ApiService, 'getSyncedFitFiles').mockImplementation(async () =>
    rows.map((row) => ({ ...row })),
  );
  const launch = async () => {
    const outbox = createOutbox();
    await outbox.resume(kind);
    return outbox;
  };
  const stages = () => [...phone.values()].map(({ stage }) => stage);
  return { phone, rows, sent, arrive, server, kind, launch, stages };
}

const pass = (ms: number) => vi.advanceTimersByTimeAsync(ms);
const cutOff = () => Object.assign(new ApiError('cut off', '/', {}), { code: 'ECONNABORTED' });
const refusal = (status: number) => new ApiError('no', '/', { status });

beforeEach(async () => {
  await persistAuthToken('token-of-a-user');
  vi.useFakeTimers({ now: Date.UTC(2027, 0, 1) });
});
afterEach(() => void vi.useRealTimers());

test('rides become workouts one after the other, and the athlete’s views hear of it', async () => {
  const { phone, sent, launch } = world('a', 'b');
  const heard = vi.fn();
  const stop = subscribeSaves(ATHLETE, heard);
  await launch();
  await pass(10_000);
  stop();
  expect(sent).toEqual(['a', 'b']);
  expect([...phone.values()]).toMatchObject([
    { stage: 'saved', workoutId: 101 },
    { stage: 'saved', workoutId: 102 },
  ]);
  expect(heard).toHaveBeenCalled();
});

test.each(['while the app runs', 'after the app was ended'])(
  'a ride whose answer was lost is found among the imports %s, not sent again',
  async (when) => {
    const { sent, server, arrive, launch, stages } = world('a');
    server.answer = async (id) => {
      arrive(id);
      if (when === 'while the app runs') throw cutOff();
      await new Promise(() => undefined);
    };
    const first = await launch();
    await pass(1000);
    if (when !== 'while the app runs') {
      first.clear();
      await launch();
    }
    await pass(60_000);
    expect([sent, stages()]).toEqual([['a'], ['saved']]);
  },
);

test('a ride whose long upload had just arrived when the app was ended is not sent again at the next start', async () => {
  const { sent, server, arrive, launch, stages } = world('a');
  server.answer = async (id) => {
    setTimeout(() => arrive(id), 65_000);
    await new Promise(() => undefined);
  };
  const first = await launch();
  await pass(62_000);
  first.clear();
  await launch();
  await pass(60_000);
  expect([sent, stages()]).toEqual([['a'], ['saved']]);
});

test('who signs out and in again during a long upload doesn’t send the ride a second time', async () => {
  const { sent, server, arrive, kind, launch, stages } = world('a');
  server.answer = async (id) => {
    await new Promise((resolve) => setTimeout(resolve, 60_000));
    arrive(id);
  };
  const outbox = await launch();
  await pass(10_000);
  outbox.clear();
  await outbox.resume(kind);
  await pass(120_000);
  expect([sent, stages()]).toEqual([['a'], ['saved']]);
});

test('a ride that an earlier version has sent is found, though it kept a name percent-encoded', async () => {
  const { phone, arrive, launch, stages } = world();
  phone.set('a', { id: 'a', athleteId: ATHLETE, stage: 'processing', importName: '%da%af.fit' });
  arrive('گ');
  await launch();
  await pass(10_000);
  expect(stages()).toEqual(['saved']);
});

test('a ride that was over without a line is sent once there is one, though a watch brought the same', async () => {
  const { phone, sent, rows, arrive, kind } = world('a');
  const outbox = createOutbox();
  const offline = vi.spyOn(connectivity, 'isDefinitelyOffline').mockReturnValue(true);
  const line = vi.spyOn(connectivity, 'requireConnection').mockRejectedValue(cutOff());
  outbox.push(kind, 'a');
  await pass(1000);
  expect([sent, phone.get('a')?.problem]).toEqual([[], 'offline']);
  offline.mockReturnValue(false);
  line.mockResolvedValue();
  arrive('a');
  await pass(10_000);
  await outbox.resume(kind);
  await pass(10_000);
  expect([sent, rows.length]).toEqual([['a'], 2]);
});

test('after hours without a line a ride waits no longer for a server that fails once', async () => {
  const { sent, server, arrive, launch, kind, stages } = world('a');
  const offline = vi.spyOn(connectivity, 'isDefinitelyOffline').mockReturnValue(true);
  const line = vi.spyOn(connectivity, 'requireConnection').mockRejectedValue(cutOff());
  const outbox = await launch();
  await pass(5 * HOUR_MS);
  offline.mockReturnValue(false);
  line.mockResolvedValue();
  server.answer = async (id) => {
    if (sent.length === 1) throw refusal(503);
    arrive(id);
  };
  await outbox.resume(kind);
  await pass(60_000);
  expect(stages()).toEqual(['saved']);
});

test('a ride that the server refuses holds up no other, and is sent again ever less often', async () => {
  const { phone, sent, server, arrive, launch, kind, stages } = world('bad', 'good');
  server.answer = async (id) => {
    if (id === 'bad') throw refusal(422);
    arrive(id);
  };
  const outbox = await launch();
  await pass(10_000);
  expect(stages()).toEqual(['refused', 'saved']);
  expect(phone.get('bad')).toMatchObject({
    problem: 'refused',
    retryAt: Date.now() - 10_000 + HOUR_MS,
  });
  const tries = async (hours: number) => {
    await pass(hours * HOUR_MS);
    return sent.filter((id) => id === 'bad').length;
  };
  expect([await tries(1), await tries(3), await tries(2)]).toEqual([2, 2, 3]);
  server.answer = async (id) => arrive(id);
  outbox.push(kind, 'bad');
  await pass(10_000);
  expect(stages()).toEqual(['saved', 'saved']);
});

test.each([
  ['the server breaks on', () => refusal(500)],
  ['the line is too weak for', cutOff],
])('a ride that %s holds up no other', async (_, failure) => {
  const { phone, sent, server, arrive, launch, stages } = world('bad', 'good', 'next');
  server.answer = async (id) => {
    if (id === 'bad') throw failure();
    arrive(id);
  };
  // The server was out of order for a day.
  phone.set('good', { id: 'good', athleteId: ATHLETE, stage: 'waiting', tries: 20 });
  await launch();
  await pass(HOUR_MS);
  expect(stages()).toEqual(['waiting', 'saved', 'saved']);
  expect(sent.filter((id) => id === 'bad').length).toBeGreaterThan(2);
});

test('a line that breaks lets all rides wait, and they go on once it is back', async () => {
  const { sent, server, arrive, launch, kind, stages } = world('a', 'b');
  server.answer = async () => {
    throw cutOff();
  };
  const outbox = await launch();
  await pass(20_000);
  expect([sent, stages()]).toEqual([['a'], ['waiting', 'waiting']]);
  expect(outbox.rides.get().get('b')?.problem).toBe('unanswered');
  server.answer = async (id) => {
    await new Promise((resolve) => setTimeout(resolve, 1000));
    arrive(id);
  };
  await outbox.resume(kind);
  await pass(500);
  // It only waits for its turn.
  expect(outbox.rides.get().get('a')?.problem).toBeUndefined();
  await pass(20_000);
  expect([sent, stages()]).toEqual([
    ['a', 'b', 'a'],
    ['saved', 'saved'],
  ]);
});

test('a press counts also for a ride whose attempt from before it fails only then', async () => {
  const { sent, server, arrive, launch, stages } = world('a', 'b');
  server.answer = async (id) => {
    if (sent.length > 1) return arrive(id);
    await new Promise((resolve) => setTimeout(resolve, 3000));
    throw refusal(503);
  };
  const outbox = await launch();
  await pass(1000);
  outbox.pushAll();
  await pass(28_000);
  expect([sent, stages()]).toEqual([
    ['a', 'b', 'a'],
    ['saved', 'saved'],
  ]);
});

test('an import that fails is sent again, and its old failure says nothing about the new try', async () => {
  const { phone, server, arrive, rows, launch, kind, stages } = world('a');
  server.answer = async (id) => arrive(id, 'failed');
  const outbox = await launch();
  await pass(10_000);
  expect(phone.get('a')).toMatchObject({ stage: 'refused', problem: 'unprocessed' });
  server.answer = async (id) => void setTimeout(() => arrive(id), 3000);
  outbox.push(kind, 'a');
  await pass(1000);
  expect(stages()).toEqual(['processing']);
  await pass(20_000);
  expect([rows.length, stages()]).toEqual([2, ['saved']]);
});

test('a server that takes long is asked again at the next look', async () => {
  const { phone, rows, server, launch, kind } = world('a');
  server.answer = async () => undefined;
  const outbox = await launch();
  await pass(300_000);
  expect(phone.get('a')).toMatchObject({ stage: 'processing', problem: 'late' });
  const asked = vi.mocked(ApiService.getSyncedFitFiles).mock.calls.length;
  await pass(HOUR_MS);
  expect(vi.mocked(ApiService.getSyncedFitFiles)).toHaveBeenCalledTimes(asked);
  rows.push({
    id: 1,
    filename: 'Uploads\\A.FIT',
    status: 'processed',
    workout_id: 5,
  } as SyncedFitFile);
  await outbox.resume(kind);
  await pass(1000);
  expect(phone.get('a')).toMatchObject({ stage: 'saved', workoutId: 5 });
});

test('nothing is read back while a ride is being recorded, and all goes on after it', async () => {
  const { sent, launch, server, arrive, stages } = world('a', 'b');
  let status = 'idle';
  provideRecordingStatus(() => status);
  onTestFinished(() => provideRecordingStatus(() => 'idle'));
  server.answer = async (id) => {
    status = 'recording';
    arrive(id);
  };
  await launch();
  await pass(HOUR_MS);
  expect([sent, stages()]).toEqual([['a'], ['saved', 'waiting']]);
  status = 'idle';
  await pass(60_000);
  expect(sent).toEqual(['a', 'b']);
});

test('a ride that was just finished goes before all that wait', async () => {
  const { sent, phone, launch, kind } = world('file 1', 'file 2', 'file 3');
  const outbox = await launch();
  phone.set('new', { id: 'new', athleteId: ATHLETE, stage: 'waiting' });
  outbox.push({ ...kind, isAwaited: true }, 'new');
  await pass(10_000);
  expect(sent).toEqual(['file 1', 'new', 'file 2', 'file 3']);
});

test('hundreds of rides that wait for a line are told of at once', async () => {
  const { server, kind } = world(...Array.from({ length: 300 }, (_, at) => `${at}`));
  server.answer = async () => {
    throw cutOff();
  };
  const outbox = createOutbox();
  const heard = vi.fn();
  outbox.rides.subscribe(heard);
  await outbox.resume(kind);
  await pass(20_000);
  expect([...outbox.rides.get().values()].every(({ problem }) => problem === 'unanswered')).toBe(
    true,
  );
  expect(heard.mock.calls.length).toBeLessThan(10);
});

test('a ride that another tab has tried to send is looked for first', async () => {
  const { sent, server, arrive, kind, stages } = world('a');
  let turn: Promise<unknown> = Promise.resolve();
  const request = (_: string, work: () => Promise<unknown>) => {
    turn = turn.then(work);
    return turn;
  };
  vi.stubGlobal('navigator', { onLine: true, locks: { request } });
  onTestFinished(() => void vi.unstubAllGlobals());
  server.answer = async (id) => {
    arrive(id);
    throw cutOff();
  };
  for (const tab of [createOutbox(), createOutbox()]) tab.push(kind, 'a');
  await pass(60_000);
  expect([sent, stages()]).toEqual([['a'], ['saved']]);
});

test('a second try is followed by its own import, whatever the first was found by', async () => {
  const { sent, server, arrive, rows, launch, kind, phone } = world('a');
  server.answer = async (id) => {
    arrive(id, sent.length === 1 ? 'failed' : 'processed');
    if (sent.length === 1) throw cutOff();
  };
  kind.find = (_, imports) => imports.find(({ status }) => status === 'processing');
  const outbox = await launch();
  await pass(1000);
  outbox.push(kind, 'a');
  await pass(20_000);
  expect(phone.get('a')).toMatchObject({ stage: 'refused', importId: rows[0]?.id });
  outbox.push(kind, 'a');
  await pass(20_000);
  expect([sent.length, phone.get('a')?.stage]).toEqual([2, 'saved']);
});

test('what ends under another user changes nothing, and his own rides don’t wait for it', async () => {
  const { server, phone, launch } = world('a');
  let answer: () => void = () => undefined;
  server.answer = () => new Promise((resolve) => (answer = resolve));
  const outbox = await launch();
  await pass(1000);
  await persistAuthToken('token-of-another');
  outbox.clear();
  const next = world('b');
  await outbox.resume(next.kind);
  answer();
  await pass(20_000);
  expect(phone.get('a')).toMatchObject({ stage: 'waiting', tries: 2 });
  expect(next.stages()).toEqual(['saved']);
  expect([...outbox.rides.get().keys()]).toEqual(['b']);
});
