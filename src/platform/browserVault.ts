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

/** Runs one transaction; the answers of its requests are there once it has ended. */
function run<T>(
  db: IDBDatabase,
  table: Table,
  mode: IDBTransactionMode,
  work: (store: IDBObjectStore) => T,
): Promise<T> {
  return new Promise((resolve, reject) => {
    const transaction = db.transaction(table, mode);
    const requests = work(transaction.objectStore(table));
    transaction.oncomplete = () => resolve(requests);
    transaction.onabort = () => reject(transaction.error ?? new Error('Browser storage failed'));
  });
}

const memory = new Map<string, string>();
const page = {
  put: (text: string, name: string) => void memory.set(name, text),
  delete: (name: string) => void memory.delete(name),
};

export async function vaultGet(name: string): Promise<string | undefined> {
  const db = await database();
  if (!db) return memory.get(name);
  return (await run(db, 'values', 'readonly', (store) => store.get(name))).result;
}

/** Writes all of the values or none of them; null deletes one. */
export async function vaultWrite(values: [name: string, text: string | null][]): Promise<void> {
  const write = (store: Pick<IDBObjectStore, 'put' | 'delete'> | typeof page) => {
    for (const [name, text] of values) {
      if (text === null) store.delete(name);
      else store.put(text, name);
    }
  };
  const db = await database();
  if (db) await run(db, 'values', 'readwrite', write);
  else write(page);
}

export const vaultSet = (name: string, text: string): Promise<void> => vaultWrite([[name, text]]);

export const vaultDelete = (name: string): Promise<void> => vaultWrite([[name, null]]);

/** Every stored value whose name begins with the prefix, but those that begin with the other one. */
export async function vaultEntries(prefix: string, without?: string): Promise<[string, string][]> {
  const db = await database();
  if (!db) {
    return [...memory].filter(
      ([name]) => name.startsWith(prefix) && !(without && name.startsWith(without)),
    );
  }
  const end = `${prefix}\uffff`;
  const ranges = without
    ? [IDBKeyRange.bound(prefix, without, false, true), IDBKeyRange.bound(`${without}\uffff`, end)]
    : [IDBKeyRange.bound(prefix, end)];
  // Read apart, they wouldn't fit together when another tab writes in between.
  const found = await run(db, 'values', 'readonly', (store) =>
    ranges.map((range) => ({ names: store.getAllKeys(range), texts: store.getAll(range) })),
  );
  return found.flatMap(({ names, texts }) =>
    names.result.map((name, at): [string, string] => [String(name), texts.result[at]]),
  );
}

let key: Promise<CryptoKey | null> | undefined;

/** The page's own key, made once for this browser; null where the browser offers none. */
export function vaultKey(): Promise<CryptoKey | null> {
  key ??= (async () => {
    const db = await database();
    if (!db) return null;
    const kept = async (): Promise<CryptoKey | undefined> =>
      (await run(db, 'keys', 'readonly', (store) => store.get('storage'))).result;
    const before = await kept();
    if (before) return before;
    const fresh = await crypto.subtle.generateKey({ name: 'AES-GCM', length: 256 }, false, [
      'encrypt',
      'decrypt',
    ]);
    // Two tabs may start together: the first key stored is the one both use.
    return run(db, 'keys', 'readwrite', (store) => store.add(fresh, 'storage')).then(
      () => fresh,
      async () => (await kept()) ?? fresh,
    );
  })();
  key.catch(() => {
    key = undefined;
  });
  return key;
}
