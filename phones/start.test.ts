import { expect, it } from 'vitest';
import type { System } from './device/system.ts';
import type { Options } from './phone.ts';
import { arrived, endRide, MINUTE_MS, startRide } from './rider.ts';
import { signedIn, type User } from './user.ts';

const switchLocationOff = ({ phone }: User) => {
  phone.sky.on = false;
};
/** Nothing but the sign-in has reached the phone. */
async function openWithoutLine({ phone, switchLine, wait }: User) {
  switchLine(false);
  phone.restart();
  await wait(5000);
}

it.each<[string, System, Options, begin?: (user: User) => unknown]>([
  ['an Android that asks for the place', 'android', { place: 'unasked' }],
  ['an iPhone that asks for the place', 'ios', { place: 'unasked' }],
  ['an Android that tells only roughly where it is', 'android', { place: 'roughly' }],
  ['an Android with location switched off', 'android', {}, switchLocationOff],
  ['an Android without a line', 'android', {}, openWithoutLine],
  ['an iPhone without a line', 'ios', {}, openWithoutLine],
])('records for whoever locks %s as the countdown ends', async (_, system, options, begin) => {
  const user = await signedIn(system, options);
  await begin?.(user);
  await startRide(user, async () => {
    if (options.place === 'unasked') await user.answer('permission: location', 'allow');
  });
  user.lock();
  await user.wait(30 * MINUTE_MS);
  user.unlock();
  user.switchLine(true);
  user.phone.questions.open[0]?.answers.no?.();
  await user.wait(1000);
  await endRide(user);
  expect((await arrived(user)).length).toBeGreaterThan(1790);
});
