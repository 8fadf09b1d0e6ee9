/**
 * Starts the bundle of one system on a phone that is played, and goes a short way through the app.
 * Fails on whatever goes wrong meanwhile, even where the app itself gets over it.
 */
import { setTimeout as sleep } from 'node:timers/promises';
import { textsOf } from '../e2e/texts.ts';
import { startSandbox } from '../sandbox/server.ts';
import { signedInAs } from '../sandbox/testClient.ts';
import type { System } from './networking.ts';
import { dialogs } from './reactNativeModules.ts';
import { createScreen } from './screen.ts';
import { startScript } from './script.ts';

/** Longer than any machine needs: a way that is closed stays closed. */
const PATIENCE_MS = 120_000;

/** The server needs a moment for what it gets. */
const PROCESSED_MS = 2000;

type Import = { source: string; workout_id: number | null };

const said = textsOf('fa');
const sandbox = await startSandbox({ port: 0 });
const asked = { dismiss: true, timezone: 'Asia/Tehran' };
const ask = await signedInAs(sandbox, 'athlete');
await ask('PUT', '/mobile/me/daily-checkin/preferences', asked);

const screen = createScreen();

function end(fault?: string): never {
  if (fault) console.error(`${fault}\n\nThe screen shows: ${screen.texts().join(' | ')}`);
  process.exit(fault ? 1 : 0);
}

const failWith = (error: unknown) => end(String((error as Error | null)?.stack ?? error));

async function shown<T>(what: string, find: () => T | undefined): Promise<T> {
  for (const until = Date.now() + PATIENCE_MS; Date.now() < until; ) {
    const found = find();
    if (found) return found;
    await sleep(50);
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

process.on('uncaughtException', failWith);
process.on('unhandledRejection', failWith);

const open = () => startScript(process.argv[2] as System, screen, sandbox.ask, end);
let phone = open();

await type('native.ncc9ee50d286c', '09120000001');
await press('native.n4c1f73ed8563');
await type('native.n9d135329ad4d', 'athlete123');
await press('native.n1a55098b7972');
await shown('The first card', () => screen.withId('today-workout-card'));

/** Locks the phone on the way. */
async function ride() {
  await press('recorder.start');
  await shown('The ride', () => screen.button(said['recorder.pause'] ?? ''));
  phone.putAway(true);
  await sleep(3000);
}
/** Waits until the server has made workouts of so many rides, each with the way it took. */
async function arrived(rides: number) {
  await shown(`Ride ${rides}`, () =>
    sandbox.log.filter(({ path }) => path.endsWith('/from-recording')).at(rides - 1),
  );
  await sleep(PROCESSED_MS);
  const { items } = (await ask('GET', '/mobile/workout/synced-fit-files')).body.data;
  const ids = items.flatMap((row: Import) => (row.source === 'recording' ? row.workout_id : []));
  for (const id of ids) {
    const { workout } = (await ask('GET', `/mobile/workout/${id}`)).body.data;
    if (!workout.distance) end(`Ride ${id} has no way`);
  }
  if (ids.length !== rides) end(`The server has ${ids.length} rides in place of ${rides}`);
}

await press('tabs.record');
await ride();
// The system needs the memory.
phone.kill();
phone = open();
await shown('The first card', () => screen.withId('today-workout-card'));
await press('tabs.record');
const review = await shown('The offer of the ride', () => dialogs.pop());
review();
await press('recordSummary.save');
await arrived(1);

await press('tabs.record');
await ride();
phone.putAway(false);
await press('recorder.pause');
await press('recorder.finish');
await press('recorder.end.save');
// Whoever is home locks the phone at once: the ride is on its way all the same.
phone.putAway(true);
await arrived(2);
end();
