import { describe, expect, it, vi } from 'vitest';
import { gate } from '../storage/stores.fixture';
import { createReadCache, noteTextLength } from './readCache';

function start() {
  const clock = { now: 0 };
  const cache = createReadCache(() => clock.now);
  const keep = (key: string, value: unknown) => cache.readResource(key, async () => value);
  return { ...cache, clock, keep };
}

const megabytes = (count: number) => 'x'.repeat(count * 500_000);

describe('kept answers', () => {
  it('answer while fresh; otherwise, or when forced, they are only shown first', async () => {
    const { readResource, keep, clock } = start();
    await keep('a', 'old');
    clock.now = 999;
    const onCached = vi.fn();
    const read = (options: object) =>
      readResource('a', async () => 'new', { staleTime: 1000, onCached, ...options });
    expect(await read({})).toBe('old');
    expect(await read({ force: true })).toBe('new');
    clock.now += 1000;
    expect(await read({})).toBe('new');
    expect(onCached.mock.calls).toEqual([['old'], ['old'], ['new']]);
  });

  it('leave in the order in which they were last used, by number and by size', async () => {
    const { readResource, peekReadResource, keep } = start();
    const kept = (keys: string[]) => keys.filter((key) => peekReadResource(key) !== undefined);
    for (let id = 0; id < 80; id += 1) await keep(`${id}`, id);
    await readResource('0', async () => 0, { staleTime: 1 });
    await keep('80', 80);
    expect(kept(['0', '1', '2', '80'])).toEqual(['0', '2', '80']);
    for (const key of ['large', 'larger', 'largest']) await keep(key, megabytes(6));
    expect(kept(['80', 'large', 'larger', 'largest'])).toEqual(['larger', 'largest']);
  });

  it('are outdated by an answer too large to keep', async () => {
    const { readResource, peekReadResource, keep } = start();
    await keep('a', 'old');
    await keep('a', megabytes(9));
    expect(peekReadResource('a')).toBe('old');
    expect(await readResource('a', async () => 'new', { staleTime: 1000 })).toBe('new');
  });

  it('are measured by their own JSON only where the text they came in was far longer', async () => {
    const { peekReadResource, keep } = start();
    const escaped = { length: 5_000_000, hasEscapes: true };
    await keep('escaped', noteTextLength(['سلام'], escaped));
    await keep('long', noteTextLength([megabytes(9)], escaped));
    expect([peekReadResource('escaped'), peekReadResource('long')]).toEqual([['سلام'], undefined]);
    const toJSON = vi.fn();
    await keep('plain', noteTextLength({ toJSON }, { length: 5_000_000, hasEscapes: false }));
    expect(peekReadResource('plain')).toBeUndefined();
    expect(toJSON).not.toHaveBeenCalled();
  });

  it.each([
    [404, undefined],
    [500, 'old'],
  ])('outlive a failure unless the server says they are gone: %i', async (status, left) => {
    const { readResource, peekReadResource, keep } = start();
    await keep('a', 'old');
    const refused = { response: { status } };
    await expect(readResource('a', () => Promise.reject(refused))).rejects.toBe(refused);
    expect(peekReadResource('a')).toBe(left);
  });

  it('go after a write, but for the default chart', async () => {
    const { invalidateReadResources, peekReadResource, keep } = start();
    const keys = ['t:/chart/default-chart', 't:/user/12', 't:/user/13'];
    const kept = () => keys.filter((key) => peekReadResource(key) !== undefined);
    for (const key of keys) await keep(key, key);
    invalidateReadResources(true, (key) => key.includes('/user/12'));
    expect(kept()).toEqual([keys[0], keys[2]]);
    invalidateReadResources(true);
    expect(kept()).toEqual([keys[0]]);
    invalidateReadResources();
    expect(kept()).toEqual([]);
  });
});

describe('a request under way', () => {
  it('is shared, and aborted only when its last reader leaves', async () => {
    const { readResource, peekReadResource } = start();
    const slow = gate();
    const fetch = vi.fn((_signal: AbortSignal) => slow.opened.then(() => 'answer'));
    const leaving = [new AbortController(), new AbortController()];
    const reads = leaving.map(({ signal }) => readResource('a', fetch, { signal }));
    await Promise.resolve();
    leaving[0]?.abort();
    await expect(reads[0]).rejects.toMatchObject({ name: 'AbortError', code: 'ERR_CANCELED' });
    expect(fetch.mock.lastCall?.[0].aborted).toBe(false);
    leaving[1]?.abort();
    await expect(reads[1]).rejects.toThrow('Read cancelled');
    expect(fetch.mock.lastCall?.[0].aborted).toBe(true);
    slow.open();
    await slow.opened;
    expect(peekReadResource('a')).toBeUndefined();
    expect(fetch).toHaveBeenCalledOnce();
  });

  it('answers its readers but nobody else once something was written', async () => {
    const { readResource, peekReadResource, invalidateReadResources } = start();
    const slow = gate();
    const before = readResource('/me', () => slow.opened.then(() => 'before'));
    await Promise.resolve();
    invalidateReadResources(true, (key) => key.includes('/user/12'));
    expect(await readResource('/me', async () => 'after')).toBe('after');
    slow.open();
    expect(await before).toBe('before');
    expect(peekReadResource('/me')).toBe('after');
  });
});
