import type { Page, Route } from '@playwright/test';
import { startSandbox } from '../sandbox/server.ts';
import type { ScreenName } from '../src/shell/navigation/routeParams.ts';
import { dayShift, moveClock } from './day.ts';
import { expect, test } from './fixtures.ts';
import { enter, openRoute } from './people.ts';
import { textsInFront, visits } from './visits.ts';

const CALLS = /\/api\//;
/** Calls, and the parts of the app that come when they are needed. */
const AWAITED = /\/(api|_expo)\//;

/** Hold no data of the server's. */
const OWN: readonly string[] = ['appearance', 'language', 'sensorPair', 'recordWorkout'];
const screens = (Object.keys(visits) as ScreenName[]).filter((name) => !OWN.includes(name));

const openScreen = (page: Page, screen: ScreenName) => {
  const [tab, params] = visits[screen];
  return openRoute(page, tab, screen, params);
};

const said = async (page: Page) => (await textsInFront(page)).map(({ text }) => text);

/** What a page still waits for. */
function requestsOf(page: Page): ReadonlySet<unknown> {
  const underWay = new Set<unknown>();
  page.on('request', (request) => AWAITED.test(request.url()) && underWay.add(request));
  for (const end of ['requestfinished', 'requestfailed'] as const) {
    page.on(end as 'requestfinished', (request) => underWay.delete(request));
  }
  return underWay;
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

// Cards further down are drawn as they come near, and how near one was depends on what came first.
test.use({ viewport: { width: 390, height: 4000 } });

for (const role of ['athlete', 'coach'] as const) {
  test(`the screens of ${role} say the same, however the server writes its answers`, async ({
    page,
    sandbox,
    browser,
    viewport,
  }) => {
    // Beside it runs the same app, whose own server has the same records and writes as usual.
    const usual = await startSandbox({ port: 0, webRoot: 'dist/web' });
    const context = await browser.newContext({ baseURL: usual.url, viewport });
    await context.addInitScript(moveClock, dayShift);
    const pages = [page, await context.newPage()] as const;
    const underWay = pages.map(requestsOf);
    await page.route(CALLS, rewrite);
    await Promise.all([enter(pages[0], sandbox, role, 'en'), enter(pages[1], usual, role, 'en')]);

    let last = '';
    for (const screen of screens) {
      await Promise.all(pages.map((each) => openScreen(each, screen)));
      let before = last;
      const compare = async () => {
        const [texts, wanted] = await Promise.all([said(pages[0]), said(pages[1])]);
        const isStill = wanted.join() === before;
        before = wanted.join();
        expect(texts, screen).toEqual(wanted);
        const isDrawn = isStill && before !== '' && before !== last;
        expect(isDrawn && underWay.every(({ size }) => size === 0), `${screen} is there`).toBe(
          true,
        );
      };
      await expect.soft(compare).toPass({ intervals: [50], timeout: 30_000 });
      last = before;
    }
    await context.close();
    await usual.close();
  });
}
