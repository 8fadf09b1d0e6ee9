import { expect, it } from 'vitest';
import { systems } from './device/system.ts';
import { nameOf } from './device/views.ts';
import { signedIn, type User } from './user.ts';

// An iPhone's rules for what stands on what fail whichever case breaks them.

it('opens a picker of the system from a sheet', async () => {
  const { press, answer, wait, phone } = await signedIn('ios');
  await press('tabs.calendar');
  await press('headerParity.upload');
  await wait(1000);
  await press('native.nf6209900841e');
  await answer('document picker', 'cancel');
  await press('headerParity.upload');
  await wait(1000);
  await press('native.nf6209900841e');
  // The page about uploads has hardly come when the server refuses it.
  phone.line.answerMs = 800;
  await answer('document picker', 'a ride');
  await wait(3000);
  await press('headerParity.upload');
});

it('opens the share sheet from a menu', async () => {
  const { press, answer, wait, pressMessage, phone } = await signedIn('ios');
  const { items } = (await phone.ask('GET', '/mobile/workout/synced-fit-files')).body.data;
  const ids = items.map((row: { workout_id: number | null }) => row.workout_id);
  pressMessage({ type: 'workout', workout_id: String(ids.find(Boolean)) });
  // It is fetched anew each time.
  for (const _ of ['first', 'second']) {
    await press('native.n9c1d6d71c9b1');
    await wait(1000);
    await press('native.n2ed0e1c031d4');
    await answer('share sheet', 'done');
  }
});

it('opens sheets after one whose screen was left before its turn came', async () => {
  const { press, wait, phone, shown, button } = await signedIn('ios');
  await press('tabs.calendar');
  await wait(1000);
  await press('workoutOutcome.quick');
  // Before the server has answered, after which the app asks how it felt.
  await press('fab.addTo');
  await wait(3000);
  await press('fab.note');
  await wait(3000);
  expect(phone.screen.modals.ghosts()).toEqual([]);
  await press('tabs.record');
  await press('recorder.start');
  await shown('The countdown', () => button('recorder.cancelStart'));
});

const OWN = ['headerParity.settings'];
const ATHLETES = ['تقویم ورزشکار · الهام نوری', 'الهام نوری', 'تنظیمات · الهام نوری'];

/** A coach's iPhone with a message on the sheet of a Garmin account, in the settings that are reached so. */
async function linking(way: string[]) {
  const user = await signedIn('ios', { role: 'coach' });
  const { press, wait } = user;
  const toSheet = ['athleteSettings.menu.connections', 'native.nfc58fad9f626'];
  for (const key of [...way, ...toSheet, 'connections.connect']) {
    await press(key);
    await wait(1000);
  }
  await wait(1500);
  return user;
}

it.each<[string, string[], (user: User) => unknown]>([
  ['his own', OWN, ({ pressMessage }) => pressMessage({ screen: 'notifications' })],
  ["an athlete's", ATHLETES, ({ putAway }) => putAway(60_000)],
])('leaves nothing over the sign-in when the session ends in %s settings', async (...given) => {
  const [, way, learn] = given;
  const user = await linking(way);
  const { wait, phone, field } = user;
  phone.line.mood = 'refuses the session';
  await learn(user);
  await wait(6000);
  expect(field('native.ncc9ee50d286c')).toBeDefined();
  expect(phone.screen.modals.over.standing).toEqual([]);
});

it('leaves nothing over the sign-in when the session ends as a sheet comes in', async () => {
  const { press, wait, phone, field } = await signedIn('ios');
  await press('headerParity.settings');
  await wait(1000);
  phone.line.mood = 'refuses the session';
  phone.line.answerMs = 100;
  await press('native.nbf2f891c418d');
  await wait(6000);
  expect(field('native.ncc9ee50d286c')).toBeDefined();
  expect(phone.screen.modals.over.standing).toEqual([]);
});

it('starts anew after a flight only when nothing is open', async () => {
  const { press, wait, phone, lock, unlock, button } = await linking(OWN);
  const comeBack = async () => {
    lock();
    await wait(1000);
    unlock();
    await wait(3000);
  };
  phone.settings.zone = 'Europe/Berlin';
  await comeBack();
  await press('garminConnection.network.later');
  await wait(1000);
  await press('connections.close');
  await wait(1000);
  await comeBack();
  expect(button('native.nfc58fad9f626')).toBeUndefined();
});

it.each(systems)('opens nothing below the menu for a second press on %s', async (system) => {
  const { press, wait, buttons } = await signedIn(system);
  await press('fab.add');
  await wait(1000);
  await press('native.n055b04ab6432');
  await wait(150);
  expect(buttons().map(nameOf)).toEqual([]);
  await press('annualPlan.monitor.monitor');
});

it.each(systems)('closes a sheet for the screen that a message opens on %s', async (system) => {
  const { press, wait, pressMessage, phone } = await signedIn(system);
  await press('profileCurves.previousYear');
  await wait(1000);
  pressMessage({ screen: 'notifications' });
  await wait(3000);
  expect(phone.screen.modals.strays()).toEqual([]);
});
