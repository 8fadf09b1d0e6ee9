import { defineConfig } from '@playwright/test';
import './e2e/day.ts';

// The sandbox runs in the tests' own process: its day has to be that of the browser.
process.env.TZ = 'Asia/Tehran';
// Without a locale that knows all letters, saved files get no Persian names.
process.env.LC_ALL = 'C.UTF-8';

export default defineConfig({
  testDir: 'e2e',
  fullyParallel: true,
  workers: 4,
  // A busy machine may be late once; a fault is late again.
  retries: process.env.CI ? 1 : 0,
  // Only what never comes takes so long; on a busy machine all else takes many times its usual.
  timeout: 240_000,
  expect: { timeout: 20_000 },
  reporter: 'list',
  use: {
    viewport: { width: 390, height: 844 },
    hasTouch: true,
    timezoneId: process.env.TZ,
    launchOptions: {
      executablePath: process.env.CHROMIUM_PATH || undefined,
      // A microphone that beeps, and maps without a graphics card.
      args: ['--use-fake-device-for-media-stream', '--enable-unsafe-swiftshader'],
    },
    screenshot: 'only-on-failure',
  },
});
