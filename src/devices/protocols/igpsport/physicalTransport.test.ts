/*
 * Runs the transport against a scripted computer whose answers each test writes itself, so that
 * timing, piece sizes and odd behaviour can be set exactly. The script hears every write along
 * with its service and answers through say. The clock is fake: nothing arrives and no patience
 * runs out until a test moves it. Most tests therefore start some work, advance the time through a
 * helper, and look at the result or the error code.
 */
import { afterEach, beforeEach, expect, it, vi } from 'vitest';
import { fitFile, typedFit } from '../fit/fit.fixture';
import { scriptedComputer } from './computer.fixture';
import { ackFrame, bytesAt, dataFrame, fileFrame, listPayload, varint } from './frames.fixture';
import { createIgpPhysicalTransport } from './physicalTransport';
import { IGP_ROUTES } from './routes';

const [modern, plain, legacy] = IGP_ROUTES as [
  (typeof IGP_ROUTES)[0],
  (typeof IGP_ROUTES)[0],
  (typeof IGP_ROUTES)[0],
];
/** The lengths of the question for workouts, and of what leads one called "a". */
const PROBE = 26;
const LEAD = 43;

/** Lets arrive what the device has said. */
const arrival = () => vi.advanceTimersByTimeAsync(0);
/**
 * The scripted computer knows its services by these numbers; the lists of channels further down
 * use them too.
 */
const SERVICE = { headers: 1, files: 2, training: 3 };
/**
 * One activity at time 7. Its size of 100 needn't match the file sent later, since a download goes
 * by the time alone.
 */
const LIST = dataFrame(6, 2, listPayload([7, 100]));
const TAKES_WORKOUTS = dataFrame(15, 2, [8, 15, 16, 2, 24, 17, ...bytesAt(13, [8, 33])]);
/**
 * Padded to exactly 10,000 bytes, which the numbers for progress below rely on.
 */
const WORKOUT = typedFit(5, 10_000 - typedFit(5).length);

beforeEach(() => void vi.useFakeTimers());
afterEach(() => void vi.useRealTimers());

/** What becomes of the work, be it an answer or a code. */
async function outcome(work: Promise<unknown>, waitMs = 50): Promise<unknown> {
  // Errors become their code before the clock moves, so a rejection in the meantime is never left
  // unhandled.
  const settled = work.catch((error) => error.message);
  await vi.advanceTimersByTimeAsync(waitMs);
  // The work stands first in the race, so once settled it wins over the plain text.
  return Promise.race([settled, 'still waiting']);
}

type Computer = ReturnType<typeof scriptedComputer>;

async function connected(computer: Computer, route = modern, name?: string, lost = vi.fn()) {
  // Not awaited at once: connecting needs the clock to move, which happens on the next line.
  const connecting = createIgpPhysicalTransport(route).connect(computer.id, lost, name);
  await vi.advanceTimersByTimeAsync(50);
  return connecting;
}

it('lists and fetches activities, whatever came while nothing was asked', async () => {
  const file = fitFile([1, 2, 3]);
  const computer = scriptedComputer({
    hear(service, bytes, say) {
      if (service === SERVICE.files) say(service, bytes[4] === 1 ? LIST : fileFrame(7, file));
    },
  });
  const link = await connected(computer);
  // Stray bytes that come between requests must not be taken for the start of the next answer. The
  // 60 zeros before the download test the same.
  computer.say(SERVICE.files, Uint8Array.of(9, 9, 9));
  await arrival();
  const items = (await outcome(link.list())) as { timestamp: number }[];
  expect(items.map(({ timestamp }) => timestamp)).toEqual([7]);
  computer.say(SERVICE.files, new Uint8Array(60));
  await arrival();
  const progress = vi.fn();
  expect(await outcome(link.download({ timestamp: 7 }, undefined, progress))).toEqual(file);
  expect(progress).toHaveBeenLastCalledWith(file.length);
  // The script sends the activity of time 7 whatever is asked, so a question for 8 must fail.
  expect(await outcome(link.download({ timestamp: 8 }))).toBe('IGP_FILE_ID');
});

