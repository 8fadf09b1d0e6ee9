import type { Page } from '@playwright/test';
import { client } from '../sandbox/testClient.ts';
import { expect, test } from './fixtures.ts';
import { start } from './people.ts';

const NEW_MOBILE = '09120000777';
const PASSWORD = 'secret1';

/** From the sign-in to the choice of a role. */
async function begin(page: Page, locale: 'fa' | 'en') {
  const user = await start(page, locale);
  const { enterMobile, button, field, said } = user;
  const goOn = () => button('native.n4c1f73ed8563').click();
  const choose = (key: string) => page.getByRole('radio', { name: said(key), exact: true }).click();
  await enterMobile(NEW_MOBILE);
  await button('native.na63393130c5a').click();
  await field('native.n9d135329ad4d').fill(PASSWORD);
  await goOn();
  // Who can't see the next question come up goes on there.
  await expect(page.getByRole('heading')).toBeFocused();
  await field('auditFixes.firstName').fill('Sara');
  await field('native.n3fe7ba4a2131').fill('Karimi');
  await choose('native.n3183f957d5e7');
  await goOn();
  return { ...user, goOn, choose };
}

test('a new athlete is in, once, although the answer got lost', async ({ page, sandbox, fail }) => {
  const { button, field, alert, goOn, choose, isIn } = await begin(page, 'fa');
  await choose('native.n0a12fb4ffc71');
  // Back and forth nothing has to be answered again.
  await button('native.nb233883d0d1b').click();
  await expect(field('auditFixes.firstName')).toHaveValue('Sara');
  await goOn();
  await goOn();
  await choose('signUp.runner');
  await goOn();
  await choose('signUp.performance');
  await goOn();
  await choose('signUp.new');
  await fail({ match: 'POST /api/v1/register', lose: true, times: 1 });
  // Nor does a browser that can't fetch the code for devices keep anybody out.
  await page.route(/DeviceJobs/, (route) => route.abort());
  await button('native.nee7317b3158d').click();
  await expect(alert).toBeVisible();
  await button('native.nee7317b3158d').click();
  await button('native.n607f2d6e836e').click();
  await isIn();
  expect(sandbox.log.filter(({ path }) => path.endsWith('/register'))).toHaveLength(1);
});

test('a new coach proves the number on the way', async ({ page, sandbox, expectedErrors }) => {
  expectedErrors.push(/status of 422/);
  const send = client(sandbox);
  await send('POST', '/sandbox/proofs', { wanted: true });
  const { button, field, goOn, choose, said } = await begin(page, 'en');
  await choose('native.nfe93eedd4e6f');
  await goOn();
  await choose('signUp.runner');
  await button('native.n8f3ad8e554c3').click();
  await expect(page.getByRole('button', { name: /^Resend in/ })).toBeVisible();
  const { body } = await send('GET', `/sandbox/codes/${NEW_MOBILE}`);
  await field('authSms.codeLabel').fill(body.code);
  await goOn();
  await expect(page.getByText(said('native.n6a94f778d072'))).toBeVisible();
});
