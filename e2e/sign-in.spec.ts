import { client } from '../sandbox/testClient.ts';
import { expect, test } from './fixtures.ts';
import { enter, keptTexts, people, reader, start } from './people.ts';

const ATHLETE = people.athlete;
const REFUSED = /status of 422/;
const UNKNOWN_MOBILE = '09120000009';

test('a password signs in, once it is the right one', async ({ page, sandbox, expectedErrors }) => {
  expectedErrors.push(REFUSED);
  const { enterMobile, field, signIn, alert, isIn } = await start(page);
  await enterMobile('۰۹۱۲ ۰۰۰ ۰۰۰۱');
  const password = field('native.n9d135329ad4d');
  await password.fill('wrong');
  await password.press('Enter');
  await expect(alert).toHaveText('شماره موبایل یا رمز عبور درست نیست.');
  // Who is refused types again at once.
  await expect(password).toBeFocused();
  await signIn(ATHLETE.password);
  await isIn();
  const checks = sandbox.log.filter(({ path }) => path.endsWith('/check-mobile'));
  expect(checks.map(({ body }) => body)).toEqual([{ mobile: ATHLETE.mobile }]);
});

test('a code by SMS signs in', async ({ page, sandbox, expectedErrors }) => {
  expectedErrors.push(REFUSED);
  const { enterMobile, button, field, alert, isIn } = await start(page);
  await enterMobile(ATHLETE.mobile);
  await button('authSms.useOtp').click();
  await expect(page.getByRole('button', { name: /ارسال دوباره پس از \d+ ثانیه/ })).toBeDisabled();
  const { code } = (await client(sandbox)('GET', `/sandbox/codes/${ATHLETE.mobile}`)).body;
  await field('authSms.codeLabel').fill(code === '0000' ? '1111' : '0000');
  await button('authSms.verify').click();
  await expect(alert).toHaveText('کد نامعتبر یا منقضی شده است.');
  await field('authSms.codeLabel').fill(code);
  await button('authSms.verify').click();
  await isIn();
});

test('a forgotten password is replaced by a new one', async ({ page, sandbox }) => {
  const { enterMobile, signIn, button, field, isIn } = await start(page);
  await enterMobile(ATHLETE.mobile);
  await button('passwordRecovery.open').click();
  await button('passwordRecovery.sendCode').click();
  await expect(field('authSms.codeLabel')).toBeVisible();
  const { code } = (await client(sandbox)('GET', `/sandbox/codes/${ATHLETE.mobile}`)).body;
  await field('authSms.codeLabel').fill(code);
  await field('passwordRecovery.newPassword').fill('new-secret');
  await field('passwordRecovery.confirmPassword').fill('new-secret');
  await button('passwordRecovery.save').click();
  await button('passwordRecovery.signIn').click();
  await signIn('new-secret');
  await isIn();
});

test('a first start without a line goes on once there is one', async ({ page, expectedErrors }) => {
  expectedErrors.push(/ERR_FAILED/);
  let tries = 0;
  await page.route(/\/start-\w+\.js/, (route) => (++tries > 2 ? route.continue() : route.abort()));
  const { button } = await start(page, 'en');
  await expect(button('native.n4c1f73ed8563')).toBeVisible();
});

test('a new number goes on to the registration', async ({ page }) => {
  const { enterMobile, button, alert, said } = await start(page);
  await enterMobile('0912');
  await expect(alert).toHaveText(said('native.na9a7c9bab20f'));
  await enterMobile(UNKNOWN_MOBILE);
  await expect(alert).toHaveText(said('native.n2c3b0f9bb639'));
  await button('native.na63393130c5a').dblclick();
  await expect(page.getByTestId('auth-container')).toBeHidden();
});

test('whoever signs out or in does so in all tabs', async ({ page, context, sandbox }) => {
  const { button, isOut, enterMobile, signIn, isIn } = await enter(page, sandbox, 'athlete');
  const tab = await context.newPage();
  await tab.goto('/');
  const other = reader(tab);
  await other.isIn();
  const [, token = ''] = /"token":"([^"]+)"/.exec(await keptTexts(page)) ?? [];
  expect(token).not.toBe('');

  await button('headerParity.settings').click();
  await button('native.nf449b26d0af6').click();
  await isOut();
  await other.isOut();
  expect(await keptTexts(page)).not.toContain(token);

  await enterMobile(people.coach.mobile);
  await signIn(people.coach.password);
  await isIn();
  await other.isIn();
  await expect(other.button('tabs.athletes')).toBeVisible();
  expect(await keptTexts(tab)).not.toContain(token);
});

test('the way in, in English', async ({ page }) => {
  const { enterMobile, signIn, isIn } = await start(page, 'en');
  await enterMobile(ATHLETE.mobile);
  await signIn(ATHLETE.password);
  await isIn();
});

for (const [width, height] of [
  [360, 640],
  [390, 740],
  [390, 844],
] as const) {
  test(`the tagline stands clear of the bright line (${width} × ${height})`, async ({ page }) => {
    await page.setViewportSize({ width, height });
    const { said } = await start(page, 'en');
    const tagline = page.getByText(said('auth.brandTagline'));
    await tagline.evaluate((text) => (text.style.color = 'transparent'));
    const behind = (await tagline.screenshot()).toString('base64');
    const bright = await page.evaluate(async (data) => {
      const picture = new Image();
      picture.src = `data:image/png;base64,${data}`;
      await picture.decode();
      const canvas = new OffscreenCanvas(picture.width, picture.height).getContext('2d');
      canvas?.drawImage(picture, 0, 0);
      const pixels = canvas?.getImageData(0, 0, picture.width, picture.height).data ?? [];
      return pixels.filter((green, at) => at % 4 === 1 && green > 140).length;
    }, behind);
    expect(bright).toBe(0);
  });
}
