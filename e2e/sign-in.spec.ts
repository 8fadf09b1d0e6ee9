import type { Page } from '@playwright/test';
import en from '../src/locale/texts/shell/en.json' with { type: 'json' };
import fa from '../src/locale/texts/shell/fa.json' with { type: 'json' };
import { expect, test } from './fixtures.ts';

type Key = keyof typeof fa;

const languages = { fa, en };
const ATHLETE = { mobile: '09120000001', password: 'athlete123' };
const UNKNOWN_MOBILE = '09120000009';

/** A first start in the given language, as far as the sign-in screen. */
async function start(page: Page, locale: keyof typeof languages = 'fa') {
  if (locale !== 'fa') {
    await page.goto('/favicon.ico');
    await page.evaluate(chooseLanguage, locale);
  }
  await page.goto('/');
  const said = (key: Key) => languages[locale][key];
  const button = (key: Key) => page.getByRole('button', { name: said(key), exact: true });
  const field = (key: Key) => page.getByRole('textbox', { name: said(key), exact: true });
  await expect(button('native.n4c1f73ed8563')).toBeVisible({ timeout: 20_000 });
  return {
    said,
    button,
    field,
    alert: page.getByRole('alert'),
    async enterMobile(mobile: string) {
      await field('native.ncc9ee50d286c').fill(mobile);
      await button('native.n4c1f73ed8563').dblclick();
    },
    async signIn(password: string) {
      await field('native.n9d135329ad4d').fill(password);
      await button('native.n1a55098b7972').click();
    },
    isIn: () => expect(page.getByText(said('tabs.home'), { exact: true })).toBeVisible(),
  };
}

/** Runs in the page: keeps the choice where the app looks for it when it starts. */
function chooseLanguage(locale: string): Promise<void> {
  return new Promise((resolve, reject) => {
    const opening = indexedDB.open('xelto', 1);
    opening.onerror = reject;
    opening.onupgradeneeded = () => {
      for (const table of ['keys', 'values']) opening.result.createObjectStore(table);
    };
    opening.onsuccess = () => {
      const change = opening.result.transaction('values', 'readwrite');
      change.objectStore('values').put(JSON.stringify(locale), 'async/xelto_ui_locale');
      change.oncomplete = () => {
        opening.result.close();
        resolve();
      };
    };
  });
}

test('a password signs in, once it is the right one', async ({ page, sandbox }) => {
  const { enterMobile, signIn, alert, isIn } = await start(page);
  await enterMobile('۰۹۱۲ ۰۰۰ ۰۰۰۱');
  await signIn('wrong');
  await expect(alert).toHaveText('شماره موبایل یا رمز عبور درست نیست.');
  await signIn(ATHLETE.password);
  await isIn();
  const checks = sandbox.log.filter(({ path }) => path.endsWith('/check-mobile'));
  expect(checks.map(({ body }) => body)).toEqual([{ mobile: ATHLETE.mobile }]);
});

test('a code by SMS signs in', async ({ page, sandbox }) => {
  const { enterMobile, button, field, alert, isIn } = await start(page);
  await enterMobile(ATHLETE.mobile);
  await button('authSms.useOtp').click();
  await expect(page.getByRole('button', { name: /ارسال دوباره پس از \d+ ثانیه/ })).toBeDisabled();
  const { code } = await (await fetch(`${sandbox.url}/sandbox/codes/${ATHLETE.mobile}`)).json();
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
  const { code } = await (await fetch(`${sandbox.url}/sandbox/codes/${ATHLETE.mobile}`)).json();
  await field('authSms.codeLabel').fill(code);
  await field('passwordRecovery.newPassword').fill('new-secret');
  await field('passwordRecovery.confirmPassword').fill('new-secret');
  await button('passwordRecovery.save').click();
  await button('passwordRecovery.signIn').click();
  await signIn('new-secret');
  await isIn();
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

test('the way in, in English', async ({ page }) => {
  const { enterMobile, signIn, isIn } = await start(page, 'en');
  await enterMobile(ATHLETE.mobile);
  await signIn(ATHLETE.password);
  await isIn();
});
