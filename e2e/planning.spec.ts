/*
 * Drives the workout forms in the browser and compares what they show with what the sandbox server
 * has kept. The tests sign in as the sample athlete, choose a sport through startFor and go on to
 * a quick or a structured workout. Those that save use one shared title, by which both the card
 * and the server's copy are found again. The helpers take the reader that enter returns, since it
 * turns text keys into the words on the screen.
 */
import type { Page } from '@playwright/test';
import { expect, type Sandbox, test } from './fixtures.ts';
import { agree, enter, type reader } from './people.ts';
import { planned, skipFeeling, workoutCard } from './plans.ts';

// A press waits until the page stands still, and there are many.
test.use({ contextOptions: { reducedMotion: 'reduce' } });

type App = ReturnType<typeof reader>;

/**
 * Becomes part of a regular expression in workoutCard, so it must hold no characters that mean
 * something there.
 */
const TITLE = 'تپه‌های صبح';

/**
 * Ends where the kind of workout is chosen, and the caller goes on from there. The first match is
 * taken because Playwright refuses to click when several buttons have the name.
 */
async function startFor(page: Page, { button }: App, sport: string) {
  await button('fab.add').click();
  await button('native.n811715533106').click();
  await page.getByRole('button', { name: sport, exact: true }).first().click();
}

/**
 * Asks the server anew on each call. The result is a list, and toMatchObject compares its length
 * too, so a second workout with the title fails the tests that expect one.
 */
const stored = (sandbox: Sandbox) => planned(sandbox, TITLE);

/** The other buttons of a card, which are named after the workout as well, stand behind it. */
const card = (page: Page) => workoutCard(page, TITLE);
const tab = (page: Page, { said }: App, key: string) =>
  page.getByRole('tab', { name: said(key), exact: true });

/**
 * The distance is first a button and then a text box under the same label, so the role tells them
 * apart. The text is in kilometres, in Persian or Latin digits, while the server keeps metres:
 * "30" would be 30,000.
 */
async function finish(page: Page, { said }: App, kilometres: string) {
  await page.getByRole('checkbox', { name: said('manualEntry.completedCheckbox') }).click();
  await page.getByRole('button', { name: said('measurePicker.distance') }).click();
  await page.getByRole('textbox', { name: said('measurePicker.distance') }).fill(kilometres);
  await page.keyboard.press('Enter');
}

test('a session is planned, and noted down once it was done', async ({ page, sandbox }) => {
  const app = await enter(page, sandbox, 'athlete');
  const { button, field } = app;
  await startFor(page, app, 'دویدن');
  await button('addWorkout.quick').click();
  await field('measurePicker.workoutName').fill(TITLE);
  await button('manualEntry.savePlan').click();
  await expect(card(page)).toBeVisible();
  // One look is enough, as the card is already there. Both nulls show that a plan alone counts as
  // neither distance covered nor an outcome.
  expect(await stored(sandbox)).toMatchObject([{ distance: null, athlete_outcome: null }]);

  await card(page).click();
  await button('native.n9c1d6d71c9b1').click();
  await button('native.nbba3f70b5470').click();
  await finish(page, app, '۴۲٫۱۹۵');
  await button('manualEntry.saveChanges').click();
  // The card existed before this save and can't tell when it is through, so the server is asked
  // until the figures arrive. 42.195 km has to be 42,195 m in both places.
  await expect
    .poll(() => stored(sandbox))
    .toMatchObject([
      { distance: 42_195, athlete_outcome: { status: 'completed', distance_meters: 42_195 } },
    ]);
});

