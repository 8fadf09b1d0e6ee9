/*
 * Takes an athlete from a point of the records chart to the workout behind it and back, then
 * through setting a goal and a failed load. The chart stands in a frame of its own, so its points
 * are looked up there, while the summary and the effort's details are part of the page.
 */
import { expect, test } from './fixtures.ts';
import { enter } from './people.ts';

// So narrow that the points of the chart stand close together.
test.use({ contextOptions: { reducedMotion: 'reduce' }, viewport: { width: 360, height: 844 } });

test('an athlete finds the workout behind a record, keeps a goal, and hears of a failing server', async ({
  page,
  sandbox,
  fail,
  recover,
}) => {
  const { said, button, alert } = await enter(page, sandbox, 'athlete', 'en');
  await button('tabs.records').click();
  const summary = page.getByTestId('record-progress-glass');
  await expect(summary).toContainText(/Your best 5 sec effort\d+W/);

  const points = page.frameLocator('iframe').getByRole('button');
  // A point may be there before the chart answers to it, so the press and its result are tried
  // together until both succeed. The short limits leave time for further tries.
  await expect(async () => {
    await points.first().click({ timeout: 2000 });
    await expect(page.getByTestId(/^record-effort-/)).toBeVisible({ timeout: 2000 });
  }).toPass();
  // The best effort has the first badge.
  const best = page.frameLocator('iframe').getByRole('button', { name: /^Place 1 ·/ });
  // Takes the figure from the end of the label: one that ends in "412 W" gives "412 W", which the
  // summary must then show.
  const watts = /\d+ W$/.exec((await best.getAttribute('aria-label')) ?? '')?.[0];
  await best.click();
  const effort = page.getByTestId(/^record-effort-/);
  await expect(effort).toContainText(said('effort.best'));
  await expect(summary).toContainText(`${watts}${said('recordGoal.next')}`);
  await effort.getByRole('button', { name: /^Effort details/ }).click();
  await button('effort.open').click();
  await button('headerParity.back').click();
  await expect(effort).toBeInViewport();

  await button('recordGoal.use').click();
  await expect(button('recordGoal.edit')).toBeVisible();
  await page.reload();
  await button('tabs.records').click();
  await button('recordGoal.edit').click();
  // A goal below the best effort, so it counts as achieved at once.
  await page.getByRole('textbox', { name: said('recordGoal.value') }).fill('100');
  await button('recordGoal.save').click();
  await expect(page.getByText(said('recordGoal.achieved'))).toBeVisible();

  await fail({ match: 'GET */records/history/*', status: 503 });
  await page.getByRole('button', { name: /^Time range/ }).click();
  await button('native.n2383650f4533').click();
  await expect(alert.first()).toBeVisible();
  // A failed load must not look like a range without efforts.
  await expect(page.getByText(said('records.noEfforts'))).toBeHidden();
  await recover();
  await button('common.retry').click();
  await expect(page.frameLocator('iframe').getByRole('button').first()).toBeVisible();
  await expect(alert).toHaveCount(0);
});
