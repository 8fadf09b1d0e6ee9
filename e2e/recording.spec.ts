/*
 * Records rides and runs in the browser while the sandbox plays the sensors, and follows them
 * through a reload, a plan, a lost connection and a slow upload. The ride helper moves the
 * browser's position alongside the sensors until the test calls the function it returned.
 * Recordings that are finished online lead to opensAsWorkout or to the calendar, where the ride
 * must turn up. Dialogs are collected by agree before the recording starts, so a test can tell
 * afterwards whether the app asked anything.
 */
import type { Page } from '@playwright/test';
import type { RideSecond } from '../sandbox/radio/playedRide.ts';
import { client } from '../sandbox/testClient.ts';
import { expect, type Sandbox, test } from './fixtures.ts';
import { agree, enter } from './people.ts';
import { plan } from './plans.ts';

test.use({
  permissions: ['geolocation'],
  geolocation: { latitude: 35.7, longitude: 51.4, accuracy: 5 },
  contextOptions: { reducedMotion: 'reduce' },
});

/** The sensors play a ride, and the browser goes along, four times as fast. */
async function ride(page: Page, sandbox: Sandbox): Promise<() => void> {
  const { body } = await client(sandbox)('POST', '/sandbox/radio/ride');
  const seconds: RideSecond[] = body;
  let at = 0;
  // Each second the position moves on by four entries: 0, 4, 8 and so on. The remainder starts the
  // route again, so with 600 entries the tick at 600 is back at the first. An empty list would
  // throw here, as there is no entry to take apart. A position that can't be set is skipped, and
  // the next tick tries again.
  const timer = setInterval(() => {
    const { latitude, longitude } = seconds[at % seconds.length] as RideSecond;
    at += 4;
    page
      .context()
      .setGeolocation({ latitude, longitude, accuracy: 5 })
      .catch(() => undefined);
  }, 1000);
  // The timer runs in the test's process and not in the page, so a reload doesn't end it. The
  // caller has to.
  return () => clearInterval(timer);
}

test('a ride with a strap survives the end of the page, and reaches the calendar', async ({
  page,
  sandbox,
}) => {
  const { said, button } = await enter(page, sandbox, 'athlete');
  const says = agree(page);
  await button('tabs.record').click();
  await button('recorder.connectSensors').click();
  await button('native.n5863c48efedb').click();
  await button('native.n606af07c67cb').first().click();
  await button('headerParity.back').click();
  await expect(page.getByText(said('recorder.sensors').replace('{{count}}', '1'))).toBeVisible();

  await button('recorder.settings').click();
  // With a short lap, the message that the test waits for comes after a small part of the route.
  await page.getByRole('tab', { name: '۵۰۰ m' }).click();
  await page.getByRole('switch', { name: said('recorder.option.countdown') }).click();
  await page.keyboard.press('Escape');
  const stop = await ride(page, sandbox);
  await button('recorder.start').click();
  await expect(page.getByText(said('recorder.lapSaved'))).toBeVisible({ timeout: 120_000 });
  // The page ends in the middle of the ride, with neither a pause nor a finish before it.
  // Positions keep coming until then, so the recording is still running when it is cut off.
  await page.reload();
  stop();

  await button('tabs.record').click();
  await expect(page.getByText(said('recordSummary.recorded'))).toBeVisible();
  // The dialog was accepted by the listener, so its text is all that shows the app asked about the
  // unfinished ride.
  expect(says.join()).toContain(said('recorder.unfinished.title'));
  await page.getByTestId('save-recording').click();
  await opensAsWorkout(page, sandbox, said);
});

/** The server made one workout of it, and the app shows that. */
async function opensAsWorkout(page: Page, sandbox: Sandbox, said: (key: string) => string) {
  // The app asks how a workout felt once one that was done has opened, so the question stands for
  // the finished upload.
  await expect(page.getByText(said('native.nbedc58cb087c'))).toBeVisible({ timeout: 120_000 });
  const uploads = sandbox.log.filter(({ path }) => path.endsWith('/workout/from-recording'));
  // The log holds requests, so a second upload would be noticed even if the server had made
  // nothing of it.
  expect(uploads).toHaveLength(1);
}

