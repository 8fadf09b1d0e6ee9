// Plain JavaScript without packages: it runs before any are installed, on whatever Node there is.
import { execFileSync } from 'node:child_process';
import { existsSync, readFileSync, writeFileSync } from 'node:fs';
import { delimiter, resolve } from 'node:path';

const lock = readFileSync('package-lock.json', 'utf8');
const stamp = 'node_modules/.complete-lock';
const installed = existsSync(stamp) && readFileSync(stamp, 'utf8') === lock;

function install() {
  const npm = process.platform === 'win32' ? 'npm.cmd' : 'npm';
  execFileSync(npm, ['ci', '--no-audit', '--no-fund', '--loglevel', 'error'], {
    stdio: 'inherit',
    // The project's own Node, as soon as it is there.
    env: { ...process.env, PATH: resolve('node_modules/.bin') + delimiter + process.env.PATH },
  });
}

/** Compiled parts name Node 20.19 or 22.12 as their oldest. */
function isTooOld(version) {
  const [major, minor] = version.split('.').map(Number);
  return major < 20 || major === 21 || (major === 20 && minor < 19) || (major === 22 && minor < 12);
}

if (!installed) {
  console.log('Installing packages …');
  install();
  if (isTooOld(process.versions.node)) {
    // npm leaves out such parts without a word, and takes itself for as old as the Node that runs it.
    console.log('Installing once more, with the Node that came along …');
    install();
  }
  writeFileSync(stamp, lock);
}
