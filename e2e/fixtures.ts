import { test as base, expect } from '@playwright/test';
import type { Fault } from '../sandbox/http/switchboard.ts';
import { startSandbox } from '../sandbox/server.ts';
import { client } from '../sandbox/testClient.ts';
import { dayShift, moveClock } from './day.ts';

export type Sandbox = Awaited<ReturnType<typeof startSandbox>>;

interface Fixtures {
  fresh: undefined;
  /** Console errors that a test causes on purpose, such as those of refused calls. */
  expectedErrors: RegExp[];
  /** Lets the sandbox fail from now on. */
  fail: (fault: Fault) => Promise<void>;
  /** Lets the calls go on that a fault holds back. */
  letGo: () => Promise<void>;
  /** Lets the sandbox work again. */
  recover: () => Promise<void>;
  /** The same for a browser that had no line, which hears that it is back. */
  reconnect: () => Promise<void>;
}

/** Each worker has a sandbox of its own, so that tests never meet in its data. */
export const test = base.extend<Fixtures, { sandbox: Sandbox }>({
  sandbox: [
    // biome-ignore lint/correctness/noEmptyPattern: Playwright reads the pattern
    async ({}, use) => {
      const sandbox = await startSandbox({ port: 0, webRoot: 'dist/web' });
      await use(sandbox);
      await sandbox.close();
    },
    { scope: 'worker' },
  ],
  baseURL: async ({ sandbox }, use) => use(sandbox.url),
  // Packing the app's files would take each worker longer than its first test.
  extraHTTPHeaders: { 'Accept-Encoding': 'identity' },
  fresh: [
    async ({ sandbox }, use) => {
      await client(sandbox)('POST', '/sandbox/reset');
      await use(undefined);
    },
    { auto: true },
  ],
  // biome-ignore lint/correctness/noEmptyPattern: Playwright reads the pattern
  expectedErrors: async ({}, use) => use([]),
  fail: async ({ sandbox, expectedErrors }, use) =>
    use(async (fault) => {
      expectedErrors.push(
        fault.drop || fault.lose ? /net::ERR_/ : new RegExp(`status of ${fault.status}`),
      );
      await client(sandbox)('POST', '/sandbox/faults', fault);
    }),
  letGo: async ({ sandbox }, use) =>
    use(async () => {
      await client(sandbox)('POST', '/sandbox/faults/let-go');
    }),
  recover: async ({ sandbox }, use) =>
    use(async () => {
      await client(sandbox)('DELETE', '/sandbox/faults');
    }),
  reconnect: async ({ context, recover }, use) =>
    use(async () => {
      await recover();
      await context.setOffline(true);
      await context.setOffline(false);
    }),
  context: async ({ context }, use) => {
    await context.addInitScript(moveClock, dayShift);
    await use(context);
  },
  page: async ({ page, expectedErrors }, use) => {
    const errors: string[] = [];
    page.on('console', (message) => {
      if (message.type() === 'error') errors.push(`${message.text()} ${message.location().url}`);
    });
    page.on('pageerror', (error) => errors.push(String(error.stack)));
    await use(page);
    // An answer that is still under way would fail the test that has passed.
    await page.unrouteAll({ behavior: 'ignoreErrors' });
    const surprises = errors.filter((text) => !expectedErrors.some((known) => known.test(text)));
    expect(surprises, 'errors in the console').toEqual([]);
  },
});

export { expect };
