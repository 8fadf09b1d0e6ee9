/*
 * A coach puts workouts of several athletes side by side while the calendar of one athlete fails
 * at first. The failure is set up before the comparison opens and lifted before the retry, so both
 * the alert and its going are seen. After that two workouts are chosen, read in the table and on
 * the chart, and one is taken out again.
 */
import { expect, test } from './fixtures.ts';
import { enter } from './people.ts';

test.use({ contextOptions: { reducedMotion: 'reduce' } });

test('a coach compares workouts of several athletes, one of whom the server holds back', async ({
  page,
  sandbox,
  fail,
  recover,
}) => {
  const { said, button, field } = await enter(page, sandbox, 'coach', 'en');
  await fail({ match: 'GET */calendar/user/102', status: 500 });
  await button('fab.add').click();
  await button('native.ne4fdcb6234a9').click();
  // What is below moves down when the best efforts arrive.
  const bests = page.getByRole('button', { name: new RegExp(`, ${said('peakTrends.best')}, `) });
  await expect(bests.first()).toBeVisible();
  await button('batch.compareWorkouts').click();
  await page.getByRole('radio', { name: said('native.nfdca9a4dc0b5') }).click();

  // The others' workouts are there.
  const workouts = page.getByRole('checkbox', { name: /, \d+ \w+ \d{4}$/ });
  await expect(workouts).toHaveCount(8);
  const problem = page.getByRole('alert');
  await expect(problem).toContainText('علی رضایی');
  await recover();
  await button('native.n8ea79cd585d1').click();
  await expect(problem).toHaveCount(0);

  await field('native.n1a845f6dfa59').fill('سارا');
  await workouts.nth(0).click();
  await workouts.nth(1).click();
  const removal = page.getByRole('button', {
    name: new RegExp(`^${said('native.n59ca629220a6')}`),
  });
  // Each chosen workout has one removal button, so their number tells how many are compared.
  await expect(removal).toHaveCount(2);
  // The table stands below the list.
  const table = said('native.nb2e06ebf2795');
  await page.getByRole('button', { name: table, exact: true }).first().click();
  await expect(page.getByRole('heading', { name: table, exact: true })).toBeInViewport();
  const chart = page.getByRole('slider', { name: said('display.s15a46d90842d') });
  await chart.press('ArrowRight');
  // The text has to hold two values in watts, one for each workout. After the change of unit it
  // ends with two decimals, as in "3.25 W/kg".
  await expect(chart).toHaveAttribute('aria-valuetext', / W, .* W$/);
  await page.getByRole('tab', { name: 'W/kg' }).click();
  await chart.press('ArrowRight');
  await expect(chart).toHaveAttribute('aria-valuetext', /\d\.\d\d W\/kg$/);

  await removal.first().click();
  await expect(removal).toHaveCount(1);

  // The order of the table outlives the list that closes and opens.
  const byDate = page.getByRole('button', { name: 'Date', exact: true });
  await byDate.click();
  await button('batch.compareWorkouts').click();
  // The button has to be gone first; only then does its pressed state below show that the order
  // was kept while the table was away.
  await expect(byDate).toHaveCount(0);
  await button('batch.compareWorkouts').click();
  await expect(byDate).toHaveAttribute('aria-pressed', 'true');
});
