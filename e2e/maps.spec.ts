/*
 * Opens the map in the gallery and follows its tile requests while the layer changes and the tiles
 * fail. The map must stay visible through the failure and load tiles again on request.
 */
import { expect, test } from './fixtures.ts';

test('a route is drawn on every map, and stays when no tiles come', async ({
  page,
  sandbox,
  fail,
  recover,
}) => {
  // Only successful answers are kept, so a failed tile never counts as drawn.
  const tiles: string[] = [];
  page.on('response', (answer) => {
    if (answer.url().includes('/sandbox/map/') && answer.ok()) tiles.push(answer.url());
  });
  const map = page.getByRole('region', { name: 'Route map' }).first();
  const again = page.getByRole('button', { name: 'Try again' }).first();
  await page.goto(`${sandbox.url}/gallery?part=map&locale=en`);
  await expect(map).toBeVisible();
  await expect.poll(() => tiles.some((url) => url.includes('World_Street_Map'))).toBe(true);
  await page.getByRole('tab', { name: 'outdoor' }).click();
  await expect.poll(() => tiles.some((url) => url.includes('World_Imagery'))).toBe(true);
  await expect(again).toBeHidden();

  await fail({ match: '/sandbox/map/*', status: 503 });
  await page.getByRole('tab', { name: 'street' }).click();
  await expect(again).toBeVisible();
  await expect(map).toBeVisible();
  await expect(page.getByText('F', { exact: true }).first()).toBeVisible();

  await recover();
  // Emptied so that only tiles fetched after the retry can satisfy the check below.
  tiles.length = 0;
  await again.click();
  await expect.poll(() => tiles.length).toBeGreaterThan(1);
  await expect(again).toBeHidden();
});
