import { gunzipSync } from 'node:zlib';
import { evenRide, powerMeter, speedSensor, strap } from '../sandbox/radio/sensors.ts';
import type { System } from './device/system.ts';
import { signedIn, type User } from './user.ts';

export const MINUTE_MS = 60_000;

interface Import {
  source: string;
  workout_id: number | null;
}
/** What the app sends of each second. */
interface Second {
  t: number;
  distance?: number;
  hr?: number;
  power?: number;
  lat?: number;
}

/** An athlete with three sensors, the first of which is at home. */
export async function rider(system: System) {
  const ride = evenRide();
  const sensors = { speed: speedSensor(ride), hr: strap(ride), power: powerMeter(ride) };
  sensors.speed.away = true;
  return { ...(await signedIn(system, { sensors })), sensors };
}

/** In the recorder, until the countdown is gone; `answer` gives what the phone asks before it. */
export async function pressStart(
  { press, shown, button }: User,
  answer = async () => {},
): Promise<void> {
  await press('recorder.start');
  await answer();
  await shown('The countdown', () => button('recorder.cancelStart'));
  await shown('The end of the countdown', () => !button('recorder.cancelStart'));
}

export async function startRide(user: User, answer?: () => Promise<void>): Promise<void> {
  await user.press('tabs.record');
  await pressStart(user, answer);
}

export async function endRide({ press }: User): Promise<void> {
  await press('recorder.pause');
  await press('recorder.finish');
  await press('recorder.end.save');
}

/** Waits until the server has made workouts of so many rides, and gives the seconds of the last one. */
export async function arrived({ phone, shown }: User, rides = 1): Promise<Second[]> {
  await shown(`Ride ${rides}`, async () => {
    const { items } = (await phone.ask('GET', '/mobile/workout/synced-fit-files')).body.data;
    return items.filter((row: Import) => row.source === 'recording' && row.workout_id)[rides - 1];
  });
  const sent = phone.line.sent.filter(({ what }) => what.endsWith('/from-recording'));
  const last = sent.at(-1);
  if (!last || sent.length !== rides) {
    throw new Error(`${rides} rides were sent ${sent.length} times`);
  }
  return secondsOf(last);
}

/** The seconds of a ride that was sent. */
export async function secondsOf({ body }: { body: unknown }): Promise<Second[]> {
  const file = (body as FormData).get('payload_gzip') as File;
  return JSON.parse(gunzipSync(await file.arrayBuffer()).toString()).samples;
}
