import { client } from '../sandbox/testClient.ts';
import { expect, test } from './fixtures.ts';

test('devices connect, come back after a loss, tell their files and are free once the page is left', async ({
  page,
  sandbox,
}) => {
  const strap = page.getByTestId('C0:00:00:00:00:01');
  const watch = page.getByTestId('C0:00:00:00:00:32');
  const search = async () => {
    await page.goto('/gallery?part=devices&locale=en');
    await page.getByRole('button', { name: 'search' }).click();
  };
  await search();
  await strap.getByRole('button', { name: 'connect' }).click();
  await expect(strap).toContainText(/hr: \d/);
  const strapId = 'C0:00:00:00:00:01';
  await client(sandbox)('POST', '/sandbox/radio/break', { id: strapId, bytes: 0 });
  await expect(strap).toContainText('hr: lost');

  // The second time it is known to the watch, which lets one phone in at a time.
  for (const round of [1, 2]) {
    await watch.getByRole('button', { name: 'connect' }).click();
    await watch.getByRole('button', { name: 'download' }).click();
    await expect(watch, `round ${round}`).toContainText(/download: garmin-\w+\.fit · \d+ bytes/);
    if (round === 1) {
      await expect(strap).toContainText(/hr: \d/);
      await search();
    }
  }
});
