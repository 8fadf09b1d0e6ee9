import type { Page } from '@playwright/test';
import { rideFile } from '../sandbox/radio/rides.ts';
import { signedInAs } from '../sandbox/testClient.ts';
import { expect, test } from './fixtures.ts';
import { enter } from './people.ts';
import { plan } from './plans.ts';

/** A folder as that of a watch, which the browser's own choice of folders then opens. */
async function plugIn(page: Page, files: Record<string, number[]>) {
  await page.evaluate(async (entries) => {
    const root = await navigator.storage.getDirectory();
    const folder = await root.getDirectoryHandle('GARMIN', { create: true });
    const inside = await folder.getDirectoryHandle('Activity', { create: true });
    for (const [name, bytes] of entries) {
      const writing = await (await inside.getFileHandle(name, { create: true })).createWritable();
      await writing.write(new Uint8Array(bytes));
      await writing.close();
    }
    Object.assign(window, { showDirectoryPicker: async () => folder });
  }, Object.entries(files));
}

test('the rides of a plugged-in watch reach the calendar once', async ({
  page,
  sandbox,
  fail,
  recover,
}) => {
  const { button, said } = await enter(page, sandbox, 'athlete', 'en');
  const ride = [...rideFile(3, 20).file];
  await plugIn(page, { 'RIDE.FIT': ride, 'BROKEN.FIT': [1, 2, 3] });
  await button('tabs.calendar').click();

  const openSheet = async () => {
    await button('headerParity.upload').click();
    await page.getByRole('dialog').getByText(said('native.n31fdc362cc68')).click();
  };
  const file = (name: string) => page.getByRole('checkbox', { name });
  const uploads = () => sandbox.log.filter(({ path }) => path.endsWith('/upload-fit-file')).length;

  // Who doesn't know what the server has still chooses by hand.
  await fail({ match: 'GET */synced-fit-files', status: 503 });
  await openSheet();
  await expect(file('RIDE.FIT')).toBeChecked();
  expect(uploads()).toBe(0);
  await recover();

  await button('deviceFiles.refresh').click();
  await expect(file('BROKEN.FIT')).toBeChecked();
  // The server takes the ride, and its answer is lost on the way.
  await fail({ match: 'POST */upload-fit-file', lose: true, times: 1 });
  await button('native.ne2c42259f751').click();
  await expect(page.getByText(said('native.n198f394d06a1'))).toBeVisible();
  expect(uploads()).toBe(1);
  await button('native.ne2c42259f751').click();
  const partly = said('deviceFiles.partly').replace('{{sent}}', '1').replace('{{total}}', '2');
  await expect(page.getByText(partly)).toBeVisible();
  await expect(button('native.n8ea79cd585d1')).toBeVisible();
  const sent = uploads();

  // What the server has refused goes up again when somebody says so.
  await button('deviceFiles.refresh').click();
  await expect(file('RIDE.FIT')).toBeDisabled();
  await expect(file('BROKEN.FIT')).not.toBeChecked();
  await button('native.n8ea79cd585d1').click();
  await expect.poll(uploads).toBe(sent + 1);
  await expect(button('native.n8ea79cd585d1')).toBeVisible();
  const ask = await signedInAs(sandbox, 'athlete');
  const { items } = (await ask('GET', '/mobile/workout/synced-fit-files')).body.data;
  const rides = items.filter(({ filename }: { filename: string }) => filename === 'RIDE.FIT');
  expect(rides).toHaveLength(1);
});

test('a planned workout is written to where a plugged-in watch takes it from', async ({
  page,
  sandbox,
}) => {
  const length = { value: 600, unit: 'second' };
  const targets = [{ minValue: 62, maxValue: 72, unit: 'percent' }];
  const steps = [{ type: 'step', name: 'Ride', intensityClass: 'active', length, targets }];
  await plan(sandbox, {
    title: 'Hill repeats',
    structure: {
      primaryIntensityMetric: 'percentOfFtp',
      structure: [{ type: 'step', length: { value: 1, unit: 'repetition' }, steps }],
    },
  });

  const { button, said } = await enter(page, sandbox, 'athlete', 'en');
  await plugIn(page, {});
  await button('tabs.calendar').click();
  await page
    .getByRole('button', { name: /Hill repeats/ })
    .first()
    .click();
  const send = async () => {
    await button('native.n9c1d6d71c9b1').click();
    await button('native.n18fc93d1aee9').click();
  };
  await send();
  await expect(page.getByText(said('native.ne319994f8f3b'))).toBeVisible();

  const written = () =>
    page.evaluate(async () => {
      const root = await navigator.storage.getDirectory();
      const watch = await root.getDirectoryHandle('GARMIN');
      const inbox = await watch.getDirectoryHandle('NewFiles', { create: true });
      const names = [];
      for await (const name of (inbox as unknown as Map<string, unknown>).keys()) names.push(name);
      return names;
    });
  expect(await written()).toEqual([]);
  await send();
  await expect.poll(written).toEqual(['hill-repeats.fit']);
});
