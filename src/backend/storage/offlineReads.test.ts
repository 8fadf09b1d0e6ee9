/*
 * Counts requests to show when a read answers from its copy. Without a token each read asks again;
 * with one, the second read gets the first one's number.
 */
import { expect, it } from 'vitest';
import { setRuntimeLocale } from '#/locale/translate';
import { clearAuthSession, persistAuthToken } from '../session/authSession';
import { trainingRead } from './offlineReads';

it('keeps a copy for each session and language, and none without a session', async () => {
  let requests = 0;
  const read = () => trainingRead('me', async () => ++requests);
  expect([await read(), await read()]).toEqual([1, 2]);
  await persistAuthToken('anna-token-1234');
  expect([await read(), await read()]).toEqual([3, 3]);
  setRuntimeLocale('en');
  expect([await read(), await read()]).toEqual([4, 4]);
  setRuntimeLocale('fa');
  expect(await read()).toBe(3);
  setRuntimeLocale('ar');
  const away = async () => {
    throw new Error('offline');
  };
  // No copy was made in this language yet, so the failed read gets 3, kept under another one.
  expect(await trainingRead<unknown>('me', away)).toBe(3);
  expect(await read()).toBe(5);
  // Clearing the session drops its copies: the same token asks the server again.
  await clearAuthSession();
  await persistAuthToken('anna-token-1234');
  expect(await read()).toBe(6);
});
