/*
 * Checks that the vault pairs each name with its own text, against a fake IndexedDB that keeps its
 * rows in one map. Every transaction first adds a row that sorts before the test's own, so names
 * and texts read in separate transactions would no longer line up.
 */
import { afterEach, expect, it, vi } from 'vitest';

const rows = new Map<string, string>();
const sorted = () => [...rows].sort(([a], [b]) => a.localeCompare(b));

/** The browser's database. Another tab writes a row between any two transactions. */
function database() {
  let others = 0;
  const table = {
    getAllKeys: () => ({ result: sorted().map(([name]) => name) }),
    getAll: () => ({ result: sorted().map(([, text]) => text) }),
    put: (text: string, name: string) => rows.set(name, text),
    delete: (name: string) => rows.delete(name),
  };
  const transaction = () => {
    others += 1;
    // Were names read as a1, a2, a3, b and texts one transaction later, a4 would shift them and b
    // would get 'of another tab'.
    rows.set(`a${others}`, 'of another tab');
    const own = { objectStore: () => table, oncomplete: () => {} };
    // Fires in a later task, because the vault sets `oncomplete` only after it has made its
    // requests.
    setTimeout(() => own.oncomplete());
    return own;
  };
  return {
    open() {
      const request = { result: { transaction }, onsuccess: () => {} };
      queueMicrotask(() => request.onsuccess());
      return request;
    },
  };
}

afterEach(() => vi.unstubAllGlobals());

it('gives each value under its own name while another tab writes', async () => {
  vi.stubGlobal('IDBKeyRange', { bound: () => ({}) });
  vi.stubGlobal('indexedDB', database());
  const { vaultDelete, vaultEntries, vaultWrite } = await import('./browserVault');
  await vaultWrite([
    ['b', 'mine'],
    ['c', 'gone soon'],
  ]);
  await vaultDelete('c');
  const entries = new Map(await vaultEntries(''));
  expect(entries.get('b')).toBe('mine');
  expect(entries.has('c')).toBe(false);
});
