import { Directory, File, Paths } from 'expo-file-system';
import { deleteDatabaseSync, openDatabaseSync, type SQLiteDatabase } from 'expo-sqlite';
import { createMMKV, existsMMKV } from 'react-native-mmkv';
import { isStorageKeyNew, storageKey } from './storageKey';
import { openStoreMarks } from './storeMarks';

/** Texts under keys, encrypted, which outlive the app's process at any moment. */
export interface RecordingStore {
  get(key: string): string | undefined;
  /** All keys that begin so. */
  keys(prefix: string): string[];
  /** The same with their texts. Of samples, browsers have at hand what this page wrote. */
  entries(prefix: string): [key: string, text: string][];
  /** The same of all that was ever written. */
  readEntries(prefix: string): Promise<[key: string, text: string][]>;
  /** Writes all of it or nothing; null removes a text. A full phone has the code ENOSPC. */
  write(texts: Readonly<Record<string, string | null>>): void;
  /** Sets room aside that the next recording gets when the phone is full. */
  reserve(): void;
}

/** What earlier versions kept under this name, in the clear. */
export interface FormerStore {
  get(key: string): string | undefined;
  /** In bytes. */
  size(): number;
  clear(): void;
}

export function openFormerStore(id: string): FormerStore | null {
  if (!existsMMKV(id)) return null;
  // A single damaged place would otherwise empty it as it opens.
  const former = createMMKV({ id, recoveryStrategy: 'recover-on-error' });
  return {
    get: (key) => former.getString(key),
    size: () => former.byteSize,
    // Emptied, it takes no room. Removed, it would end the app at its next return: its package looks then
    // into each store that was opened.
    clear: () => former.clearAll(),
  };
}

/** To be awaited before a store is opened. */
export const prepareRecordingStore = async (): Promise<void> => undefined;

/** As much as a recording of twelve hours takes. */
const SPARE_BYTES = 9 * 1024 * 1024;

/** Each call of the database takes longer than one row. */
const ROWS_AT_ONCE = 50;

const toHex = (bytes: Uint8Array): string =>
  [...bytes].map((byte) => byte.toString(16).padStart(2, '0')).join('');

/** Throws when the phone can't open one. */
export function openRecordingStore(id: string): RecordingStore {
  const spare = new File(Paths.document, `${id}.spare`);
  /** A full phone refuses even to open what is there. */
  const withSpare = <Result>(work: () => Result): Result => {
    try {
      return work();
    } catch (error) {
      if (!spare.exists) throw error;
      spare.delete();
      return work();
    }
  };
  const database = withSpare(() => openDatabase(id));
  const write = (texts: Readonly<Record<string, string | null>>) =>
    database.withTransactionSync(() => {
      for (const [key, text] of Object.entries(texts)) {
        if (text === null) database.runSync('DELETE FROM texts WHERE key = ?', key);
      }
      const kept = Object.entries(texts).filter(([, text]) => text !== null);
      for (let at = 0; at < kept.length; at += ROWS_AT_ONCE) {
        const rows = kept.slice(at, at + ROWS_AT_ONCE);
        const places = rows.map(() => '(?, ?)').join(', ');
        database.runSync(`INSERT OR REPLACE INTO texts VALUES ${places}`, ...rows.flat());
      }
    });
  const rows = (columns: string, prefix: string) =>
    database.getAllSync<{ key: string; text: string }>(
      `SELECT ${columns} FROM texts WHERE key >= ? AND key < ?`,
      prefix,
      `${prefix}\u{10ffff}`,
    );
  const entries = (prefix: string) =>
    rows('key, text', prefix).map(({ key, text }): [string, string] => [key, text]);
  return {
    get: (key) =>
      database.getFirstSync<{ text: string }>('SELECT text FROM texts WHERE key = ?', key)?.text,
    keys: (prefix) => rows('key', prefix).map(({ key }) => key),
    entries,
    readEntries: async (prefix) => entries(prefix),
    write(texts) {
      try {
        withSpare(() => write(texts));
      } catch (error) {
        if (!/disk is full/i.test(String(error))) throw error;
        throw Object.assign(new Error('This phone is full'), { code: 'ENOSPC' });
      }
    },
    reserve: () => setAside(spare),
  };
}

function setAside(spare: File): void {
  if (spare.size === SPARE_BYTES) return;
  try {
    spare.create({ overwrite: true });
    spare.writeSync(new Uint8Array(SPARE_BYTES));
  } catch {
    // As good as too little room, of which Android says nothing.
  }
  // Half of it would be missing room, not spare room.
  if (spare.exists && spare.size < SPARE_BYTES) spare.delete();
}

/**
 * The first database that the phone's key reads, or a new one. What a lost key has left is removed, as
 * after moving to another phone; a damaged one stays as it is.
 */
function openDatabase(id: string): SQLiteDatabase {
  // As long as the phone doesn't tell its key, nothing is opened, made or removed.
  const key = storageKey();
  const numbers = databaseNumbers(id);
  for (const number of numbers) {
    const name = databaseName(id, number);
    try {
      return openTable(name, key);
    } catch (error) {
      if (!/not a database|malformed/i.test(String(error))) throw error;
      removeLost(name);
    }
  }
  return openTable(databaseName(id, (numbers.at(-1) ?? 0) + 1), key);
}

const databaseName = (id: string, number: number): string =>
  number === 1 ? `${id}.db` : `${id}-${number}.db`;

/** In ascending order. */
function databaseNumbers(id: string): number[] {
  const folder = new Directory(Paths.document, 'SQLite');
  const names = folder.exists ? folder.list().map(({ name }) => name) : [];
  return names
    .flatMap((name) => {
      const [, own, number = 1] = /^(.+?)(?:-(\d+))?\.db$/.exec(name) ?? [];
      return own === id ? Number(number) : [];
    })
    .sort((a, b) => a - b);
}

function markDatabase(name: string): void {
  try {
    openStoreMarks().set(name);
  } catch {
    // Rides are recorded all the same. Without a mark the database would stay when its key is lost.
  }
}

function removeLost(name: string): void {
  try {
    if (isStorageKeyNew() || openStoreMarks().isOfLostKey(name)) deleteDatabaseSync(name);
  } catch {
    // It goes at another start.
  }
}

function openTable(name: string, key: Uint8Array): SQLiteDatabase {
  const database = openDatabaseSync(name);
  try {
    // Before anything else: the first page is already encrypted.
    database.execSync(`PRAGMA key = "x'${toHex(key)}'"`);
    // Without the cipher that says nothing, and the next build, with it, couldn't read the recordings.
    if (!database.getFirstSync('PRAGMA cipher_version')) {
      throw new Error('The database of this build encrypts nothing');
    }
    // What is removed gives its room back; that has to be said before anything else is.
    database.execSync('PRAGMA auto_vacuum = FULL');
    // Readers see whole writes alone. Where the battery dies, an iPhone may lose the last seconds, but nothing else.
    database.execSync('PRAGMA journal_mode = WAL; PRAGMA synchronous = FULL');
    database.execSync('PRAGMA checkpoint_fullfsync = ON');
    database.execSync(
      'CREATE TABLE IF NOT EXISTS texts (key TEXT PRIMARY KEY, text TEXT NOT NULL)',
    );
    markDatabase(name);
    return database;
  } catch (error) {
    database.closeSync();
    throw error;
  }
}
