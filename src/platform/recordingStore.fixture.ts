/** What the store holds, for a look at it. */
export const stored = new Map<string, string>();

export const prepareRecordingStore = async (): Promise<void> => undefined;

export const openFormerStore = () => null;

/** The recordings' store in memory. */
export const openRecordingStore = () => ({
  get: (key: string) => stored.get(key),
  keys: (start: string) => [...stored.keys()].filter((key) => key.startsWith(start)),
  entries: (start: string) => [...stored].filter(([key]) => key.startsWith(start)),
  readEntries: async (start: string) => [...stored].filter(([key]) => key.startsWith(start)),
  write(changes: Record<string, string | null>) {
    for (const [key, text] of Object.entries(changes)) {
      if (text === null) stored.delete(key);
      else stored.set(key, text);
    }
  },
});
