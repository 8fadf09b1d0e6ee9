import { beforeEach, expect, it, vi } from 'vitest';

/** A window goes on naming the link that opened it, however often the script in it starts anew. */
const phone = vi.hoisted(() => ({ openedWith: null as string | null, kept: new Map() }));
vi.mock('expo', () => ({ reloadAppAsync: async () => vi.resetModules() }));
// Tests otherwise get the browser's form of a module.
vi.mock('./links', () => import('./links.ts'));
vi.mock('react-native', () => ({ Linking: { getInitialURL: async () => phone.openedWith } }));
vi.mock('./kv', () => ({
  asyncStore: {
    get: async (key: string) => phone.kept.get(key) ?? null,
    set: async (key: string, text: string) => void phone.kept.set(key, text),
    remove: async (key: string) => void phone.kept.delete(key),
  },
}));

const launchLink = async () => (await import('./links.ts')).launchLink();
const restartApp = async () => (await import('./restart.ts')).restartApp();

beforeEach(() => phone.kept.clear());

it('tells the link that opened the window, and not again after a restart in it', async () => {
  const link = 'xelto://integration-auth?provider=strava&status=success';
  phone.openedWith = link;
  expect(await launchLink()).toBe(link);
  for (const _ of [1, 2]) {
    await restartApp();
    expect([...phone.kept.values()].join()).not.toContain('strava');
    expect(await launchLink()).toBeNull();
  }
  // Another window, opened by a second press.
  vi.resetModules();
  expect(await launchLink()).toBe(link);
});
