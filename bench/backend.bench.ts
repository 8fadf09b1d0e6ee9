import { performance } from 'node:perf_hooks';
import { readResource } from '#/backend/http/readCache';
import { createOfflineCopies } from '#/backend/storage/offlineCopies';
import type { SyncStore } from '#/platform/kv';
import type { Figure } from './figure';

const ROUNDS = 15;

/** The shortest of several runs, in milliseconds: the one that other work disturbed least. */
async function time(work: () => unknown): Promise<number> {
  let best = Number.POSITIVE_INFINITY;
  for (let round = 0; round < ROUNDS; round += 1) {
    const start = performance.now();
    await work();
    best = Math.min(best, performance.now() - start);
  }
  return best;
}

/** A calendar answer of about a million characters. */
function calendarAnswer(): unknown {
  const day = (id: number) => ({
    date: `2025-03-${(id % 28) + 1}`,
    workouts: [{ id, title: 'دوی آرام', distance: id * 1.25, total_time: 3600 + id, files: [] }],
  });
  return { data: Array.from({ length: 8500 }, (_, id) => day(id)) };
}

function memoryStore(): SyncStore {
  const texts = new Map<string, string>();
  return {
    get: (key) => texts.get(key),
    set: (key, text) => void texts.set(key, text),
    delete: (key) => void texts.delete(key),
    clear: () => texts.clear(),
  };
}

export async function bench(): Promise<Figure[]> {
  const body = calendarAnswer();
  const text = JSON.stringify(body);
  const store = memoryStore();
  const copies = createOfflineCopies({ openStore: () => store });
  const offline = async () => {
    throw new Error('offline');
  };
  const isSameSession = async () => true;
  await copies.offlineRead('session', 'calendar', async () => body, isSameSession);
  await readResource('calendar', async () => body);

  const parse = await time(() => JSON.parse(text));
  const cached = await time(() => readResource('calendar', offline, { staleTime: 60_000 }));
  const stored = await time(() =>
    copies.offlineRead('session', 'calendar', offline, isSameSession, () => undefined),
  );
  const size = `${(text.length / 1_000_000).toFixed(1)} M characters`;
  return [
    { name: `cached read of ${size}, against JSON.parse`, ratio: cached / parse, aim: '≤ 1.5' },
    { name: `offline read of ${size}, against JSON.parse`, ratio: stored / parse, aim: '≤ 1.5' },
  ];
}
