import type { Browser, Page, Response } from '@playwright/test';
import { enter } from '../e2e/people.ts';
import { startSandbox } from '../sandbox/server.ts';

const STARTS = 11;
/** The browser keeps what it made of a script only after some of them. */
const UNMEASURED = 3;
const PAUSE_MS = 1000;
const REST_MS = 4000;
const FIRST = 'home-form-hero';
const LAST = 'home-daily-checkin-entry';

export const median = (values: number[]): number =>
  values.sort((a, b) => a - b)[Math.floor(values.length / 2)] ?? Number.NaN;

/** Milliseconds from the start of the page until the element is there, or can also be read. */
const until = async (page: Page, testId: string, readable: boolean): Promise<number> => {
  const seen = await page.waitForFunction(
    ([id, whole]) => {
      let element = document.querySelector(`[data-testid="${id}"]`);
      let opacity = element ? 1 : 0;
      for (; whole && element; element = element.parentElement) {
        opacity *= Number(getComputedStyle(element).opacity);
      }
      return opacity > 0.95 && performance.now();
    },
    [testId, readable] as const,
  );
  return Number(await seen.jsonValue());
};

/** The same until a page says nothing but "Blank". */
const untilBlank = async (page: Page): Promise<number> => {
  const seen = await page.waitForFunction(
    () => document.body?.textContent.includes('Blank') && performance.now(),
  );
  return Number(await seen.jsonValue());
};

/**
 * Opens the page once more and lets it come to rest: the next start would have to wait for what this one
 * still does. Then it makes way, for a home at rest still moves.
 */
async function openAgain<T>(page: Page, see: () => Promise<T>): Promise<T> {
  await page.goto('/', { waitUntil: 'commit' });
  const seen = await see();
  await page.waitForTimeout(PAUSE_MS);
  await page.goto('about:blank');
  return seen;
}

/** Milliseconds that the page's thread works while nobody touches it. */
async function restingCost(page: Page): Promise<number> {
  const session = await page.context().newCDPSession(page);
  await session.send('Performance.enable');
  const worked = async () => {
    const { metrics } = await session.send('Performance.getMetrics');
    return 1000 * (metrics.find(({ name }) => name === 'TaskDuration')?.value ?? Number.NaN);
  };
  const before = await worked();
  await page.waitForTimeout(REST_MS);
  return (await worked()) - before;
}

/** The bytes of all answers to a first visit, when nothing is kept yet, against those of the home's own. */
async function bytesAsked(page: Page, visit: () => Promise<void>): Promise<number> {
  const answers: Response[] = [];
  const note = (response: Response) => void answers.push(response);
  page.on('response', note);
  await visit();
  page.off('response', note);
  const bytesOf = async (path: string) => {
    const chosen = answers.filter((answer) => new URL(answer.url()).pathname.includes(path));
    const bodies = await Promise.all(chosen.map((answer) => answer.body()));
    return bodies.reduce((sum, { length }) => sum + length, 0);
  };
  const home = await bytesOf('/athlete/home');
  if (home === 0) throw new Error('No home was asked for');
  return (await bytesOf('/api/')) / home;
}

/** What every card that loads something itself asks for. */
const OF_CARDS = /\/(workout|records|calendar|curves|athletes|athlete-zones|running-profile)\//;

/** What the home of somebody costs who has been there before. */
export async function measureHome(browser: Browser, webRoot: string, blankRoot: string) {
  const open = async (root: string) => {
    const server = await startSandbox({ port: 0, webRoot: root });
    const viewport = { width: 390, height: 844 };
    const context = await browser.newContext({ baseURL: server.url, viewport });
    return { server, context, page: await context.newPage() };
  };
  const blank = await open(blankRoot);
  const { server: sandbox, context, page } = await open(webRoot);
  const bytes = await bytesAsked(page, async () => {
    await enter(page, sandbox, 'athlete', 'en');
    await until(page, LAST, true);
    await page.waitForTimeout(REST_MS);
  });

  await page.goto('about:blank');
  const starts: { blank: number; first: number; last: number }[] = [];
  // In turn: whatever else slows the machine down meanwhile slows both.
  for (let count = 0; count < UNMEASURED + STARTS; count += 1) {
    const nothing = await openAgain(blank.page, () => untilBlank(blank.page));
    const [first, last] = await openAgain(page, () =>
      Promise.all([until(page, FIRST, false), until(page, LAST, true)]),
    );
    if (count >= UNMEASURED) starts.push({ blank: nothing, first, last });
  }
  await blank.context.close();
  await blank.server.close();

  const asked: string[] = [];
  page.on('request', (request) => asked.push(new URL(request.url()).pathname));
  await page.clock.install();
  await page.goto('/');
  await until(page, LAST, true);
  await page.waitForTimeout(REST_MS);

  asked.length = 0;
  await page.clock.setSystemTime(Date.now() + 10 * 60_000);
  for (const state of ['hidden', 'visible']) {
    await page.evaluate((value) => {
      Object.defineProperty(document, 'visibilityState', { value, configurable: true });
      document.dispatchEvent(new Event('visibilitychange'));
    }, state);
  }
  await page.waitForTimeout(REST_MS);
  const again = asked.filter((path) => OF_CARDS.test(path)).length;
  if (!asked.some((path) => path.endsWith('/athlete/home')))
    throw new Error('No home was asked for');
  await page.close();

  const resting = await context.newPage();
  await resting.goto('/');
  await until(resting, LAST, true);
  await resting.waitForTimeout(REST_MS);
  const rest = await restingCost(resting);
  await resting.setContent('<div style="width:50px;height:50px;background:red"></div>');
  await resting.evaluate(() => {
    const [view] = document.getElementsByTagName('div');
    const move = (time: number) => {
      if (view) view.style.transform = `translateX(${(time / 20) % 300}px)`;
      requestAnimationFrame(move);
    };
    requestAnimationFrame(move);
  });
  const moving = await restingCost(resting);
  await context.close();
  await sandbox.close();
  return {
    blank: median(starts.map((start) => start.blank)),
    first: median(starts.map(({ first }) => first)),
    last: median(starts.map(({ last }) => last)),
    bytes,
    again,
    resting: rest / moving,
  };
}
