import { it } from 'vitest';
import { systems } from './device/system.ts';
import { takePhone } from './phone.ts';
import { createUser } from './user.ts';

const NEXT = 'native.n4c1f73ed8563';

it.each(systems)('signs up on %s, and comes to the home', async (system) => {
  const phone = await takePhone(system, { isNew: true });
  const { press, type, answer, wait, shown, button } = createUser(phone);
  if (system === 'android') await answer('POST_NOTIFICATIONS', 'granted');
  await type('native.ncc9ee50d286c', '09120000009');
  await press(NEXT);
  await press('native.na63393130c5a');
  await type('native.n9d135329ad4d', 'athlete123');
  await press(NEXT);
  await type('auditFixes.firstName', 'سارا');
  await type('native.n3fe7ba4a2131', 'کریمی');
  const choices = ['native.n3183f957d5e7', 'native.n0a12fb4ffc71', 'signUp.runner'];
  for (const choice of [...choices, 'signUp.performance']) {
    await press(choice);
    await press(NEXT);
    await wait(600);
  }
  await press('signUp.new');
  await press('native.nee7317b3158d');
  if (system === 'ios') {
    await press('pushPermission.enable');
    await answer('permission: notifications', 'allow');
  }
  await press('native.n607f2d6e836e');
  await shown('The home screen', () => button('tabs.record'));
});
