import { expect, it } from 'vitest';
import { arrived } from './rider.ts';
import { signedIn } from './user.ts';

const HOUR = 3600;

/** What last year's version kept of an hour, in the clear: a list of rides, and their seconds in pieces. */
function ridden(start: number, status: 'recording' | 'finished') {
  const id = `${start}_101`;
  const seconds = Array.from({ length: HOUR }, (_, at) => ({
    t: at + 1,
    ts: start + (at + 1) * 1000,
    clock: 1,
    distance: (at + 1) * 8,
    movingTime: at + 1,
    hr: 140,
  }));
  const summary = { elapsedTime: HOUR, movingTime: HOUR, distance: HOUR * 8 };
  const startedAt = new Date(start).toISOString();
  return {
    session: { id, userId: 101, startedAt, sportType: 'cycling', status, summary },
    texts: [
      [`laps_${id}`, '[]'],
      [`chunk_count_${id}`, '12'],
      ...Array.from({ length: 12 }, (_, at) => [
        `samples_${id}_${at}`,
        JSON.stringify(seconds.slice(at * 300, at * 300 + 300)),
      ]),
    ] as [string, string][],
  };
}

it('goes on with the rides of the version before it', async () => {
  const user = await signedIn('android');
  const { phone, press, answer, wait } = user;
  const rides = [
    ridden(Date.now() - 48 * HOUR * 1000, 'finished'),
    ridden(Date.now() - 24 * HOUR * 1000, 'recording'),
  ];
  const former = new Map(rides.flatMap(({ texts }) => texts));
  former.set('recording_sessions', JSON.stringify(rides.map(({ session }) => session)));
  phone.kept.stores.set('recording-storage', former);
  phone.restart();
  await press('tabs.record');
  await answer('recorder.unfinished.title', 'recorder.unfinished.review');
  await press('recordSummary.save');
  expect(await arrived(user)).toHaveLength(HOUR);
  await wait(60_000);
  expect(former.size).toBe(0);
});
