/*
 * Checks what screen readers get from the app, in two ways. The first test opens the main screens
 * one by one in each theme and runs axe on them through findings, leaving out the rules named in
 * ACCEPTED. The second reads the browser's own accessibility tree to see whether an open sheet
 * hides the page below it. Each screen is awaited before it is checked, since an unfinished one
 * would give false results.
 */
import type { Page } from '@playwright/test';
import { expect, test } from './fixtures.ts';
import { enter, openRoute } from './people.ts';
import { lastRide } from './rides.ts';

test.use({ contextOptions: { reducedMotion: 'reduce' } });

/**
 * A failed soft check is noted and the test goes on, so a fault on the home does not hide those of
 * later screens.
 */
const softly = expect.configure({ soft: true });

/** What comes of the browser alone, or is meant. */
const ACCEPTED = {
  region: 'Phones have no landmarks.',
  'label-content-name-mismatch':
    'A label says what a press does; what is shown there is its value.',
};

/**
 * The part of axe's result that is read here.
 */
interface Finding {
  id: string;
  nodes: { html: string; any: { message: string }[] }[];
}

/**
 * Returns one line for each element at fault: the rule, the first message and up to 300 characters
 * of its markup. A clean screen gives an empty list. If an element has no message under any, that
 * place stays blank.
 */
async function findings(page: Page): Promise<string[]> {
  const found = await page.evaluate(async (accepted): Promise<Finding[]> => {
    const { axe } = window as unknown as {
      axe: { run(options: object): Promise<{ violations: Finding[] }> };
    };
    // Turns the accepted names into axe's form, such as region: { enabled: false }. They are
    // handed over as an argument because the function runs in the page and cannot see ACCEPTED.
    const rules = Object.fromEntries(accepted.map((rule) => [rule, { enabled: false }]));
    return (await axe.run({ rules, resultTypes: ['violations'] })).violations;
  }, Object.keys(ACCEPTED));
  return found.flatMap(({ id, nodes }) =>
    nodes.map(({ html, any }) => [id, any[0]?.message, html.slice(0, 300)].join(' · ')),
  );
}

for (const theme of ['dark', 'light'] as const) {
  test(`nothing keeps screen readers and weak eyes from the main screens: ${theme}`, async ({
    page,
    sandbox,
  }) => {
    const { said, button } = await enter(page, sandbox, 'athlete', 'en');
    // The dark run takes the theme as the app starts with it.
    if (theme === 'light') {
      await page.getByRole('switch', { name: said('headerParity.darkMode') }).click();
    }
    // The script lives as long as the loaded page. A full reload between the screens would take it
    // away, and findings would fail.
    await page.addScriptTag({ path: 'node_modules/axe-core/axe.min.js' });
    const check = async (name: string) => {
      // Waits for visible parts that are still loading. Those within an inert part do not count.
      await expect(page.locator(':not([inert] *)[aria-busy=true]:visible')).toHaveCount(0);
      // A screen that still fades in is fainter than it will be.
      await softly.poll(() => findings(page), { message: name }).toEqual([]);
      // Android would stop again at each of these, after the button has said it.
      const inside = page.locator('[role=button][aria-label] [aria-label]:visible');
      // Labels hidden from screen readers, or within something hidden, are left out.
      await softly(inside.and(page.locator(':not([aria-hidden=true] *)')), name).toHaveCount(0);
    };
    await check('home');
    const ride = lastRide().id;
    await openRoute(page, 'calendarStack', 'calendar');
    await expect(page.getByTestId('calendar-agenda-workout-card').first()).toBeVisible();
    await check('calendar');
    await openRoute(page, 'calendarStack', 'workoutForm', {
      data: { route: 'workout', id: ride, tab: 2 },
    });
    await expect(
      page.getByRole('button', { name: said('builder.stepActions') }).first(),
    ).toBeVisible();
    await check('builder');
    await openRoute(page, 'setting', 'setting');
    await expect(button('settings.language')).toBeVisible();
    await check('settings');
    await openRoute(page, 'calendarStack', 'workout', { id: ride });
    await expect(button('native.n4f9c701feac0')).toBeVisible();
    await check('workout');
    await button('native.n4f9c701feac0').click();
    await expect(page.getByRole('dialog')).toBeVisible();
    await check('sheet');
    await page.keyboard.press('Escape');
    await openRoute(page, 'homeTab', 'homeDashboard');
    await page
      .getByTestId('home-daily-checkin-entry')
      .getByRole('button', { name: said('dailyCheckin.title') })
      .click();
    await expect(page.getByRole('dialog', { name: said('dailyCheckin.title') })).toBeVisible();
    await check('check-in');
  });
}

test('while a sheet is open, screen readers find nothing below it', async ({ page, sandbox }) => {
  const { said, button } = await enter(page, sandbox, 'athlete', 'en');
  // The DevTools protocol works in Chromium only.
  const reader = await page.context().newCDPSession(page);
  // Returns which of two marks can be heard: the home tab, which lies below the sheet, and the
  // cancel button within it. Nodes that the browser ignores are dropped first.
  const heard = async () => {
    const { nodes } = await reader.send('Accessibility.getFullAXTree');
    const names = nodes.flatMap(({ ignored, name }) => (ignored ? [] : [name?.value]));
    return [said('tabs.home'), said('common.cancel')].filter((name) => names.includes(name));
  };
  await openRoute(page, 'calendarStack', 'workout', { id: lastRide().id });
  await button('native.n4f9c701feac0').click();
  await expect(page.getByRole('dialog')).toBeVisible();
  // The whole list is compared, so the sheet must be heard and the tab must not.
  await expect.poll(heard).toEqual([said('common.cancel')]);
  await page.keyboard.press('Escape');
  await expect.poll(heard).toEqual([said('tabs.home')]);
});
