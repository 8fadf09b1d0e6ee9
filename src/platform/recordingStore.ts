import { File, Paths } from 'expo-file-system';
import { openDatabaseSync, type SQLiteDatabase } from 'expo-sqlite';
import { storageKey } from './storageKey';

/** Texts under keys, encrypted, which outlive the app's process at any moment. */
export interface RecordingStore {
  get(key: string): string | undefined;
  /** All keys that begin so, with their texts. Of samples, browsers have at hand what this page wrote. */
  entries(prefix: string): [key: string, text: string][];
  /** The same of all that was ever written. */
  readEntries(prefix: string): Promise<[key: string, text: string][]>;
  /** Writes all of it or nothing, and throws when the phone has no room; null removes a text. */
  write(texts: Readonly<Record<string, string | null>>): void;
  /** Sets room aside that the next recording gets when the phone is full. */
  reserve(): void;
}

/** To be awaited before a store is opened. */
export const prepareRecordingStore = async (): Promise<void> => undefined;

/** As much as a recording of twelve hours takes. */
const SPARE_BYTES = 9 * 1024 * 1024;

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
        else database.runSync('INSERT OR REPLACE INTO texts VALUES (?, ?)', key, text);
      }
    });
  const entries = (prefix: string) =>
    database
      .getAllSync<{ key: string; text: string }>(
        'SELECT key, text FROM texts WHERE key >= ? AND key < ?',
        prefix,
        `${prefix}\u{10ffff}`,
      )
      .map(({ key, text }): [string, string] => [key, text]);
  return {
    get: (key) =>
      database.getFirstSync<{ text: string }>('SELECT text FROM texts WHERE key = ?', key)?.text,
    entries,
    readEntries: async (prefix) => entries(prefix),
    write: (texts) => withSpare(() => write(texts)),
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

/** A database that can't be read, for its key is lost or it is damaged, stays as it is beside a new one. */
function openDatabase(id: string): SQLiteDatabase {
  for (let attempt = 1; ; attempt += 1) {
    try {
      return openTable(attempt === 1 ? `${id}.db` : `${id}-${attempt}.db`);
    } catch (error) {
      if (attempt === 3 || !/not a database|malformed/i.test(String(error))) throw error;
    }
  }
}

function openTable(name: string): SQLiteDatabase {
  const database = openDatabaseSync(name);
  try {
    // Before anything else: the first page is already encrypted.
    database.execSync(`PRAGMA key = "x'${toHex(storageKey())}'"`);
    // Without the cipher that says nothing, and the next build, with it, couldn't read the recordings.
    if (!database.getFirstSync('PRAGMA cipher_version')) {
      throw new Error('The database of this build encrypts nothing');
    }
    // What is removed gives its room back; that has to be said before anything else is.
    database.execSync('PRAGMA auto_vacuum = FULL');
    // Readers see whole writes alone, and what was written is on the disk when the call returns.
    database.execSync('PRAGMA journal_mode = WAL; PRAGMA synchronous = FULL');
    database.execSync(
      'CREATE TABLE IF NOT EXISTS texts (key TEXT PRIMARY KEY, text TEXT NOT NULL)',
    );
    return database;
  } catch (error) {
    database.closeSync();
    throw error;
  }
}
