import { readFile } from 'node:fs/promises';
import type { Page } from '@playwright/test';
import { expect, test } from './fixtures.ts';

test.beforeEach(({ page }) => page.goto('/gallery?part=files&locale=en').then(() => undefined));

const press = (page: Page, name: string) => page.getByRole('button', { name, exact: true }).click();

test('a text opens in a tab of its own, which a page or a program never gets', async ({ page }) => {
  await press(page, 'text');
  const opening = page.waitForEvent('popup');
  await press(page, 'openFile');
  const tab = await opening;
  await expect(tab.locator('body')).toHaveText('سلام');
  expect(await tab.evaluate(() => window.opener)).toBeNull();

  await press(page, 'web page');
  const saving = page.waitForEvent('download');
  await press(page, 'openFile');
  expect((await saving).suggestedFilename()).toBe('page.html');

  await press(page, 'program');
  await press(page, 'openFile');
  await expect(page.getByText("This file can't be opened in the app.")).toBeVisible();
  await expect.poll(() => page.context().pages().length).toBe(2);
});

test('what is shared keeps its name where the browser has nobody to share with', async ({
  page,
}) => {
  await press(page, 'text');
  const saving = page.waitForEvent('download');
  await press(page, 'shareFile');
  const download = await saving;
  expect(download.suggestedFilename()).toBe('برنامه ۱.txt');
  expect(await readFile(await download.path(), 'utf8')).toBe('سلام');
});

/** A black picture in the plainest of formats: a header, then three bytes a point. */
function bitmap(width: number, height: number): Buffer {
  const picture = Buffer.alloc(54 + width * height * 3);
  picture.write('BM');
  picture.writeUInt32LE(picture.length, 2);
  for (const [at, value] of [
    [10, 54],
    [14, 40],
    [18, width],
    [22, height],
  ] as const) {
    picture.writeUInt32LE(value, at);
  }
  picture.writeUInt16LE(1, 26);
  picture.writeUInt16LE(24, 28);
  return picture;
}

for (const picker of ['pickPhotos', 'pickFiles']) {
  test(`${picker} makes a large photo one that uploads take`, async ({ page }) => {
    const choosing = page.waitForEvent('filechooser');
    await press(page, picker);
    await (await choosing).setFiles([
      { name: 'Lake.bmp', mimeType: 'image/bmp', buffer: bitmap(4000, 1000) },
    ]);
    await expect(page.getByText(/Lake.jpg\u2069 · image\/jpeg/)).toBeVisible();
    const opening = page.waitForEvent('popup');
    await press(page, 'openFile');
    const size = (await opening)
      .locator('img')
      .evaluate((image: HTMLImageElement) => [image.naturalWidth, image.naturalHeight]);
    expect(await size).toEqual([1920, 480]);
  });
}

test('what is transparent comes out white where a photo is written anew', async ({ page }) => {
  const point =
    'iVBORw0KGgoAAAANSUhEUgAAAAEAAAABCAQAAAC1HAwCAAAAC0lEQVR42mNkYAAAAAYAAjCB0C8AAAAASUVORK5CYII=';
  const choosing = page.waitForEvent('filechooser');
  await press(page, 'pickPhotos');
  await (await choosing).setFiles([
    { name: 'Logo.png', mimeType: 'image/png', buffer: Buffer.from(point, 'base64') },
  ]);
  const opening = page.waitForEvent('popup');
  await press(page, 'openFile');
  const colour = (await opening).locator('img').evaluate((image: HTMLImageElement) => {
    const context = document.createElement('canvas').getContext('2d');
    context?.drawImage(image, 0, 0);
    return [...(context?.getImageData(0, 0, 1, 1).data ?? [])];
  });
  expect(await colour).toEqual([255, 255, 255, 255]);
});
