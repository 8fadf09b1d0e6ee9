/*
 * Walks through the analysis of one recorded ride in a single long test: a failed load and its
 * retry, a lap, a peak, a stretch marked by hand, the map's imagery and the comparison of power
 * curves. The steps build on each other, since each starts from the selection and the tab that the
 * one before left. What the screen can't show is read from the sandbox's log of requests.
 */
import type { Page } from '@playwright/test';
import { expect, type Sandbox, test } from './fixtures.ts';
import { lastRide, openItsDay } from './rides.ts';

// Playwright presses a button only when it stands still, so less motion means less waiting.
test.use({ contextOptions: { reducedMotion: 'reduce' } });

async function analyse(page: Page, sandbox: Sandbox) {
  const app = await openItsDay(page, sandbox, 'en');
  const tab = (key: string) => page.getByRole('tab', { name: app.said(key), exact: true });
  await page.getByRole('button', { name: lastRide().title }).first().click();
  await tab('native.n8018e3181c9d').click();
  return { ...app, tab };
}

test('a ride is read to the second', async ({ page, sandbox, fail }) => {
  // Set before the ride is opened, because the first request for its data is the one that must
  // fail. The retry below then gets through.
  await fail({ match: 'GET */data', status: 500, times: 1 });
  const { said, button, tab } = await analyse(page, sandbox);
  // Gives the queries of all matching requests so far, oldest first, and reads the log anew at
  // each call.
  const asked = (path: RegExp) =>
    sandbox.log.filter((request) => path.test(request.path)).map(({ query }) => query);
  const summary = page.getByTestId('workout-selected-range-summary');
  const map = page.getByRole('region', { name: said('workoutMap.label') });

  await expect(page.getByText(said('native.n52a856081f5c'))).toBeVisible();
  await button('native.n8ea79cd585d1').click();
  await expect(map).toBeVisible();

  await tab('analysisLayout.laps').click();
  await page.getByRole('button', { name: /^Lap 2\b/ }).click();
  await expect(summary).toContainText('5.0');
  const [lap] = asked(/calculate-selected-range-data/);
  // The second lap must begin after the recording does. If no request was sent, the left side is
  // not a number and the check fails too.
  expect(Number(lap?.start_time)).toBeGreaterThan(lastRide().recording?.startsAt ?? 0);

  // The peaks are now those of the lap: the chosen one stays marked among its own.
  await tab('analysisLayout.peaks').click();
  await page.getByRole('button', { name: /^Peak 5 min/ }).click();
  await expect(summary).toContainText('00:05:00');
  await tab('analysisLayout.peaks').click();
  await expect(page.getByRole('button', { name: /^Peak 5 min/ })).toHaveAttribute(
    'aria-pressed',
    'true',
  );
  await button('analysisLayout.whole').click();
  // Going back to the whole ride takes the summary away, so its return further down comes from the
  // new selection.
  await expect(summary).toHaveCount(0);

  await button('native.n12c15b5fe159').click();
  const chart = page.getByRole('slider', { name: said('native.n191408bbdf45') }).last();
  const box = await chart.boundingBox();
  if (!box) throw new Error('There is no chart');
  // The phone is upright, so the time runs down.
  const across = box.x + box.width / 2;
  await page.mouse.move(across, box.y + box.height * 0.3);
  await page.mouse.down();
  // The pointer rests before it moves, so that the press counts as a long one. The drag then
  // covers the time from 30 to 50 percent of the chart's height.
  await page.waitForTimeout(900);
  await page.mouse.move(across, box.y + box.height * 0.5, { steps: 5 });
  await page.mouse.up();
  await expect(button('native.n5cddf0e48fc7').last()).toBeVisible();
  await button('native.ncc8a40ff3e26').click();
  await expect(summary).toBeVisible();

  await button('native.n2c1e4a69c184').click();
  // The wait begins before the click, since a quick answer could otherwise arrive unnoticed.
  const imagery = page.waitForResponse(/World_Imagery/);
  await page.getByRole('radio', { name: said('native.nb649acc7e6cf') }).click();
  await imagery;

  await page.getByRole('button', { name: /^Compare 90/ }).click();
  await page.getByRole('tab', { name: /^365/ }).click();
  // The home asks for a curve of its own.
  const curves = () => asked(/power-duration-curve/).filter((query) => query.exclude_workout_id);
  // The requests go out some time after the clicks, so the log is asked until both are there.
  await expect.poll(() => curves().length).toBe(2);
  const [usual, year] = curves().map(({ start_date }) => Date.parse(String(start_date)));
  // The first curve starts 90 days back and the second 365, which puts 275 days between their
  // start dates. 86,400,000 is a day in milliseconds.
  expect((Number(usual) - Number(year)) / 86_400_000).toBe(275);
});
