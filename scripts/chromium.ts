/*
 * Finds a Chromium for scripts and tests, installing one if need be, and tries whether it starts.
 * The search goes from what is configured or present to the Debian package, and last to
 * Playwright's own download. That last case returns undefined, with which Playwright launches the
 * browser it brought. A path proves only that something was named or found, so callers that must
 * know more launch it once through `startsChromium`.
 */
import { existsSync } from 'node:fs';
import { delimiter, join } from 'node:path';
import { run } from './run.ts';

const names = ['chromium', 'chromium-browser', 'google-chrome', 'google-chrome-stable'];

function find(): string | undefined {
  // Taken as it is, without a look whether the file exists.
  if (process.env.CHROMIUM_PATH) return process.env.CHROMIUM_PATH;
  const folders: string[] = (process.env.PATH ?? '').split(delimiter);
  // Names count before folders: `chromium` in the last folder of PATH wins over `google-chrome` in
  // the first.
  return names
    .flatMap((name) => folders.map((folder: string) => join(folder, name)))
    .find((path) => existsSync(path));
}

function installDebianPackage(): boolean {
  // Only root may install packages. Windows has no `getuid`, so the comparison fails there and
  // nothing is tried.
  if (process.getuid?.() !== 0 || !existsSync('/usr/bin/apt-get')) return false;
  console.log('No Chromium found: installing the Debian package');
  return run('apt-get', ['update']) && run('apt-get', ['install', '-y', 'chromium']);
}

/** The browser for tests: CHROMIUM_PATH, one found on PATH, or one installed now. */
export function chromiumPath(): string | undefined {
  // Searches again after an installation, as the package decides where the browser lies.
  const found = find() ?? (installDebianPackage() ? find() : undefined);
  if (found) return found;
  console.log('No Chromium found: installing the one that Playwright brings');
  run('node_modules/.bin/playwright', ['install', 'chromium']);
  return undefined;
}

/** Whether the browser can be started; if not, says why, and how to get another one. */
export async function startsChromium(executablePath: string | undefined): Promise<boolean> {
  // Loaded on call, so that importing this module doesn't load Playwright.
  const { chromium } = await import('@playwright/test');
  try {
    const browser = await chromium.launch({ executablePath });
    await browser.close();
    return true;
  } catch (error) {
    console.log(`\n── No Chromium starts, so browser tests fail\n${(error as Error).message}`);
    console.log(
      'To get one: sudo apt install chromium. CHROMIUM_PATH names one that lies elsewhere.',
    );
    return false;
  }
}
