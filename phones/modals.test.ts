import { expect, it } from 'vitest';
import { systems } from './device/system.ts';
import { signedIn } from './user.ts';

// An iPhone's rules for what stands on what fail whichever case breaks them.

it('opens a picker of the system from a sheet', async () => {
  const { press, answer, wait } = await signedIn('ios');
  await press('tabs.calendar');
  await press('headerParity.upload');
  await wait(1000);
  await press('native.nf6209900841e');
  await answer('document picker', 'cancel');
  await press('headerParity.upload');
});

it('opens the share sheet from a menu', async () => {
  const { press, answer, wait, pressMessage, phone } = await signedIn('ios');
  const { items } = (await phone.ask('GET', '/mobile/workout/synced-fit-files')).body.data;
  const ids = items.map((row: { workout_id: number | null }) => row.workout_id);
  pressMessage({ type: 'workout', workout_id: String(ids.find(Boolean)) });
  // The second time, the file is on the phone already.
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

it('leaves nothing over the sign-in when the session ends under a dialog', async () => {
  const { press, wait, phone, pressMessage } = await signedIn('ios', { role: 'coach' });
  await press('headerParity.settings');
  await press('athleteSettings.menu.connections');
  await press('native.nfc58fad9f626');
  await wait(1000);
  await press('connections.connect');
  await wait(2500);
  phone.line.mood = 'refuses the session';
  pressMessage({ screen: 'notifications' });
  await wait(6000);
  expect(phone.screen.modals.over.standing).toEqual([]);
});

it.each(systems)('closes a sheet for the screen that a message opens on %s', async (system) => {
  const { press, wait, pressMessage, phone } = await signedIn(system);
  await press('profileCurves.previousYear');
  await wait(1000);
  pressMessage({ screen: 'notifications' });
  await wait(3000);
  expect(phone.screen.modals.strays()).toEqual([]);
});
