/*
 * Follows one coach through a comparison of three athletes in a single page, so each step starts
 * from what the step before left. The figures go from watts to watts per kilogram, a load is made
 * to fail and is retried, and a workout is opened from a point of the chart. The range chosen
 * midway must still be selected after the way back.
 */
import { COMPARING_COACH_ID, UNWEIGHED_ID } from '../sandbox/data/people.ts';
import { expect, test } from './fixtures.ts';
import { enter, personOf } from './people.ts';

test.use({ contextOptions: { reducedMotion: 'reduce' } });

test('a coach follows the best efforts of three athletes to the workout behind one', async ({
  page,
  sandbox,
  fail,
  recover,
}) => {
  const { said, button } = await enter(page, sandbox, personOf(COMPARING_COACH_ID), 'en');
  await button('fab.add').click();
  await button('native.ne4fdcb6234a9').click();
  const bests = page.getByRole('button', { name: /Best performance, \d+ W$/ });
  await expect(bests).toHaveCount(3);

  // Without a weight there is no power per kilogram.
  await page.getByRole('button', { name: 'Filters' }).click();
  await page.getByRole('tab', { name: said('native.n54aa529f1280') }).click();
  await expect(page.getByRole('button', { name: /Best performance, \d\.\d\d W\/kg$/ })).toHaveCount(
    2,
  );
  const { first_name } = personOf(UNWEIGHED_ID);
  await expect(
    page.getByRole('button', { name: new RegExp(`${first_name}.*— W/kg$`) }),
  ).toBeDisabled();

  // Set before the range changes, so that the request for the new range is the one that fails. The
  // recovery has to come before the retry is pressed, or that would meet the same 500.
  await fail({ match: 'GET */records/history-batch*', status: 500 });
  await page.getByRole('tab', { name: '1 year' }).click();
  const retry = page.getByRole('button', { name: 'Could not load data. Retry' });
  await expect(retry).toBeVisible();
  await recover();
  await retry.click();

  const chart = page.getByRole('slider', { name: 'Best performance over time' });
  await chart.press('ArrowRight');
  await expect(chart).toHaveAttribute('aria-valuetext', /\d{4} \d\.\d\d W\/kg, .* W\/kg$/);
  await chart.press('Enter');
  await page.getByRole('button', { name: said('native.nf616c7962753') }).click();
  await expect(page.getByRole('tab', { name: 'Summary' })).toBeVisible();

  // The comparison is as it was left.
  await button('headerParity.back').click();
  await expect(page.getByRole('tab', { name: '1 year' })).toHaveAttribute('aria-selected', 'true');
});
