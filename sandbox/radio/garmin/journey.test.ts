/*
 * Runs the app's Garmin transport against simulated watches on a simulated radio, from connecting
 * to the uploaded workout. `sync` is the whole journey, and the tests repeat it under breaks,
 * packet sizes, losses, pairing codes and refusals. Time is faked, so work that waits on timers
 * has to be wrapped in `ended`, which moves the clock.
 */
import { afterEach, beforeEach, expect, it, vi } from 'vitest';
import { createGarminTransport } from '../../../src/devices/protocols/garmin/garminTransport';
import { offerGarminOob } from '../../../src/devices/protocols/garmin/outOfBand';
import { isGarminCandidate } from '../../../src/devices/protocols/garmin/services';
import { plugRadio } from '../../../src/platform/radio.fixture';
import { workoutFile } from '../../data/fit.ts';
import { randomFrom } from '../../data/random.ts';
import { createAir } from '../air.ts';
import { ended } from '../ended.ts';
import { rideFile } from '../rides.ts';
import { newerWatch } from './newerWatch.ts';
import { olderWatch, type Watch } from './olderWatch.ts';

const step = {
  length: { unit: 'second', value: 60 },
  targets: [{ minValue: 80, maxValue: 90 }],
  intensityClass: 'active',
};
const blocks = Array.from({ length: 40 }, () => ({ type: 'step', steps: [step] }));
const WORKOUT = workoutFile('Tempo', { structure: blocks } as never, 250, 2);
const ID = Uint8Array.of(1, 2, 3, 4, 5, 6, 7, 8);

beforeEach(() => void vi.useFakeTimers());
afterEach(() => void vi.useRealTimers());

/** All that a sync does with a watch. */
async function sync(owner: string, { id }: Watch) {
  const transport = createGarminTransport(owner);
  let lost: (error: Error) => void;
  // Never resolves. It lets a lost connection reject the race even if the step under way would go
  // on waiting.
  const loss = new Promise<never>((_, reject) => {
    lost = reject;
  });
  const run = async () => {
    const { name } = await transport.connect(id, undefined, (error) => lost(error));
    const items = await transport.listWorkouts();
    const files: Uint8Array[] = [];
    for (const item of items) files.push(await transport.download(item));
    await transport.uploadWorkout(WORKOUT, ID);
    await transport.finishSync();
    return { name, items, files };
  };
  try {
    return await Promise.race([run(), loss]);
  } finally {
    // Runs after failures too, so that the next sync can connect to the same watch.
    await transport.disconnect();
  }
}

const watches = [
  ['an older watch', olderWatch],
  ['a newer one', newerWatch],
  ['a newer one without numbered packets', (rides) => newerWatch(rides, false)],
] as const satisfies [string, typeof olderWatch][];

it.each(watches)('fetches the rides of %s and sends a workout', async (title, make) => {
  const rides = [50, 40, 30, 20].map((hoursAgo) => rideFile(hoursAgo, 2));
  // The watch gets a list of its own, so the expected rides stay as they are whatever happens to
  // the watch's list.
  const watch = make([...rides]);
  plugRadio(createAir([watch]));
  expect(isGarminCandidate(null, watch.advertises)).toBe(true);
  // The second round meets a watch that knows the phone and holds the workout. The same workout
  // under the same id must not appear twice.
  for (const round of [1, 2]) {
    const { name, items, files } = await ended(sync(title, watch));
    expect([round, name]).toEqual([round, watch.memory.model]);
    // Files are matched by start in seconds, which leaves the order of the list open. The count is
    // checked separately, since a map would hide duplicates.
    const byTime = items.map(({ startedAt }, at) => [Date.parse(startedAt) / 1000, files[at]]);
    expect(new Map(byTime as never)).toEqual(
      new Map(rides.map(({ startsAt, file }) => [startsAt, file])),
    );
    expect(files).toHaveLength(4);
    expect(watch.memory.workouts.map(({ file }) => file)).toEqual([WORKOUT]);
  }
});

it.each(watches)('loses nothing when the link to %s breaks anywhere', async (title, make) => {
  const ride = rideFile(3, 1);
  const watch = make([ride]);
  const air = createAir([watch]);
  plugRadio(air);
  // Each round allows 23 bytes more than the last: 0, 23, 46 and so on, which moves the break
  // through the whole sync. The loop ends with the first sync that gets through on its budget.
  for (let bytes = 0; ; bytes += 23) {
    watch.memory.workouts = [];
    // Unknown to the watch, so that pairing breaks as well.
    const phone = `${title} ${bytes}`;
    air.breakAfter(watch.id, bytes);
    // Turns the outcome into a boolean, because either one is fine here; what matters is that the
    // sync after it is complete.
    const broken = await ended(
      sync(phone, watch).then(
        () => false,
        () => true,
      ),
    );
    // Infinity minus any length stays Infinity, so this budget never runs out.
    air.breakAfter(watch.id, Number.POSITIVE_INFINITY);
    const { files } = await ended(sync(phone, watch));
    expect([bytes, files]).toEqual([bytes, [ride.file]]);
    expect(watch.memory.workouts.map(({ file }) => file)).toEqual([WORKOUT]);
    if (!broken) break;
  }
});

