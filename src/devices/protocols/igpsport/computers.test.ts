import { expect, it } from 'vitest';
import { plugRadio } from '#/platform/bluetooth.web';
import { workoutFile } from '../../../../sandbox/data/fit';
import { createAir } from '../../../../sandbox/radio/air';
import { olderBikeComputer } from '../../../../sandbox/radio/igpsport/splitFrames';
import { bikeComputer } from '../../../../sandbox/radio/igpsport/wholeFrames';
import { rideFile } from '../../../../sandbox/radio/rides';
import { createIgpTransport } from './transport';

const step = {
  type: 'step',
  length: { value: 1, unit: 'repetition' },
  steps: [
    {
      length: { value: 60, unit: 'second' },
      targets: [{ minValue: 50, maxValue: 60 }],
      intensityClass: 'active',
    },
  ],
};
// Longer than one block of the older computers.
const plan = workoutFile('Tempo', { structure: Array(250).fill(step) } as never, 250, 2);

it.each([
  ['whole messages', bikeComputer],
  ['split messages', olderBikeComputer],
])('syncs a bike computer over %s, wherever the link breaks', async (_, make) => {
  const thrownAway = { startsAt: 1_790_000_000, file: new Uint8Array() };
  const computer = make([rideFile(5, 4), thrownAway, rideFile(2, 3)]);
  const air = createAir([computer]);
  plugRadio(air);
  const transport = createIgpTransport('5');

  async function sync() {
    const link = await transport.connect(computer.id, () => undefined, computer.name ?? '');
    try {
      const files: Uint8Array[] = [];
      for (const item of await link.list()) files.push(await link.download(item));
      await link.uploadWorkout(plan, 1234, 'Tempo');
      return files;
    } finally {
      await link.disconnect();
    }
  }

  const rides = computer.memory.rides.map(({ file }) => file).filter((file) => file.length);
  const check = async () => {
    expect(await sync()).toEqual([...rides].reverse());
    expect(computer.memory.workouts).toEqual([{ id: 1234, name: 'Tempo', file: plan }]);
  };
  await check();
  for (let bytes = 0; bytes < 17_000; bytes += 397) {
    air.breakAfter(computer.id, bytes);
    await expect(sync()).rejects.toThrow(/disconnected/i);
  }
  computer.memory.workouts = [];
  await check();
});
