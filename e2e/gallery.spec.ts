import type { Page } from '@playwright/test';
import { drag, type Finger } from './fingers.ts';
import { expect, test } from './fixtures.ts';

// The narrowest phone; what fits there fits everywhere.
test.use({ viewport: { width: 320, height: 780 }, contextOptions: { reducedMotion: 'reduce' } });

const WHOLE_PAGE = `
  :has([data-testid=gallery]), [data-testid=gallery] {
    flex: none !important; width: 100% !important; height: auto !important;
    overflow: visible !important;
  }
  [data-testid=graphite-background] { position: absolute !important; height: 100%; }`;

/** What a text that no dictionary holds looks like, such as "common.cancel". */
const TEXT_KEY = /(?<![\w@.])[a-z][A-Za-z]+\.[a-z]\w{2,}/;

async function open(page: Page, part: string, theme = 'dark', locale = 'en') {
  await page.goto(`/gallery?part=${part}&theme=${theme}&locale=${locale}`);
  // The first one holds the choice of parts.
  await expect(page.getByTestId('gallery').locator(':scope > div > div').nth(1)).toBeVisible();
}

for (const theme of ['dark', 'light']) {
  for (const locale of ['fa', 'en']) {
    test(`every component in ${theme}, ${locale}`, async ({ page }, info) => {
      await open(page, 'theme', theme, locale);
      await page.addStyleTag({ content: WHOLE_PAGE });
      const gallery = page.getByTestId('gallery');
      const tabs = await page.getByRole('tab').allTextContents();
      for (const part of tabs.slice(0, tabs.indexOf('light'))) {
        await page.getByRole('tab', { name: part, exact: true }).click();
        await expect(page.locator('[data-card-entrance=running]')).toHaveCount(0);
        const size = await gallery.evaluate((view) => [view.scrollWidth, view.clientWidth]);
        expect.soft(size[0], `width of ${part}`).toBe(size[1]);
        expect.soft(await gallery.ariaSnapshot(), `texts of ${part}`).not.toMatch(TEXT_KEY);
        const body = await page.screenshot({ fullPage: true });
        await info.attach(`${part} ${theme} ${locale}`, { body, contentType: 'image/png' });
      }
    });
  }
}

test('a name that is too long for its room shrinks', async ({ page }) => {
  await open(page, 'calendar');
  const name = page.getByText('Thursday').first();
  expect(await name.evaluate((text) => text.scrollWidth <= text.clientWidth)).toBe(true);
  expect(await name.evaluate((text) => Number.parseFloat(text.style.fontSize))).toBeLessThan(9);
});

test('two quick presses leave a label unmarked', async ({ page }) => {
  await open(page, 'buttons');
  await page.getByRole('tab', { name: 'buttons' }).dblclick();
  expect(await page.evaluate(() => String(getSelection()))).toBe('');
});

test('the chosen tab stays in sight where its strip loses room', async ({ page }) => {
  await page.setViewportSize({ width: 400, height: 3000 });
  await open(page, 'controls', 'dark', 'fa');
  const chosen = page.getByRole('tab', { name: 'توان', exact: true }).first();
  await expect(chosen).toBeInViewport({ ratio: 1 });
  await page.setViewportSize({ width: 320, height: 3000 });
  await expect(chosen).toBeInViewport({ ratio: 1 });
});

test('segments and sliders by keyboard', async ({ page }) => {
  await open(page, 'controls');
  const tabs = page.getByRole('tablist', { name: 'Period' }).getByRole('tab');
  await tabs.nth(1).focus();
  await page.keyboard.press('ArrowRight');
  await expect(tabs.nth(2)).toBeFocused();
  await page.keyboard.press('Space');
  await expect(tabs.nth(2)).toHaveAttribute('aria-selected', 'true');

  const slider = page.getByRole('slider').first();
  await slider.focus();
  await page.keyboard.press('ArrowRight');
  await expect(slider).toHaveAttribute('aria-valuenow', '4');
  await page.keyboard.press('Home');
  await expect(slider).toHaveAttribute('aria-valuenow', '1');
});

