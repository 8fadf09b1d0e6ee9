import { expect, test } from './fixtures.ts';
import { enter, reader } from './people.ts';

test.use({ contextOptions: { reducedMotion: 'reduce' } });

test('compares curves, opens the workout behind a peak, and says when the server fails', async ({
  page,
  sandbox,
  fail,
  recover,
}) => {
  await enter(page, sandbox, 'athlete', 'en');
  await page.goto('/gallery?part=curves&locale=en');
  const { said, button } = reader(page, 'en');
  const comparison = said('charts.dashboardCurve.compare');
  const readout = page.getByTestId('dashboard-curve-readout').last();
  const difference = page.getByTestId('workout-curve-difference');
  await expect(difference).toHaveCount(3);

  await page.getByRole('switch', { name: comparison }).click();
  await page.getByRole('button', { name: new RegExp(`^${comparison} ·`) }).click();
  await page.getByRole('radio', { name: said('charts.dashboardCurve.offsets.90') }).click();
  await expect(difference).toHaveCount(4);
  await expect(difference.last()).toHaveText(/^[+-]?\d+ W · [+-]?\d+%$/);

  const chart = page.getByRole('slider').last();
  await chart.press('ArrowLeft');
  await expect(readout).toContainText('2 min');
  await chart.press('Enter');
  const sheet = page.getByRole('dialog');
  await expect(sheet.getByRole('heading')).toContainText('2 min');
  await expect(sheet.getByTestId('peak-source-workout-sheet')).toContainText('TSS');
  await page.keyboard.press('Escape');
  await expect(sheet).toHaveCount(0);

  await fail({ match: 'GET */power-duration-curve/*', status: 503 });
  const metrics = page.getByRole('tablist').last();
  await metrics.getByRole('tab', { name: said('display.sa85ad6426b58') }).click();
  await expect(page.getByText(said('profileCurves.unavailable'))).toBeVisible();
  await recover();
  await button('common.retry').click();
  await expect(readout).toContainText('bpm');
});
