import { DebugLogger } from './logger';

interface Listener {
  id: number | undefined;
  call: () => void;
}

/** Callbacks that wait for news about one id, or about any. */
interface IdListeners {
  add(id: number | undefined, call: () => void): () => void;
  /** Calls those that wait for this id; without one, all. */
  wake(id: number | undefined): void;
}

export function createIdListeners(name: string): IdListeners {
  const listeners = new Set<Listener>();
  return {
    add(id, call) {
      const listener = { id, call };
      listeners.add(listener);
      return () => void listeners.delete(listener);
    },
    wake(id) {
      for (const listener of [...listeners]) {
        const wanted = id === undefined || listener.id === undefined || listener.id === id;
        // One callback may have removed the next.
        if (!wanted || !listeners.has(listener)) continue;
        try {
          listener.call();
        } catch (error) {
          DebugLogger.exception(name, error);
        }
      }
    },
  };
}