test('a finger drags a slider and a dial, and scrolls the page past them', async ({ page }) => {
  const control = page.getByRole('slider').first();
  const scrolled = () => page.getByTestId('gallery').evaluate((view) => view.scrollTop);
  const restsAt = async () => {
    await control.hover({ trial: true });
    return scrolled();
  };
  const value = () => control.getAttribute('aria-valuenow');
  /** Between two places in the control, as parts of its width. */
  const dragFrom = async (from: Finger, to: Finger) => {
    // The page may still scroll.
    await control.hover({ trial: true });
    const { x, y, width } = (await control.boundingBox()) ?? { x: 0, y: 0, width: 0 };
    const at = ([right, down]: Finger): Finger => [x + right * width, y + down * width];
    await drag(page, [at(from), at(to)]);
  };

  await open(page, 'controls');
  await control.scrollIntoViewIfNeeded();
  let start = await restsAt();
  await dragFrom([0.5, 0.1], [1, 0.3]);
  await expect.poll(value).toBe('5');
  expect(await scrolled()).toBe(start);
  await dragFrom([0.1, 0.1], [0.1, -0.5]);
  await expect.poll(scrolled).toBeGreaterThan(start);
  expect(await value()).toBe('5');

  await page.setViewportSize({ width: 390, height: 500 });
  await open(page, 'plan');
  await control.scrollIntoViewIfNeeded();
  start = await restsAt();
  await dragFrom([0.12, 0.5], [0.12, 0.8]);
  await expect.poll(scrolled).toBeLessThan(start);
  expect(await value()).toBe('110');
  await dragFrom([0.12, 0.5], [0.12, 0.5]);
  await expect.poll(value).toBe('180');
  start = await restsAt();
  await dragFrom([0.12, 0.5], [0.5, -0.2]);
  await expect.poll(value).toBe('260');
  expect(await scrolled()).toBe(start);
});

test('a select by keyboard', async ({ page }) => {
  await open(page, 'fields');
  await page.getByRole('button', { name: 'ورزش: Select…' }).focus();
  await page.keyboard.press('Enter');
  const options = page.getByRole('radio');
  await expect(async () => {
    await page.keyboard.press('ArrowDown');
    await expect(options.first()).toBeFocused({ timeout: 2000 });
  }).toPass();
  await page.keyboard.press('ArrowDown');
  await page.keyboard.press('Enter');
  await expect(options).toHaveCount(0);
  await expect(page.getByRole('button', { name: 'ورزش: Cycling' })).toBeFocused();
});

test('a sheet by keyboard', async ({ page }) => {
  await open(page, 'sheets');
  const button = page.getByRole('button', { name: 'DSBottomSheet' });
  await button.focus();
  await page.keyboard.press('Enter');
  const dialog = page.getByRole('dialog');
  await expect(dialog.getByRole('heading')).toBeVisible();
  for (let stop = 0; stop < 6; stop += 1) {
    await page.keyboard.press('Tab');
    await expect(dialog.locator(':focus')).toHaveCount(1);
  }
  await page.keyboard.press('Escape');
  await expect(dialog).toBeHidden();
  await expect(button).toBeFocused();
});

test('rows change places by drag, along a page that scrolls, and by keyboard', async ({ page }) => {
  await open(page, 'controls');
  const row = (name: string) => page.getByRole('button', { name, exact: true });
  const places = () =>
    page
      .getByRole('button', { name: /^moveUp/ })
      .evaluateAll((buttons) => buttons.map((button) => button.ariaLabel?.replace('moveUp ', '')));
  const gallery = page.getByTestId('gallery');
  const first = row('گرم کردن');
  // The end of the list lies below the window.
  await first.evaluate((button) => button.scrollIntoView({ block: 'center' }));
  const offset = () => gallery.evaluate((view) => view.scrollTop);
  const before = await offset();
  await first.hover();
  await page.mouse.down();
  await expect(row('moveDown گرم کردن')).toBeDisabled();
  await page.mouse.move(160, 700, { steps: 5 });
  await page.mouse.move(160, 770, { steps: 5 });
  await expect.poll(offset).toBeGreaterThan(before + 100);
  await page.mouse.up();
  const place = async () => (await places()).indexOf('گرم کردن');
  await expect.poll(place).toBeGreaterThan(4);

  const dropped = await place();
  await first.focus();
  await page.keyboard.press('ArrowUp');
  await expect.poll(place).toBe(dropped - 1);
  await expect(first).toBeFocused();
});

