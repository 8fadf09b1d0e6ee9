/*
 * Runs the home screen through changes of day, lost and slow connections, time zones, first use
 * and restarts. The tests plan workouts in the sandbox, sign in, and then read the card of today's
 * workout. Those about reloads wait until keptTexts shows the needed data before reloading,
 * because only then can the page draw it without the server. Faults set with fail stay in force
 * until recover, so their order around reload and sleep matters.
 */
import { NEWCOMER_ID } from '../sandbox/data/people.ts';
import { client } from '../sandbox/testClient.ts';
import { expect, test } from './fixtures.ts';
import { enter, keptTexts, personOf, sleep, start } from './people.ts';
import { dayFromNow, plan } from './plans.ts';

test.use({ contextOptions: { reducedMotion: 'reduce' } });

const DAY_MS = 86_400_000;

/**
 * Spread into each plan. Without a workout_day the run is expected on the card of today, with one
 * on the card of that day.
 */
const RUN = { workout_type_id: 1, total_time_planned: 1800 };

test('the home is of today after a night, without a line and on a slow one', async ({
  page,
  sandbox,
  fail,
  recover,
}) => {
  await plan(sandbox, { ...RUN, title: 'Evening run' });
  const workout_day = `${dayFromNow(1)} 00:00:00`;
  await plan(sandbox, { ...RUN, title: 'Morning run', workout_day });
  // The clock has to be in place before the app loads, so that its timers and dates follow the
  // later jumps.
  await page.clock.install();
  const { said, button } = await enter(page, sandbox, 'athlete', 'en');
  // On each new day the check-in comes up by itself, sooner or later.
  const checkin = page.getByTestId('daily-checkin-scenic');
  // Playwright runs this whenever the check-in stands in the way of an action or a check, so no
  // step below has to deal with it.
  await page.addLocatorHandler(checkin, () => button('dailyCheckin.later').click());
  const card = page.getByTestId('today-workout-card');
  await expect(card).toContainText('Evening run');

  // Date.now() is the time of the test process, which the page's clock does not move. Both sleeps
  // therefore count from the real present: one day here, two days further down, not one and then
  // two more.
  await sleep(page, sandbox, Date.now() + DAY_MS);
  await expect(card).toContainText('Morning run');
  await expect(card).not.toContainText('Evening run');

  // A reload before the new day has been kept would leave nothing to draw while the answer is
  // delayed.
  await expect.poll(() => keptTexts(page)).toContain('Morning run');

  // The kept home stands there long before the server answers.
  await fail({ match: 'GET */athlete/home', delay: 30_000 });
  await page.reload();
  await expect(card).toContainText('Morning run');
  await recover();

  // Another day without a line: what was planned for the last one is no workout of today.
  await fail({ match: '*/api/*', drop: true });
  await sleep(page, sandbox, Date.now() + 2 * DAY_MS);
  await expect(card).not.toContainText('Morning run');
  // Without an answer for the new day the card must not claim that the day is empty either.
  await expect(card).not.toContainText(said('home.todayCard.empty'));
  await recover();

  await button('home.todayCard.calendar').first().click();
  await expect(page.getByTestId('calendar-agenda-workout-card').first()).toBeVisible();
  await button('tabs.home').click();
  // The event's name comes from the data and stays Persian although the app runs in English.
  await page.getByTestId('home-event-countdown').getByRole('button', { name: /چیتگر/ }).click();
  await expect(page.getByText(said('eventForm.field.description'))).toBeVisible();

  // What lies in another tab leads back as well.
  const back = button('athleteTrends.back').filter({ visible: true });
  // The locator is looked up anew at each use, so both presses find whichever back button is
  // visible then.
  await back.click();
  await page
    .getByTestId('home-thresholds')
    .getByRole('button', { name: said('athleteSettings.powerEditor.ftpLabel') })
    .click();
  const title = page.getByRole('heading', { name: said('home.todayCard.title') });
  // Without this check the last one could pass although the press had led nowhere.
  await expect(title).toBeHidden();
  await back.click();
  await expect(title).toBeVisible();
});

test.describe('in Los Angeles', () => {
  test.use({ timezoneId: 'America/Los_Angeles' });

  test('an evening is of its own day, although the server has the next one', async ({
    page,
    sandbox,
    fail,
  }) => {
    await plan(sandbox, { ...RUN, title: 'Evening run' });
    const tomorrow = dayFromNow(1);
    await plan(sandbox, { ...RUN, title: 'Morning run', workout_day: `${tomorrow} 00:00:00` });
    // This is 05:00 UTC, which in Los Angeles is 21:00 or 22:00 of the day before, depending on
    // summer time. So the evening run is still due there.
    const time = `${tomorrow}T08:30+03:30`;
    // Server and page get the same instant, and only their time zones differ.
    await client(sandbox)('POST', '/sandbox/clock', { time });
    await page.clock.install({ time });
    await enter(page, sandbox, 'athlete', 'en');
    const card = page.getByTestId('today-workout-card');
    await expect(card).toContainText('Evening run');
    await expect(card).not.toContainText('Morning run');

    // What the phone has kept is of the same day.
    await expect.poll(() => keptTexts(page)).toContain('Evening run');
    await fail({ match: 'GET */athlete/home', delay: 30_000 });
    await page.reload();
    await expect(card).toContainText('Evening run');
    await expect(card).not.toContainText('Morning run');
  });
});

test('a new athlete is welcomed until there is something to train', async ({ page, sandbox }) => {
  const newcomer = personOf(NEWCOMER_ID);
  const app = await start(page, 'en');
  await app.enterMobile(newcomer.mobile);
  await app.signIn(newcomer.password);
  await app.isIn();
  const welcome = page.getByTestId('home-welcome');
  await expect(welcome).toBeVisible();
  await expect(page.getByTestId('today-workout-card')).toHaveCount(0);

  // The third argument plans for the newcomer, who has just signed in.
  await plan(sandbox, { ...RUN, title: 'First steps' }, NEWCOMER_ID);
  await app.button('common.refresh').click();
  await expect(page.getByTestId('today-workout-card')).toContainText('First steps');
  await expect(welcome).toHaveCount(0);
});

for (const who of ['athlete', 'coach'] as const) {
  test(`a restart asks the server for nothing that the phone has just read: ${who}`, async ({
    page,
    sandbox,
  }) => {
    const { isIn } = await enter(page, sandbox, who, 'en');
    const kept = who === 'coach' ? 'get-athletes' : 'athlete/home';
    const part = who === 'coach' ? '"athletes":[' : '"today_trends"';
    // Only what has been kept before the reload can spare a request after it.
    await expect.poll(() => keptTexts(page)).toContain(part);
    const asked: string[] = [];
    page.on('request', (request) => asked.push(new URL(request.url()).pathname));
    await page.reload();
    await isIn();
    // The request for the notices shows that the restarted app has begun to ask. Together with the
    // idle network it makes the empty list below mean "not asked" and not "not asked yet".
    const notices = () => asked.filter((path) => path.endsWith('notifications'));
    await expect.poll(notices).toHaveLength(1);
    await page.waitForLoadState('networkidle');
    expect(asked.filter((path) => path.endsWith(kept))).toEqual([]);
    // Who is signed in is looked up at each start.
    expect(asked.filter((path) => path.endsWith('/me'))).toHaveLength(1);
  });
}
