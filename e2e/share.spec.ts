import { readFile } from 'node:fs/promises';
import type { Page } from '@playwright/test';
import { encodePng } from '../sandbox/http/png.ts';
import { expect, type Sandbox, test } from './fixtures.ts';
import { workoutCard } from './plans.ts';
import { lastRide, openItsDay } from './rides.ts';

/** Lets the server call the ride by another name. */
const rename = (page: Page, title: string) =>
  page.route(`**/workout/${lastRide().id}`, async (route) => {
    const response = await route.fetch();
    const body = await response.json();
    body.data.workout.title = title;
    await route.fulfill({ response, json: body });
  });

/** Opens the page that makes pictures from the ride's card. */
async function design(page: Page, sandbox: Sandbox, locale: 'fa' | 'en' = 'en', title?: string) {
  const app = await openItsDay(page, sandbox, locale);
  if (title) await rename(page, title);
  const share = new RegExp(`^${app.said('calendar.agenda.share')}`);
  await page.getByRole('button', { name: share }).first().click();
  const editor = page.frameLocator('iframe');
  const press = (key: string) =>
    editor.getByRole('button', { name: app.said(key), exact: true }).click();
  const pick = (key: string) => editor.getByText(app.said(key), { exact: true }).click();
  await expect(editor.getByRole('heading', { name: app.said('workoutShare.title') })).toBeVisible();
  return { ...app, editor, press, pick };
}

/** Saves the picture and gives the colours at some of its places. */
async function save(page: Page, press: () => Promise<void>, places: [x: number, y: number][]) {
  const saving = page.waitForEvent('download');
  await press();
  const download = await saving;
  expect(download.suggestedFilename()).toMatch(/^Xeltora-\d+\.png$/);
  const picture = await readFile(await download.path(), 'base64');
  return page.evaluate(
    async ([source, wanted]) => {
      const image = new Image();
      image.src = `data:image/png;base64,${source}`;
      await image.decode();
      const canvas = document.createElement('canvas');
      Object.assign(canvas, { width: image.width, height: image.height });
      const pen = canvas.getContext('2d');
      pen?.drawImage(image, 0, 0);
      const colours = wanted.map(([x, y]) => [...(pen?.getImageData(x, y, 1, 1).data ?? [])]);
      return { size: [image.width, image.height], colours };
    },
    [picture, places] as const,
  );
}

test('a picture of a ride is designed and saved', async ({ page, sandbox }) => {
  const { editor, press, pick, said } = await design(page, sandbox);
  await pick('workoutShare.templates.paper');
  await press('workoutShare.tabs.style');
  await pick('workoutShare.route.map');
  await expect.poll(() => sandbox.log.some(({ path }) => path.startsWith('/ArcGIS/'))).toBe(true);
  await press('workoutShare.tabs.style');
  const paper = await save(page, () => press('workoutShare.saveShare'), [[10, 10]]);
  expect(paper).toEqual({ size: [1080, 1920], colours: [[243, 236, 221, 255]] });

  await pick('workoutShare.transparentDesign');
  const clear = await save(page, () => press('workoutShare.downloadTransparent'), [[10, 10]]);
  expect(clear.colours).toEqual([[0, 0, 0, 0]]);

  // What is saved can be left, what was changed since then is asked about.
  await press('workoutShare.tabs.metrics');
  await editor.getByRole('checkbox', { name: said('workoutShare.showTitle') }).uncheck();
  await page.keyboard.press('Escape');
  await press('uiRepairs.close');
  await press('uiRepairs.unsaved.keep');
  await save(page, () => press('workoutShare.downloadTransparent'), []);
  await press('uiRepairs.close');
  await expect(page.locator('iframe')).toHaveCount(0);
});

test('the page reaches neither the session nor another host, whatever the workout is called', async ({
  page,
  sandbox,
  expectedErrors,
}) => {
  const name = '</SCRIPT><!--<script>alert(1)</script> 😀';
  await design(page, sandbox, 'en', name);
  const frame = page.frames().find((each) => each !== page.mainFrame());
  expect(await frame?.evaluate(() => globalThis.__XELTO_SHARE__.workout.title)).toBe(name);
  expectedErrors.push(/Content Security Policy/, /^Refused/);
  const attempts = await frame?.evaluate(async (host) => {
    const tries: (() => unknown)[] = [
      () => parent.document.title,
      () => localStorage.length,
      () => document.cookie,
      () => fetch(`${host}/favicon.ico`),
      () => fetch('https://elsewhere.example/'),
    ];
    return Promise.all(tries.map((attempt) => Promise.try(attempt).then(String, () => 'refused')));
  }, sandbox.url);
  expect(attempts).toEqual(Array(5).fill('refused'));

  await frame?.evaluate((host) => location.assign(`${host}/favicon.ico`), sandbox.url);
  await expect(page.frameLocator('iframe').locator('footer')).toBeVisible();
});

test('a page that leaves before it has loaded is put back as well', async ({
  page,
  sandbox,
  expectedErrors,
}) => {
  expectedErrors.push(/Content Security Policy/);
  await page.addInitScript(() => {
    if (location.href !== 'about:srcdoc') return;
    document.addEventListener('DOMContentLoaded', () => {
      if (!window.name) location.assign('/favicon.ico');
      window.name += '+';
    });
  });
  await design(page, sandbox);
  const editor = page.frameLocator('iframe').locator('footer');
  const starts = async () => expect(await editor.evaluate(() => window.name)).toBe('++');
  await expect(starts).toPass();
});

test('a photo stands behind the picture, and a map that fails is asked for again', async ({
  page,
  sandbox,
  fail,
  recover,
}) => {
  const { editor, press, pick, said } = await design(page, sandbox, 'fa');
  await press('workoutShare.tabs.background');
  const choosing = page.waitForEvent('filechooser');
  await press('workoutShare.gallery');
  const buffer = encodePng(300, 200, ['FF0000'], () => 0);
  await (await choosing).setFiles([{ name: 'red.png', mimeType: 'image/png', buffer }]);
  await expect(editor.getByRole('slider', { name: said('workoutShare.positionX') })).toBeEnabled();
  await expect(editor.getByRole('slider', { name: said('workoutShare.positionY') })).toBeDisabled();

  await fail({ match: '/ArcGIS/*', status: 500 });
  await press('workoutShare.tabs.style');
  await pick('workoutShare.route.map');
  await expect(editor.getByText(said('workoutShare.mapError'))).toBeVisible();
  await recover();
  await press('workoutShare.retry');
  await expect(editor.getByText(said('workoutShare.mapHint'))).toBeVisible();

  const saved = await save(page, () => press('workoutShare.downloadWithPhoto'), [[1070, 900]]);
  const [red = 0, green = 0, blue = 0] = saved.colours[0] ?? [];
  expect(red).toBeGreaterThan(150);
  expect(Math.max(green, blue)).toBeLessThan(60);
});

test('opened from the ride itself, the page takes the whole screen', async ({ page, sandbox }) => {
  const { button } = await openItsDay(page, sandbox, 'en');
  await workoutCard(page, lastRide().title).click();
  await button('workoutShareAndroid.story').click();
  const { height } = page.viewportSize() ?? {};
  await expect.poll(async () => (await page.locator('iframe').boundingBox())?.height).toBe(height);
});
