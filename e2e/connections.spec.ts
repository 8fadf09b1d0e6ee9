import type { Page } from '@playwright/test';
import { expect, type Sandbox, test } from './fixtures.ts';
import { comeBack, enter } from './people.ts';

const COPY = 'src/locale/texts/devices/en.json';
const { default: copy } = await import(`../${COPY}`, { with: { type: 'json' } });

const button = (page: Page, name: string) => page.getByRole('button', { name, exact: true });

async function openConnections(page: Page, sandbox: Sandbox) {
  const app = await enter(page, sandbox, 'coach', 'en');
  await app.button('headerParity.settings').click();
  await app.button('athleteSettings.menu.connections').click();
  return app;
}

/** Presses the sheet's button and answers on the page that it opens. */
async function answerApproval(page: Page, name: string, answer: 'Allow' | 'Refuse') {
  const opening = page.waitForEvent('popup');
  await page.getByRole('dialog').getByRole('button', { name, exact: true }).click();
  const approval = await opening;
  await approval.getByRole('button', { name: answer }).click();
  return approval;
}

test('every account is linked on its own page, and unlinked again', async ({ page, sandbox }) => {
  await openConnections(page, sandbox);
  page.on('dialog', (question) => void question.accept());
  for (const [label, name] of [
    ['Garmin Connect', 'Garmin'],
    ['Polar Flow', 'POLAR'],
    ['Wahoo', 'Wahoo'],
    ['COROS', 'COROS'],
    ['Strava', 'STRAVA'],
    ['Suunto', 'SUUNTO'],
    ['WHOOP', 'WHOOP'],
    ['Amazfit (Zepp)', 'ZEPP'],
  ] as const) {
    await button(page, `${copy['connections.connect']} ${label}`).click();
    const approval = await answerApproval(page, copy['connections.connect'], 'Allow');
    await expect(approval.getByText(`${name} connected`)).toBeVisible();
    await approval.close();
    await comeBack(page);
    const sheet = page.getByRole('dialog');
    await expect(sheet.getByText(copy['connections.accountConnected'])).toBeVisible();
    await sheet.getByRole('button', { name: copy['connections.disconnect'] }).click();
    await expect(sheet.getByText(copy['connections.notLinked'])).toBeVisible();
    await page.keyboard.press('Escape');
    await expect(sheet).toBeHidden();
  }
});

test('what stands in the way of linking is said, and changes nothing', async ({
  page,
  sandbox,
  fail,
  letGo,
  recover,
}) => {
  const { said } = await openConnections(page, sandbox);
  const sheet = page.getByRole('dialog');
  await button(page, `${copy['connections.connect']} Strava`).click();

  await fail({ match: 'GET /api/v1/mobile/integrations/strava/auth', status: 503, hold: true });
  const opening = page.waitForEvent('popup');
  await sheet.getByRole('button', { name: copy['connections.connect'], exact: true }).click();
  const empty = await opening;
  await expect(
    sheet.getByRole('button', { name: copy['connections.connect'], exact: true }),
  ).toBeDisabled();
  await letGo();
  await expect(page.getByText('Could not connect STRAVA').first()).toBeVisible();
  await expect.poll(() => empty.isClosed()).toBe(true);
  await recover();

  const refused = await answerApproval(page, copy['connections.connect'], 'Refuse');
  await expect(refused.getByText('Could not connect STRAVA')).toBeVisible();
  // Anybody can write a link that claims success.
  await refused.goto('/integration-auth?provider=strava&status=success&message=Hello');
  await expect(refused.getByText('Could not connect STRAVA')).toBeVisible();
  await expect(refused).toHaveTitle('Settings · Xelto');
  // It has been told: the page loaded anew begins as always.
  await refused.reload();
  await expect(refused).toHaveTitle('Home · Xelto');
  await refused.close();

  // Offline nobody knows of any change.
  const allowed = await answerApproval(page, copy['connections.connect'], 'Allow');
  await expect(allowed.getByText('STRAVA connected')).toBeVisible();
  await allowed.close();
  await comeBack(page);
  await expect(sheet.getByText(copy['connections.accountConnected'])).toBeVisible();
  await fail({ match: 'GET /api/v1/*', drop: true });
  await comeBack(page);
  await page.waitForTimeout(500);
  await expect(sheet.getByText(copy['connections.accountConnected'])).toBeVisible();
  await recover();
  await page.keyboard.press('Escape');
  await expect(sheet).toBeHidden();

  await fail({ match: 'GET /sandbox/country/', status: 200, body: { country: 'IR' } });
  await button(page, `${copy['connections.connect']} Garmin Connect`).click();
  await sheet.getByRole('button', { name: copy['connections.connect'], exact: true }).click();
  await expect(page.getByText(said('garminConnection.network.title'))).toBeVisible();
  await recover();
  const again = page.waitForEvent('popup');
  await button(page, said('garminConnection.network.retryWithVpn')).click();
  await (await again).getByRole('button', { name: 'Allow' }).click();
  await expect(page.getByText(said('garminConnection.network.title'))).toBeHidden();
});
