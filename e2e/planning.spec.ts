import type { Page } from '@playwright/test';
import { signedInAs } from '../sandbox/testClient.ts';
import { expect, type Sandbox, test } from './fixtures.ts';
import { enter, people, type reader } from './people.ts';

// A press waits until the page stands still, and there are many.
test.use({ contextOptions: { reducedMotion: 'reduce' } });

type App = ReturnType<typeof reader>;

const TITLE = 'تپه‌های صبح';

async function startFor(page: Page, { button }: App, sport: string) {
  await button('fab.add').click();
  await button('native.n811715533106').click();
  await page.getByRole('button', { name: sport, exact: true }).first().click();
}

/** The workouts of that name, as the server has them. */
async function stored(sandbox: Sandbox) {
  const send = await signedInAs(sandbox, 'athlete');
  const today = new Intl.DateTimeFormat('en-CA', { timeZone: 'Asia/Tehran' }).format();
  const range = `start_date=${today}&end_date=${today}`;
  const { body } = await send('GET', `/mobile/calendar/user/${people.athlete.id}?${range}`);
  return body.data[0].workouts.filter(({ title }: { title: string }) => title === TITLE);
}

const card = (page: Page) => page.getByRole('button', { name: new RegExp(TITLE) });
const tab = (page: Page, { said }: App, key: string) =>
  page.getByRole('tab', { name: said(key), exact: true });

test('a structured workout is built, changed, and found again after a reload', async ({
  page,
  sandbox,
}) => {
  const app = await enter(page, sandbox, 'athlete');
  const { said, button, field } = app;
  await startFor(page, app, 'دوچرخه‌سواری');
  await button('addWorkout.structured').click();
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
  await expect(load).toHaveValue(/\d/);
  await load.fill('۷۷');
  await tab(page, app, 'native.n9ff07a9234b7').click();
  await tab(page, app, 'native.ncebbc87403bf').click();
  await expect(load).toHaveValue('77');
  await button('native.n272639c6e9e6').click();
  await expect(page.getByRole('heading', { name: TITLE })).toBeVisible();

  await page.reload();
  await app.isIn();
  await button('tabs.calendar').click();
  await card(page).click();
  await expect(page.getByText('77', { exact: true }).last()).toBeVisible();
  const [workout, ...others] = await stored(sandbox);
  expect(others).toEqual([]);
  expect(workout).toMatchObject({ tss_planned: 77, workout_type_id: 2 });
  expect(workout.structure.structure.at(-1).length).toEqual({ value: 5, unit: 'repetition' });
});
