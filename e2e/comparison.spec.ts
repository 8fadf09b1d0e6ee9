import { expect, test } from './fixtures.ts';
import { enter } from './people.ts';
import { plan } from './plans.ts';

test.use({ contextOptions: { reducedMotion: 'reduce' } });

test('an athlete compares two workouts, keeps the comparison and opens it again', async ({
  page,
  sandbox,
  fail,
}) => {
  // Without an effort the app would ask how it felt.
  const done = { total_time: 5400, distance: 40_000, tss_actual: 60, rpe: 5 };
  await plan(sandbox, { title: 'Ride with friends', ...done });

  const { said, button, field } = await enter(page, sandbox, 'athlete', 'en');
  const dialog = page.getByRole('dialog');
  await button('tabs.calendar').click();
  await page
    .getByRole('button', { name: /Ride with friends/ })
    .first()
    .click();
  await button('native.n9c1d6d71c9b1').click();
  await button('native.ne4fdcb6234a9').click();

  // The first ride in the list was recorded; that with friends was written down.
  await fail({ match: 'GET */data', delay: 1500, status: 500, times: 1 });
  const empty = page.getByText(said('native.na1b10556f1fc'));
  await expect(empty).toBeVisible();
  await page.getByRole('button', { name: said('native.n45374c048366') }).click();
  await dialog.getByRole('button', { name: /TSS/ }).first().click();
  await page.getByRole('button', { name: `${said('native.n59ca629220a6')}: B` }).waitFor();
  expect(await empty.count(), 'what asks for workouts, under the loader').toBe(0);
  await button('common.retry').click();
  const chart = page.getByRole('slider', { name: said('native.n191408bbdf45'), exact: true });
  await expect(chart.first()).toHaveAttribute('aria-valuetext', /: minimum \d+ W, maximum \d+ W/);
  // A chart that is drawn anew, since more has arrived, has nothing selected.
  await expect(async () => {
    await chart.first().press('ArrowRight');
    const read = /Ride with friends .*—, .* W$/;
    await expect(chart.first()).toHaveAttribute('aria-valuetext', read, { timeout: 1000 });
  }).toPass();
  // The first one is that of the home, behind.
  const way = page.getByText('40.00 km', { exact: true }).last();
  await expect(way).toBeVisible();

  await button('native.n8cfe257aece4').click();
  await field('native.n3b88eba1075a').fill('Friends');
  await fail({ match: 'POST */comparisons/*', lose: true, times: 1 });
  await dialog.getByRole('button', { name: said('native.n8cfe257aece4'), exact: true }).click();
  await page.getByText('Friends', { exact: true }).click();
  await expect(way).toBeVisible();

  await page.getByRole('tab', { name: said('native.n7d24bb2778c3'), exact: true }).click();
  await page.getByRole('button', { name: `${said('native.n63cd00cc5006')}: Friends` }).click();
  await dialog.getByRole('button', { name: said('native.n59ca629220a6'), exact: true }).click();
  await expect(page.getByText('Friends', { exact: true })).toHaveCount(0);
});
