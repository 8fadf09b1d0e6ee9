/*
 * Checks that answers from the app reach the request they belong to, and that the address of a map
 * covers the way. A faked payload and a faked bridge stand in for the app: what is posted lands in
 * a list, and answers are sent back as window events.
 */
import { expect, test, vi } from 'vitest';
import type { SharePayload } from '../page/payload';

/**
 * The payload is read while share.ts is being imported, so it and the bridge must exist before
 * that; vi.hoisted runs ahead of the imports.
 */
const sent = vi.hoisted(() => {
  const messages: { type: string; id: string; url: string }[] = [];
  globalThis.__XELTO_SHARE__ = {
    locale: 'en',
    strings: {},
    streetMap: 'https://maps/export?',
  } as SharePayload;
  window.ReactNativeWebView = { postMessage: (text) => messages.push(JSON.parse(text)) };
  return messages;
});

const { __xeltoMap, mapUrl } = await import('./streetMap');
const { routeOf } = await import('./route');

const answer = (detail: object) => window.dispatchEvent(new CustomEvent('xelto-map', { detail }));

test('each request for a map ends with its own answer, or when it is given up', async () => {
  const leaving = new AbortController();
  const requests = ['a', 'b', 'c'].map((url) => __xeltoMap(url, leaving.signal));
  const outcomes = Promise.allSettled(requests);
  const [first, second, third] = sent;
  expect(new Set(sent.map(({ id }) => id)).size).toBe(3);
  // The second request is answered before the first, so matching by order would fail.
  answer({ id: second?.id, dataUrl: 'map b' });
  answer({ id: first?.id, error: true });
  leaving.abort();
  // This answer comes after the abort and must change nothing: the third request stays rejected.
  answer({ id: third?.id, dataUrl: 'late' });
  expect(await outcomes).toEqual([
    { status: 'rejected', reason: new Error('Map unavailable') },
    { status: 'fulfilled', value: 'map b' },
    { status: 'rejected', reason: new Error('Aborted') },
  ]);
});

test('the map is asked for with its west, south, east and north', () => {
  const stream = [0, 1].map((at) => ({
    timeSeconds: at,
    power: null,
    positionLat: 35 + at,
    positionLong: 51,
  }));
  const route = routeOf(stream);
  const url = new URL(route ? mapUrl(route) : '');
  const [west = 0, south = 0, east = 0, north = 0] =
    url.searchParams.get('bbox')?.split(',').map(Number) ?? [];
  expect(url.href).toMatch(/^https:\/\/maps\/export\?/);
  // The way runs due north and has no width, yet its map is a square. A precision of -1 allows a
  // difference below 5 m, enough for edges rounded to whole metres.
  expect(east - west).toBeCloseTo(north - south, -1);
  // The 35th and the 36th parallel lie between its edges.
  expect(south).toBeLessThan(4_163_881);
  expect(north).toBeGreaterThan(4_300_621);
});
