import { readFileSync } from 'node:fs';
import type { Page } from '@playwright/test';
import type { ScreenName } from '../src/shell/navigation/routeParams.ts';
import { expect, test } from './fixtures.ts';
import { enter, openRoute, type reader } from './people.ts';
import { textsOf } from './texts.ts';
import { textsInFront, visits } from './visits.ts';

type App = ReturnType<typeof reader>;

const { version } = JSON.parse(readFileSync('package.json', 'utf8'));
const ownWords = [...Object.values(textsOf('fa')), version];

/** What a recorder could read on a phone of the screen in front, as soon as that has its data. */
async function recordedTexts(page: Page, open: () => Promise<void>): Promise<string[]> {
  const before = await page.locator(':not([inert] *)[data-replay=hidden]').first().elementHandle();
  await open();
  await page.waitForFunction(
    (left) => !left?.checkVisibility() || left.closest('[inert]') !== null,
    before,
  );
  let texts: Awaited<ReturnType<typeof textsInFront>> = [];
  const isDrawn = async () => {
    texts = await textsInFront(page);
    return texts.some(({ recorded }) => !recorded);
  };
  await expect.poll(isDrawn, { intervals: [50] }).toBe(true);
  return texts.flatMap(({ text, recorded }) => (recorded ? text : []));
}

async function recordedData(page: Page, { notices }: App, screens: string[]) {
  await expect(notices).toHaveText(/\d/);
  const unread = (await notices.textContent())?.replace(/\D/g, '');
  const isData = (text: string) =>
    text !== unread &&
    !ownWords.some((words) => (/\d/.test(text) ? words === text : words.includes(text)));
  const found: Record<string, string[]> = {};
  for (const screen of screens) {
    const [tab, params] = visits[screen as ScreenName];
    const texts = await recordedTexts(page, () => openRoute(page, tab, screen, params));
    const data = texts.filter(isData);
    if (data.length > 0) found[screen] = data;
  }
  return found;
}

test('recordings show the app without the data of its athlete', async ({ page, sandbox }) => {
  const app = await enter(page, sandbox, 'athlete');
  expect(await recordedData(page, app, Object.keys(visits))).toEqual({});
});

test('recordings show no athletes of a coach', async ({ page, sandbox }) => {
  const app = await enter(page, sandbox, 'coach');
  const screens = ['athleteDetails', 'aiAssistant', 'batchComparison', 'homeDashboard'];
  expect(await recordedData(page, app, screens)).toEqual({});
});
