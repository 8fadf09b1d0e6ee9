import type { Page } from '@playwright/test';
import { client } from '../sandbox/testClient.ts';
import { expect, type Sandbox, test } from './fixtures.ts';
import { enter } from './people.ts';

const WATCH = 'Forerunner 965';
const BIKE_COMPUTER = 'BSC200 4711';
const RING = 'R02_1A2B';

const strip = (page: Page, text: string) =>
  page.getByRole('button', { name: new RegExp(`^${text}`) }).first();
const screen = (page: Page) => page.getByTestId('nearby-device-screen');

async function add(page: Page, name: string) {
  await page.getByTestId('nearby-open').click();
  await page.getByRole('button', { name: `Connect ${name}`, exact: true }).click();
}

const uploads = ({ log }: Sandbox): number =>
  log.filter(({ path }) => path.includes('upload-fit-file')).length;

const carry = (sandbox: Sandbox, id: string, away: boolean) =>
  client(sandbox)('POST', '/sandbox/radio/away', { id, away });

test('devices bring their activities once, whatever comes between', async ({ page, sandbox }) => {
  await enter(page, sandbox, 'athlete', 'en');
  await strip(page, 'Connect devices').click();

  await add(page, WATCH);
  // Looked for with every frame: a locator may miss all three.
  await page.waitForFunction(() => /[1-3] of 4 workouts received/.test(document.body.textContent));
  await page.reload();
  await expect(strip(page, 'Synced')).toBeVisible({ timeout: 120_000 });
  expect(uploads(sandbox)).toBe(4);

  await strip(page, 'Synced').click();
  await page.getByRole('button', { name: 'Connections', exact: true }).click();
  for (const name of [BIKE_COMPUTER, RING]) {
    await add(page, name);
    await expect(screen(page)).toContainText(/Data synced|Ring data saved/, { timeout: 120_000 });
    await page.getByTestId('nearby-back').click();
  }
  const brought = uploads(sandbox);

  // The watch stays at home: the others are synced, and nothing new is found on them.
  await carry(sandbox, 'C0:00:00:00:00:32', true);
  await page.reload();
  await expect(strip(page, 'Ready to sync')).toBeVisible({ timeout: 120_000 });
  expect(uploads(sandbox)).toBe(brought);

  await strip(page, 'Ready to sync').click();
  await page.getByRole('button', { name: 'Connections', exact: true }).click();
  await page.getByRole('button', { name: `Remove ${WATCH} connection` }).click();
  await page.getByTestId('nearby-forget-confirm').click();
  await expect(page.getByRole('button', { name: WATCH, exact: true })).toHaveCount(0);
  await expect(page.getByRole('button', { name: RING, exact: true })).toBeVisible();
});
