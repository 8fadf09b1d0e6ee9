/** Every check of the project, in order; stops at none, so that one run shows all that is wrong. */
import { chromiumPath, startsChromium } from './chromium.ts';
import { previewSettings, quietExpo } from './previewSettings.ts';
import { run } from './run.ts';

const webBuild = ['expo', 'export', '-p', 'web', '--output-dir', 'dist/web'];

// Readable and not yet compiled, so that Node can run them.
const phones = ['-p', 'android', '-p', 'ios', '--no-minify', '--no-bytecode'];
const phoneScripts = ['expo', 'export', ...phones, '--output-dir', 'dist/phones'];
/**
 * Names under .invalid never resolve, so a bundle built with this host reaches no server.
 */
const phoneSettings = { ...quietExpo, EXPO_PUBLIC_BASE_HOST: 'https://sandbox.invalid' };

/**
 * They run in this order. The name is what the output shows and what arguments are compared with.
 */
const checks: { name: string; command: string[]; env?: Record<string, string> }[] = [
  { name: 'Format and lint', command: ['biome', 'check', '.'] },
  { name: 'Types', command: ['tsc', '--noEmit'] },
  { name: 'Order of imports', command: ['node', 'scripts/checkImports.ts'] },
  { name: 'Unused code', command: ['knip'] },
  { name: 'Unit tests', command: ['vitest', 'run'] },
  { name: 'Web build', command: webBuild, env: previewSettings },
  { name: 'Browser tests', command: ['playwright', 'test'] },
  {
    name: 'Android bundle',
    command: ['expo', 'export', '-p', 'android', '--output-dir', 'dist/android'],
    env: phoneSettings,
  },
  {
    name: 'iOS bundle',
    command: ['expo', 'export', '-p', 'ios', '--output-dir', 'dist/ios'],
    env: phoneSettings,
  },
  { name: 'Phone scripts', command: phoneScripts, env: phoneSettings },
  { name: 'Played phones', command: ['vitest', 'run', '--config', 'phones/vitest.config.ts'] },
];

/**
 * Words pick checks by part of their name, in upper or lower case: `bundle` runs those for Android
 * and iOS, `phone` both Phone scripts and Played phones. Without words, all run.
 */
const only = process.argv.slice(2).map((word) => word.toLowerCase());
const wanted = checks.filter(
  ({ name }) => only.length === 0 || only.some((word) => name.toLowerCase().includes(word)),
);

const failed: string[] = [];
/**
 * Found by its name, so this text and the one in the list must change together.
 */
const browserTests = wanted.find(({ name }) => name === 'Browser tests');
/**
 * Looked up only if browser tests are wanted, because the search can end in an installation. It
 * stays undefined when Playwright is to use its own browser.
 */
const browser = browserTests && chromiumPath();
// A browser that doesn't start counts as a failed check at once, and the loop below leaves those
// tests out.
if (browserTests && !(await startsChromium(browser))) failed.push(browserTests.name);

for (const { name, command, env } of wanted.filter((check) => !failed.includes(check.name))) {
  const [program = '', ...args] = command;
  const started = Date.now();
  console.log(`\n── ${name}`);
  // The path found above goes along, so that a check that calls `chromiumPath` gets it without
  // another search.
  const passed = run(`node_modules/.bin/${program}`, args, {
    ...env,
    ...(browser && { CHROMIUM_PATH: browser }),
    CI: '1',
  });
  if (!passed) failed.push(name);
  const seconds = ((Date.now() - started) / 1000).toFixed(1);
  console.log(`── ${name}: ${passed ? 'passed' : 'FAILED'} in ${seconds} s`);
}

if (failed.length > 0) console.log(`\nFailed: ${failed.join(', ')}`);
// Failures before the loop are in `failed` too, so the sums agree: 11 wanted with 2 failed makes 9
// passed.
console.log(`\nChecks: ${wanted.length - failed.length} passed, ${failed.length} failed`);
process.exit(failed.length > 0 ? 1 : 0);
