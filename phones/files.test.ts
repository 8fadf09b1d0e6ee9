import { expect, it } from 'vitest';
import { systems } from './device/system.ts';
import { signedIn } from './user.ts';

it.each(systems)('sends a file from %s under its own name', async (system) => {
  const { press, type, answer, shown, phone } = await signedIn(system);
  await press('tabs.calendar');
  await press('fab.addTo');
  await press('fab.note');
  await type('native.ne89b98bf26d3', 'Blood');
  await press('native.nac63cf889380');
  await answer('document picker', 'a quoted report');
  await press('dsControls.save');
  const { body } = await shown('The note', () =>
    phone.line.sent.find(({ what }) => what === 'POST /api/v1/mobile/note'),
  );
  expect(((body as FormData).get('files[0]') as File).name).toBe('گزارش _خون_.pdf');
});
