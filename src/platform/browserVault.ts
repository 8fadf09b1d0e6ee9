/**
 * The browser's durable place: one IndexedDB database with a table of values and a key that
 * scripts can use but never read. Where the browser lacks either, as on a page that came over plain
 * http, values last as long as the page.
 */
const DATABASE = 'xelto';
const TABLES = ['keys', 'values'] as const;
type Table = (typeof TABLES)[number];

let opening: Promise<IDBDatabase | null> | undefined;

function database(): Promise<IDBDatabase | null> {
  opening ??= new Promise((resolve) => {
    if (!globalThis.indexedDB || !globalThis.crypto?.subtle) return resolve(null);
    const request = indexedDB.open(DATABASE, 1);
    request.onupgradeneeded = () => {
      for (const table of TABLES) request.result.createObjectStore(table);
    };
    request.onsuccess = () => resolve(request.result);
    request.onerror = () => resolve(null);
  });
  return opening;
}

async function run<T>(
  table: Table,
  mode: IDBTransactionMode,
  work: (store: IDBObjectStore) => IDBRequest<T>,
): Promise<T | undefined> {
  const db = await database();
  if (!db) return undefined;
  return new Promise((resolve, reject) => {
    const transaction = db.transaction(table, mode);
    const request = work(transaction.objectStore(table));
    transaction.oncomplete = () => resolve(request.result);
    transaction.onabort = () => reject(transaction.error ?? new Error('Browser storage failed'));
  });
}

const memory = new Map<string, string>();

export async function vaultGet(name: string): Promise<string | undefined> {
  if (!(await database())) return memory.get(name);
  return run('values', 'readonly', (store) => store.get(name) as IDBRequest<string | undefined>);
}

export async function vaultSet(name: string, text: string): Promise<void> {
  if (!(await database())) memory.set(name, text);
  else await run('values', 'readwrite', (store) => store.put(text, name));
}

export async function vaultDelete(name: string): Promise<void> {
  if (!(await database())) memory.delete(name);
  else await run('values', 'readwrite', (store) => store.delete(name));
}

/** Writes all of the values or none of them; null deletes one. */
export async function vaultWrite(values: [name: string, text: string | null][]): Promise<void> {
  const db = await database();
  if (!db) {
    for (const [name, text] of values) {
      if (text === null) memory.delete(name);
      else memory.set(name, text);
    }
    return;
  }
  await new Promise<void>((resolve, reject) => {
    const transaction = db.transaction('values', 'readwrite');
    const store = transaction.objectStore('values');
    for (const [name, text] of values) {
      if (text === null) store.delete(name);
      else store.put(text, name);
    }
    transaction.oncomplete = () => resolve();
    transaction.onabort = () => reject(transaction.error ?? new Error('Browser storage failed'));
  });
}

/** Every stored value whose name begins with the prefix. */
export async function vaultEntries(prefix: string): Promise<[string, string][]> {
  const range = globalThis.IDBKeyRange?.bound(prefix, `${prefix}\uffff`);
  if (!(await database()) || !range) {
    return [...memory].filter(([name]) => name.startsWith(prefix));
  }
  const [names, texts] = await Promise.all([
    run('values', 'readonly', (store) => store.getAllKeys(range)),
    run('values', 'readonly', (store) => store.getAll(range) as IDBRequest<string[]>),
  ]);
  return (names ?? []).map((name, at) => [String(name), texts?.[at] ?? '']);
}

let key: Promise<CryptoKey | null> | undefined;

/** The page's own key, made once for this browser; null where the browser offers none. */
export function vaultKey(): Promise<CryptoKey | null> {
  key ??= (async () => {
    if (!(await database())) return null;
    const kept = await run('keys', 'readonly', (s) => s.get('storage') as IDBRequest<CryptoKey>);
    if (kept) return kept;
    const fresh = await crypto.subtle.generateKey({ name: 'AES-GCM', length: 256 }, false, [
      'encrypt',
      'decrypt',
    ]);
    // Two tabs may start together: the first key stored is the one both use.
    return run('keys', 'readwrite', (store) => store.add(fresh, 'storage')).then(
      () => fresh,
      async () =>
        (await run('keys', 'readonly', (s) => s.get('storage') as IDBRequest<CryptoKey>)) ?? fresh,
    );
  })();
  key.catch(() => {
    key = undefined;
  });
  return key;
}
