/*
 * Checks which theme a start ends up with and what it leaves in storage. A map stands in for the
 * durable store, and a promise can hold its reads back. Each test fills the map first and then
 * imports the preference module anew, so that nothing remembered in that module carries over.
 */
import { beforeEach, expect, test, vi } from 'vitest';

const stored = new Map<string, unknown>();
/**
 * While this holds a pending promise, reads wait and writes still go through.
 */
let beforeRead: Promise<void> | undefined;

// Vitest moves this call above the imports; that works because both functions touch the map and
// the promise only when they are called.
vi.mock('#/backend/storage/durableStore', () => ({
  addToStorage: async ({ key, value }: { key: string; value: unknown }) => {
    stored.set(key, value);
  },
  getFromStorage: async ({ key, defaultValue }: { key: string; defaultValue: unknown }) => {
    await beforeRead;
    return stored.get(key) ?? defaultValue;
  },
}));

const THEME = 'xelto_theme_preference';
const ROLLOUT = 'xelto_graphite_dark_rollout_v1';

/** The app as after a start. */
async function start() {
  // Without the reset, the import would return the cached module with the theme and the count of
  // choices from the test before.
  vi.resetModules();
  return import('./preference');
}

beforeEach(() => {
  stored.clear();
  beforeRead = undefined;
});

// The rollout flag decides: without it a stored 'light' is overwritten by 'dark', with it 'light'
// is kept. In the last row dark is shown but not written, hence the undefined.
test.each<[string, before: object, shown: string, after: object]>([
  ['the first start', {}, 'dark', { [THEME]: 'dark', [ROLLOUT]: true }],
  ['a theme chosen before', { [THEME]: 'light' }, 'dark', { [THEME]: 'dark', [ROLLOUT]: true }],
  ['a choice of its own', { [THEME]: 'light', [ROLLOUT]: true }, 'light', { [THEME]: 'light' }],
  ['no theme stored', { [ROLLOUT]: true }, 'dark', { [THEME]: undefined }],
])('restores %s', async (_name, before, shown, after) => {
  for (const [key, value] of Object.entries(before)) stored.set(key, value);
  const { restoreThemePreference, getThemePreference } = await start();
  expect(await restoreThemePreference()).toBe(shown);
  expect(getThemePreference()).toBe(shown);
  for (const [key, value] of Object.entries(after)) expect(stored.get(key)).toBe(value);
});

test('a choice made while the stored one is read stands', async () => {
  const read = Promise.withResolvers<void>();
  beforeRead = read.promise;
  const { applyThemePreference, restoreThemePreference, getThemePreference } = await start();
  const restored = restoreThemePreference();
  // Falls between the restore's note of the choice count and its comparison, so the restore must
  // return this theme and write nothing.
  await applyThemePreference('light');
  read.resolve();
  expect(await restored).toBe('light');
  expect([getThemePreference(), stored.get(THEME)]).toEqual(['light', 'light']);
});
