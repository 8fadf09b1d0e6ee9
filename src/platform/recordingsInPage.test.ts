import { beforeEach, expect, it, vi } from 'vitest';

/** What the browser keeps when the page is closed. */
const browser = vi.hoisted(() => ({
  values: new Map<string, string>(),
  full: false,
  /** How many texts were decrypted. */
  read: 0,
}));

vi.mock('./browserVault', () => ({
  vaultEntries: async (prefix: string, without = '-') =>
    [...browser.values].filter(([name]) => name.startsWith(prefix) && !name.startsWith(without)),
  async vaultWrite(values: [string, string | null][]) {
    if (browser.full) throw new Error('QuotaExceededError');
    for (const [name, text] of values) {
      if (text === null) browser.values.delete(name);
      else browser.values.set(name, text);
    }
  },
}));
vi.mock('./cipher', () => ({
  openTextCipher: async () => ({
    encrypt: async (text: string) => `sealed ${text}`,
    async decrypt(text: string) {
      browser.read += 1;
      return text.replace('sealed ', '');
    },
  }),
}));

const settle = () => new Promise((resolve) => setTimeout(resolve, 5));

/** Each page has its own memory. */
async function openPage(id = 'rides') {
  vi.resetModules();
  const page = await import('./recordingStore.web');
  expect(() => page.openRecordingStore('rides')).toThrow();
  await page.prepareRecordingStore();
  return page.openRecordingStore(id);
}

beforeEach(() => void Object.assign(browser, { values: new Map(), full: false }));

it('keeps what was written when the page is closed, and tells other tabs at once', async () => {
  const page = await openPage();
  const otherTab = await openPage();
  page.write({ a_1: 'one', a_2: 'two' });
  page.write({ a_2: null });
  await vi.waitFor(() => {
    expect(otherTab.entries('a_')).toEqual([['a_1', 'one']]);
    expect([...browser.values.values()]).toEqual(['sealed one']);
  });
  expect((await openPage()).entries('')).toEqual([['a_1', 'one']]);
});

it('refuses to take more while the browser has no room, and loses nothing that it took', async () => {
  const page = await openPage();
  browser.full = true;
  page.write({ a: 'one' });
  await settle();
  expect(() => page.write({ b: 'two' })).toThrow('QuotaExceededError');
  expect(page.get('b')).toBeUndefined();
  browser.full = false;
  expect(() => page.write({ b: 'two' })).toThrow();
  await settle();
  page.write({ b: 'two' });
  await settle();
  expect((await openPage()).entries('')).toHaveLength(2);
});

it('leaves samples on the disk until their recording is read, and then misses none', async () => {
  const before = await openPage('recording-storage');
  before.write({ recording_sessions: '[]', totals_b: '{}', samples_a_0: '1', samples_b_0: '2' });
  await settle();

  browser.read = 0;
  const page = await openPage('recording-storage');
  expect(page.entries('')).toEqual([
    ['recording_sessions', '[]'],
    ['totals_b', '{}'],
  ]);
  expect(browser.read).toBe(2);
  // The newest one has not reached the disk.
  browser.full = true;
  page.write({ samples_b_1: '3' });
  expect(await page.readEntries('samples_b_')).toEqual([
    ['samples_b_0', '2'],
    ['samples_b_1', '3'],
  ]);
  expect(browser.read).toBe(3);
});
