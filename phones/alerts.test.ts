import { expect, it } from 'vitest';
import { type System, systems } from './device/system.ts';
import { endRide, MINUTE_MS, startRide } from './rider.ts';
import { signedIn, wordsOf } from './user.ts';

it('asks about changes again after another alert took the place of the question', async () => {
  const { press, type, answer, back, wait, button } = await signedIn('android');
  await press('tabs.calendar');
  await press('fab.addTo');
  await press('fab.note');
  await press('native.nac63cf889380');
  await answer('document picker', 'a report');
  await type('native.n6b12f15e748d', 'Tired legs');
  // No app opens it, which takes the phone a while to find out.
  await press('گزارش.pdf');
  await wait(500);
  await back();
  await back();
  await answer('auditFixes.fileFailed', 'native.n313cbecb4dd3');
  await back();
  await answer('auditFixes.unsavedTitle', 'auditFixes.discard');
  await wait(1000);
  expect(button('native.nac63cf889380')).toBeUndefined();
});

it('leaves no saved form in front of a changed one that is kept', async () => {
  const { press, type, answer, wait, shown, field } = await signedIn('android');
  const begin = async (form: string) => {
    await press('fab.add');
    await wait(1000);
    await press(form);
  };
  await begin('native.n97d58681dead');
  await type('native.ne89b98bf26d3', 'Tired legs');
  await begin('native.nbca73011e221');
  await type('Weight', '70');
  await press('dsControls.save');
  await answer('auditFixes.unsavedTitle', 'auditFixes.keepEditing');
  await shown('The note', () => field('native.ne89b98bf26d3'));
});

/** Somebody who has locked the phone after a ride during which the session ended. */
async function lockedAfterRide(system: System) {
  const user = await signedIn(system);
  await startRide(user);
  await user.wait(MINUTE_MS);
  user.phone.line.mood = 'refuses the session';
  await endRide(user);
  user.lock();
  await user.wait(MINUTE_MS);
  return user;
}

it.each(systems)('tells after %s is unlocked what became of the ride', async (system) => {
  const { unlock, answer } = await lockedAfterRide(system);
  unlock();
  await answer('recorder.signedOut.title', 'native.n313cbecb4dd3');
});

it('tells it also on an iPhone that is unlocked after a flight', async () => {
  const { unlock, wait, phone } = await lockedAfterRide('ios');
  phone.settings.zone = 'Europe/Berlin';
  unlock();
  await wait(3000);
  expect(phone.questions.open.map(({ name }) => name)).toEqual([
    `alert: ${wordsOf('recorder.signedOut.title')}`,
  ]);
});
