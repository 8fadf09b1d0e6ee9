import { test as base, expect } from '@playwright/test';
import { startSandbox } from '../sandbox/server.ts';

type Sandbox = Awaited<ReturnType<typeof startSandbox>>;

/** Each worker has a sandbox of its own, so that tests never meet in its data. */
export const test = base.extend<{ fresh: undefined }, { sandbox: Sandbox }>({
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
  fresh: [
    async ({ sandbox }, use) => {
      await fetch(`${sandbox.url}/sandbox/reset`, { method: 'POST' });
      await fetch(`${sandbox.url}/sandbox/faults`, { method: 'DELETE' });
      await use(undefined);
    },
    { auto: true },
  ],
});

export { expect };
