import { expect, test } from 'vitest';
import type { Place } from '#/workout-model/places';
import { appendRoutePreview, MAX_ROUTE_PREVIEW_POINTS, RoutePreview } from './routePreview';

const at = (second: number): Place => [51 + second / 10_000, 35];

test('only new places on earth are added, and a full list keeps every second one', () => {
  const points: Place[] = [];
  for (const wrong of [[181, 10], [10, -91], [10], [0, 0]]) {
    expect(appendRoutePreview(points, wrong as unknown as Place)).toBe(false);
  }
  for (let second = 0; second <= MAX_ROUTE_PREVIEW_POINTS; second++) {
    expect(appendRoutePreview(points, at(second))).toBe(true);
  }
  expect(appendRoutePreview(points, at(MAX_ROUTE_PREVIEW_POINTS))).toBe(false);
  expect(points).toHaveLength(1001);
  expect([points[0], points[1], points.at(-1)]).toEqual([at(0), at(2), at(2000)]);
});

test('every hour of a long ride stays on the map', () => {
  const preview = new RoutePreview();
  const seconds = 6 * 3600;
  for (let second = 0; second < seconds; second++) preview.add(35, at(second)[0]);
  const route = preview.route();
  expect(route.length).toBeLessThanOrEqual(MAX_ROUTE_PREVIEW_POINTS + 1);
  expect(route.at(-1)).toEqual(at(seconds - 1));
  const widest = Math.max(...route.slice(1).map(([x], index) => x - (route[index]?.[0] ?? x)));
  expect(widest * 10_000).toBeLessThan(40);
  preview.clear();
  expect(preview.route()).toEqual([]);
});
