import { parseJson } from '#/platform/parseJson';
import type { RecordingStore } from '#/platform/recordingStore';
import type { RecordingSample } from '../types';

export const MOST_CHUNKS = 1_000_000;

export const countKey = (id: string): string => `chunk_count_${id}`;
/** Browsers leave what begins so on the disk until it is asked for. */
const chunksKey = (id: string): string => `samples_${id}_`;

type Chunks = [key: string, text: string][];

export const chunksAtHand = (store: RecordingStore, id: string): Chunks =>
  store.entries(chunksKey(id));

export const readChunks = (store: RecordingStore, id: string): Promise<Chunks> =>
  store.readEntries(chunksKey(id));

function readCount(store: RecordingStore, id: string): number | null {
  const count = Number(store.get(countKey(id)) ?? 0);
  return Number.isSafeInteger(count) && count >= 0 && count <= MOST_CHUNKS ? count : null;
}

/** The number of the new chunk; -1 when nothing was written. */
export function appendChunk(
  store: RecordingStore,
  id: string,
  samples: readonly RecordingSample[],
  at = readCount(store, id),
): number {
  if (samples.length === 0 || at === null || at >= MOST_CHUNKS) return -1;
  store.write({ [chunksKey(id) + at]: JSON.stringify(samples), [countKey(id)]: String(at + 1) });
  return at;
}

/** Tells whether a recording was cut off before its first chunk. There may be hundreds to ask about. */
export function openEmptiness(store: RecordingStore): (id: string) => boolean {
  const counts = new Map(store.entries(countKey('')));
  return (id) => counts.get(countKey(id)) === '0' && store.get(`${chunksKey(id)}0`) === undefined;
}

/** Every sample; fails when any of them is damaged. */
export function readSamples(store: RecordingStore, id: string, kept: Chunks): RecordingSample[] {
  const count = readCount(store, id);
  if (count === null) throw new Error('Recording chunks are damaged');
  const chunks = new Map(kept);
  const samples: RecordingSample[] = [];
  let found = 0;
  // What lies beyond the count was written when the app was ended, or the count was lost.
  for (; found < count || chunks.get(chunksKey(id) + found); found += 1) {
    const text = chunks.get(chunksKey(id) + found);
    if (!text) throw new Error('A recording chunk is missing');
    const chunk: unknown = JSON.parse(text);
    if (!Array.isArray(chunk)) throw new Error('A recording chunk is damaged');
    for (const sample of chunk as RecordingSample[]) {
      if (!follows(sample, samples)) throw new Error('Recording timeline is damaged');
      samples.push(sample);
    }
  }
  try {
    if (found > count) store.write({ [countKey(id)]: String(found) });
  } catch {
    // The next reading finds them again.
  }
  return samples;
}

/** Every sample that can still be read, in the order of time. */
export function salvageSamples(id: string, kept: Chunks): RecordingSample[] {
  const samples: RecordingSample[] = [];
  const number = (key: string) => Number(key.slice(chunksKey(id).length));
  for (const [, text] of [...kept].sort(([a], [b]) => number(a) - number(b))) {
    const chunk = parseJson(text);
    if (!Array.isArray(chunk)) continue;
    for (const sample of chunk) if (follows(sample, samples)) samples.push(sample);
  }
  return samples;
}

const follows = (sample: RecordingSample | null, before: RecordingSample[]): boolean =>
  sample !== null && Number.isFinite(sample?.t) && sample.t >= (before.at(-1)?.t ?? 0);