test('a save that fails halfway leaves one workout, and is finished by the next', async ({
  page,
  sandbox,
  fail,
}) => {
  const app = await enter(page, sandbox, 'athlete');
  const { button, field, alert } = app;
  await startFor(page, app, 'دوچرخه‌سواری');
  await button('addWorkout.quick').click();
  await field('measurePicker.workoutName').fill(TITLE);
  await finish(page, app, '30');
  await fail({ match: 'PUT */outcome', status: 500, times: 1 });
  await button('manualEntry.saveDone').click();
  await expect(alert).toBeVisible();
  // Another sport is another form, to which nothing typed goes along, but the same workout.
  agree(page);
  // A browser dialog that comes up here is accepted by the listener just added. Playwright
  // dismisses dialogs that nobody listens to, which could call off the change of sport.
  await page.getByRole('tab', { name: 'دویدن' }).click();
  await field('measurePicker.workoutName').fill(TITLE);
  await finish(page, app, '12');
  await button('manualEntry.saveDone').click();
  await expect(card(page)).toBeVisible();
  // A second workout would make the list too long, and a leftover of the first form would show as
  // 30,000 m or as another sport.
  expect(await stored(sandbox)).toMatchObject([
    { workout_type_id: 1, athlete_outcome: { distance_meters: 12_000 } },
  ]);
});

test('a structured workout is built, changed, and found again after a reload', async ({
  page,
  sandbox,
}) => {
  const app = await enter(page, sandbox, 'athlete');
  const { said, button, field } = app;
  await startFor(page, app, 'دوچرخه‌سواری');
  await button('addWorkout.structured').click();
  // Pressed while the form is still empty: it must answer with a text and stay open, since the
  // title is filled in on the same screen next. The same button saves once there is a step.
  await button('native.nc8e3687ad476').click();
  await expect(page.getByText(said('native.nb876b8c46e17'))).toBeVisible();
  await field('native.n650d47559dca').fill(TITLE);
  await button('builder.addStep').click();
  await button('display.safd09ad648e1').click();
  await button('native.nc8e3687ad476').click();

  await card(page).click();
  await button('native.n9c1d6d71c9b1').click();
  await button('native.nbba3f70b5470').click();
  const load = page.getByRole('textbox', { name: `TSS · ${said('native.n82ec67c14936')}` });
  // Waits for the form's own number first, as one that came later could replace what is typed
  // below.
  await expect(load).toHaveValue(/\d/);
  await load.fill('۷۷');
  // Goes to another tab and back, to see that the typed load outlives the switch. It is typed as
  // ۷۷ and reads back as 77.
  await tab(page, app, 'native.n9ff07a9234b7').click();
  await tab(page, app, 'native.ncebbc87403bf').click();
  await expect(load).toHaveValue('77');
  await button('native.n272639c6e9e6').click();
  // The form is out of reach as soon as it saves.
  await expect(page.getByText(said('native.nb6e7a1e357e3'))).toBeVisible();

  await page.reload();
  await app.isIn();
  await button('tabs.calendar').click();
  await card(page).click();
  await expect(page.getByText('77', { exact: true }).last()).toBeVisible();
  const [workout, ...others] = await stored(sandbox);
  expect(others).toEqual([]);
  expect(workout).toMatchObject({ tss_planned: 77, workout_type_id: 2 });
  // The last block is a repeated one, so its length counts repetitions and not seconds.
  expect(workout.structure.structure.at(-1).length).toEqual({ value: 5, unit: 'repetition' });
});

test('a workout is described by voice, changed by a wish, and taken into the builder', async ({
  page,
  sandbox,
}) => {
  await page.context().grantPermissions(['microphone']);
  const app = await enter(page, sandbox, 'athlete');
  const { said, button, field } = app;
  await startFor(page, app, 'دوچرخه‌سواری');
  await button('addWorkout.structured').click();
  await button('workoutFormUi.voice').click();
  await button('native.n85168f95dd5b').click();
  // Lets the counter move first, so that there is something recorded when it is stopped.
  await expect(page.getByText('00:01')).toBeVisible();
  await button('native.n75d012fac236').click();
  const wish = field('native.n0461249fd084');
  // The spoken words land in the field where a wish can also be typed. The check repeats until
  // they have come.
  await expect(wish).toHaveValue(/پنج تا چهار دقیقه آستانه/);
  await button('workoutBuilder.ai.generate').click();
  await expect(page.getByText(said('workoutBuilder.ai.previewReady'))).toBeVisible();

  await wish.fill('تکرارها را به شش برسان');
  await button('workoutBuilder.ai.revise').click();
  // The emptied field is the sign to go on; applying sooner could take the first proposal. The
  // spoken wish had five repetitions and the revision asks for six, so 6× below shows which one
  // was taken.
  await expect(wish).toHaveValue('');
  await button('workoutBuilder.ai.apply').click();
  await expect(field('native.n650d47559dca')).toHaveValue('تناوب آستانه');
  await expect(page.getByText('6×', { exact: true })).toBeVisible();
});

