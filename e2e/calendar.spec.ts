/*
 * The calendar is used while the sandbox refuses, holds back or drops chosen requests, to see what
 * the app shows before and after the server's word. One test runs for an athlete in English and
 * for a coach in Persian, and goes through paging, ticking, uploading and deleting. The other two
 * switch athletes while answers are held, and feed the app lists with holes and numeric titles.
 * Each failure is set just before the step it is meant for and lifted before the step that should
 * succeed.
 */
import type { Page } from '@playwright/test';
import type { Role } from '../sandbox/data/people.ts';
import { expect, test } from './fixtures.ts';
import { enter, people, type reader } from './people.ts';
import { plan } from './plans.ts';

// A press waits until the page stands still, and there are many.
test.use({ contextOptions: { reducedMotion: 'reduce' } });

type App = ReturnType<typeof reader>;

const ATHLETE = 'علی رضایی';
const ATHLETE_ID = 102;

async function choose(page: Page, athlete: string) {
  // The button of the closed picker bears the name of whoever is chosen now, so both names have to
  // match. An athlete with another name needs adding here.
  const chosen = /^(سارا محمدی|علی رضایی)$/;
  await page.getByRole('button', { name: chosen, expanded: false }).click();
  // The same name may stand on the picker's button as well; the last one is the entry in the
  // opened list.
  await page.getByRole('button', { name: athlete, exact: true }).last().click();
}

const workouts = (page: Page) => page.getByTestId('calendar-agenda-workout-card');

/** A run of the last minute, as a watch writes it: one that began earlier may be of yesterday. */
function recordedRun() {
  const start = Date.now() - 60_000;
  // Sixty points, one second apart: the first is a minute old, the last (59) one second old, so
  // none lies in the future.
  const points = Array.from({ length: 60 }, (_, at) => {
    const time = new Date(start + at * 1000).toISOString();
    return `<Trackpoint><Time>${time}</Time><HeartRateBpm><Value>140</Value></HeartRateBpm></Trackpoint>`;
  });
  const track = `<Activity Sport="Running"><Lap><Track>${points.join('')}</Track></Lap></Activity>`;
  return { name: 'run.tcx', mimeType: '', buffer: Buffer.from(track) };
}

async function upload(page: Page, { button, said }: App, files: ReturnType<typeof recordedRun>[]) {
  await button('headerParity.upload').click();
  // The wait begins before the press that opens the chooser, or the event could pass unnoticed. It
  // is awaited only after that press.
  const choosing = page.waitForEvent('filechooser');
  await page.getByRole('dialog').getByText(said('native.nf6209900841e')).click();
  await (await choosing).setFiles(files);
}

