import { expect, it } from 'vitest';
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
    const id = `${startedAt.getTime()}_${7 + (at % 2)}`;
    texts.set(`chunk_count_${id}`, '2').set(`laps_${id}`, '[]');
    for (const n of [0, 1, 2]) texts.set(`samples_${id}_${n}`, JSON.stringify([{ t: n + 1 }]));
    return {
      id,
      userId: 7 + (at % 2),
      startedAt: startedAt.toISOString(),
      sportType: 'cycling',
      status,
    };
  });
  texts.set('recording_sessions', JSON.stringify(sessions));
  const store = { get: (key: string) => texts.get(key), clear: () => texts.clear() };
  return { texts, sessions, store };
}
const rest = () => new Promise((go) => setTimeout(go, 5));

it('takes over what an earlier version recorded, whenever the app ends', async () => {
  const { texts, sessions, store } = lastYears();
  const disk = createDisk();
  for (let start = 0; start < 5; start += 1) {
    let left = 1;
    const goesOn = async () => left-- > 0;
    const storage = disk.storage({ former: () => store, goesOn });
    await storage.prepare();
    expect(storage.getUnfinishedSession(8)?.id).toBe(sessions[1]?.id);
    await rest();
    if (start === 0)
      expect(storage.getAllSessions().map(({ id }) => id)).toEqual([
        sessions[1]?.id,
        sessions[4]?.id,
      ]);
  }
  expect(texts.size).toBe(0);
  // The server may have it: a press looks there first.
  expect(disk.storage().getSession(sessions[2]?.id ?? '')?.upload).toEqual({ tries: 1 });
  const storage = disk.storage();
  expect(storage.getAllSessions().map(({ id }) => id)).toEqual(sessions.map(({ id }) => id));
  for (const { id } of sessions)
    expect(storage.getSamples(id).map(({ t }) => t)).toEqual([1, 2, 3]);
});

it.each([
  [
    'is full',
    (disk: ReturnType<typeof createDisk>) => {
      disk.full = true;
    },
    undefined,
  ],
  ['has a damaged index', () => undefined, '{'],
])('keeps the former store while the phone %s', async (_, harm, index) => {
  const { texts, store } = lastYears();
  if (index) texts.set('recording_sessions', index);
  const before = texts.size;
  const disk = createDisk();
  harm(disk);
  await disk.storage({ former: () => store }).prepare();
  await rest();
  expect(texts.size).toBe(before);
});
