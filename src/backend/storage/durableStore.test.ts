/*
 * Runs the durable store against a simulated phone that keeps its texts in a synchronous and an
 * asynchronous store. Each test makes its own phone, then puts texts into it directly or switches
 * on a fault through `trouble`, and checks what the durable store answers. Opening the durable
 * store again on the same phone plays the part of a new start: the texts stay, the instance is
 * new.
 */
import { describe, expect, it } from 'vitest';
import type { DurableStore } from './durableStore';
import { createPhone, gate, type Trouble } from './stores.fixture';

const key = 'xelto_ui_locale';

describe('what is stored', () => {
  // The last three rows are strings or nulls that are easily confused: a stored null must not turn
  // into the default, and the string 'null' must not come back as null.
  it.each([['fa'], [null], [{ a: [1, false] }], ['{not json'], ['null']])(
    'reads %j back, also from one store alone',
    async (value) => {
      const phone = createPhone();
      await phone.openDurable().addToStorage({ key, value });
      // The asynchronous text must not show the value's JSON, whereas the synchronous one is that
      // JSON, as the last check here shows.
      expect(phone.texts.async.get(key)).not.toContain(JSON.stringify(value));
      const read = () => phone.openDurable().getFromStorage({ key, defaultValue: 'default' });
      expect(await read()).toEqual(value);
      // Now only the asynchronous copy can answer, and reading it must also refill the synchronous
      // store: 'fa' is there again as "fa" in quotes.
      phone.texts.sync.clear();
      expect(await read()).toEqual(value);
      expect(phone.texts.sync.get(key)).toBe(JSON.stringify(value));
    },
  );

  it('refuses a value without JSON and leaves both stores as they were', async () => {
    const phone = createPhone();
    const store = phone.openDurable();
    await expect(store.addToStorage({ key, value: undefined })).rejects.toThrow(
      `[Storage] Cannot persist undefined value for ${key}`,
    );
    expect([phone.texts.sync.size, phone.texts.async.size]).toEqual([0, 0]);
  });

  // Text that isn't JSON comes back as it stands, while text under another key counts as absent
  // and gives the default. Neither may block the next write, which replaces it under the current
  // key.
  it.each([
    ['a plain text from before encryption', 'eyJhbGciOi.token', 'eyJhbGciOi.token'],
    ['a text encrypted under a lost key', 'xenc1:other:AAAA', 'default'],
  ])('reads %s', async (_, stored, value) => {
    const phone = createPhone();
    phone.texts.async.set(key, stored);
    const store = phone.openDurable();
    expect(await store.getFromStorage({ key, defaultValue: 'default' })).toBe(value);
    await store.addToStorage({ key, value: 'new' });
    expect(phone.texts.async.get(key)).toMatch(/^xenc1:key:/);
  });

  it('lists differing copies, the synchronous one first', async () => {
    const phone = createPhone();
    phone.texts.sync.set(key, '7');
    phone.texts.async.set(key, '9');
    expect(await phone.openDurable().getStorageCopies({ key })).toEqual([
      { source: 'sync', value: 7 },
      { source: 'async', value: 9 },
    ]);
  });
});

describe('a store that fails', () => {
  const half: [string, 'sync' | 'async', Trouble][] = [
    ['the synchronous store is full', 'sync', { set: true }],
    ['the synchronous store takes no change at all', 'sync', { set: true, remove: true }],
    ['the synchronous store garbles', 'sync', { garbles: true }],
    ['the synchronous store does not open', 'sync', { closed: true }],
    ['the asynchronous store takes no change', 'async', { set: true, remove: true }],
  ];

  it.each(half)('is made up for by the other: %s', async (_, place, trouble) => {
    const phone = createPhone();
    // Written while both stores work, so the one that fails next may be left with a stale 'old'
    // that must not win over 'new'.
    await phone.openDurable().addToStorage({ key, value: 'old' });
    Object.assign(phone.trouble[place], trouble);
    const store = phone.openDurable();
    await store.addToStorage({ key, value: 'new' });
    expect(await store.getFromStorage({ key })).toBe('new');
    // Asked twice, because a read can write to the stores too and must not bring 'old' back.
    expect(await store.getFromStorage({ key })).toBe('new');
    await store.removeFromStorage({ key });
    expect(await store.getFromStorage({ key })).toBeNull();
    expect(await store.getStorageCopies({ key })).toEqual([]);
  });

  it('makes the change fail when the other one fails too', async () => {
    const phone = createPhone();
    phone.trouble.sync = { set: true, remove: true };
    phone.trouble.async = { set: true, remove: true };
    const store = phone.openDurable();
    await expect(store.addToStorage({ key, value: 1 })).rejects.toThrow('async is broken');
    await expect(store.removeFromStorage({ key })).rejects.toThrow('async is broken');
  });

  it('is asked again once the key storage is unlocked', async () => {
    const phone = createPhone();
    await phone.openDurable().addToStorage({ key, value: 'kept' });
    const store = phone.openDurable();
    phone.trouble.key.get = true;
    // A locked key has to reject: answering 'default' or null would pass for a missing value. The
    // same instance must recover later, so the failure may not be remembered.
    await expect(store.getFromStorage({ key })).rejects.toThrow('locked');
    await expect(store.addToStorage({ key, value: 'plain' })).rejects.toThrow('locked');
    phone.trouble.key.get = false;
    expect(await store.getFromStorage({ key })).toBe('kept');
  });
});

describe('changes during a slow read', () => {
  const changes: [string, string | null, (store: DurableStore) => Promise<void>][] = [
    ['a new value', 'new', (store) => store.addToStorage({ key, value: 'new' })],
    ['a removal', null, (store) => store.removeFromStorage({ key })],
  ];

  it.each(changes)('are not undone by it: %s', async (_, expected, change) => {
    const phone = createPhone();
    phone.texts.async.set(key, '"old"');
    const store = phone.openDurable();
    const slow = gate();
    phone.trouble.async.until = slow.opened;
    // Nothing is awaited between the three calls, so the change arrives while the first read of
    // "old" is still held up at the gate.
    const all = [store.getFromStorage({ key }), change(store), store.getFromStorage({ key })];
    await new Promise((resolve) => setTimeout(resolve));
    slow.open();
    await Promise.all(all);
    expect(await store.getFromStorage({ key })).toBe(expected);
    // A new instance shows that the stored texts are right as well, not just what the first one
    // remembers.
    expect(await phone.openDurable().getFromStorage({ key })).toBe(expected);
  });
});
