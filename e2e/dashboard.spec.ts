import { expect, type Sandbox, test } from './fixtures.ts';
import { enter, people } from './people.ts';

// A press waits until the page stands still, and there are many.
test.use({ contextOptions: { reducedMotion: 'reduce' } });

const LISTS = 'GET /api/v1/mobile/chart/all-charts/*';

const calls = (sandbox: Sandbox, method: string, path: RegExp) =>
  sandbox.log.filter((call) => call.method === method && path.test(call.path));

test('an administrator arranges the charts of an athlete, also while the server fails', async ({
  page,
  sandbox,
  fail,
  recover,
}) => {
  const { button, said } = await enter(page, sandbox, 'admin', 'en');
  await button('fab.add').click();
  await button('tabs.charts').click();
  await expect(page.getByText(said('native.nbbeac04f2381'))).toBeVisible();
  const { admin, athlete } = people;
  await page.getByRole('button', { name: `${admin.first_name} ${admin.last_name}` }).click();
  await page
    .getByRole('button', { name: `${athlete.first_name} ${athlete.last_name}` })
    .first()
    .click();

  const remove = page.getByRole('button', { name: /^Remove / });
  await expect(remove.first()).toHaveAccessibleName('Remove Power profile');
  const days = page.getByText(/^\d+ \w+ \d{4} – \d/).first();
  const before = (await days.textContent()) ?? '';

  // The charts keep the days that they show until others are there.
  await fail({ match: LISTS, status: 500 });
  await page.getByRole('tab', { name: '1 year' }).click();
  await expect(page.getByText(said('uiStates.loadTitle'))).toBeVisible();
  await expect(days).toHaveText(before);
  await recover();
  await button('native.n8ea79cd585d1').click();
  await expect(days).not.toHaveText(before);

  // The second press of a pair isn't meant for the next chart.
  await remove.first().dblclick();
  await expect(remove.first()).not.toHaveAccessibleName('Remove Power profile');
  await expect.poll(() => calls(sandbox, 'DELETE', /user-charts/)).toHaveLength(1);

  await button('charts.library.open').click();
  await page.getByRole('button', { name: 'Add to dashboard · Power profile' }).click();
  await expect(page.getByRole('button', { name: 'Added · Power profile' })).toBeVisible();
  await button('charts.library.done').click();
  await expect(remove.first()).toBeVisible();
});

test('an athlete follows the load from the calendar and has it calculated anew', async ({
  page,
  sandbox,
}) => {
  const { button, field, said } = await enter(page, sandbox, 'athlete', 'en');
  await button('tabs.calendar').click();
  await button('calendarParity.readiness.title').click();
  await page.getByRole('button', { name: /settings$/ }).click();
  await field('native.n4b3b4dc395b8').fill('۲۸');
  await button('native.n5f65ccdf701b').click();
  await expect(page.getByText(said('native.ndb23f98dc923'))).toBeVisible();
  const [{ body } = { body: {} }] = calls(sandbox, 'POST', /recalculate-training-metrics/);
  expect(body).toMatchObject({ ctl_period: '28', full_history: 'true' });

  // What was chosen waits while the FTP is edited.
  await button('charts.pmcRecalculate.buttonTitle').click();
  const whole = page.getByRole('switch', { name: said('native.n139397ea7fa1') });
  await whole.click();
  await button('native.n8e4da4fbd282').click();
  await expect(page.getByText(said('athleteSettings.powerEditor.title')).first()).toBeVisible();
  await button('headerParity.back').click();
  await expect(whole).not.toBeChecked();
  await button('native.n9bd468bee4b1').click();
  await expect(whole).toBeHidden();
  expect(calls(sandbox, 'POST', /recalculate-training-metrics/)).toHaveLength(2);
});