test('a run follows its plan, step by step, and a pause stands still', async ({
  page,
  sandbox,
}) => {
  // A step is measured in seconds. The first takes 4, so the change to the second comes soon, and
  // the second takes 600, so it is still running when the test pauses.
  const step = (name: string, seconds: number) => ({
    type: 'step',
    name,
    length: { value: seconds, unit: 'second' },
    targets: [{ minValue: 80, maxValue: 90 }],
  });
  // Planned before the app opens, so the calendar has it from its first load. The type replaces
  // the ride that plan would make, and the day stays today.
  await plan(sandbox, {
    title: 'تناوب کوتاه',
    workout_type_id: 1,
    structure: {
      primaryLengthMetric: 'duration',
      primaryIntensityMetric: 'percentOfThresholdSpeed',
      structure: [step('گرم کردن', 4), step('تند', 600)],
    },
  });

  const { said, button } = await enter(page, sandbox, 'athlete');
  await button('tabs.calendar').click();
  await page
    .getByRole('button', { name: /تناوب کوتاه/ })
    .first()
    .click();
  await button('structuredWorkout.play').click();
  await page.getByRole('tab', { name: said('recorder.page.workout') }).click();
  const block = (number: number) => page.getByText(`${number} / 2`);
  await expect(block(1)).toBeVisible();
  // Stopped only at the very end, so the position keeps moving during the pause as well.
  const stop = await ride(page, sandbox);
  await button('recorder.start').click();
  await expect(block(2)).toBeVisible();
  await page.getByRole('tab', { name: said('recorder.page.laps') }).click();
  await expect(page.getByText(said('recorder.automatic'))).toBeVisible();
  await button('recorder.pause').click();
  await expect(page.getByText(said('recorder.paused'))).toBeVisible();
  // The second press would fall on the way back.
  await button('recorder.finish').dblclick({ delay: 40 });
  await page.getByTestId('confirm-finish-recording').click();
  await opensAsWorkout(page, sandbox, said);
  stop();
});

test('a first ride is recorded without a line', async ({
  page,
  sandbox,
  context,
  expectedErrors,
}) => {
  expectedErrors.push(/net::ERR_/);
  const { said, button } = await enter(page, sandbox, 'athlete');
  // Screens are fetched one after another: the recorder is whole when that of the notices comes.
  const isThere = () =>
    page.evaluate(() =>
      performance.getEntriesByType('resource').some(({ name }) => /\/Notification-/.test(name)),
    );
  await expect.poll(isThere).toBe(true);
  // Cut off only after the app is signed in and loaded, as nothing more can be fetched from here
  // on.
  await context.setOffline(true);
  await button('tabs.record').click();
  await button('recorder.start').click();
  await expect(page.getByText('00:02').first()).toBeVisible();
  await button('recorder.pause').click();
  await button('recorder.finish').click();
  await page.getByTestId('confirm-finish-recording').click();
  await expect(page.getByText(said('recordSummary.recorded'))).toBeVisible();
});

test('a ride goes on into the calendar when its screen is left, and is not offered meanwhile', async ({
  page,
  sandbox,
  fail,
  letGo,
}) => {
  const { said, button } = await enter(page, sandbox, 'athlete');
  const says = agree(page);
  await button('tabs.record').click();
  await button('recorder.settings').click();
  await page.getByRole('switch', { name: said('recorder.option.countdown') }).click();
  await page.keyboard.press('Escape');
  const stop = await ride(page, sandbox);
  await button('recorder.start').click();
  await page.waitForTimeout(5000);
  await button('recorder.pause').click();
  stop();
  // Set before the finish, which is what sends the ride. While the answer is held back, the upload
  // can be watched in progress.
  await fail({ match: 'POST */from-recording', hold: true });
  await button('recorder.finish').click();
  await page.getByTestId('confirm-finish-recording').click();
  await expect(page.getByText(said('recordSummary.uploading'))).toBeVisible();
  // The first step back leads from the summary to the recorder and the second out of it. Both
  // there and on a new visit the start button must show, although the upload is still open.
  await page.goBack();
  await expect(button('recorder.start')).toBeVisible();
  await page.goBack();
  await button('tabs.record').click();
  await expect(button('recorder.start')).toBeVisible();
  await page.goBack();
  await button('tabs.calendar').click();
  const workout = page.getByText(said('recordSummary.cycling'), { exact: true });
  // Without this look, the ride being visible later wouldn't show that the upload brought it.
  await expect(workout).toBeHidden();
  await letGo();
  await expect(workout).toBeVisible({ timeout: 120_000 });
  // An offer to take up the ride again would have been collected here as a dialog.
  expect(says).toEqual([]);
});
