import { expect, test } from './fixtures.ts';
import { agree, enter, keptTexts, openRoute, people, reader } from './people.ts';

test.use({ permissions: ['geolocation'], geolocation: { latitude: 35.7, longitude: 51.4 } });

test('a form that is open survives a sign-out in another tab until it is left', async ({
  page,
  context,
  sandbox,
}) => {
  const { said, button, field, isOut } = await enter(page, sandbox, 'athlete');
  const says = agree(page);
  await openRoute(page, 'calendarStack', 'textForm');
  const title = field('native.ne89b98bf26d3');
  await title.fill('درد زانو');

  const tab = await context.newPage();
  await tab.goto('/');
  const other = reader(tab);
  await other.isIn();
  await other.button('headerParity.settings').click();
  await other.button('native.nf449b26d0af6').click();
  await other.isOut();
  await expect.poll(() => says.join()).toContain(said('otherTab.unsaved'));

  await button('dsControls.save').click();
  await expect(page.getByText(said('uiStates.signedOutBody'))).toBeVisible();
  await expect(title).toHaveValue('درد زانو');
  expect(await keptTexts(tab)).not.toContain(people.athlete.mobile);

  await button('headerParity.back').click();
  await isOut();
  expect(says.at(-1)).toContain(said('auditFixes.unsavedBody'));
});

test('nobody signs out while another tab records', async ({ page, context, sandbox }) => {
  const { said, button } = await enter(page, sandbox, 'athlete');
  page.on('dialog', (dialog) => void dialog.accept());
  await button('tabs.record').click();
  await button('recorder.start').click();
  await expect(button('recorder.pause')).toBeVisible();

  const tab = await context.newPage();
  const says = agree(tab);
  await tab.goto('/');
  const other = reader(tab);
  await other.isIn();
  await other.button('headerParity.settings').click();
  await other.button('native.nf449b26d0af6').click();
  await expect.poll(() => says.join()).toContain(said('recorder.leave.signOut'));
  await other.isIn();
  await expect(button('recorder.pause')).toBeVisible();
});
