/**
 * Builds the app, opens it in Chromium as slow as a phone of five years ago, and prints how long its main
 * presses take there: until the next picture, and until what was asked for can be seen.
 */
import { type Browser, chromium, type Locator, type Page } from '@playwright/test';
import { enter } from '../e2e/people.ts';
import { startSandbox } from '../sandbox/server.ts';
import { chromiumPath } from '../scripts/chromium.ts';
import { buildWeb } from './buildWeb.ts';

type Sandbox = Awaited<ReturnType<typeof startSandbox>>;
interface Press {
  picture: number;
  stands: number;
}

const ROUNDS = 2;
const SLOWDOWN = 6;
/** Slow 4G for the app's own files: how long the server takes to answer is another matter. */
const LINE = { latency: 562.5, downloadThroughput: 180_000, uploadThroughput: 84_375 };
/** How long somebody looks at the home before the first press, and at what each press has shown. */
const LOOK_MS = 15_000;
const PAUSE_MS = 1500;

async function slowDown(page: Page): Promise<void> {
  const session = await page.context().newCDPSession(page);
  await session.send('Emulation.setCPUThrottlingRate', { rate: SLOWDOWN });
  await session.send('Network.enable');
  await session.send('Network.emulateNetworkConditionsByRule', {
    matchedNetworkConditions: [{ urlPattern: '*://*:*/_expo/*', ...LINE }],
  });
}

/** Milliseconds that the page takes to write and measure 400 plain rows. */
function plainRows(): number {
  const list = document.createElement('div');
  list.style.cssText = 'position:absolute;top:0;left:0;width:300px;height:400px;contain:strict';
  document.body.append(list);
  const began = performance.now();
  for (let at = 0; at < 400; at += 1) {
    const row = document.createElement('div');
    row.textContent = `Row ${at}`;
    list.append(row);
    row.getBoundingClientRect();
  }
  const taken = performance.now() - began;
  list.remove();
  return taken;
}

/** Waits in the page for a press, and from there until its picture and until the content is in sight. */
const watchPress = (content: string) =>
  new Promise<Press>((resolve) => {
    const afterPicture = (then: () => void) =>
      requestAnimationFrame(() => {
        const { port1, port2 } = new MessageChannel();
        port1.onmessage = then;
        port2.postMessage(null);
      });
    const isInSight = (element: Element) => {
      const { top, bottom, height } = element.getBoundingClientRect();
      return height > 0 && bottom > 0 && top < innerHeight;
    };
    const onClick = ({ timeStamp }: MouseEvent) => {
      let picture = 0;
      const look = () => {
        const taken = performance.now() - timeStamp;
        picture ||= taken;
        const stands = [...document.querySelectorAll(content)].some(isInSight);
        if (stands) resolve({ picture, stands: taken });
        else afterPicture(look);
      };
      afterPicture(look);
    };
    addEventListener('click', onClick, { capture: true, once: true });
  });

async function walk(browser: Browser, sandbox: Sandbox, slow: boolean) {
  const viewport = { width: 390, height: 844 };
  const context = await browser.newContext({ baseURL: sandbox.url, viewport });
  const page = await context.newPage();
  if (slow) await slowDown(page);
  const { button, notices } = await enter(page, sandbox, 'athlete', 'en');
  if (slow) await page.waitForTimeout(LOOK_MS);
  const rows: number[] = [];
  for (let count = 0; count < 15; count += 1) rows.push(await page.evaluate(plainRows));

  const press = async (pressed: Locator, content: string): Promise<Press> => {
    await page.waitForTimeout(PAUSE_MS);
    const watch = page.evaluate(watchPress, content);
    await pressed.click();
    return watch;
  };
  const ride = '[role=button][aria-label^="Bike"][aria-label*=" km"]';
  const agenda = '[aria-label^="Add to"]';
  const day = page.getByRole('button', { name: /^Wed \d+$/ });
  const ways = {
    calendar: await press(button('tabs.calendar'), agenda),
    day: await press(day.first(), '[aria-label^="Wed"][aria-pressed=true]'),
    month: await press(button('native.nf8a2afb52517'), '[aria-label="Week view"]'),
    earlier: await press(button('dsControls.previousMonth'), ride),
    workout: await press(page.locator(ride).first(), '[role=tab]'),
    analysis: await press(page.getByRole('tab').nth(1), '[role=slider]'),
    home: await press(button('tabs.home'), '[data-testid=home-form-hero]'),
    back: await press(button('tabs.calendar'), agenda),
  };
  await button('tabs.home').click();
  const presses = {
    ...ways,
    theme: await press(page.getByRole('switch').first(), '[role=switch][aria-checked=false]'),
    notices: await press(notices, '[data-testid=unread-notice]'),
  };
  await context.close();
  return { rows: Math.min(...rows), presses };
}

export type Round = Awaited<ReturnType<typeof walk>>;

const webRoot = process.argv[2] ?? buildWeb('bench-phone');
const sandbox = await startSandbox({ port: 0, webRoot });
const browser = await chromium.launch({ executablePath: chromiumPath() });
// The server packs each file when it is first asked for.
await walk(browser, sandbox, false);
const rounds = [];
for (let round = 0; round < ROUNDS; round += 1) rounds.push(await walk(browser, sandbox, true));
await browser.close();
await sandbox.close();
console.log(JSON.stringify(rounds));
