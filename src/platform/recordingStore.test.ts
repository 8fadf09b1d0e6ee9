// @vitest-environment node
import { mkdtempSync, readdirSync, rmSync, statSync, writeFileSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { DatabaseSync } from 'node:sqlite';
import { afterAll, beforeEach, expect, it, onTestFinished, vi } from 'vitest';

const phone = vi.hoisted(() => ({
  folder: '',
  databases: [] as { isOpen: boolean; exec(sql: string): void; close(): void }[],
  /** As the build was configured; without it, the key is ignored. */
  encrypts: true,
  key: 1,
  isKeyNew: false,
  isLocked: false,
  /** Under which key each database was written. */
  keys: new Map<string, string>(),
  marks: new Map<string, string>(),
}));

vi.mock('./storageKey', () => ({
  isStorageKeyNew: () => phone.isKeyNew,
  storageKey() {
    if (phone.isLocked) throw new Error('The phone was not unlocked yet');
    return Uint8Array.of(phone.key, 171);
  },
}));
vi.mock('react-native-mmkv', () => ({
  createMMKV: () => ({
    getString: (name: string) => phone.marks.get(name),
    set: (name: string, text: string) => void phone.marks.set(name, text),
  }),
}));
vi.mock('expo-sqlite', () => ({
  deleteDatabaseSync(name: string) {
    rmSync(join(phone.folder, name));
    phone.keys.delete(name);
  },
  openDatabaseSync(name: string) {
    const database = new DatabaseSync(join(phone.folder, name));
    phone.databases.push(database);
    return {
      execSync(sql: string) {
        if (sql.startsWith('PRAGMA key')) {
          if (!phone.keys.has(name)) phone.keys.set(name, sql);
          if (phone.keys.get(name) !== sql) throw new Error('file is not a database');
        }
        // What it keeps beside a database while that is open finds no room.
        if (spare.room === 0 && sql.includes('WAL')) throw new Error('disk I/O error');
        database.exec(sql);
      },
      runSync: (sql: string, ...values: string[]) => database.prepare(sql).run(...values),
      getFirstSync: (sql: string, ...values: string[]) =>
        sql === 'PRAGMA cipher_version' && phone.encrypts
          ? { cipher_version: '4.17.0 community' }
          : (database.prepare(sql).get(...values) ?? null),
      getAllSync: (sql: string, ...values: string[]) => database.prepare(sql).all(...values),
      closeSync: () => database.close(),
      withTransactionSync(task: () => void) {
        database.exec('BEGIN');
        try {
          task();
          database.exec('COMMIT');
        } catch (error) {
          if (database.isTransaction) database.exec('ROLLBACK');
          throw error;
        }
      },
    };
  },
}));

/** The one file that the store lays down beside its database. */
const spare = vi.hoisted(() => ({ exists: false, size: 0, room: 1e9 }));
vi.mock('expo-file-system', () => ({
  Paths: { document: '/documents' },
  Directory: class {
    exists = true;
    list = () => readdirSync(phone.folder).map((name) => ({ name }));
  },
  File: class {
    get exists() {
      return spare.exists;
    }
    get size() {
      return spare.size;
    }
    create() {
      spare.exists = true;
    }
    /** As on Android, it says nothing when only a part finds room. */
    writeSync(bytes: Uint8Array) {
      spare.size = Math.min(bytes.length, spare.room);
    }
    delete() {
      Object.assign(spare, { exists: false, size: 0, room: 1e9 });
      // The room it took is free.
      for (const database of phone.databases.filter(({ isOpen }) => isOpen)) {
        database.exec('PRAGMA max_page_count = 2000');
      }
    }
  },
}));

beforeEach(() => {
  phone.folder = mkdtempSync(join(tmpdir(), 'xelto-store-'));
  phone.databases = [];
  Object.assign(phone, { key: 1, isKeyNew: false, isLocked: false });
  phone.keys.clear();
  phone.marks.clear();
  Object.assign(spare, { exists: false, size: 0, room: 1e9 });
});
afterAll(() => rmSync(phone.folder, { recursive: true, force: true }));

const open = async () => (await import('./recordingStore.ts')).openRecordingStore('rides');

it('keeps texts beyond the end of the app', async () => {
  (await open()).write({ a_1: 'سلام', a_2: '', b_1: 'x', 'a_\u{1f6b4}': 'y' });
  const store = await open();
  store.write({ b_1: null, a_2: 'new' });
  expect(store.get('b_1')).toBeUndefined();
  expect(store.entries('a_')).toEqual([
    ['a_1', 'سلام'],
    ['a_2', 'new'],
    ['a_\u{1f6b4}', 'y'],
  ]);
  expect(store.keys('a_')).toEqual(['a_1', 'a_2', 'a_\u{1f6b4}']);
});

it('takes all of many texts at once', async () => {
  const store = await open();
  store.write({ t_0: 'old', t_gone: 'x' });
  const texts = Object.fromEntries(Array.from({ length: 120 }, (_, at) => [`t_${at}`, `${at}`]));
  store.write({ ...texts, t_gone: null });
  expect(Object.fromEntries(store.entries('t_'))).toEqual(texts);
});

it('gives back the room of what was removed', async () => {
  const store = await open();
  store.write({ ride: 'x'.repeat(4_000_000) });
  store.write({ ride: null });
  phone.databases[0]?.exec('PRAGMA wal_checkpoint(TRUNCATE)');
  expect(statSync(join(phone.folder, 'rides.db')).size).toBeLessThan(100_000);
});

it('writes all or nothing on a full phone, and takes the room set aside first', async () => {
  const store = await open();
  store.reserve();
  expect(spare).toMatchObject({ exists: true, size: 9 * 1024 * 1024 });
  phone.databases[0]?.exec('PRAGMA max_page_count = 1');
  const long = 'x'.repeat(100_000);
  store.write({ first: long });
  expect(spare.exists).toBe(false);
  phone.databases[0]?.exec('PRAGMA max_page_count = 1');
  expect(() => store.write({ small: 'x', second: long })).toThrow(
    expect.objectContaining({ code: 'ENOSPC' }),
  );
  expect(store.entries('')).toEqual([['first', long]]);
});

it('opens on a full phone, in the room set aside', async () => {
  const before = await open();
  before.write({ ride: 'kept' });
  before.reserve();
  spare.room = 0;
  expect((await open()).get('ride')).toBe('kept');
  expect(spare.exists).toBe(false);
});

it('sets no room aside that a nearly full phone needs', async () => {
  spare.room = 1000;
  (await open()).reserve();
  expect(spare.exists).toBe(false);
});

const databases = () => readdirSync(phone.folder).filter((name) => name.endsWith('.db'));

it('leaves damaged databases alone, however many, and begins a new one', async () => {
  await open();
  phone.databases[0]?.close();
  const damaged = ['rides.db', 'rides-2.db', 'rides-3.db', 'rides-10.db'];
  for (const name of damaged) writeFileSync(join(phone.folder, name), 'damaged'.repeat(500));
  (await open()).write({ a: 'kept' });
  expect((await open()).get('a')).toBe('kept');
  expect(databases().sort()).toEqual([...damaged, 'rides-11.db'].sort());
});

it('records on every new phone that a backup is put on, and removes what nobody can read', async () => {
  for (const key of [1, 2, 3, 4, 5]) {
    phone.key = key;
    const store = await open();
    expect(store.entries('')).toEqual([]);
    store.write({ ride: `of phone ${key}` });
    expect((await open()).get('ride')).toBe(`of phone ${key}`);
    expect(databases()).toHaveLength(1);
  }
});

/** Earlier versions noted nothing about their databases. */
const leaveByEarlierVersion = async (ride: string) => {
  (await open()).write({ ride });
  phone.marks.clear();
};

it('goes on with the second database of an earlier version, and leaves the first, of which it knows nothing', async () => {
  await leaveByEarlierVersion('lost');
  phone.key = 2;
  await leaveByEarlierVersion('kept');
  expect((await open()).get('ride')).toBe('kept');
  expect(databases().sort()).toEqual(['rides-2.db', 'rides.db']);
});

it('removes what an earlier version has left on a phone that had to make a new key', async () => {
  await leaveByEarlierVersion('lost');
  Object.assign(phone, { key: 2, isKeyNew: true });
  (await open()).write({ ride: 'kept' });
  expect((await open()).get('ride')).toBe('kept');
  expect(databases()).toHaveLength(1);
});

it('touches nothing while the phone does not tell its key', async () => {
  phone.isLocked = true;
  await expect(open()).rejects.toThrow(/not unlocked/);
  expect(databases()).toEqual([]);
  phone.isLocked = false;
  (await open()).write({ ride: 'kept' });
  phone.isLocked = true;
  await expect(open()).rejects.toThrow(/not unlocked/);
  phone.isLocked = false;
  expect((await open()).get('ride')).toBe('kept');
});

it('records nothing in the clear', async () => {
  phone.encrypts = false;
  onTestFinished(() => void (phone.encrypts = true));
  await expect(open()).rejects.toThrow(/encrypts nothing/);
});