// Each list leaves out one service that the route needs: files for the first, headers for the
// second.
it.each([
  ['no service for files', [0, 1, 3], modern, 'IGP_SERVICE_UNSUPPORTED'],
  ['no service for headers', [0, 2, 3], legacy, 'DEVICE_UNSUPPORTED'],
])('does not connect a device with %s', async (_, channels, route, code) => {
  const { id } = scriptedComputer({ channels, hear: () => undefined });
  const work = createIgpPhysicalTransport(route).connect(id, vi.fn());
  expect(await outcome(work)).toBe(code);
});

it('waits for silence, not for one request only', async () => {
  const computer = scriptedComputer({ hear: () => undefined });
  const link = await connected(computer);
  const first = link.list();
  // The second request is refused at once, and the first goes on undisturbed.
  expect(await outcome(link.list())).toBe('DEVICE_BUSY');
  expect(await outcome(first, 19_000)).toBe('still waiting');
  // A long answer takes its time.
  computer.say(SERVICE.files, LIST.slice(0, 25));
  // 25 of the list's 30 bytes have arrived, which starts the patience afresh. Over 38 seconds
  // after the question the request is still open; it ends once 20 seconds have passed since that
  // piece.
  expect(await outcome(first, 19_000)).toBe('still waiting');
  expect(await outcome(first, 1000)).toBe('DEVICE_TIMEOUT');
});

it('tells of a lost device and of the request that it ends', async () => {
  const computer = scriptedComputer({ hear: () => undefined });
  const lost = vi.fn();
  const link = await connected(computer, modern, undefined, lost);
  const listing = link.list();
  computer.hangUp();
  expect(await outcome(listing)).toBe('DEVICE_DISCONNECTED');
  // The loss is reported once, and a later request fails with the same code instead of waiting.
  expect(lost).toHaveBeenCalledOnce();
  expect(await outcome(link.list())).toBe('DEVICE_DISCONNECTED');
});

// A write carries three bytes less than the MTU: 20 of 23, and 244 of 247.
it.each([
  [23, plain, 20],
  [247, modern, 244],
])('sends a workout over an MTU of %s in its pieces', async (mtu, route, size) => {
  let heard = 0;
  const computer = scriptedComputer({
    mtu,
    hear(service, bytes, say) {
      if (service !== SERVICE.training) return;
      // Counts bytes rather than writes, as the pieces depend on the MTU. The workout is confirmed
      // at byte 26 + 43 + 10,000 = 10,069, its very last; any sooner would be an early answer.
      heard += bytes.length;
      if (heard === PROBE) say(service, TAKES_WORKOUTS);
      if (heard === PROBE + LEAD + WORKOUT.length) say(service, ackFrame(21, 3));
    },
  });
  const link = await connected(computer, route);
  const progress = vi.fn();
  expect(await outcome(link.supportsWorkouts())).toBe(true);
  // The upload must use the answer from the line before. A second probe would add to the count,
  // and the confirmation would never come.
  expect(await outcome(link.uploadWorkout(WORKOUT, 7, 'a', undefined, progress))).toBeUndefined();
  expect(Math.max(...computer.written.map(([, length]) => length))).toBe(size);
  // The first piece holds 244 - 43 = 201 bytes of the file, or none at all with 20, where the
  // difference would be negative.
  expect(progress.mock.calls[0]).toEqual([Math.max(0, size - LEAD)]);
  expect(progress).toHaveBeenLastCalledWith(WORKOUT.length);
});

it('asks nothing more of a device that took a workout too soon', async () => {
  const computer = scriptedComputer({
    hear(service, bytes, say) {
      // Every write that isn't the probe gets a confirmation, so the first piece of the workout
      // already has one.
      if (service === SERVICE.training)
        say(service, bytes[1] === 15 ? TAKES_WORKOUTS : ackFrame(21, 3));
    },
  });
  const link = await connected(computer);
  expect(await outcome(link.uploadWorkout(WORKOUT, 7, 'a'))).toBe('IGP_WORKOUT_EARLY_ACK');
  // The failed upload closed the link, and the code tells the caller to connect again.
  expect(await outcome(link.list())).toBe('IGP_WORKOUT_RECONNECT');
});

