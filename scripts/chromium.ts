import { execFileSync } from 'node:child_process';
import { existsSync } from 'node:fs';
import { delimiter, join } from 'node:path';

const names = ['chromium', 'chromium-browser', 'google-chrome', 'google-chrome-stable'];

function find(): string | undefined {
  if (process.env.CHROMIUM_PATH) return process.env.CHROMIUM_PATH;
  const folders: string[] = (process.env.PATH ?? '').split(delimiter);
  return names
    .flatMap((name) => folders.map((folder: string) => join(folder, name)))
    .find((path) => existsSync(path));
}

/** The browser for tests: CHROMIUM_PATH, one found on PATH, or one installed now. */
export function chromiumPath(): string | undefined {
  const found = find();
  if (found) return found;
  const run = (command: string, args: string[]) => execFileSync(command, args, { stdio: 'ignore' });
  if (process.getuid?.() === 0 && existsSync('/usr/bin/apt-get')) {
    console.log('No Chromium found: installing the Debian package');
    run('apt-get', ['update']);
    run('apt-get', ['install', '-y', 'chromium']);
    return find();
  }
  console.log('No Chromium found: installing the one that Playwright brings');
  run('npx', ['playwright', 'install', 'chromium']);
  return undefined;
}
