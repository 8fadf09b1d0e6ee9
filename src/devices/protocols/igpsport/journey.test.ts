/*
 * Plays whole syncs against simulated computers of both kinds, from the scan to the uploaded
 * workout, over a simulated radio and with fake timers. The sync helper goes through the public
 * link in the order an app would: connect, list, download, upload, disconnect. The tests then
 * compare what arrived with what the computer keeps in its memory. They cover the normal course, a
 * link that breaks at many points, and a computer that refuses or stays silent.
 */
import { afterEach, beforeEach, expect, it, vi } from 'vitest';
import { bluetooth } from '#/platform/bluetooth.web';
import type { FoundDevice } from '#/platform/bluetoothRadio';
import { plugRadio } from '#/platform/radio.fixture';
import { workoutFile } from '../../../../sandbox/data/fit';
import { createAir } from '../../../../sandbox/radio/air';
import { ended } from '../../../../sandbox/radio/ended';
import { olderBikeComputer } from '../../../../sandbox/radio/igpsport/splitFrames';
import { bikeComputer } from '../../../../sandbox/radio/igpsport/wholeFrames';
import { rideFile } from '../../../../sandbox/radio/rides';
import { isIgpCandidate } from './recognition';
import type { IgpTransport } from './router';
import { createIgpTransport } from './transport';

const step = {
  length: { unit: 'second', value: 60 },
  targets: [{ minValue: 80, maxValue: 90 }],
  intensityClass: 'active',
};
/** Long enough for more than one block. */
const blocks = Array.from({ length: 220 }, () => ({ type: 'step', steps: [step] }));
const WORKOUT = workoutFile('Tempo', { structure: blocks } as never, 250, 2);

beforeEach(() => void vi.useFakeTimers());
afterEach(() => void vi.useRealTimers());

/** All that a sync does with a computer. */
async function sync(transport: IgpTransport, { id, name }: Pick<FoundDevice, 'id' | 'name'>) {
  const link = await transport.connect(id, () => undefined, name);
  try {
    const items = await link.list();
    const files: Uint8Array[] = [];
    for (const item of items) files.push(await link.download(item));
    if (await link.supportsWorkouts()) await link.uploadWorkout(WORKOUT, 41, 'Tempo');
    return { model: link.identity?.model, items, files };
  } finally {
    // Disconnects after a failure too, so that the next sync with the same computer can connect.
    await link.disconnect();
  }
}

const computers = [
  ['a current computer', bikeComputer],
  ['an older one', olderBikeComputer],
] as const;

it.each(computers)('finds %s, fetches its rides and sends a workout', async (_, make) => {
  // The empty ride in the middle must be missing from the list without harming the others. The
  // third is newer than the first, so it is expected ahead of it.
  const rides = [
    rideFile(50, 4),
    { startsAt: 800_000_000, file: new Uint8Array() },
    rideFile(3, 2),
  ];
  const computer = make(rides);
  plugRadio(createAir([computer]));
  const found: FoundDevice[] = [];
  const stop = bluetooth().scan({}, (device) => found.push(device));
  await vi.advanceTimersByTimeAsync(500);
  stop();
  const [device] = found.filter(({ name, serviceUUIDs }) => isIgpCandidate(name, serviceUUIDs));
  expect(device?.id).toBe(computer.id);

  // The second round uses a new transport and sends the workout under the same id. The memory must
  // still hold one workout, not two.
  for (const round of [1, 2]) {
    const { model, items, files } = await ended(
      sync(createIgpTransport('7'), device as FoundDevice),
    );
    expect([round, model]).toEqual([round, computer.memory.model]);
    expect(files).toEqual([rides[2]?.file, rides[0]?.file]);
    expect(items.map(({ startedAt }) => Date.parse(startedAt) / 1000)).toEqual([
      rides[2]?.startsAt,
      rides[0]?.startsAt,
    ]);
    expect(computer.memory.workouts).toEqual([{ id: 41, name: 'Tempo', file: WORKOUT }]);
  }
});

it.each(computers)('loses nothing when the link to %s breaks anywhere', async (_, make) => {
  const computer = make([rideFile(3, 1)]);
  const air = createAir([computer]);
  plugRadio(air);
  const transport = createIgpTransport();
  const whole = await ended(sync(transport, computer));
  // Each turn lets 19 more bytes through before the link breaks, so the break wanders through
  // every stage of the sync. The loop ends with the first sync that gets through whole.
  for (let bytes = 0; ; bytes += 19) {
    // Emptied each time, so that the count below covers just the broken attempt and its repeat.
    computer.memory.workouts = [];
    air.breakAfter(computer.id, bytes);
    // Success becomes null and a failure its error, so a broken sync doesn't end the test.
    const broken = await ended(
      sync(transport, computer).then(
        () => null,
        (error) => error,
      ),
    );
    if (!broken) break;
    // Lifts the limit, so the repeat on the same transport has to succeed.
    air.breakAfter(computer.id, Number.POSITIVE_INFINITY);
    const again = await ended(sync(transport, computer));
    expect(again.files).toEqual(whole.files);
    // One workout, even if the broken sync had delivered it before the link went.
    expect(computer.memory.workouts).toHaveLength(1);
  }
});

it.each(computers)('tells when %s refuses a workout or stays silent', async (_, make) => {
  const computer = make([rideFile(3, 1)]);
  plugRadio(createAir([computer]));
  const transport = createIgpTransport();
  // A refusal comes as an answer with its own code, while silence shows only through the timeout.
  // The same transport is used for both, so the refusal must not keep it from connecting again.
  computer.memory.refusesWorkouts = true;
  await expect(ended(sync(transport, computer))).rejects.toThrow('IGP_WORKOUT_REJECTED');
  computer.memory.refusesWorkouts = false;
  computer.memory.silent = true;
  await expect(ended(sync(transport, computer))).rejects.toThrow('DEVICE_TIMEOUT');
});
