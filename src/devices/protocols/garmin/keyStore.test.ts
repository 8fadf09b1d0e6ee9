/*
 * Covers the stored pairing key from saving to forgetting: kept apart by user, found by address in
 * either case, and refused when its size is wrong.
 */
import { expect, it, vi } from 'vitest';
import { secrets } from '#/platform/secrets';
import { forgetWatch } from './forgetWatch';
import { garminKeyStore } from './keyStore';

const key = {
  ltk: new Uint8Array(16).fill(1),
  ediv: new Uint8Array(2).fill(2),
  rand: new Uint8Array(8).fill(3),
};

it('keeps one key for each user and watch, under a name that the key storage takes', async () => {
  const set = vi.spyOn(secrets, 'set');
  const store = garminKeyStore('3', 'aa:bb:cc:dd:ee:ff');
  expect(await store.load()).toBeUndefined();
  // The copy is zeroed right after save is called, so this holds only while save writes the key
  // out as text before its first await.
  const wiped = { ...key, ltk: key.ltk.slice() };
  const saving = store.save(wiped);
  wiped.ltk.fill(0);
  await saving;
  expect(set.mock.lastCall?.[0]).toMatch(/^[\w.-]+$/);
  expect(await garminKeyStore('3', 'AA:BB:CC:DD:EE:FF').load()).toEqual(key);
  expect(await garminKeyStore('4', 'AA:BB:CC:DD:EE:FF').load()).toBeUndefined();
  await store.forget();
  expect(await store.load()).toBeUndefined();
});

it('forgets a watch under each of its addresses', async () => {
  await garminKeyStore('3', 'A0:01').save(key);
  await garminKeyStore('3', 'A0:02').save(key);
  // The classic: prefix is cut off before the name is made, so both keys are found.
  await forgetWatch('3', ['classic:A0:01', 'A0:02']);
  expect(await garminKeyStore('3', 'A0:01').load()).toBeUndefined();
  expect(await garminKeyStore('3', 'A0:02').load()).toBeUndefined();
});

it('drops a damaged key after saying so, and saves none', async () => {
  const store = garminKeyStore('5', 'A');
  await store.save(key);
  // 25 bytes, one short of the 16, 2 and 8 that make a key.
  const get = vi.spyOn(secrets, 'get').mockResolvedValueOnce(btoa('x'.repeat(25)));
  await expect(store.load()).rejects.toThrow('GARMIN_AUTH_STORAGE');
  get.mockRestore();
  expect(await store.load()).toBeUndefined();
  // A rand of 2 bytes instead of 8 is refused before anything is stored.
  await expect(store.save({ ...key, rand: key.ediv })).rejects.toThrow('GARMIN_AUTH_STORAGE');
});

it('says when the phone has no key storage', async () => {
  vi.spyOn(secrets, 'available').mockResolvedValue(false);
  await expect(garminKeyStore('3', 'A').load()).rejects.toThrow('GARMIN_AUTH_NATIVE_REQUIRED');
});
