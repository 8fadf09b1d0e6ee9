/*
 * Drives the app by keys and checks after each step which element has the focus. Most tests press
 * Enter on a control, look at what focused finds, and then go back or press Escape to see where
 * the focus returns. Text or name is often checked together with the role, since a button and the
 * view it opens can share a label. The checks retry, so they also wait for a screen or sheet to
 * finish opening.
 */
import type { Page } from '@playwright/test';
import { LONELY_COACH_ID } from '../sandbox/data/people.ts';
import { expect, test } from './fixtures.ts';
import { enter, openRoute, personOf } from './people.ts';
import { lastRide } from './rides.ts';

test.use({ contextOptions: { reducedMotion: 'reduce' } });

/** What the keyboard and screen readers go on at. */
const focused = (page: Page) => page.locator(':focus');

test('a new screen is begun at its heading, and the one below goes on where it was left', async ({
  page,
  sandbox,
}) => {
  const { notices, button, said } = await enter(page, sandbox, 'athlete', 'en');
  await notices.focus();
  await page.keyboard.press('Enter');
  await expect(focused(page)).toHaveText(said('headerParity.notifications'));
  await page.goBack();
  await expect(focused(page)).toHaveAccessibleName(/^Notifications/);
  // The name alone could also fit the heading of the screen just left, so the role shows that it
  // is the button.
  await expect(focused(page)).toHaveRole('button');
  // A tab is still there.
  await button('tabs.calendar').press('Enter');
  await expect(focused(page)).toHaveAccessibleName(said('tabs.calendar'));
});

test('the check-in leads from question to question, and on to what becomes of the answers', async ({
  page,
  sandbox,
  fail,
  letGo,
}) => {
  const { button, said } = await enter(page, sandbox, 'athlete', 'en');
  const start = page.getByRole('button', { name: said('dailyCheckin.title') });
  // Pressing a key does not wait for a button to be enabled, and Enter on a disabled one would be
  // lost.
  await expect(start).toBeEnabled();
  await start.press('Enter');
  const form = page.getByTestId('daily-checkin-scenic');
  // Each name is the question that follows the answer, not the one being answered. The first pass
  // answers the opening question and expects energy. After the third pass mental_stress is on the
  // screen, and the step below the loop answers it.
  for (const question of ['energy', 'muscle_soreness', 'mental_stress']) {
    await form.getByRole('radio').first().press('Enter');
    await button('dailyCheckin.experience.continue').press('Enter');
    await expect(focused(page)).toHaveText(said(`dailyCheckin.question.${question}`));
  }
  await form.getByRole('radio').first().press('Enter');
  await button('dailyCheckin.experience.continue').press('Enter');
  await expect(focused(page)).toHaveText(said('dailyCheckin.experience.finalQuestion'));

  await form.getByRole('radio', { name: said('dailyCheckin.no'), exact: true }).press('Enter');
  // The held request keeps the pending state on the screen until letGo, so that it can be checked
  // without a race.
  await fail({ match: 'PUT *daily-checkin*', hold: true });
  await button('dailyCheckin.save').press('Enter');
  await expect(focused(page)).toHaveText(said('dailyCheckin.pending'));
  await letGo();
  await expect(focused(page)).toHaveText(said('dailyCheckin.experience.savedDetail'));
});

test('what opened a sheet gets the focus back from the one that followed on it', async ({
  page,
  sandbox,
}) => {
  const { said } = await enter(page, sandbox, 'athlete', 'en');
  const data = { route: 'workout', id: lastRide().id, tab: 2 };
  await openRoute(page, 'calendarStack', 'workoutForm', { data });
  // The second of these buttons is taken, so a focus that merely falls back to the first would be
  // noticed.
  const actions = page.getByRole('button', { name: said('builder.stepActions') }).nth(1);
  await actions.press('Enter');
  await page.getByRole('button', { name: said('builderParity.edit'), exact: true }).press('Enter');
  // The text field shows that the editing sheet is open. Escape sent earlier could close the first
  // sheet instead.
  await expect(page.getByRole('dialog').getByRole('textbox').first()).toBeVisible();
  await page.keyboard.press('Escape');
  // The edit button belonged to the sheet that has gone, so the focus has to return past it to
  // what opened the first one.
  await expect(actions).toBeFocused();
});

test('the page below a sheet stays where it was scrolled to', async ({ page, sandbox }) => {
  const { button } = await enter(page, sandbox, 'athlete', 'en');
  await openRoute(page, 'calendarStack', 'workout', { id: lastRide().id });
  const feeling = button('native.n4f9c701feac0');
  // The distance from the top of the viewport, or 0 while the button has no box.
  const top = async () => (await feeling.boundingBox())?.y ?? 0;
  // The wheel scrolls what lies under the pointer. With the button at 640, for example, a turn of
  // 540 brings it to 100.
  await feeling.hover();
  // Half of it is out of sight then.
  await page.mouse.wheel(0, (await top()) - 100);
  await expect.poll(top).toBe(100);
  // The press goes to bare coordinates, 60 pixels below the button's top edge, because a locator's
  // click may scroll the page first and spoil the position.
  await page.mouse.click(100, 160);
  await expect(page.getByRole('dialog')).toBeVisible();
  await page.keyboard.press('Escape');
  await expect(feeling).toBeFocused();
  // Read once and without retrying: when the focus is back, the page must already stand where it
  // was.
  expect(await top()).toBe(100);
});

