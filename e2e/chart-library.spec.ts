/*
 * An admin adds a chart to an athlete's library and then changes the order of the charts. Adding
 * is first refused by the server and then tried again with the same settings. The new order is
 * saved, and the page is loaded anew to see that it lasts.
 */
import { expect, test } from './fixtures.ts';
import { enter } from './people.ts';

test.use({ contextOptions: { reducedMotion: 'reduce' } });

test('adds a chart once the server takes it, and keeps the order that charts were put in', async ({
  page,
  sandbox,
  fail,
  recover,
}) => {
  const { button, said } = await enter(page, sandbox, 'admin', 'en');
  const openCharts = async () => {
    await button('fab.add').click();
    await page.getByRole('button', { name: 'Charts', exact: true }).click();
    await page.getByRole('button', { name: 'لیلا رستمی' }).click();
    await page.getByRole('button', { name: 'سارا محمدی', exact: true }).click();
    await button('charts.library.open').click();
  };
  await openCharts();
  const title = said('charts.library.types.periodic_chart.title');
  await page
    .getByRole('button', { name: `${said('charts.library.details')} · ${title}` })
    .first()
    .click();
  // Disabled as long as a chart with these settings exists. Grouping by day makes a new variant,
  // and once that is added the button is disabled again.
  await expect(button('charts.library.existingVariant')).toBeDisabled();
  await button('charts.pmcSettings.groupBy.day').click();
  await fail({ match: 'POST */create-user-chart/*', status: 500 });
  await button('charts.library.addAnother').click();
  await expect(page.getByText(said('charts.library.addFailed'))).toBeVisible();
  await recover();
  await button('charts.library.addAnother').click();
  await expect(button('charts.library.existingVariant')).toBeDisabled();

  const arrange = async () => {
    await page.getByRole('tab', { name: said('charts.library.arrange') }).click();
    return page.getByRole('button', { name: /^Move .* (up|down)$/ });
  };
  await button('charts.library.all').click();
  // With an up and a down button for each chart, index 3 is the down button of the second. Its
  // name, "Move X down", is turned into "Move X up" to press the other one.
  const second = (await arrange()).nth(3);
  const moved = (await second.getAttribute('aria-label')) ?? '';
  await page.getByRole('button', { name: moved.replace(/down$/, 'up'), exact: true }).click();
  await button('charts.library.save').click();
  await expect(button('charts.library.save')).toHaveCount(0);

  await page.reload();
  await openCharts();
  // The first button belongs to the chart on top, so X has moved there and stayed.
  await expect((await arrange()).first()).toHaveAccessibleName(moved.replace(/down$/, 'up'));
});
