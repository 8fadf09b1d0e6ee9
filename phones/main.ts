/**
 * Starts the bundle of one system on a phone that is played, and goes a short way through the app.
 * Fails on whatever goes wrong meanwhile, even where the app itself gets over it.
 */
import { textsOf } from '../e2e/texts.ts';
import { startSandbox } from '../sandbox/server.ts';
import { signedInAs } from '../sandbox/testClient.ts';
import type { System } from './networking.ts';
import { createScreen } from './screen.ts';
import { startScript } from './script.ts';

/** Longer than any machine needs: a way that is closed stays closed. */
const PATIENCE_MS = 120_000;

const said = textsOf('fa');
const sandbox = await startSandbox({ port: 0 });
const asked = { dismiss: true, timezone: 'Asia/Tehran' };
await (await signedInAs(sandbox, 'athlete'))('PUT', '/mobile/me/daily-checkin/preferences', asked);

const screen = createScreen();

function end(fault?: string): never {
  if (fault) console.error(`${fault}\n\nThe screen shows: ${screen.texts().join(' | ')}`);
  process.exit(fault ? 1 : 0);
}

async function shown<T>(what: string, find: () => T | undefined): Promise<T> {
  for (const until = Date.now() + PATIENCE_MS; Date.now() < until; ) {
    const found = find();
    if (found) return found;
    await new Promise((resolve) => setTimeout(resolve, 50));
  }
  return end(`${what} never came`);
}
async function type(key: string, text: string) {
  const name = said[key] ?? key;
  screen.type(await shown(`The field ${key}`, () => screen.field(name)), text);
  await shown(`"${text}" in ${key}`, () => screen.field(name)?.props.text === text);
}
const press = async (key: string) =>
  screen.press(await shown(`The button ${key}`, () => screen.button(said[key] ?? key)));

startScript(process.argv[2] as System, screen, sandbox.ask, end);

await type('native.ncc9ee50d286c', '09120000001');
await press('native.n4c1f73ed8563');
await type('native.n9d135329ad4d', 'athlete123');
await press('native.n1a55098b7972');
await shown('The first card', () => screen.withId('today-workout-card'));
await press('tabs.record');
await shown('The recorder', () => screen.button(said['recorder.start'] ?? ''));
await press('headerParity.back');
await shown('The home', () => screen.withId('today-workout-card'));
end();
