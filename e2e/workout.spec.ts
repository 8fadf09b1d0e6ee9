import type { Page } from '@playwright/test';
import { expect, type Sandbox, test } from './fixtures.ts';
import { enter, type reader } from './people.ts';
import { plan, skipFeeling, workoutCard } from './plans.ts';

// A press waits until the page stands still, and there are many.
test.use({ contextOptions: { reducedMotion: 'reduce' } });

type App = ReturnType<typeof reader>;

const TITLE = 'تپه‌های صبح';

/** The other buttons of a card, which are named after the workout as well, stand behind it. */
const card = (page: Page) => workoutCard(page, TITLE);

async function openFromCalendar(page: Page, { button }: App) {
  await button('tabs.calendar').click();
  await card(page).click();
  await expect(page.getByRole('heading', { name: TITLE })).toBeVisible();
}

const writes = (sandbox: Sandbox, method: string) =>
  sandbox.log.filter((request) => request.method === method && /workout/.test(request.path));

test('what became of a workout can be told in every way, also on a bad line', async ({
  page,
  sandbox,
  fail,
  recover,
}) => {
  // Who has said how hard it was isn't asked again.
  await plan(sandbox, { title: TITLE, total_time_planned: 3600, rpe: 5 });
  const app = await enter(page, sandbox, 'athlete');
  const { said, button, field, alert } = app;
  // The calendar's cards below say the same.
  const shows = (key: string) =>
    expect(page.getByText(said(key), { exact: true }).last()).toBeVisible();
  const choose = async (way: string) => {
    await button('workoutOutcome.edit').or(button('workoutOutcome.title')).click();
    await button('workoutOutcome.back').click();
    await button(way).click();
  };
  await openFromCalendar(page, app);

  await choose('workoutOutcome.quick');
  await field('workoutOutcome.note').fill('باد شدید');
  await fail({ match: 'PUT */outcome', status: 500 });
  await button('workoutOutcome.save').click();
  await expect(alert).toHaveText(said('workoutOutcome.error'));
  await recover();
  await fail({ match: 'PUT */outcome', delay: 1500, times: 1 });
  await button('workoutOutcome.save').dblclick();
  await shows('workoutOutcome.quickBadge');

  await choose('workoutOutcome.manual');
  await field('actualEntry.duration').fill('۴۵٫۵');
  await button('workoutOutcome.save').click();
  await shows('workoutOutcome.manualBadge');
  await expect(page.getByText(/45\.5/)).toBeVisible();

  await choose('workoutOutcome.notDone');
  await button('workoutOutcome.save').click();
  await shows('workoutOutcome.notDone');

  await choose('workoutOutcome.link');
  await page
    .getByRole('button', { name: new RegExp(said('workoutOutcome.link')) })
    .nth(0)
    .click();
  await shows('workoutOutcome.linkedBadge');
  const bodies = writes(sandbox, 'PUT').map(({ body }) => body);
  expect(bodies).toEqual([
    { method: 'quick', status: 'completed', note: 'باد شدید' },
    { method: 'quick', status: 'completed', note: 'باد شدید' },
    expect.objectContaining({ method: 'manual', duration_seconds: 2730 }),
    expect.objectContaining({ method: 'quick', status: 'not_done' }),
    expect.objectContaining({ method: 'linked_activity', activity_id: expect.any(Number) }),
  ]);

  await button('workoutOutcome.edit').click();
  await button('workoutOutcome.back').click();
  await button('workoutOutcome.clear').click();
  await expect(button('workoutOutcome.title')).toBeVisible();
});

test('a file becomes the activity that a workout was', async ({ page, sandbox }) => {
  await plan(sandbox, { title: TITLE, rpe: 5 });
  const app = await enter(page, sandbox, 'athlete');
  const { said, button, alert } = app;
  const choose = async (name: string, buffer: Buffer) => {
    const choosing = page.waitForEvent('filechooser');
    await button('workoutOutcome.upload').click();
    await (await choosing).setFiles([{ name, mimeType: 'application/octet-stream', buffer }]);
  };
  const point = (minutesAgo: number) => {
    const time = new Date(Date.now() - minutesAgo * 60_000).toISOString();
    return `<Trackpoint><Time>${time}</Time></Trackpoint>`;
  };
  const ride = `<Activity Sport="Biking">${point(10)}${point(0)}</Activity>`;

  await openFromCalendar(page, app);
  await button('workoutOutcome.title').click();
  await button('workoutOutcome.back').click();
  await button('workoutOutcome.link').click();
  await choose('ride.gpx', Buffer.from('<gpx/>'));
  await expect(alert).toHaveText(said('workoutOutcome.invalidFile'));
  await choose('Ride.TCX', Buffer.from(ride));
  await button('workoutOutcome.viewActivity').click();
  const title = page.getByRole('heading', { name: TITLE });
  await expect(title).toBeHidden();
  await skipFeeling(page, app);
  await button('headerParity.back').click();
  await expect(title).toBeVisible();
  await expect(button('workoutOutcome.viewActivity')).toBeVisible();
});

