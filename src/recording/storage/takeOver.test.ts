import { expect, it, vi } from 'vitest';
import type { RecordingSession } from '../types';
import { createDisk } from './store.fixture';

const START = Date.parse('2025-05-01T06:00:00Z');
const DAY = 86_400_000;

/** What last year's version wrote: five recordings of two athletes, each of 2 counted chunks and one more. */
function lastYears() {
  const texts = new Map<string, string>();
  const statuses = ['uploaded', 'recording', 'finished', 'uploaded', 'finished'] as const;
  const sessions = statuses.map((status, at): RecordingSession => {
    const startedAt = new Date(START + at * DAY);
    const userId = 7 + (at % 2);
    const id = `${startedAt.getTime()}_${userId}`;
    texts.set(`chunk_count_${id}`, '2').set(`laps_${id}`, '[]');
    for (const n of [0, 1, 2]) texts.set(`samples_${id}_${n}`, JSON.stringify([{ t: n + 1 }]));
    return { id, userId, startedAt: startedAt.toISOString(), sportType: 'cycling', status };
  });
  texts.set('recording_sessions', JSON.stringify(sessions));
  const store = {
    get: (key: string) => texts.get(key),
    size: () => 250_000_000,
    clear: () => texts.clear(),
  };
  const [, cutOff, older, , newer] = sessions as [RecordingSession, ...RecordingSession[]];
  return { texts, sessions, store, cutOff, older, newer };
}
const idsOf = (sessions: readonly (RecordingSession | undefined)[]) =>
  sessions.map((session) => session?.id);
/** Until whatever goes on by itself has ended: nothing of it waits for a clock. */
const rest = () => new Promise((go) => setTimeout(go));

it('takes over what an earlier version recorded, whenever the app ends', async () => {
  const { texts, sessions, store, cutOff, older, newer } = lastYears();
  const disk = createDisk();
  const began: (string | undefined)[][] = [];
  for (let start = 0; start < 5; start += 1) {
    let left = 1;
    // The app ends once it has taken so many over.
    const idle = () => (left-- > 0 ? Promise.resolve() : new Promise<void>(() => undefined));
    const storage = disk.storage({ former: () => store, idle });
    await Promise.all([storage.prepare(), storage.prepare()]);
    expect(storage.getUnfinishedSession(8)?.id).toBe(cutOff?.id);
    await rest();
    began.push(idsOf(storage.getAllSessions()));
  }
  expect(began[0]).toEqual(idsOf([cutOff, newer]));
  expect(began[1]).toEqual(idsOf([cutOff, older, newer]));
  expect(began[4]).toEqual(idsOf(sessions));
  expect(texts.size).toBe(0);
  const storage = disk.storage();
  // The server may have it: a press looks there first, and nothing sends it by itself.
  expect(storage.getSession(older?.id ?? '')).toEqual({ ...older, upload: { tries: 1 } });
  for (const { id } of sessions)
    expect(storage.getSamples(id).map(({ t }) => t)).toEqual([1, 2, 3]);
});

it('takes nothing over while a ride is recorded', async () => {
  const { texts, store, cutOff } = lastYears();
  const disk = createDisk();
  const ride = { ...(cutOff as RecordingSession), id: `${START + 9 * DAY}_8` };
  const idle = vi
    .fn(async () => undefined)
    .mockImplementationOnce(async () => {
      disk.full = false;
      storage.createSession(ride);
    });
  const storage = disk.storage({ former: () => store, idle });
  disk.full = true;
  for (let visit = 0; visit < 2; visit += 1) {
    await storage.prepare();
    await rest();
    expect(idsOf(storage.getAllSessions())).toEqual([ride.id]);
  }
  storage.release();
  await storage.prepare();
  await vi.waitFor(() => expect(texts.size).toBe(0));
  expect(storage.getAllSessions()).toHaveLength(6);
});

it.each([
  ['is full', 0, (disk: ReturnType<typeof createDisk>) => void (disk.full = true)],
  [
    'has a damaged list of them',
    0,
    (_: unknown, texts: Map<string, string>) => void texts.set('recording_sessions', '{'),
  ],
  [
    'has a list with a damaged place',
    5,
    (_: unknown, texts: Map<string, string>) =>
      void texts.set(
        'recording_sessions',
        (texts.get('recording_sessions') ?? '').replace('[', '[null,'),
      ),
  ],
])('keeps them where they were while the phone %s', async (_, taken, harm) => {
  const { texts, store } = lastYears();
  const disk = createDisk();
  harm(disk, texts);
  const before = texts.size;
  const storage = disk.storage({ former: () => store });
  await storage.prepare();
  await rest();
  expect(texts.size).toBe(before);
  expect(storage.getAllSessions()).toHaveLength(taken);
});

it('leaves the last room of the phone to what is to come, and opens a year of rides only for a use', async () => {
  const { store, texts } = lastYears();
  const disk = createDisk();
  const former = vi.fn(() => store);
  const visit = async (free: number) => {
    const storage = disk.storage({ former, freeSpace: async () => free });
    await storage.prepare();
    await rest();
    return storage.getAllSessions().map(({ status }) => status);
  };
  // There is room for one of the others, but not for both.
  for (let start = 0; start < 3; start += 1) {
    expect(await visit(600_000_000)).toEqual(['recording', 'finished', 'finished']);
  }
  expect(former).toHaveBeenCalledTimes(1);
  expect(await visit(700_000_000)).toHaveLength(5);
  expect(texts.size).toBe(0);
});