test('a marathon is noted down to the metre, and stays so when only its notes change', async ({
  page,
  sandbox,
}) => {
  const app = await enter(page, sandbox, 'athlete');
  const { said, button, field } = app;
  const slider = (key: string) => page.getByRole('slider', { name: said(key), exact: true });
  // The text is a template and said returns it raw, so the label is put in by hand.
  const edit = (key: string) =>
    page.getByRole('button', { name: said('measurePicker.edit').replace('{{label}}', said(key)) });
  const list = (key: string) => page.getByRole('combobox', { name: said(key), exact: true });

  await startFor(page, app, 'دویدن');
  await button('addWorkout.quick').click();
  await page.getByRole('checkbox', { name: said('manualEntry.completedCheckbox') }).click();
  await field('measurePicker.workoutName').fill(TITLE);
  // Drags a minute for every eight points, which the list then makes exact.
  await slider('measurePicker.time').hover({ position: { x: 20, y: 50 } });
  await page.mouse.down();
  // The box is measured from the window and the hover from the slider's corner, so x + 20 is the
  // point where the mouse went down. From there 31 minutes take 31 × 8 = 248 points.
  const { x = 0, y = 0 } = (await slider('measurePicker.time').boundingBox()) ?? {};
  await page.mouse.move(x + 20 + 8 * 31, y + 50, { steps: 10 });
  await page.mouse.up();
  await button('durationPicker.open').click();
  await expect(page.getByRole('dialog').getByText('00:31:00')).toBeVisible();
  // The dragged 31 minutes are left alone. With 3 hours and 12 seconds that makes 10,800 + 1,860 +
  // 12 = 12,672 seconds, the total expected below.
  await list('durationPicker.hours').selectOption('03');
  await list('durationPicker.seconds').selectOption('12');
  await button('durationPicker.confirm').click();
  // Keys go to whatever has the focus, so an input must have it before the typing starts.
  const type = async (key: string, text: string) => {
    await edit(key).click();
    await page.locator('input:focus').waitFor();
    // A field that opens selects what is in it a moment later.
    await page.evaluate(() => new Promise((resolve) => setTimeout(resolve, 50)));
    await page.keyboard.type(text);
  };
  await type('measurePicker.distance', '۴۲٫۱۹۵');
  await type('manualEntry.load', '287');
  await button('manualEntry.saveDone').click();
  await card(page).waitFor();

  // Used for both checks, after the first save and after the notes change, so a drift of any of
  // the three fails the second.
  const figures = { total_time: 12_672, distance: 42_195, tss_actual: 287 };
  expect(await stored(sandbox)).toMatchObject([figures]);
  await page.reload();
  await app.isIn();
  await button('tabs.calendar').click();
  await card(page).click();
  // This workout is done, so the question about it comes up and has to be gone before the next
  // buttons are pressed.
  await skipFeeling(page, app);
  await button('native.n9c1d6d71c9b1').click();
  await button('native.nbba3f70b5470').click();
  await expect(edit('measurePicker.time')).toHaveText('03:31:12');
  await expect(edit('measurePicker.distance')).toContainText('42.195');
  await expect(edit('manualEntry.load')).toContainText('287');
  // 12,672 s over 42.195 km is about 300.3 s per kilometre, just above five minutes. Working the
  // time out again from a rounded 5:00 would give 12,658.5 s, which the last check would notice.
  await expect(list('pacePicker.minutes')).toHaveValue('5');
  const description = 'باد از روبه‌رو';
  await field('manualEntry.notes').fill(description);
  await button('manualEntry.saveChanges').click();
  await expect(button('manualEntry.saveChanges')).toBeHidden();
  await expect.poll(() => stored(sandbox)).toMatchObject([{ ...figures, description }]);
});
