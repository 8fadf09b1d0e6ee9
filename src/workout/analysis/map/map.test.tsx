/*
 * Covers the map's parts from the inside out: stored preferences, places and bounds, the address
 * and answer of the probed tile, the attempts of useMapLoadState, and at last the whole
 * WorkoutGpsMap. The store is replaced by a Map before each test, and fetch is mocked wherever a
 * tile would be asked for, so no test needs a network. Tests of the attempts drive a faked clock
 * instead of waiting.
 */
import { act, fireEvent, render, renderHook, screen, waitFor } from '@testing-library/react';
import { beforeEach, expect, test, vi } from 'vitest';
import { XeltoThemeProvider } from '#/design/theme/provider';
import { t } from '#/locale/translate';
import { asyncStore } from '#/platform/kv';
import { boundsFromCoords, isTileThere, type LatLng, tileAddress, toLngLat } from './mapPlaces';
import {
  type MapStyleName,
  mapStyleToType,
  mapTypeToRasterStyle,
  WORKOUT_RASTER_FALLBACK,
} from './mapStyles';
import {
  formatStructureOffset,
  persistStructureOffset,
  readAutoZoomOnSelection,
  readShowStructure,
  readStructureOffset,
  SHOW_STRUCTURE_KEY,
  structureOffsetKey,
} from './preferences';
import { MAP_ATTEMPT_TIMEOUT_MS, useMapLoadState } from './useMapLoadState';
import { WorkoutGpsMap } from './WorkoutGpsMap';

/**
 * Stands in for the phone's store; tests also write to it directly to plant odd values.
 */
const kept = new Map<string, string>();

beforeEach(() => {
  kept.clear();
  // A missing key reads as null, which the preferences take for "never chosen".
  vi.spyOn(asyncStore, 'get').mockImplementation(async (key) => kept.get(key) ?? null);
  vi.spyOn(asyncStore, 'set').mockImplementation(async (key, text) => void kept.set(key, text));
  vi.spyOn(asyncStore, 'remove').mockImplementation(async (key) => void kept.delete(key));
});

test('preferences are read as they were written, and survive a store that fails', async () => {
  // Nothing is stored yet, so these are the defaults.
  expect(await readAutoZoomOnSelection()).toBe(false);
  expect(await readShowStructure()).toBe(true);
  // Switches are written as '1' or '0', so any other text, even 'true', reads as off.
  kept.set(SHOW_STRUCTURE_KEY, 'true');
  expect(await readShowStructure()).toBe(false);

  await persistStructureOffset(7, -90);
  expect(await readStructureOffset(7)).toBe(-90);
  // A shift of 0 is kept by removing the key, not by writing '0'.
  await persistStructureOffset(7, 0);
  expect(kept.has(structureOffsetKey(7))).toBe(false);
  kept.set(structureOffsetKey(7), 'abc');
  expect(await readStructureOffset(7)).toBe(0);

  // From here on reading and writing fail: reads fall back to the default, and the last write
  // passes if its promise doesn't reject.
  for (const call of ['get', 'set'] as const) {
    vi.spyOn(asyncStore, call).mockRejectedValue(new Error('full'));
  }
  expect(await readShowStructure()).toBe(true);
  await persistStructureOffset(7, 5);
});

// Negative shifts carry a true minus sign, not a hyphen. 3725 seconds are 1 hour, 2 minutes and 5
// seconds.
test.each([
  [90, '+1:30'],
  [-30, '−0:30'],
  [3725, '+1:02:05'],
  [0, '+0:00'],
])('a shift of %d seconds reads %s', (seconds, text) => {
  expect(formatStructureOffset(seconds)).toBe(text);
});

test('only places on earth become part of a route', () => {
  // Just the first and the last are whole places on earth; [0, 0] is dropped as well.
  const sent = [[35, 51], [180, 180], [0, 0], [Number.NaN, 51], [35], null, [-91, 0], [36, 52]];
  const route = toLngLat(sent as unknown as LatLng[]);
  expect(route).toEqual([
    [51, 35],
    [52, 36],
  ]);
  // West, south, east and north, each moved outwards by the margin of 0.001.
  expect(boundsFromCoords(route)?.bounds).toEqual([50.999, 34.999, 52.001, 36.001]);
  expect(boundsFromCoords(route.slice(1))).toBeUndefined();
});

