import { client, signIn } from '../sandbox/testClient.ts';
import { expect, test } from './fixtures.ts';
import { enter, people } from './people.ts';

// A press waits until the page stands still, and there are many.
test.use({ contextOptions: { reducedMotion: 'reduce' } });

test('a season is followed, and nothing that was written about it is lost', async ({
  page,
  sandbox,
  fail,
  recover,
  expectedErrors,
}) => {
  const { admin, athlete } = people;
  const nameOf = ({ first_name, last_name }: typeof admin) => `${first_name} ${last_name}`;
  const { button, field, said } = await enter(page, sandbox, 'admin', 'en');
  const open = async (name: string) => {
    await button('fab.add').click();
    await page.getByRole('button', { name: said(name), exact: true }).click();
  };
  const text = (name: string) =>
    page.getByText(said(`annualPlan.monitor.${name}`), { exact: true });
  await open('tabs.charts');
  await page.getByRole('button', { name: nameOf(admin) }).click();
  await page
    .getByRole('button', { name: nameOf(athlete), exact: true })
    .first()
    .click();

  // The plan is there although the calendar isn't, and its loads follow once they can be read.
  await fail({ match: 'GET */calendar/user/*', status: 500 });
  await open('native.n055b04ab6432');
  await expect(text('loadFailed')).toBeVisible();
  await recover();
  await button('annualPlan.monitor.refresh').click();
  await expect(text('loadFailed')).toHaveCount(0);

  await button('annualPlan.monitor.editTarget').click();
  await field('annualPlan.monitor.editTarget').fill('۶۴۵');
  await fail({ match: 'PUT */weeks/*', status: 500, times: 1 });
  await button('annualPlan.monitor.save').click();
  await expect(text('saveFailed')).toBeVisible();
  await button('annualPlan.monitor.save').click();
  await expect(page.getByText('645', { exact: true })).toBeVisible();

  // Somebody else changes the plan while an objective is written.
  await page.getByRole('tab', { name: said('annualPlan.monitor.objectives') }).click();
  await button('annualPlan.monitor.add').first().click();
  await field('annualPlan.monitor.objectiveTitle').fill('Ride 300 km');
  await field('annualPlan.monitor.criterion').fill('Sum of the week');
  const send = client(sandbox, await signIn(sandbox, 'coach'));
  const plan = async () => (await send('GET', `/mobile/atp/user/${athlete.id}`)).body.data.atp;
  const { id, monitoring } = await plan();
  await send('PUT', `/mobile/atp/${id}/monitoring`, {
    revision: monitoring.revision,
    objectives: monitoring.objectives.slice(0, 1),
  });
  expectedErrors.push(/status of 409/);
  await button('annualPlan.monitor.save').click();
  await expect(text('reloaded')).toBeVisible();
  await button('annualPlan.monitor.save').click();
  await expect(field('annualPlan.monitor.criterion')).toHaveCount(0);
  const titles = (await plan()).monitoring.objectives.map((each: { title: string }) => each.title);
  expect(titles).toEqual([monitoring.objectives[0].title, 'Ride 300 km']);

  // The card among the charts shows the same plan.
  await open('tabs.charts');
  await button('charts.library.open').click();
  const title = said('charts.library.types.annual_monitoring.title');
  await page.getByRole('button', { name: `${said('charts.library.add')} · ${title}` }).click();
  await button('charts.library.done').click();
  const card = page.getByRole('slider', { name: said('performance.touchChart') }).first();
  // It begins at the last week that is over, and this one is the next.
  const onTo645 = async () => {
    await card.press('ArrowRight');
    return page.getByText(/Planned load: 645$/).count();
  };
  await expect.poll(onTo645, { intervals: [50] }).toBe(1);
});