it.each([23, 185, 517])('syncs with packets of %s bytes', async (mtu) => {
  for (const make of [olderWatch, newerWatch]) {
    const watch = make([rideFile(3, 1)]);
    // Set before the sync, since the air reads the peer's MTU while connecting. The outer two
    // values are the limits that the air itself uses.
    watch.mtu = mtu;
    plugRadio(createAir([watch]));
    const { files } = await ended(sync(`${mtu}`, watch));
    expect(files).toEqual([watch.memory.rides[0]?.file]);
    expect(watch.memory.workouts.map(({ file }) => file)).toEqual([WORKOUT]);
  }
});

it('gets everything from a newer watch through a radio that loses packets', async () => {
  const rides = [rideFile(30, 6), rideFile(20, 3)];
  const watch = newerWatch(rides);
  const air = createAir([watch]);
  plugRadio(air);
  const { chance } = randomFrom(4);
  let lost = 0;
  air.lose(watch.id, ([first = 0]) => {
    // Numbered packets have the top bit set, and only those are at risk. Control packets start
    // with 0 and get through.
    const gone = first >= 0x80 && chance(0.12);
    if (gone) lost += 1;
    return gone;
  });
  const { files } = await ended(sync('lossy', watch));
  // Guards against a run in which hardly anything was lost and which would prove nothing.
  expect(lost).toBeGreaterThan(10);
  expect(files).toEqual(rides.map(({ file }) => file));
  expect(watch.memory.workouts.map(({ file }) => file)).toEqual([WORKOUT]);
});

it('pairs by a code, and anew once the watch has forgotten the phone', async () => {
  const watch = newerWatch([]);
  watch.memory.code = Uint8Array.from({ length: 16 }, (_, at) => 200 - at);
  plugRadio(createAir([watch]));
  // Comes five seconds of faked time later, when the sync is already running. It must be called
  // before `ended`, which moves the clock.
  const offer = (code: Uint8Array) =>
    setTimeout(() => offerGarminOob('code', watch.id, code), 5000);

  offer(new Uint8Array(16).fill(9));
  // A wrong code must leave no phone behind in the watch's memory.
  await expect(ended(sync('code', watch))).rejects.toThrow('GARMIN_AUTH');
  expect(watch.memory.phones).toHaveLength(0);
  offer(watch.memory.code);
  await ended(sync('code', watch));
  // No code is offered this time: the key from the sync before has to do, and no second phone may
  // be added.
  await ended(sync('code', watch));
  expect(watch.memory.phones).toHaveLength(1);

  watch.memory.phones = [];
  // The phone still relies on its old key, which the watch no longer has. That has to fail once
  // before a new code pairs them again.
  await expect(ended(sync('code', watch))).rejects.toThrow('GARMIN_AUTH_REJECTED');
  offer(watch.memory.code);
  await ended(sync('code', watch));
  expect(watch.memory.phones).toHaveLength(1);
});

it.each([
  ['refusesWorkouts', 'GARMIN_UPLOAD_REJECTED'],
  ['refusesConfiguration', 'GARMIN_CONFIGURATION_REJECTED'],
  ['damagesPiece', 'GARMIN_TRANSFER_CRC'],
] as const)('tells when a watch %s, and goes on once it is over', async (fault, code) => {
  const watch = olderWatch([rideFile(3, 1)]);
  plugRadio(createAir([watch]));
  watch.memory[fault] = true;
  await expect(ended(sync(fault, watch))).rejects.toThrow(code);
  // `damagesPiece` has already reset itself after one piece; the other two last until they are
  // cleared here.
  watch.memory[fault] = false;
  expect((await ended(sync(fault, watch))).files).toHaveLength(1);
});

it.each([0, 1])('tells when a newer watch stops listening with status %s', async (status) => {
  const watch = newerWatch([]);
  plugRadio(createAir([watch]));
  const transport = createGarminTransport(`closed ${status}`);
  const heard = vi.fn();
  await ended(transport.connect(watch.id, undefined, heard));
  // Finishing a request first makes sure that the channel for messages is in use when the watch
  // closes it.
  await ended(transport.listWorkouts());
  watch.closeMessages(status);
  await vi.advanceTimersByTimeAsync(10);
  // Comparing all calls also proves that the loss is told just once.
  expect(heard.mock.calls).toEqual([[new Error('GARMIN_CONTROL_CLOSED')]]);
  await transport.disconnect();
});
