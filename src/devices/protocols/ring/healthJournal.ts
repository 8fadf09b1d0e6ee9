import { sealedTexts } from '#/backend/storage/sealedTexts';
import type { Id } from '#/backend/types';
import { files } from '#/platform/files';
import { textHex } from '#/platform/hash';
import { asyncStore } from '#/platform/kv';
import { parseJson } from '#/platform/parseJson';
import { takeTurns } from '#/platform/turns';
import type { HealthDays } from './healthChanges';
import type { RingHealthRecord } from './healthRecords';

/** An upload that is not finished. */
export interface RingHealthJournal {
  /** The sync whose readings are sent. */
  revision: string;
  /** Where they lie. Only its name counts: an iPhone moves the app's folder with each update. */
  file: string;
  /** How many of them are done with. */
  cursor: number;
}

/** What the phone keeps of the uploads of one ring. Readings lie encrypted. */
export interface HealthStore {
  /** Distinguishes it from those of other users and rings. */
  key: string;
  journal(): Promise<RingHealthJournal | null>;
  /** What the journal is about; null when that can't be read any more. */
  records(journal: RingHealthJournal): Promise<RingHealthRecord[] | null>;
  begin(revision: string, records: readonly RingHealthRecord[]): Promise<RingHealthJournal>;
  advance(journal: RingHealthJournal): Promise<void>;
  /** Forgets the journal and what it was about. */
  drop(): Promise<void>;
  acknowledged(): Promise<string | null>;
  acknowledge(revision: string): Promise<void>;
  confirmed(): Promise<HealthDays>;
  confirm(days: HealthDays): Promise<void>;
}

/** Encrypted at a stretch, a month of readings would hold up the screen. */
const PART = 100;

export function openHealthStore(owner: Id, deviceId: string): HealthStore {
  const key = `xelto:ring:${owner}:cloud:${deviceId}`;
  const ackKey = `${key}:ack`;
  const daysKey = `${key}:days`;
  const prefix = `.xelto-ring-health-${owner}-${textHex(deviceId)}-`;
  const inDocuments = (name: string) => `${files.documents}/${name}`;

  async function removeFiles(): Promise<void> {
    for (const name of await files.list(files.documents ?? '')) {
      if (name.startsWith(prefix)) await files.remove(inDocuments(name));
    }
  }

  return {
    key,
    async journal() {
      const journal = parseJson(await asyncStore.get(key)) as RingHealthJournal | null;
      return typeof journal?.file === 'string' ? journal : null;
    },
    async records({ file }) {
      const path = inDocuments(file.split('/').at(-1) ?? '');
      const content = await files.readText(path).catch(() => '');
      const turn = takeTurns();
      const records: RingHealthRecord[] = [];
      for (const line of content.split('\n')) {
        const part = parseJson(await sealedTexts.unseal(line)) as RingHealthRecord[] | null;
        if (!part) return null;
        records.push(...part);
        await turn();
      }
      return records;
    },
    async begin(revision, records) {
      // Whatever lies there belongs to no journal: the app was killed before it wrote one.
      await removeFiles();
      const turn = takeTurns();
      const lines: string[] = [];
      for (let at = 0; at < records.length; at += PART) {
        lines.push(await sealedTexts.seal(JSON.stringify(records.slice(at, at + PART))));
        await turn();
      }
      const file = inDocuments(`${prefix}${revision.replace(/\D/g, '')}.json`);
      await files.writeText(file, lines.join('\n'));
      const journal = { revision, file, cursor: 0 };
      await asyncStore.set(key, JSON.stringify(journal));
      return journal;
    },
    advance: (journal) => asyncStore.set(key, JSON.stringify(journal)),
    async drop() {
      await asyncStore.remove(key);
      await removeFiles().catch(() => undefined);
    },
    acknowledged: () => asyncStore.get(ackKey),
    acknowledge: (revision) => asyncStore.set(ackKey, revision),
    async confirmed() {
      const text = await asyncStore.get(daysKey);
      return (parseJson(text && (await sealedTexts.unseal(text))) ?? {}) as HealthDays;
    },
    confirm: async (days) => asyncStore.set(daysKey, await sealedTexts.seal(JSON.stringify(days))),
  };
}
