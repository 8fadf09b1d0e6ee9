import { BUSY_COACH_ID, NEWCOMER_ID } from '../sandbox/data/people.ts';
import { expect, test } from './fixtures.ts';
import { enter, keptTexts, openRoute, people, personOf } from './people.ts';

const coach = personOf(BUSY_COACH_ID);
const ATHLETE = { id: 418, name: 'میلاد غلامی' };

test('a coach of thirty finds an athlete, sees to him and parts with him', async ({
  page,
  sandbox,
  expectedErrors,
}) => {
  // What was asked about him before may reach the server later.
  expectedErrors.push(new RegExp(`status of 403 .*/${ATHLETE.id}\\b`));
  const { button, field, said } = await enter(page, sandbox, coach);
  const row = (name: string) => page.getByRole('button', { name, exact: true });
  await expect(row('داود زارع')).toBeVisible();
  await expect(page.getByText(said('dailyCheckin.review')).first()).toBeAttached();

  await field('assistant.searchAthletes').fill('ميلاد');
  await expect(row('داود زارع')).toBeHidden();
  await row(ATHLETE.name).click();
  await expect(page.getByRole('heading', { name: ATHLETE.name })).toBeVisible();

  // Another one is chosen elsewhere; whoever comes back here means the athlete of this page.
  await button('tabs.calendar').click();
  await row(ATHLETE.name).click();
  await row('مهسا یوسفی').click();
  await expect(row('مهسا یوسفی')).toBeVisible();
  await button('tabs.athletes').click();
  await button('tabs.calendar').click();
  await expect(row(ATHLETE.name)).toBeVisible();
  await button('tabs.athletes').click();

  page.on('dialog', (dialog) => void dialog.accept());
  await button('native.nf0d926397d41').click();
  await expect(page.getByRole('heading', { name: said('coachRoster.athletes') })).toBeVisible();
  await expect(page.getByText(said('native.ncd14ee9cdc71'))).toBeVisible();
  expect(sandbox.log.some(({ path }) => path.endsWith(`/remove-athlete/${ATHLETE.id}`))).toBe(true);
});

test('the athletes are there without a line, and how they are once it is back', async ({
  page,
  sandbox,
  fail,
  reconnect,
}) => {
  const { button, said } = await enter(page, sandbox, coach);
  const flag = page.getByText(said('dailyCheckin.review')).first();
  await expect(flag).toBeAttached();
  await expect.poll(() => keptTexts(page)).toContain(ATHLETE.name);
  await fail({ match: 'GET /api/*', drop: true });
  await page.reload();
  await expect(page.getByRole('button', { name: 'داود زارع', exact: true })).toBeVisible();
  await expect(page.getByText(said('fitnessProgress.error'))).toBeVisible();
  await expect(flag).not.toBeAttached();
  await reconnect();
  await expect(flag).toBeAttached();
  await expect(button('coachRoster.retry')).toBeHidden();
});

test('an athlete who has just begun finds a coach and asks for guidance', async ({
  page,
  sandbox,
}) => {
  const { button, field, said } = await enter(page, sandbox, personOf(NEWCOMER_ID));
  await button('homeWelcome.addCoach').click();
  await expect(page.getByRole('button', { name: 'رضا کاظمی', exact: true })).toBeVisible();
  await field('app.addCoach.mobileLabel').fill('۰۹۱۲ ۰۰۰ ۰۰۰۵');
  await button('native.n2a93eb7f06ce').click();
  const found = page.getByRole('button', { name: 'کاوه معتمدی', exact: true });
  await expect(found).toHaveAttribute('aria-pressed', 'true');
  await button('native.n3aceba34bd54').click();
  await expect(page.getByText(said('native.nf1f9286968e0'))).toBeVisible();
  await expect(found).toBeHidden();
  const sent = sandbox.log.find(({ path }) => path.endsWith('/athlete/send-coach-request'));
  expect(sent?.body).toEqual({ coach_id: BUSY_COACH_ID, replace_coach: false });
});

test('a coach can read the long name of an athlete’s device', async ({ page, sandbox }) => {
  const name = 'Galaxy Watch Ultra 47 mm LTE';
  await page.route('**/athlete/home?*', async (route) => {
    const response = await route.fetch();
    const home = await response.json();
    home.data.devices.recovery[0].device_name = name;
    await route.fulfill({ response, json: home });
  });
  await enter(page, sandbox, 'coach', 'en');
  await openRoute(page, 'homeTab', 'athleteDetails', { athlete: people.athlete });
  const device = page.getByTestId('home-readiness').getByText(name);
  await expect(device).toHaveCSS('font-size', '13px');
});
