import { expect, test } from './fixtures.ts';
import { enter, keptTexts, reader } from './people.ts';

test('the three languages, without a reload and for good', async ({ page, sandbox }) => {
  const app = await enter(page, sandbox, 'athlete');
  await app.button('headerParity.settings').click();
  await app.button('settings.language').dblclick();
  const loadedAt = () => page.evaluate(() => performance.timeOrigin);
  const before = await loadedAt();
  const told = () => sandbox.log.findLast(({ path }) => path.endsWith('/account/locale'))?.body;
  for (const [locale, name] of [
    ['en', 'English'],
    ['ar', 'العربية'],
    ['fa', 'فارسی'],
    ['en', 'English'],
  ] as const) {
    await page.getByRole('radio', { name }).click();
    await expect(page.getByRole('radio', { name })).toBeChecked();
    const { said, button } = reader(page, locale);
    await expect(page.getByText(said('settings.languageHint'))).toBeVisible();
    const home = await button('tabs.home').boundingBox();
    const records = await button('tabs.records').boundingBox();
    expect((home?.x ?? 0) < (records?.x ?? 0)).toBe(locale === 'en');
    await expect.poll(told).toEqual({ locale });
  }
  expect(await loadedAt()).toBe(before);

  const { button } = reader(page, 'en');
  await button('headerParity.back').click();
  await expect(button('settings.appearance')).toBeVisible();
  await page.reload();
  await expect(button('tabs.home')).toBeVisible();
});

test('a language that can’t be fetched is told as such', async ({
  page,
  context,
  sandbox,
  expectedErrors,
}) => {
  expectedErrors.push(/ERR_INTERNET_DISCONNECTED/);
  const { button, said } = await enter(page, sandbox, 'athlete');
  await button('headerParity.settings').click();
  await button('settings.language').dblclick();
  await context.setOffline(true);
  await page.getByRole('radio', { name: 'English' }).click();
  await expect(page.getByText(said('native.n655951ca9eef'))).toBeVisible();
  await context.setOffline(false);
  await page.getByRole('radio', { name: 'English' }).click();
  await expect(page).toHaveTitle('Language · Xelto');
});

test('light and dark, from the header and the settings, for good', async ({ page, sandbox }) => {
  const { button, said } = await enter(page, sandbox, 'athlete');
  const dark = page.getByRole('switch', { name: said('headerParity.darkMode') });
  await expect(dark).toBeChecked();
  await dark.click();
  await expect(dark).not.toBeChecked();
  await expect.poll(() => keptTexts(page)).toContain('"light"');
  await expect.poll(() => keptTexts(page)).not.toContain('"dark"');
  await page.reload();
  await expect(dark).not.toBeChecked();
  await button('headerParity.settings').click();
  await button('settings.appearance').click();
  const graphite = page.getByRole('radio', { name: said('settings.themeGraphite') });
  await expect(graphite).not.toBeChecked();
  await graphite.click();
  await expect(graphite).toBeChecked();
  await expect(dark).toBeChecked();
  await expect.poll(() => keptTexts(page)).not.toContain('"light"');
  await page.reload();
  await expect(dark).toBeChecked();
});

test('a double tap goes one page on, or one back', async ({ page, sandbox }) => {
  const { button } = await enter(page, sandbox, 'athlete');
  const zones = button('athleteSettings.menu.zones');
  // Stands where the menu before it has the row that leads here.
  const power = button('display.sc747d8f2b91c');
  const back = button('headerParity.back');
  await button('headerParity.settings').click();
  await zones.click();
  await power.click();
  await back.dblclick({ delay: 50 });
  await expect(power).toBeVisible();
  await back.click();
  await zones.dblclick({ delay: 50 });
  await expect(power).toBeVisible();
});