test('a date by keyboard', async ({ page }) => {
  await open(page, 'calendar');
  const button = page.getByRole('button', { name: '1403/05/02' });
  await button.focus();
  await page.keyboard.press('Enter');
  const day = page.getByRole('slider', { name: 'Day' });
  await day.focus();
  await page.keyboard.press('ArrowDown');
  await expect(day).toHaveAttribute('aria-valuetext', '24');
  await page.keyboard.press('Tab');
  await page.keyboard.press('Tab');
  await page.keyboard.press('Enter');
  await expect(page.getByRole('button', { name: '1403/05/03' })).toBeFocused();
});

for (const [locale, days] of [
  ['fa', 7],
  ['en', -7],
] as const) {
  test(`time runs in the reading direction under the finger, ${locale}`, async ({ page }) => {
    await open(page, 'training', 'dark', locale);
    const week = page.getByRole('group');
    const numbers = new Intl.DateTimeFormat(locale === 'fa' ? 'fa-u-ca-persian' : 'en-GB', {
      day: 'numeric',
      timeZone: 'Asia/Tehran',
    });
    const selected = week.getByRole('button', { pressed: true });
    const isDay = (later: number) =>
      expect(selected).toHaveAccessibleName(
        new RegExp(` ${numbers.format(Date.now() + later * 86_400_000)}$`),
      );
    await isDay(0);
    const { x, y } = (await week.boundingBox()) ?? { x: 0, y: 0 };
    await page.mouse.move(x + 60, y + 30);
    await page.mouse.down();
    await page.mouse.move(x + 200, y + 34, { steps: 10 });
    // The button goes up over a day, which isn't selected by that.
    await page.mouse.up();
    await isDay(days);

    const handle = page.getByRole('button', { expanded: false }).last();
    await handle.hover();
    await page.mouse.down();
    await page.mouse.move(x + 150, y + 200, { steps: 10 });
    await page.mouse.up();
    await expect(page.getByRole('button', { expanded: true })).toBeVisible();
  });
}

test('dates that name their year are neither cut off nor over one another', async ({ page }) => {
  await page.setViewportSize({ width: 360, height: 780 });
  for (const [part, locale] of [
    ['lines', 'ar'],
    ['periodCharts', 'fa'],
  ] as const) {
    await open(page, part, 'dark', locale);
    const texts = page
      .locator('[dir=auto], svg text')
      .filter({ hasText: /^(\S+ \S+ |\d+\/)\d{4}$/ });
    await expect(texts).not.toHaveCount(0);
    const dates = await texts.evaluateAll((elements) =>
      elements.map((element) => {
        const range = document.createRange();
        range.selectNodeContents(element);
        const { left, right, top, bottom } = range.getBoundingClientRect();
        const edge = element.closest('svg')?.getBoundingClientRect().right ?? innerWidth;
        return { text: element.textContent, left, right, top, bottom, isCut: right > edge + 1 };
      }),
    );
    const crowded = dates.filter((one) =>
      dates.some(
        (other) =>
          one !== other &&
          Math.min(one.right, other.right) > Math.max(one.left, other.left) &&
          Math.min(one.bottom, other.bottom) > Math.max(one.top, other.top),
      ),
    );
    expect([...dates.filter(({ isCut }) => isCut), ...crowded]).toEqual([]);
  }
});
