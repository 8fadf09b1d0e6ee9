/** Builds the app and a blank page, opens both in Chromium and prints what their starts cost. */
import { join } from 'node:path';
import { type Browser, chromium } from '@playwright/test';
import { startSandbox } from '../sandbox/server.ts';
import { chromiumPath } from '../scripts/chromium.ts';
import { buildWeb } from './buildWeb.ts';
import { measureHome, median } from './measureHome.ts';

const STARTS = 7;

interface Start {
  /** Compressed scripts that were loaded when the page showed. */
  bytes: number;
  milliseconds: number;
}

async function open(browser: Browser, url: string, shown: string): Promise<Start> {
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
  const began = performance.now();
  await page.goto(url, { waitUntil: 'commit' });
  await page.locator(shown).first().waitFor();
  const milliseconds = performance.now() - began;
  await context.close();
  return { bytes, milliseconds };
}

async function measure(browser: Browser, webRoot: string, shown: string): Promise<Start> {
  const server = await startSandbox({ port: 0, webRoot });
  const starts: Start[] = [];
  for (let count = 0; count < STARTS; count += 1)
    starts.push(await open(browser, server.url, shown));
  await server.close();
  return {
    bytes: median(starts.map((start) => start.bytes)),
    milliseconds: median(starts.map((start) => start.milliseconds)),
  };
}

const blankRoot = buildWeb('bench-blank', {}, join(import.meta.dirname, 'blank'));
const appRoot = buildWeb('bench-app');
const noSignUpRoot = buildWeb('bench-no-sign-up', { BUILD_WITHOUT: '#/accounts/Register' });
const browser = await chromium.launch({ executablePath: chromiumPath() });
const blank = await measure(browser, blankRoot, '#root >> text=Blank');
const app = await measure(browser, appRoot, 'input');
const noSignUp = await measure(browser, noSignUpRoot, 'input');
const home = await measureHome(browser, appRoot, blankRoot);
await browser.close();
console.log(JSON.stringify({ blank, app, noSignUp, home }));
