import { expect, test } from './fixtures.ts';
import { enter } from './people.ts';

test('the health history by metric, source and window, also after a failure', async ({
  page,
  sandbox,
  fail,
  recover,
}) => {
  const { button } = await enter(page, sandbox, 'athlete', 'en');
  const tab = (name: string) => page.getByRole('tab', { name, exact: true });
  const press = (name: string) => page.getByRole('button', { name, exact: true }).click();
  const latest = page.getByTestId('health-latest');
  const openHealth = async () => {
    await button('headerParity.settings').click();
    await page.getByText('Your history, with the source you choose').click();
  };

  await fail({ match: '*/health/trends', status: 500 });
  await openHealth();
  await expect(page.getByText('Could not load health data.')).toBeVisible();
  await recover();
  await press('Try again');
  await expect(latest).toHaveText(/^\d/);

  await tab('Heart rate variability').click();
  await tab('Zepp · Sleep · Average · SDNN').click();
  await expect(page.getByText('ms', { exact: true }).first()).toBeVisible();
  await tab('Steps').click();
  await expect(page.getByTestId('health-change')).toHaveText('—');

  // A window of the past; the next page leads back to today and no further.
  await tab('7 days').click();
  await press('Previous period');
  await expect(page.getByTestId('health-change')).toHaveText(/^[+−]\d/);
  await expect(page.getByTestId('health-day')).toHaveCount(7);
  await page.getByTestId('health-day').last().scrollIntoViewIfNeeded();
  await expect(page.getByRole('button', { name: 'Back', exact: true })).toBeInViewport();
  await press('Next period');
  await expect(page.getByRole('button', { name: 'Next period' })).toBeDisabled();

  await page.reload();
  await openHealth();
  await tab('Heart rate variability').click();
  await expect(tab('Zepp · Sleep · Average · SDNN')).toHaveAttribute('aria-selected', 'true');
});

test('a synced ring shows its days and keeps a step goal', async ({ page, sandbox }) => {
  await enter(page, sandbox, 'athlete', 'en');
  const press = (name: string) => page.getByRole('button', { name, exact: true }).click();
  const tab = (name: string) => page.getByRole('tab', { name, exact: true });
  await page.getByRole('button', { name: /^Connect devices/ }).click();
  await page.getByTestId('nearby-open').click();
  await press('Connect R02_1A2B');
  await page.getByTestId('nearby-done').click({ timeout: 120_000 });

  await expect(page.getByTestId('ring-average')).toHaveText(/^\d+ bpm$/);
  await tab('Sleep').click();
  await tab('Week').click();
  await expect(page.getByTestId('sleep-stages')).toBeVisible();
  await expect(page.getByText(/^[1-7] days with readings$/)).toBeVisible();
  await tab('Activity').click();
  await tab('Day').click();
  // Of today there may be no steps yet.
  await press('Previous period');
  await press('Set step goal');
  await page.getByRole('textbox', { name: 'Daily step goal' }).fill('۱۲,000');
  await press('Save goal');
  await expect(page.getByText(/ \/ 12,000 · \d+%/)).toBeVisible();
});

test('the ring’s readings of today belong to the day before after midnight', async ({ page }) => {
  await page.clock.install({ time: '2030-05-04T15:00:00Z' });
  await page.goto('/gallery?part=ring&locale=en');
  const latest = page.getByText('Latest reading', { exact: true });
  await expect(latest).toBeVisible();
  await page.clock.fastForward('12:00:00');
  await expect(latest).toBeHidden();
});
