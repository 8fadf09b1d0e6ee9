import { signedInAs } from '../sandbox/testClient.ts';
import { expect, type Sandbox, test } from './fixtures.ts';
import { enter } from './people.ts';

/** As if the athlete had allowed it on Strava's own page. */
async function linkStrava(sandbox: Sandbox): Promise<void> {
  const send = await signedInAs(sandbox, 'athlete');
  const { body } = await send('GET', '/mobile/integrations/strava/auth');
  const answer = new URLSearchParams({ answer: 'success' });
  await sandbox.ask(body.data.auth_url, { method: 'POST', body: answer });
}

test('an athlete sends a ride to Strava, and hears why another one is not there', async ({
  page,
  sandbox,
}) => {
  await linkStrava(sandbox);
  const { button, said } = await enter(page, sandbox, 'athlete', 'en');
  await button('headerParity.settings').click();
  await button('athleteSettings.menu.connections').click();
  await page.getByRole('button', { name: 'Manage Strava' }).click();
  const choose = async (at: number) => {
    await page.getByTestId('strava-choose-activity').click();
    await page.getByRole('button', { name: /TSS/ }).nth(at).click();
  };
  await choose(1);
  await expect(page.getByText(said('stravaExport.failed'))).toBeVisible();
  await choose(0);
  await expect(page.getByText(said('stravaExport.privacy'))).toBeVisible();
  await button('stravaExport.send').click();
  await expect(page.getByText(said('stravaExport.pending'))).toBeVisible();
  expect(
    sandbox.log.filter(({ method, path }) => method === 'POST' && /export$/.test(path)),
  ).toHaveLength(1);
});
