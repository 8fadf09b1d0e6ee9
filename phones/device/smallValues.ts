type Rows = [key: string, text: string][];
type Answer = (error: null, rows?: [key: string, text: string | null][]) => void;

/** What the phone keeps under keys: plain texts, secrets, and the stores of react-native-mmkv. */
export function createSmallValues() {
  const texts = new Map<string, string>();
  const secrets = new Map<string, string>();
  const stores = new Map<string, Map<string, string>>();

  const storeFactory = {
    initializeMMKV() {},
    existsMMKV: (id: string) => stores.has(id),
    deleteMMKV: (id: string) => stores.delete(id),
    createMMKV({ id }: { id: string }) {
      const rows = stores.get(id) ?? new Map<string, string>();
      stores.set(id, rows);
      return {
        checkContentChanged() {
          // The package looks into memory that a removed store has given back.
          if (stores.get(id) !== rows) throw new Error(`${id} was removed: this ends the app`);
        },
        trim() {},
        encrypt() {},
        getString: (key: string) => rows.get(key),
        get byteSize() {
          return [...rows].join('').length;
        },
        set: rows.set.bind(rows),
        remove: rows.delete.bind(rows),
        clearAll: rows.clear.bind(rows),
      };
    },
  };
  const platform = {
    getBaseDirectory: () => '/files/mmkv',
    getAppGroupDirectory: () => undefined,
  };

  return {
    texts,
    secrets,
    stores,
    asyncStorage: {
      multiGet: (keys: string[], answer: Answer) =>
        answer(
          null,
          keys.map((key) => [key, texts.get(key) ?? null]),
        ),
      multiSet(rows: Rows, answer: Answer) {
        for (const [key, text] of rows) texts.set(key, text);
        answer(null);
      },
      multiRemove(keys: string[], answer: Answer) {
        for (const key of keys) texts.delete(key);
        answer(null);
      },
    },
    secureStore: {
      getValueWithKeySync: (name: string) => secrets.get(name) ?? null,
      setValueWithKeySync: (text: string, name: string) => void secrets.set(name, text),
      getValueWithKeyAsync: async (name: string) => secrets.get(name) ?? null,
      setValueWithKeyAsync: async (text: string, name: string) => void secrets.set(name, text),
      deleteValueWithKeyAsync: async (name: string) => void secrets.delete(name),
    },
    /** What the package finds in the phone's global object. */
    hybridObjects: {
      createHybridObject: (name: string) =>
        name === 'MMKVPlatformContext' ? platform : storeFactory,
    },
  };
}
