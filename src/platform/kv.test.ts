import { beforeEach, describe, expect, it, vi } from 'vitest';

/** The phone's key storage and its store files, which outlive the app's process. */
const phone = vi.hoisted(() => ({
  keys: new Map<string, string>(),
  locked: false,
  stores: new Map<string, { key?: string; texts: Map<string, string> }>(),
  row: async (): Promise<string | null> => null,
  writeFailure: '',
}));

vi.mock('expo-secure-store', () => ({
  AFTER_FIRST_UNLOCK_THIS_DEVICE_ONLY: 1,
  getItem: (name: string) => {
    if (phone.locked) throw new Error('The phone was not unlocked yet');
    return phone.keys.get(name) ?? null;
  },
  setItem: (name: string, value: string) => void phone.keys.set(name, value),
}));
vi.mock('expo-crypto', () => ({
  getRandomBytes: (length: number) => crypto.getRandomValues(new Uint8Array(length)),
}));
vi.mock('@react-native-async-storage/async-storage', () => ({
  default: {
    getItem: () => phone.row(),
    setItem: async () => {
      throw new Error(phone.writeFailure);
    },
  },
}));
vi.mock('react-native-mmkv', () => ({
  existsMMKV: (id: string) => phone.stores.has(id),
  deleteMMKV: (id: string) => phone.stores.delete(id),
  createMMKV: ({ id, encryptionKey }: { id: string; encryptionKey?: string }) => {
    const store = phone.stores.get(id) ?? { key: encryptionKey, texts: new Map() };
    phone.stores.set(id, store);
    const readable = store.key === encryptionKey;
    return {
      encrypt: (key: string) => void (store.key = key),
      getString: (name: string) => (readable ? store.texts.get(name) : 'rubbish'),
      set: (name: string, text: string) => void store.texts.set(name, text),
    };
  },
}));

/** The modules as a freshly started app loads them. */
async function start() {
  vi.resetModules();
  // Tests otherwise get the browser's form of a module.
  vi.doMock('./cipher', () => import('./cipher.ts'));
  const [{ asyncStore, openSyncStore }, { openTextCipher }] = await Promise.all([
    import('./kv.ts'),
    import('./cipher.ts'),
  ]);
  return { asyncStore, openSyncStore, openTextCipher };
}

beforeEach(() => {
  phone.keys.clear();
  phone.stores.clear();
  phone.locked = false;
});

describe('the storage key', () => {
  it('is made once and reads everything after a restart', async () => {
    const before = await start();
    before.openSyncStore('s').set('a', 'text');
    const sealed = await (await before.openTextCipher()).encrypt('سلام');
    const after = await start();
    expect(after.openSyncStore('s').get('a')).toBe('text');
    expect(await (await after.openTextCipher()).decrypt(sealed)).toBe('سلام');
  });

  it('is never replaced because it cannot be read', async () => {
    (await start()).openSyncStore('s').set('a', 'text');
    phone.locked = true;
    const locked = await start();
    expect(() => locked.openSyncStore('s')).toThrow('not unlocked');
    await expect(locked.openTextCipher()).rejects.toThrow('not unlocked');
    phone.locked = false;
    expect(locked.openSyncStore('s').get('a')).toBe('text');
  });

  it('leaves nothing but absent values when it is lost', async () => {
    const before = await start();
    before.openSyncStore('s').set('a', 'text');
    const sealed = await (await before.openTextCipher()).encrypt('text');
    phone.keys.clear();
    const after = await start();
    expect(after.openSyncStore('s').get('a')).toBeUndefined();
    expect(await (await after.openTextCipher()).decrypt(sealed)).toBeNull();
  });
});

it('a store from before encryption keeps its texts and is encrypted', async () => {
  phone.stores.set('s', { texts: new Map([['a', 'text']]) });
  expect((await start()).openSyncStore('s').get('a')).toBe('text');
  expect(phone.stores.get('s')?.key).toHaveLength(32);
  expect((await start()).openSyncStore('s').get('a')).toBe('text');
});

it.each([
  ['is too long', 'Row too big to fit into CursorWindow requiredPos=0, totalPos=1', null],
  ['is too long for Android 8', "Couldn't read row 0, col 0 from CursorWindow. Make sure", null],
  ['finds no memory now', "Could not allocate CursorWindow 'RKStorage' of size 2097152", 'fails'],
  ['is in a damaged database', 'Database Error', 'fails'],
])('answers for a row that %s', async (_, message, answer) => {
  const { asyncStore } = await start();
  phone.row = async () => {
    throw new Error(message);
  };
  expect(await asyncStore.get('a').catch(() => 'fails')).toBe(answer);
});

it.each([
  ['database or disk is full (code 13 SQLITE_FULL)', 'ENOSPC'],
  [
    'Failed to write manifest file.Error Domain=NSCocoaErrorDomain Code=640 "فضای کافی نیست"',
    'ENOSPC',
  ],
  ['attempt to write a readonly database (code 1032)', undefined],
])('a text that fails with "%s" has the code %s', async (message, code) => {
  const { asyncStore } = await start();
  phone.writeFailure = message;
  const failure = await asyncStore.set('a', 'text').catch((error) => error);
  expect([failure instanceof Error, failure.code]).toEqual([true, code]);
});