// Role, language, the athlete whose calendar is used, and what an uploaded run is called in that
// language.
for (const [role, locale, athleteId, runTitle] of [
  ['athlete', 'en', people.athlete.id, 'Run'],
  ['coach', 'fa', ATHLETE_ID, 'دویدن'],
] as [Role, 'en' | 'fa', number, string][]) {
  test(`what the ${role} does in the calendar is seen at once, or said not to be done`, async ({
    page,
    sandbox,
    fail,
    letGo,
    recover,
  }) => {
    await plan(sandbox, { title: 'Hill repeats', total_time_planned: 3600 }, athleteId);
    const app = await enter(page, sandbox, role, locale);
    const { said, button } = app;
    await button('tabs.calendar').click();
    await expect(workouts(page).first()).toBeVisible();
    if (role === 'coach') await choose(page, ATHLETE);

    await expect(workouts(page).first()).toBeVisible();
    const back = page.getByRole('button', { name: said('dsControls.previousMonth') });
    // Goes back one year and eleven months without waiting for any month in between. The loading
    // notice has to go, and workouts have to be drawn there too.
    for (let month = 0; month < 23; month += 1) await back.press('Enter');
    await expect(page.getByText(said('calendar.state.loading'))).toHaveCount(0);
    await expect(workouts(page).first()).toBeVisible();
    await button('calendarParity.views.today').click();

    // Ticked at once, and not ticked any more when the server refuses it.
    const box = page.getByRole('checkbox', { name: /Hill repeats/ });
    await expect(box).not.toBeChecked();
    // The refusal is held until letGo, so a tick seen before that comes from the app itself and
    // not from an answer. It counts for one request; the next goes through.
    await fail({ match: 'PUT */outcome', hold: true, status: 500, times: 1 });
    // The second press of a quick pair must not take the tick away again.
    await box.dblclick();
    await expect(box).toBeChecked();
    await letGo();
    await expect(app.alert).toContainText(said('workoutOutcome.error'));
    await expect(box).not.toBeChecked();
    await box.click();
    await page
      .getByRole('radio', { name: said('workoutDetail.feeling.labels.strong'), exact: true })
      .click();
    await expect(app.alert).toHaveCount(0);
    // Now the request gets no answer at all. The sheet stays open with its choice, so the same
    // button can save once the failure is lifted.
    await fail({ match: 'PATCH */workout/*', drop: true });
    await button('native.n8cfe257aece4').click();
    await expect(app.alert.last()).toContainText(said('workoutOutcome.error'));
    await recover();
    await button('native.n8cfe257aece4').click();
    await expect(page.getByRole('dialog')).toHaveCount(0);
    await expect(box).toBeChecked();

    const title = page.getByText(runTitle, { exact: true });
    const run = workouts(page).filter({ has: title });
    // With none at the start, exactly one at the end shows that the refused upload left nothing
    // behind and the second was added once.
    await expect(run).toHaveCount(0);
    // The text looked for is the server's own message, not one of the app's.
    await fail({ match: 'POST */upload-tcx-file', status: 422, body: { message: 'Too old' } });
    await upload(page, app, [recordedRun()]);
    await expect(page.getByText('Too old')).toBeVisible();
    await recover();
    await upload(page, app, [recordedRun()]);
    await expect(run).toHaveCount(1);

    const remove = async () => {
      // The button is held down for a second, as a long press, to reach the removal.
      await run.click({ delay: 1000 });
      await button('native.n59ca629220a6').click();
      await button('native.n13159f8c7432').click();
    };
    await fail({ match: 'DELETE */workout/*', status: 403, body: { message: 'Not yours' } });
    await remove();
    await expect(page.getByText('Not yours')).toBeVisible();
    // A refused removal leaves the run in its place.
    await expect(run).toHaveCount(1);
    await recover();
    await remove();
    await expect(run).toHaveCount(0);
  });
}

test('a coach who goes on to another athlete never sees the days of the one before', async ({
  page,
  sandbox,
  fail,
  letGo,
}) => {
  const { button, said } = await enter(page, sandbox, 'coach');
  await button('tabs.calendar').click();
  // Text of her first workout, by which she is recognised after the way to the other athlete and
  // back.
  const hers = (await workouts(page).first().textContent()) ?? '';
  // While all these answers are held, any card on the screen could only be left over from the
  // athlete before.
  await fail({ match: 'GET */calendar/user/*', hold: true });
  await choose(page, ATHLETE);
  await expect(page.getByText(said('calendar.state.loading'))).toHaveCount(7);
  await expect(workouts(page)).toHaveCount(0);
  // What the phone keeps of her may stand there at once.
  await choose(page, 'سارا محمدی');
  await letGo();
  await expect(workouts(page).filter({ hasText: hers }).first()).toBeVisible();
});

test('holes in the server’s lists and titles that are numbers keep no day away', async ({
  page,
  sandbox,
}) => {
  // JSON.parse calls this for each value, the innermost first. A list with an item that has an id
  // gets a null in front, so [{ id: 7 }] becomes [null, { id: 7 }]; lists of plain values stay as
  // they are. Each title and full name becomes the number 1405.
  const odd = (key: string, value: unknown) => {
    if (Array.isArray(value)) return value.some((item) => item?.id) ? [null, ...value] : value;
    return key === 'title' || key === 'full_name' ? 1405 : value;
  };
  // From the first answer on: the app would go on with what it keeps of a better one.
  await page.route('**/api/**', async (route) => {
    const response = await route.fetch();
    await route.fulfill({ response, json: JSON.parse(await response.text(), odd) });
  });
  const { button } = await enter(page, sandbox, 'coach');
  await button('tabs.calendar').click();
  await expect(workouts(page).first()).toContainText('1405');
  await page.getByRole('button', { name: '1405', expanded: false }).first().click();
  await expect(page.getByRole('dialog').getByText('1405').first()).toBeVisible();
});
