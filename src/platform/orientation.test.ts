/*
 * Checks with two holders that only the last release turns the screen upright.
 */
import { expect, it, vi } from 'vitest';
import { holdLandscape } from './orientation.ts';

const android = vi.hoisted(() => ({ side: 'upright' }));
vi.mock('react-native', () => ({ Platform: { OS: 'android' } }));
vi.mock('expo-screen-orientation', () => ({
  OrientationLock: { LANDSCAPE: 'landscape', PORTRAIT_UP: 'upright' },
  lockAsync: async (side: string) => void (android.side = side),
}));

it('stays in landscape for as long as anyone needs it, and then turns upright', async () => {
  const letGo = holdLandscape();
  const letGoToo = holdLandscape();
  await expect.poll(() => android.side).toBe('landscape');
  letGo();
  // The lock is loaded by a dynamic import; without this wait a wrong turn would come after the
  // check.
  await vi.dynamicImportSettled();
  expect(android.side).toBe('landscape');
  letGoToo();
  await expect.poll(() => android.side).toBe('upright');
});
