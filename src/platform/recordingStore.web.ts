import { after } from './after';
import { vaultEntries, vaultWrite } from './browserVault';
import { openTextCipher } from './cipher';
import type { FormerStore, RecordingStore } from './recordingStore';

const PREFIX = 'recordings/';
/** Hundreds for each hour: they are read for one recording at a time. */
const SAMPLES = `${PREFIX}recording-storage/samples_`;
const RETRY_MS = 3000;

type Texts = Readonly<Record<string, string | null>>;

// Answers come from memory; the browser's copy follows at once, encrypted.
const memory = new Map<string, string>();
/** What the browser doesn't have yet. */
const waiting = new Map<string, string | null>();
let failure: unknown;
let stopRetry: (() => void) | undefined;
let writing = false;
let preparing: Promise<void> | undefined;
let prepared = false;
/** Other tabs of the app have the same recordings. */
let tabs: BroadcastChannel | undefined;

export function prepareRecordingStore(): Promise<void> {
  preparing ??= load().then(() => {
    prepared = true;
  });
  preparing.catch(() => {
    preparing = undefined;
  });
  return preparing;
}

async function load(): Promise<void> {
  const changed = new Set<string>();
  tabs ??= globalThis.BroadcastChannel && new BroadcastChannel('xelto-recordings');
  if (tabs) {
    tabs.onmessage = ({ data }: MessageEvent<Texts>) => {
      for (const key of Object.keys(data)) changed.add(key);
      keep(data);
    };
  }
  for (const [key, text] of await readKept(PREFIX, SAMPLES)) {
    if (!changed.has(key)) memory.set(key, text);
  }
}

async function readKept(prefix: string, without?: string): Promise<[key: string, text: string][]> {
  const [cipher, entries] = await Promise.all([openTextCipher(), vaultEntries(prefix, without)]);
  const texts = await Promise.all(entries.map(([, sealed]) => cipher.decrypt(sealed)));
  return entries.flatMap(([name], at) => {
    const text = texts[at];
    return text == null ? [] : [[name.slice(PREFIX.length), text]];
  });
}

function keep(texts: Texts): void {
  for (const [key, text] of Object.entries(texts)) {
    if (text === null) memory.delete(key);
    else memory.set(key, text);
  }
}

/** Browsers never had an earlier version. */
export const openFormerStore = (_id: string): FormerStore | null => null;

export function openRecordingStore(id: string): RecordingStore {
  // Without the browser's copy, a write would replace it.
  if (!prepared) throw new Error('Recordings are not loaded');
  const own = (key: string) => `${id}/${key}`;
  const entries = (prefix: string) =>
    [...memory]
      .filter(([key]) => key.startsWith(own(prefix)))
      .map(([key, text]): [string, string] => [key.slice(own('').length), text]);
  return {
    get: (key) => memory.get(own(key)),
    keys: (prefix) => entries(prefix).map(([key]) => key),
    entries,
    async readEntries(prefix) {
      const kept = await readKept(PREFIX + own(prefix));
      const texts = new Map(kept.map(([key, text]) => [key.slice(own('').length), text]));
      // What the page has is newer, and may not be written yet.
      for (const [key, text] of entries(prefix)) texts.set(key, text);
      return [...texts];
    },
    write(texts) {
      if (failure !== undefined) {
        // Nothing more is taken before the browser has taken what waits.
        void save();
        throw failure;
      }
      const named = Object.fromEntries(
        Object.entries(texts).map(([key, text]) => [own(key), text]),
      );
      keep(named);
      tabs?.postMessage(named);
      for (const [key, text] of Object.entries(named)) waiting.set(key, text);
      void save();
    },
    reserve: () => undefined,
  };
}

async function save(): Promise<void> {
  if (writing) return;
  writing = true;
  stopRetry?.();
  try {
    const cipher = await openTextCipher();
    while (waiting.size > 0) {
      const batch = [...waiting];
      await vaultWrite(
        await Promise.all(
          batch.map(
            async ([key, text]): Promise<[string, string | null]> => [
              PREFIX + key,
              text === null ? null : await cipher.encrypt(text),
            ],
          ),
        ),
      );
      for (const [key, text] of batch) if (waiting.get(key) === text) waiting.delete(key);
    }
    failure = undefined;
  } catch (error) {
    failure = error ?? new Error('Browser storage failed');
    stopRetry = after(RETRY_MS, () => void save());
  } finally {
    writing = false;
  }
}
