import { beforeEach, expect, it, vi } from 'vitest';

/** What the browser keeps when the page is closed. */
const browser = vi.hoisted(() => ({ values: new Map<string, string>(), full: false }));

vi.mock('./browserVault', () => ({
  vaultEntries: async () => [...browser.values],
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
    decrypt: async (text: string) => text.replace('sealed ', ''),
  }),
}));

const settle = () => new Promise((resolve) => setTimeout(resolve, 5));

/** Each page has its own memory. */
async function openPage() {
  vi.resetModules();
  const page = await import('./recordingStore.web');
  expect(() => page.openRecordingStore('rides')).toThrow();
  await page.prepareRecordingStore();
  return page.openRecordingStore('rides');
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