test('the shortcuts are begun at their day, and their plus goes on where nothing was chosen', async ({
  page,
  sandbox,
}) => {
  const { button, said } = await enter(page, sandbox, 'athlete', 'en');
  await button('fab.add').press('Enter');
  // Only the beginning is fixed, since the day follows it.
  await expect(focused(page)).toHaveText(/^Add to /);
  await page.keyboard.press('Escape');
  await expect(button('fab.add')).toBeFocused();
  await button('fab.add').press('Enter');
  await button('native.n055b04ab6432').press('Enter');
  await expect(focused(page)).toHaveAccessibleName(said('native.n055b04ab6432'));
  await page.goBack();
  // It takes the bar's place, and with it that of its own button.
  await button('native.n6e42b0df8b73').press('Enter');
  await expect(focused(page)).toHaveAccessibleName(said('native.n6e42b0df8b73'));
  // The group bears the same name as the button that opened it, and the role tells the two apart.
  await expect(focused(page)).toHaveRole('group');
});

test('a button that goes with its view hands the focus to the one that leads back', async ({
  page,
  sandbox,
}) => {
  const { button, said } = await enter(page, sandbox, 'athlete', 'en');
  await openRoute(page, 'calendarStack', 'recordWorkout');
  await button('recorder.largeNumbers').press('Enter');
  await expect(button('recorder.fullView')).toBeFocused();
  // Sent to whatever has the focus, so this also proves that the button found there works.
  await page.keyboard.press('Enter');
  await expect(button('recorder.largeNumbers')).toBeFocused();

  await openRoute(page, 'homeTab', 'PowerZone');
  // The label is only the start of the name. The same pattern finds the button and the text field
  // that takes its place.
  const name = new RegExp(`^${said('athleteSettings.powerEditor.editName')}`);
  const zone = page.getByRole('button', { name }).nth(1);
  await zone.press('Enter');
  await expect(page.getByRole('textbox', { name })).toBeFocused();
  await page.keyboard.press('Enter');
  await expect(zone).toBeFocused();
});

test('where what had the focus goes, the keyboard goes on at what came in its place', async ({
  page,
  sandbox,
}) => {
  const { button, said } = await enter(page, sandbox, 'athlete', 'en');
  await button('fab.add').press('Enter');
  await button('native.n055b04ab6432').press('Enter');
  await button('annualPlan.program.edit').press('Enter');
  await expect(focused(page)).toHaveText(said('annualPlan.wizard.steps.initialInfo'));

  // The keys stay in what lies on top, also above another sheet.
  await button('annualPlan.wizard.continue').press('Enter');
  await page.getByRole('button', { name: said('native.n7a6c34f8f584') }).press('Enter');
  const date = page.getByRole('button', { name: new RegExp(`^${said('native.n3269d1b67747')} `) });
  await date.press('Enter');
  // Tab must not be pressed before the date sheet is there, or it would move within the sheet
  // below.
  await expect(page.getByRole('slider', { name: said('dsControls.year') })).toBeVisible();
  await page.keyboard.press('Tab');
  await expect(focused(page)).toHaveAccessibleName(said('dsControls.year'));
  // Closes the upper sheet alone: the date button in the lower one has the focus again, and a
  // second Escape closes that one too.
  await page.keyboard.press('Escape');
  await expect(date).toBeFocused();
  await page.keyboard.press('Escape');
  // Until it has gone, the sheet keeps the keys to itself.
  await expect(page.getByRole('dialog')).toHaveCount(0);

  await openRoute(page, 'calendarStack', 'add', { data: { date: '2025-03-02' } });
  await page.getByRole('button', { name: 'Bike', exact: true }).press('Enter');
  // The sport's button goes with the choice, and the heading of the next step takes over.
  await expect(focused(page)).toHaveText('Workout Bike');
  await expect(focused(page)).toHaveRole('heading');

  await openRoute(page, 'calendarStack', 'recordWorkout');
  const speed = page.getByRole('button', { name: /^Speed/ });
  await speed.press('Enter');
  // Here the focus must stay on the speed button through its own press.
  await expect(speed).toBeFocused();

  // Signs in as another person on the same page. The earlier said still fits, as both use English.
  const coach = await enter(page, sandbox, personOf(LONELY_COACH_ID), 'en');
  await coach.notices.press('Enter');
  await page.getByRole('button', { name: said('notices.decline') }).press('Enter');
  await expect(focused(page)).toHaveAccessibleName(/declined/);
});

test('the frame of the focus is whole around a row that fills its card', async ({
  page,
  sandbox,
}) => {
  const { said } = await enter(page, sandbox, 'athlete', 'en');
  await openRoute(page, 'setting', 'language');
  await expect(focused(page)).toHaveText(said('settings.language'));
  // A key press makes the browser treat the focus as one of the keyboard, and the focus given by
  // script below is then drawn with its outline.
  await page.keyboard.press('Tab');
  const row = page.getByRole('radio', { name: 'English' });
  // How far the outline's outer edge lies beyond the row. An offset of -3 with a width of 2 gives
  // -1, inside the row, where the card cannot cut it off. An offset of 2 with the same width gives
  // 4, outside.
  const beyond = () =>
    row.evaluate((element) => {
      const { outlineOffset, outlineWidth } = getComputedStyle(element);
      return Number.parseFloat(outlineOffset) + Number.parseFloat(outlineWidth);
    });
  await row.focus();
  expect(await beyond()).toBeLessThan(0);
  // The focus leaves the row, and the same sum turns positive, so the inward outline belongs to
  // the focused state.
  await page.keyboard.press('Shift+Tab');
  expect(await beyond()).toBeGreaterThan(0);
});
