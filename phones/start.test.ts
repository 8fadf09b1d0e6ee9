import { expect, it } from 'vitest';
import { type Person, samplePeople } from '../sandbox/data/people.ts';
import { evenRide, strap } from '../sandbox/radio/sensors.ts';
import { type System, systems } from './device/system.ts';
import type { Options } from './phone.ts';
import { arrived, endRide, MINUTE_MS, pressStart, startRide } from './rider.ts';
import { signedIn } from './user.ts';

const unasked = { place: 'unasked' } as const;
const roughly = { place: 'roughly' } as const;
const refused = { bluetooth: 'refused' } as const;

it.each<[System, Options, without: string]>([
  ['android', { version: 10, isNew: true }, 'location'],
  ['android', { version: 10, ...unasked }, 'a line'],
  ['android', { version: 10 }, 'location'],
  ['android', { isNew: true }, 'location'],
  ['android', unasked, 'location and a line'],
  ['android', { ...unasked, ...refused }, 'a line'],
  ['android', roughly, 'location'],
  ['android', { ...roughly, ...refused }, 'nothing'],
  ['android', refused, 'location and a line'],
  ['android', {}, 'location and a line'],
  ['ios', { isNew: true }, 'nothing'],
  ['ios', { ...unasked, ...refused }, 'a line'],
  ['ios', roughly, 'a line'],
  ['ios', refused, 'nothing'],
])(
  'records on %s %j without %s, locked as the countdown ends',
  async (system, options, without) => {
    const sensors = { hr: strap(evenRide()) };
    const user = await signedIn(system, { ...options, sensors });
    const { phone, answer, wait, switchLine } = user;
    phone.sky.on = !without.includes('location');
    if (without.includes('a line')) {
      // Nothing but the sign-in has reached the phone.
      switchLine(false);
      phone.restart();
      await wait(5000);
    }
    const { isNew, place, bluetooth, version = 14 } = options;
    await startRide(user, async () => {
      if (isNew || place === 'unasked') await answer('permission: location', 'allow');
      // Without location and Bluetooth, Android 14 lets nothing go on behind the lock.
      const isBound = !phone.sky.on && version === 14 && (isNew || bluetooth);
      if (isBound) await answer('switch location on', 'yes');
    });
    user.lock();
    await wait(30 * MINUTE_MS);
    user.unlock();
    switchLine(true);
    if (!phone.sky.on) await answer('switch location on', 'no');
    await wait(1000);
    await endRide(user);
    expect((await arrived(user)).length).toBeGreaterThan(1790);
  },
);

it('begins no ride before Android has its answer, and asks once more after a refusal', async () => {
  const user = await signedIn('android', unasked);
  const { press, answer, wait } = user;
  await press('tabs.record');
  await press('recorder.start');
  user.lock();
  await wait(MINUTE_MS);
  user.unlock();
  await answer('permission: location', 'refuse');
  await answer('native.n7685adffa456', 'native.n313cbecb4dd3');
  await press('recorder.start');
  await answer('permission: location', 'allow');
  await wait(MINUTE_MS);
  await endRide(user);
  expect((await arrived(user)).length).toBeLessThan(60);
});

it.each(systems)(
  'begins none on %s for whoever locks it at once, and takes the next press',
  async (system) => {
    const user = await signedIn(system);
    const { press, shown, button, wait } = user;
    await press('tabs.record');
    await press('recorder.start');
    // The countdown still comes in.
    await wait(100);
    user.lock();
    await wait(MINUTE_MS);
    user.unlock();
    await pressStart(user);
    await shown('The ride', () => button('recorder.pause'));
  },
);

it.each(systems)(
  'records a swim whose strap connects during the countdown of %s',
  async (system) => {
    const user = await signedIn(system, { ...unasked, sensors: { hr: strap(evenRide()) } });
    const { phone, press, wait, pressMessage } = user;
    const { id } = samplePeople().find(({ role }) => role === 'athlete') as Person;
    const workout = { title: 'شنا', workout_type_id: 3, workout_day: '2027-01-02' };
    const sent = { user_id: id, data: { workout } };
    const { body } = await phone.ask('POST', '/mobile/workout/create-workout', sent);
    pressMessage({ type: 'workout', workout_id: String(body.data.workout.id) });
    await press('structuredWorkout.play');
    await pressStart(user);
    user.lock();
    await wait(10 * MINUTE_MS);
    user.unlock();
    await endRide(user);
    const seconds = await arrived(user);
    expect([seconds.length > 590, seconds.at(-1)?.hr]).toEqual([true, 142]);
  },
);