it('takes a device that stays silent about workouts for one without', async () => {
  const computer = scriptedComputer({ hear: () => undefined });
  const link = await connected(computer);
  expect(await outcome(link.supportsWorkouts(), 8000)).toBe(false);
  const before = computer.written.length;
  expect(await outcome(link.uploadWorkout(WORKOUT, 7, 'a'))).toBe('IGP_WORKOUT_UNSUPPORTED');
  // The no is remembered: the upload fails without a single further write.
  expect(computer.written).toHaveLength(before);
});

it('connects without what the device does not tell of itself in time', async () => {
  const computer = scriptedComputer({ model: 'iGS630', hear: () => undefined });
  expect((await connected(computer)).identity).toEqual({ model: 'iGS630' });
  // Reads that never settle use up their full 1.5 seconds each, one after the other. Connecting
  // must still succeed, with an empty identity.
  vi.spyOn(computer.air, 'read').mockReturnValue(new Promise(() => undefined));
  const connecting = createIgpPhysicalTransport(modern).connect(computer.id, vi.fn());
  await vi.advanceTimersByTimeAsync(3 * 1500 + 50);
  expect((await connecting).identity).toEqual({});
});

it('speaks in split frames and answers each', async () => {
  const file = fitFile([1, 2, 3, 4]);
  const about = [8, 6, 16, 4, ...bytesAt(3, [8, ...varint(7)])];
  // The two pieces carry sequence 2 for more to come and 3 for the last.
  const pieces = [file.slice(0, 9), file.slice(9)].map((piece, at) =>
    dataFrame(6, 4, [...about, ...bytesAt(4, piece)], { sequence: 2 + at }),
  );
  const acks: number[] = [];
  const computer = scriptedComputer({
    name: 'iGS520',
    hear(service, bytes, say) {
      if (service !== SERVICE.headers) return;
      // The header goes out on one service and the content on the other. With no piece left,
      // nothing is said.
      const answer = (frame: Uint8Array | undefined) => {
        if (!frame) return;
        say(SERVICE.headers, frame.slice(0, 20));
        say(SERVICE.files, frame.slice(20));
      };
      // A first byte of 2 marks the app's confirmation, and the fifth names the step confirmed.
      if (bytes[0] === 2) {
        acks.push(bytes[4] ?? 0);
        // The next piece comes only once the last one was confirmed.
        if (bytes[4] === 4) answer(pieces.shift());
      } else if (bytes[1] === 6) answer(bytes[4] === 1 ? LIST : pieces.shift());
      else if (bytes[1] === 15) say(SERVICE.headers, ackFrame(15, 3, 0, 33));
    },
  });
  const link = await connected(computer, legacy, 'iGS520');
  computer.say(SERVICE.files, Uint8Array.of(9, 9, 9));
  await arrival();
  expect(await outcome(link.list())).toHaveLength(1);
  expect(await outcome(link.download({ timestamp: 7 }))).toEqual(file);
  // One confirmation for the list and one for each piece of the file.
  expect(acks).toEqual([2, 4, 4]);

  const progress = vi.fn();
  await outcome(link.uploadWorkout(WORKOUT, 7, 'a', undefined, progress));
  // Progress comes once per confirmed block, not per write: two blocks of 4096 bytes and the
  // remaining 1808.
  expect(progress.mock.calls.flat()).toEqual([4096, 8192, 10_000]);
  expect(Math.max(...computer.written.map(([, length]) => length))).toBe(20);
});

it('calls off what is under way', async () => {
  const computer = scriptedComputer({ hear: () => undefined });
  const transport = createIgpPhysicalTransport(modern);
  const connecting = transport.connect(computer.id, vi.fn());
  // Disposed of before connecting has got anywhere, which gives another code than the hanging
  // connection below.
  transport.dispose();
  expect(await outcome(connecting)).toBe('DEVICE_BLUETOOTH');
  // The radio never answers here, so disposing of the transport has to end the wait by itself.
  vi.spyOn(computer.air, 'connect').mockReturnValueOnce(new Promise(() => undefined));
  const other = createIgpPhysicalTransport(modern);
  const second = other.connect(computer.id, vi.fn());
  await vi.advanceTimersByTimeAsync(10);
  other.dispose();
  expect(await outcome(second)).toBe('DEVICE_CANCELLED');
  const link = await connected(computer);
  const stop = new AbortController();
  const listing = link.list(stop.signal);
  stop.abort();
  expect(await outcome(listing)).toBe('DEVICE_CANCELLED');
});