test('the probe asks for the tile of a place in the order of each service', () => {
  const street = mapTypeToRasterStyle(mapStyleToType('street'));
  // At zoom 12 there are 4096 tiles a side: (51.39 + 180) / 360 × 4096 is 2632.7, so x is 2632.
  // This service wants y first, the fallback x first.
  expect(tileAddress(street, [51.39, 35.7])).toMatch(/World_Street_Map.*\/12\/1612\/2632$/);
  expect(tileAddress(WORKOUT_RASTER_FALLBACK, [51.39, 35.7])).toMatch(/\/12\/2632\/1612\.png$/);
  // Latitudes beyond 85 are cut there, so 89 and 85 share a tile.
  expect(tileAddress(street, [10, 89])).toBe(tileAddress(street, [10, 85]));
});

// Both the status and the type must be right: a picture sent with a 404 isn't a tile.
test.each([
  ['a picture', new Response('', { headers: { 'Content-Type': 'image/png' } }), true],
  ['a page', new Response('', { headers: { 'Content-Type': 'text/html' } }), false],
  ['an error', new Response('', { status: 404, headers: { 'Content-Type': 'image/png' } }), false],
])('%s in place of a tile', async (_, answer, there) => {
  const fetched = vi.spyOn(globalThis, 'fetch').mockResolvedValue(answer);
  expect(await isTileThere('/tile', new AbortController().signal)).toBe(there);
  expect(fetched.mock.calls[0]?.[1]).toMatchObject({ credentials: 'omit' });
});

test('a map has three attempts, each with its own time, and can be loaded anew', () => {
  vi.useFakeTimers();
  const { result, rerender } = renderHook(({ active }) => useMapLoadState(1, active), {
    initialProps: { active: false },
  });
  const pass = () => act(() => vi.advanceTimersByTime(MAP_ATTEMPT_TIMEOUT_MS));
  // While inactive, time passes without using up an attempt.
  pass();
  expect(result.current).toMatchObject({ attempt: 0, loading: true });

  rerender({ active: true });
  // Belongs to attempt 0. Called after that one has timed out, it mustn't end attempt 1.
  const { fail: late } = result.current;
  pass();
  expect(result.current).toMatchObject({ attempt: 1, loading: true });
  act(late);
  expect(result.current.attempt).toBe(1);
  // An attempt ends by failing or by running out of time; here attempt 1 fails and attempt 2 times
  // out.
  act(() => result.current.fail());
  pass();
  expect(result.current).toMatchObject({ attempt: 2, loading: false, failed: true });

  const { generation } = result.current;
  act(() => result.current.retry());
  expect(result.current).toMatchObject({ attempt: 0, generation: generation + 1, loading: true });
  // Once ready, the remaining time no longer counts against the map.
  act(() => result.current.ready());
  pass();
  expect(result.current).toMatchObject({ attempt: 0, loading: false, failed: false });
  // Later tests wait in real time and would hang on a faked clock.
  vi.useRealTimers();
});

test('each style has one map, which is made once', () => {
  // Never answers, so no attempt ends by it and the calls counted stem from mounting and the
  // change of style.
  const asked = vi.spyOn(globalThis, 'fetch').mockReturnValue(new Promise(() => undefined));
  const map = (mapStyle: MapStyleName) => (
    <XeltoThemeProvider>
      <WorkoutGpsMap gpsRoute={[[35, 51]]} mapStyle={mapStyle} />
    </XeltoThemeProvider>
  );
  const { rerender, unmount } = render(map('street'));
  expect(asked).toHaveBeenCalledTimes(1);
  rerender(map('dark'));
  expect(asked).toHaveBeenCalledTimes(2);
  unmount();
});

test('where no map can be drawn, the route still is, and the map can be tried again', async () => {
  // A rejected probe counts as no tile, so the attempts fail one after another until GroundMap is
  // reached.
  vi.spyOn(globalThis, 'fetch').mockRejectedValue(new TypeError('offline'));
  const route: LatLng[] = [
    [35, 51],
    [35.1, 51.2],
    [180, 180],
  ];
  const { container } = render(
    <XeltoThemeProvider>
      <WorkoutGpsMap gpsRoute={route} hoverPosition={[180, 180]} />
    </XeltoThemeProvider>,
  );
  const drawn = () => container.querySelector('path[stroke-width]');
  const name = t('native.n8ea79cd585d1');
  // The map's package is large, and loads first.
  const isDrawn = () => waitFor(() => expect(drawn()).not.toBeNull());
  await isDrawn();
  fireEvent.click(screen.getByRole('button', { name }));
  // The button goes while the new attempts run; they fail too, so the route is drawn once more.
  expect(screen.queryByRole('button', { name })).toBeNull();
  await isDrawn();
});
