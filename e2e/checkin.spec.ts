import type { Locator, Page } from '@playwright/test';
import { client, signedInAs } from '../sandbox/testClient.ts';
import { expect, type Sandbox, test } from './fixtures.ts';
import { enter, personOf, type reader } from './people.ts';

// The test sets the zone itself, so that the phone can travel.
test.use({ contextOptions: { reducedMotion: 'reduce' }, timezoneId: '' });

type App = ReturnType<typeof reader>;

/** Types the readings of the body. */
const WITHOUT_WATCH = 103;

async function phoneOf(page: Page, sandbox: Sandbox) {
  const phone = await page.context().newCDPSession(page);
  await page.clock.install();
  return {
    fly: (timezoneId: string) => phone.send('Emulation.setTimezoneOverride', { timezoneId }),
    /** The app has been in front for a minute when the time has come. */
    async wait(time: string) {
      await client(sandbox)('POST', '/sandbox/clock', { time });
      await page.clock.setSystemTime(time);
      await page.clock.fastForward(61_000);
    },
    /** The questions come up by themselves, a minute later where a request of the day before was under way. */
    async asks(question: Locator) {
      let minutes = 0;
      await expect(async () => {
        // Requests that are under way would run out of time.
        if (minutes > 0) await page.clock.fastForward(61_000);
        minutes += 1;
        await question.waitFor({ timeout: 10_000 });
      }).toPass();
    },
  };
}

/** Answers all questions; the second one is about energy. */
async function answer(page: Page, { said, button }: App, energy: number) {
  const form = page.getByTestId('daily-checkin-scenic');
  for (const value of [4, energy, 2, 1]) {
    await form
      .getByRole('radio')
      .nth(value - 1)
      .click();
    await button('dailyCheckin.experience.continue').click();
  }
  await form.getByRole('radio', { name: said('dailyCheckin.no'), exact: true }).click();
}

/** The day, energy and revision of what the server has since the tests' first day. */
async function known(
  sandbox: Sandbox,
  role: 'athlete' | 'coach' = 'athlete',
  path = 'me/daily-checkins',
) {
  const send = await signedInAs(sandbox, role);
  const { body } = await send('GET', `/mobile/${path}`);
  return body.data.data
    .filter(({ local_date }: { local_date: string }) => local_date > '2030')
    .map((each: { local_date: string; answers: { energy: number }; revision: number }) =>
      [each.local_date, each.answers.energy, each.revision].join(' '),
    )
    .sort();
}

test('each day’s answers reach the server once: offline, over midnight and in another zone', async ({
  page,
  sandbox,
  expectedErrors,
}) => {
  expectedErrors.push(/net::ERR_/);
  const { fly, wait, asks } = await phoneOf(page, sandbox);
  await fly('Asia/Tehran');
  await wait('2030-05-04T05:00:00Z');
  const app = await enter(page, sandbox, 'athlete', 'en', false);
  const { said, button } = app;
  const question = page.getByText(said('dailyCheckin.question.sleep_quality'));
  const says = (key: string) => expect(page.getByText(said(key)).first()).toBeVisible();

  await button('tabs.calendar').click();
  await asks(question);
  await answer(page, app, 5);
  await button('dailyCheckin.save').click();
  await says('dailyCheckin.experience.savedDetail');
  await button('dailyCheckin.experience.return').click();

  // Put off in the morning, begun before midnight without a network, saved after it.
  await wait('2030-05-05T05:00:00Z');
  await asks(question);
  await button('dailyCheckin.later').click();
  await page.context().setOffline(true);
  await wait('2030-05-05T20:26:00Z');
  await button('dailyCheckin.start').click();
  await answer(page, app, 2);
  await wait('2030-05-05T20:32:00Z');
  await button('dailyCheckin.save').click();
  await says('dailyCheckin.pending');
  await button('dailyCheckin.close').click();
  expect(await known(sandbox)).toEqual(['2030-05-04 5 1']);

  // The flight ends on the day that was answered last; the next morning is a new one.
  await fly('America/Los_Angeles');
  await page.context().setOffline(false);
  await wait('2030-05-05T22:00:00Z');
  const later = async () => {
    await page.clock.fastForward(61_000);
    return known(sandbox);
  };
  await expect.poll(later).toEqual(['2030-05-04 5 1', '2030-05-05 2 1']);
  await wait('2030-05-06T15:00:00Z');
  await asks(question);
  await answer(page, app, 3);
  await button('dailyCheckin.save').click();
  await says('dailyCheckin.experience.savedDetail');
  expect(await known(sandbox)).toEqual(['2030-05-04 5 1', '2030-05-05 2 1', '2030-05-06 3 1']);
});

test('a day that the server refused waits for its correction, and today comes up as ever', async ({
  page,
  sandbox,
  fail,
  recover,
  expectedErrors,
}) => {
  expectedErrors.push(/status of 422/);
  const { fly, wait, asks } = await phoneOf(page, sandbox);
  await fly('Asia/Tehran');
  await wait('2030-05-04T05:00:00Z');
  const app = await enter(page, sandbox, personOf(WITHOUT_WATCH), 'en', false);
  const { said, button, field } = app;
  const question = page.getByText(said('dailyCheckin.question.sleep_quality'));
  await button('tabs.calendar').click();
  await asks(question);
  await fail({ match: 'PUT */daily-checkins/*', drop: true });
  await answer(page, app, 2);
  // More than the server takes.
  await field('dailyCheckin.hrv').fill('600');
  await button('dailyCheckin.save').click();
  await button('dailyCheckin.close').click();
  await recover();

  await wait('2030-05-05T05:00:00Z');
  await asks(question);
  await answer(page, app, 3);
  await button('dailyCheckin.save').click();
  await button('dailyCheckin.experience.return').click();
  await button('tabs.home').click();
  await page.getByRole('button', { name: /Saturday 4 May weren’t accepted/ }).click();
  await expect(page.getByText(said('dailyCheckin.errors.reading'))).toBeVisible();
  await field('dailyCheckin.hrv').fill('60');
  await button('dailyCheckin.save').click();
  await button('dailyCheckin.experience.return').click();
  const seen = await known(sandbox, 'coach', `coach/athletes/${WITHOUT_WATCH}/daily-checkins`);
  expect(seen).toEqual(['2030-05-04 2 1', '2030-05-05 3 1']);
});
