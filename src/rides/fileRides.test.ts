import { expect, test, vi } from 'vitest';
import { stored } from '#/platform/recordingStore.fixture';
import { prepareFileRides } from './fileRides';

vi.mock('#/platform/recordingStore', () => import('#/platform/recordingStore.fixture'));
vi.mock('#/platform/device', async (load) => ({
  ...(await load<object>()),
  platformName: 'android',
}));

test('what is left of a file that a phone was about to take goes at the start, and then nothing more', async () => {
  const keys = ['open/7/7/taken.fit/9', 'piece/7/taken.fit/9/0', 'done/7/old.fit/9'];
  const untaken = ['piece/7/cut off.fit/9/0', 'piece/7/cut off.fit/9/1', 'piece/8/taken.fit/9/0'];
  for (const key of [...keys, ...untaken]) stored.set(key, '{}');
  await prepareFileRides();
  expect([...stored.keys()]).toEqual(keys);
  // One that is being taken.
  stored.set('piece/7/new.fit/9/0', 'x');
  await prepareFileRides();
  expect(stored.size).toBe(4);
});
