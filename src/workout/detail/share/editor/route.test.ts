// @vitest-environment node
import { expect, test } from 'vitest';
import type { ShareStreamPoint } from '../page/payload';
import { effortOf } from './effort';
import { fitRoute, mapBox, routeOf } from './route';

/**
 * Places follow each other every ten seconds, and none has a power, so effortOf falls back on
 * speed unless a test adds power.
 */
const way = (...places: [latitude: number | null, longitude: number | null][]) =>
  places.map(
    ([positionLat, positionLong], at): ShareStreamPoint => ({
      timeSeconds: at * 10,
      power: null,
      positionLat,
      positionLong,
    }),
  );

test('a way leads past what no receiver knew', () => {
  const route = routeOf(way([null, null], [35.7, 51.4], [null, null], [35.8, 51.5]));
  // Only the two known places remain. The first x is 51.4 degrees in radians times the earth's
  // radius, about 5,721,822 m; y is negative because north lies upwards.
  expect(route?.points.map(([x, y]) => [Math.round(x), Math.round(y)])).toEqual([
    [5_721_822, -4_259_420],
    [5_732_954, -4_273_136],
  ]);
});

test('a way over the date line is as short as it was', () => {
  const route = routeOf(way([-17, 179.9], [-17, -179.9]));
  // From 179.9 to -179.9 is 0.2 degrees, at about 111,319 m each, and not 359.8 degrees the other
  // way.
  expect(route?.box.width).toBeCloseTo(22_264, 0);
});

// A ten-thousandth of a degree is some 11 m, well below the 60 m that make a way.
test.each([
  ['nothing', []],
  ['one place', way([35, 51])],
  ['a trainer in a room', way([35, 51], [35.0001, 51.0001], [35, 51])],
])('%s is no way', (_, stream) => expect(routeOf(stream)).toBeNull());

test('a way fills the middle of its place, and its map lies around it', () => {
  const route = routeOf(way([0.1, 1], [0.1, 2], [0.6, 1]));
  if (!route) throw new Error('no way');
  // The way is one degree wide and about half as high, so the width of 200 limits the scale. It is
  // then 100 high, and centring it in 400 puts it between 150 and 250.
  const fit = fitRoute(route, { x: 100, y: 0, width: 200, height: 400 });
  const xs = route.points.map(([x]) => Math.round(x * fit.scale + fit.x));
  const ys = route.points.map(([, y]) => Math.round(y * fit.scale + fit.y));
  expect([xs, ys]).toEqual([
    [100, 300, 100],
    [250, 250, 150],
  ]);
  const map = mapBox(route);
  expect(map.x + map.width / 2).toBeCloseTo(route.box.x + route.box.width / 2);
  expect(map.width).toBeGreaterThan(route.box.width);
});

test('without a power meter the speed tells how hard it was, but no jump of the receiver', () => {
  // The steps are 0.01, 0.02, 0.01, 0.97 and 0.01 degrees, each in ten seconds. Their median is
  // 0.01, so the jump of 0.97 is cut to twice that and counts as 2.
  const stream = way([10, 50], [10, 50.01], [10, 50.03], [10, 50.04], [10, 51], [10, 51.01]);
  const speeds = effortOf(stream, routeOf(stream));
  expect(speeds.map((speed) => Math.round((speed / (speeds[0] ?? 1)) * 10) / 10)).toEqual([
    1, 2, 1, 2, 1,
  ]);
  // With power present the speeds are not used, and the point without a reading is left out
  // instead of counting as 0: six points give five values.
  const measured = stream.map((point, at) => ({ ...point, power: at === 2 ? null : at * 10 }));
  expect(effortOf(measured, routeOf(stream))).toEqual([0, 10, 30, 40, 50]);
});
