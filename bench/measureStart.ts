/** Builds the app and a blank page, opens both in Chromium and prints what their starts cost. */
import { join } from 'node:path';
import { setTimeout as sleep } from 'node:timers/promises';
import { type Browser, chromium } from '@playwright/test';
import { startSandbox } from '../sandbox/server.ts';
import { chromiumPath } from '../scripts/chromium.ts';
import { buildWeb } from './buildWeb.ts';
import { measureHome, median } from './measureHome.ts';

const STARTS = 11;
/** The page before has come to its end by then. */
const PAUSE_MS = 300;

interface Start {
  /** Compressed scripts that were loaded when the page showed. */
  bytes: number;
  milliseconds: number;
}

/** Each says when the page has come so far, by the page's own clock. */
const shown = {
  blank: () => document.body?.textContent.includes('Blank') && performance.now(),
  signIn: () => document.querySelector('input') !== null && performance.now(),
};

async function open(browser: Browser, url: string, screen: keyof typeof shown): Promise<Start> {
  const context = await browser.newContext({ locale: 'fa-IR' });
  const page = await context.newPage();
  const network = await context.newCDPSession(page);
  await network.send('Network.enable');
  const scripts = new Set<string>();
  let bytes = 0;
  network.on('Network.responseReceived', ({ requestId, type }) => {
    if (type === 'Script') scripts.add(requestId);
  });
  network.on('Network.loadingFinished', ({ requestId, encodedDataLength }) => {
    if (scripts.has(requestId)) bytes += encodedDataLength;
  });
  await page.goto(url, { waitUntil: 'commit' });
  // Looked for with every frame: a locator looks twice a second.
  const seen = await page.waitForFunction(shown[screen]);
  const milliseconds = Number(await seen.jsonValue());
  await context.close();
  await sleep(PAUSE_MS);
  return { bytes, milliseconds };
}

interface Build {
  root: string;
  screen: keyof typeof shown;
}

/** Opens the builds in turn: whatever else slows the machine down meanwhile slows all of them. */
async function measure(browser: Browser, builds: Build[]): Promise<Start[]> {
  const measured = await Promise.all(
    builds.map(async ({ root, screen }) => {
      const server = await startSandbox({ port: 0, webRoot: root });
      return { server, screen, starts: [] as Start[] };
    }),
  );
  for (let count = 0; count < STARTS; count += 1) {
    for (const { server, screen, starts } of measured) {
      starts.push(await open(browser, server.url, screen));
    }
  }
  await Promise.all(measured.map(({ server }) => server.close()));
  return measured.map(({ starts }) => ({
    bytes: median(starts.map((start) => start.bytes)),
    milliseconds: median(starts.map((start) => start.milliseconds)),
  }));
}

const blankRoot = buildWeb('bench-blank', {}, join(import.meta.dirname, 'blank'));
const appRoot = buildWeb('bench-app');
const noSignUpRoot = buildWeb('bench-no-sign-up', { BUILD_WITHOUT: '#/accounts/Register' });
const browser = await chromium.launch({ executablePath: chromiumPath() });
const [blank, app, noSignUp] = await measure(browser, [
  { root: blankRoot, screen: 'blank' },
  { root: appRoot, screen: 'signIn' },
  { root: noSignUpRoot, screen: 'signIn' },
]);
const home = await measureHome(browser, appRoot, blankRoot);
await browser.close();
console.log(JSON.stringify({ blank, app, noSignUp, home }));
