import type { Page, Route } from '@playwright/test';
import { client } from '../sandbox/testClient.ts';
import type { ScreenName } from '../src/shell/navigation/routeParams.ts';
import { expect, type Sandbox, test } from './fixtures.ts';
import { enter, openRoute } from './people.ts';
import { textsInFront, visits } from './visits.ts';

const CALLS = /\/api\//;

/** Hold no data of the server's. */
const OWN: readonly string[] = ['appearance', 'language', 'sensorPair', 'recordWorkout'];
const screens = (Object.keys(visits) as ScreenName[]).filter((name) => !OWN.includes(name));

const openScreen = (page: Page, screen: ScreenName) => {
  const [tab, params] = visits[screen];
  return openRoute(page, tab, screen, params);
};

const said = async (page: Page) => (await textsInFront(page)).map(({ text }) => text);

/** What each screen says once nothing is under way any more. */
async function readScreens(page: Page): Promise<Map<ScreenName, string[]>> {
  const underWay = new Set<unknown>();
  page.on('request', (request) => CALLS.test(request.url()) && underWay.add(request));
  for (const end of ['requestfinished', 'requestfailed'] as const) {
    page.on(end as 'requestfinished', (request) => underWay.delete(request));
  }
  const found = new Map<ScreenName, string[]>();
  for (const screen of screens) {
    await openScreen(page, screen);
    let texts: string[] = [];
    const isSettled = async () => {
      const before = texts;
      texts = await said(page);
      return underWay.size === 0 && texts.length > 0 && texts.join() === before.join();
    };
    await expect.poll(isSettled, { message: screen, intervals: [200] }).toBe(true);
    found.set(screen, texts);
  }
  return found;
}

/** The version of an answer, and readings of devices, count as numbers alone. */
const NUMBERS = ['schema_version', 'devices'];

function numbersAsTexts(value: unknown): unknown {
  if (typeof value === 'number') return String(value);
  if (Array.isArray(value)) return value.map(numbersAsTexts);
  if (typeof value !== 'object' || value === null) return value;
  return Object.fromEntries(
    Object.entries(value).map(([name, inner]) => [
      name,
      NUMBERS.includes(name) ? inner : numbersAsTexts(inner),
    ]),
  );
}

/** These have their payload in one place. */
const ONE_PLACE = /health\/trends|daily-checkin|history-batch/;

async function rewrite(route: Route): Promise<void> {
  const response = await route.fetch();
  const answer = numbersAsTexts(await response.json()) as { data?: unknown };
  const isDeeper = answer.data instanceof Object && !ONE_PLACE.test(route.request().url());
  const json = isDeeper ? { ...answer, data: { data: answer.data } } : answer;
  await route.fulfill({ response, json });
}

/** As on a new phone, with a server that nobody has used. */
async function beginAnew(page: Page, sandbox: Sandbox): Promise<void> {
  await client(sandbox)('POST', '/sandbox/reset');
  await page.goto('/sandbox/requests');
  const browser = await page.context().newCDPSession(page);
  const origin = sandbox.url;
  await browser.send('Storage.clearDataForOrigin', { origin, storageTypes: 'all' });
}

for (const role of ['athlete', 'coach'] as const) {
  test(`the screens of ${role} say the same, however the server writes its answers`, async ({
    page,
    sandbox,
  }) => {
    test.setTimeout(120_000);
    await enter(page, sandbox, role, 'en');
    const wanted = await readScreens(page);

    await beginAnew(page, sandbox);
    await page.route(CALLS, rewrite);
    await enter(page, sandbox, role, 'en');
    for (const [screen, texts] of wanted) {
      await openScreen(page, screen);
      await expect.soft.poll(() => said(page), { message: screen }).toEqual(texts);
    }
  });
}
