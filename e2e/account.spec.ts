/*
 * Follows corrections to a profile through the settings, once for an athlete and once for a coach
 * who looks after others. The athlete's test reloads the page and reads the values back. The
 * coach's test looks at the requests that the sandbox has logged, to see whose data each of them
 * changed.
 */
import type { Page } from '@playwright/test';
import { OTHER_COACH_ID } from '../sandbox/data/people.ts';
import { expect, test } from './fixtures.ts';
import { enter, personOf } from './people.ts';

const seen = (page: Page, text: string) => page.getByText(text).first();

test('an athlete corrects weight and birthday, and finds them again', async ({ page, sandbox }) => {
  const app = await enter(page, sandbox, 'athlete');
  const { button, field, said } = app;
  await button('headerParity.settings').click();
  await button('athleteSettings.menu.account').click();
  // Typed with Persian digits and the Persian decimal sign; after the reload the field holds 61.5
  // in Latin ones.
  await field('auditFixes.weight').fill('۶۱٫۵');
  await expect(button('native.n8cfe257aece4')).toBeInViewport({ ratio: 1 });
  await page.getByRole('button', { name: said('native.nec1ab14da9e6') }).click();
  // The birthday can't be confirmed until a wheel has moved. One step on the year makes the button
  // usable.
  await expect(button('native.nd7178aa4891c')).toBeDisabled();
  await page.getByRole('slider', { name: said('dsControls.year') }).press('ArrowUp');
  await expect(seen(page, '۲۲ اردیبهشت ۱۳۷۲')).toBeVisible();
  await button('native.nd7178aa4891c').click();
  await button('native.n8cfe257aece4').click();
  await expect(seen(page, said('native.nd1aad9003a78'))).toBeVisible();
  // A reload drops what the page had in memory, so the values checked below can't be left over
  // from the typing.
  await page.reload();
  await app.isIn();
  await button('headerParity.settings').click();
  await button('athleteSettings.menu.account').click();
  await expect(field('auditFixes.weight')).toHaveValue('61.5');
  await expect(seen(page, '۲۲ اردیبهشت ۱۳۷۲')).toBeVisible();
});

test('a coach who corrects the own profile stays with the chosen athlete', async ({
  page,
  sandbox,
}) => {
  const coach = personOf(OTHER_COACH_ID);
  const { button, field, said, choose } = await enter(page, sandbox, coach, 'en');
  const own = `${coach.first_name} ${coach.last_name}`;
  // Another athlete is chosen before the profile is opened, which gives the save something it
  // could wrongly reset.
  await choose(own, 'کیان اکبری');
  await button('headerParity.settings').click();
  await page
    .getByRole('button', { name: `${own}: ${said('athleteSettings.menu.account')}` })
    .click();
  await field('native.n41182935a39c').fill('new@xelto.example');
  await button('native.n8cfe257aece4').click();
  await expect(seen(page, said('native.nd1aad9003a78'))).toBeVisible();
  // The chosen athlete's name still stands there after the coach's own profile was saved.
  await expect(page.getByRole('button', { name: 'کیان اکبری', exact: true })).toBeVisible();
  await button('headerParity.back').click();
  await button('athleteSettings.menu.metrics').click();
  await page.getByRole('checkbox', { name: 'Weight', exact: true }).uncheck();
  await button('athleteSettings.metrics.save').click();
  // Once this message shows, the request has been answered, so the log read below holds it.
  await expect(page.getByText(said('athleteSettings.metrics.updated'))).toBeVisible();
  const saved = sandbox.log.filter(({ method }) => method === 'PATCH').map(({ path }) => path);
  // The order counts as well: first the coach's own profile, then the metrics of user 110, the
  // chosen athlete. Had the save switched to the coach, the second path would end in another id.
  expect(saved.map((path) => path.replace('/api/v1/mobile', ''))).toEqual([
    `/user/${OTHER_COACH_ID}`,
    '/metric/user/110',
  ]);
});
