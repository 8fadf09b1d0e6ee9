import { beforeEach, expect, it, vi } from 'vitest';

/** Android keeps what its window was opened with, however often the script in it starts anew. */
const phone = vi.hoisted(() => ({
  openedWith: null as string | null,
  kept: new Map<string, string>(),
}));
vi.mock('react-native', () => ({ Linking: { getInitialURL: async () => phone.openedWith } }));
vi.mock('./device', () => ({ platformName: 'android' }));
vi.mock('./kv', () => ({
  asyncStore: {
    get: async (key: string) => phone.kept.get(key) ?? null,
    set: async (key: string, text: string) => void phone.kept.set(key, text),
  },
}));

/** The script starts, and asks for the link that started the app. */
async function start(): Promise<string | null> {
  vi.resetModules();
  return (await import('./links.ts')).launchLink();
}

beforeEach(() => phone.kept.clear());

it('tells the link that opened the app’s window once, and after another opening again', async () => {
  const link = 'xelto://integration-auth?provider=strava&status=success';
  phone.openedWith = link;
  expect([await start(), await start(), await start()]).toEqual([link, null, null]);
  phone.openedWith = null;
  expect(await start()).toBeNull();
  phone.openedWith = link;
  expect(await start()).toBe(link);
  expect([...phone.kept.values()].join()).not.toContain('strava');
});
