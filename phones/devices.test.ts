import { expect, it } from 'vitest';
import { newerWatch } from '../sandbox/radio/garmin/newerWatch.ts';
import { olderWatch } from '../sandbox/radio/garmin/olderWatch.ts';
import { olderBikeComputer } from '../sandbox/radio/igpsport/splitFrames.ts';
import { bikeComputer } from '../sandbox/radio/igpsport/wholeFrames.ts';
import type { Peer } from '../sandbox/radio/peer.ts';
import { ring } from '../sandbox/radio/ring/ring.ts';
import type { System } from './device/system.ts';
import { MINUTE_MS } from './rider.ts';
import { signedIn } from './user.ts';

it.each<[System, string, () => Peer]>([
  ['android', 'a newer watch', newerWatch],
  ['ios', 'an older watch', olderWatch],
  ['ios', 'a newer bike computer', bikeComputer],
  ['android', 'an older bike computer', olderBikeComputer],
  ['android', 'a ring', ring],
])('pairs on %s with %s, and takes all from it once, also behind the lock', async (...given) => {
  const [system, , make] = given;
  const device = make();
  const { press, wait, lock, unlock, shown, phone } = await signedIn(system);
  phone.air.peers.push(device);
  await press('homeWelcome.connect');
  await press('nearby.add');
  await press(device.name ?? '');
  await wait(1000);
  lock();
  await wait(10 * MINUTE_MS);
  unlock();
  await shown('The end of the sync', () => phone.screen.texts().includes('100%'));
  const taken = phone.line.sent
    .filter(({ what, status }) => /upload-fit-file|ring\/records/.test(what) && status === 200)
    .map(({ told }) => told);
  expect(taken.length).toBeGreaterThan(1);
  expect(new Set(taken).size).toBe(taken.length);
});