test('a comment is posted once and deleted, on the workout and in its thread', async ({
  page,
  sandbox,
  fail,
  recover,
}) => {
  await plan(sandbox, { title: TITLE, total_time: 3600 });
  const app = await enter(page, sandbox, 'athlete', 'en');
  const { said, button, field } = app;
  await openFromCalendar(page, app);
  const asked = page.getByRole('dialog', { name: said('native.nbedc58cb087c') });
  const strong = said('workoutDetail.feeling.labels.strong');
  await asked.getByRole('radio', { name: strong, exact: true }).click();
  await fail({ match: 'PATCH */workout/*', status: 422, body: { message: 'Not today' } });
  await button('native.n8cfe257aece4').click();
  await expect(page.getByText('Not today')).toBeVisible();
  await recover();
  await button('native.n8cfe257aece4').click();
  await expect(asked).toBeHidden();

  const text = field('native.n0a089dc24ab7');
  await text.fill(' Good legs ');
  await fail({ match: 'POST */add-comment', status: 500 });
  await button('native.n0af8ea5bd05f').click();
  await expect(page.getByText('Error').last()).toBeVisible();
  await expect(text).toHaveValue(' Good legs ');
  await recover();
  await fail({ match: 'POST */add-comment', delay: 1500, times: 1 });
  await button('native.n0af8ea5bd05f').dblclick();
  await expect(page.getByText('Good legs', { exact: true })).toHaveCount(1);
  await expect(text).toHaveValue('');

  await button('headerParity.back').click();
  await card(page).click({ delay: 900 });
  await button('native.n1373b3a6b1c7').click();
  await expect(page.getByText('Good legs', { exact: true })).toBeVisible();
  await field('native.n25df0954f935').fill('See you tomorrow');
  await button('native.n0af8ea5bd05f').click();
  await expect(field('native.n25df0954f935')).toHaveValue('');
  await expect(page.getByText('See you tomorrow')).toBeVisible();
  await button('native.n59ca629220a6').first().click();
  await expect(page.getByText('Good legs', { exact: true })).toHaveCount(0);
  await expect(page.getByText('See you tomorrow')).toBeVisible();
  expect(writes(sandbox, 'POST').map(({ body }) => body)).toEqual([
    expect.anything(),
    ...['Good legs', 'Good legs', 'See you tomorrow'].map((description) =>
      expect.objectContaining({ description }),
    ),
  ]);
});

test('a workout is deleted once the server agrees', async ({ page, sandbox, fail, recover }) => {
  await plan(sandbox, { title: TITLE });
  const app = await enter(page, sandbox, 'athlete');
  const { button } = app;
  await openFromCalendar(page, app);
  await button('native.n9c1d6d71c9b1').click();
  await button('native.n4c9e4ec9060c').click();
  await fail({ match: 'DELETE */workout/*', status: 403, body: { message: 'اجازه ندارید' } });
  await button('native.n13159f8c7432').click();
  await expect(page.getByText('اجازه ندارید')).toBeVisible();
  await recover();
  await fail({ match: 'DELETE */workout/*', delay: 1500 });
  await button('native.n13159f8c7432').dblclick();
  // The calendar comes back once the server has answered.
  await expect(page.getByRole('heading', { name: TITLE })).toHaveCount(0);
  await expect(card(page)).toHaveCount(0);
  expect(writes(sandbox, 'DELETE')).toHaveLength(2);
});

test('without a line there is a way back, and with it the workout comes by itself', async ({
  page,
  sandbox,
  fail,
  reconnect,
}) => {
  await plan(sandbox, { title: TITLE });
  const app = await enter(page, sandbox, 'coach', 'ar');
  await app.choose('رضا کاظمی', 'سارا محمدی');
  await app.button('tabs.calendar').click();
  await fail({ match: 'GET */workout/*', drop: true });
  await card(page).click();
  await expect(page.getByText(app.said('uiStates.connectionTitle'))).toBeVisible();
  await expect(app.button('headerParity.back')).toBeVisible();
  await reconnect();
  await expect(page.getByRole('heading', { name: TITLE })).toBeVisible();
  await expect(app.button('workoutOutcome.title')).toBeVisible();
});
