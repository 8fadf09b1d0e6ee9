/*
 * Checks the arithmetic of dragging a row through a list on three fixed rows of unequal height.
 */
import { expect, test } from 'vitest';
import { edgeSpeed, holdInside, moveItem, placeOf, shifts } from './reorder';

// Three rows with gaps of 10, the second one twice as high.
const rows = [
  { top: 0, height: 40 },
  { top: 50, height: 80 },
  { top: 140, height: 40 },
];

test.each([
  [0, 2, 'bca'],
  [2, 0, 'cab'],
  [1, 1, 'abc'],
  [0, 3, 'abc'],
  [-1, 0, 'abc'],
])('the row at %i is put to %i', (from, to, order) => {
  expect(moveItem([...'abc'], from, to).join('')).toBe(order);
});

// Row 0 ends at 40 and the middle of row 1 is at 90: carried by 45 it reaches 85 and stays, by 55
// it reaches 95 and passes.
test.each([
  [0, 45, 0],
  [0, 55, 1],
  [0, 125, 2],
  [2, -45, 2],
  [2, -55, 1],
  [2, -125, 0],
  [1, 25, 1],
  [1, 35, 2],
])('row %i, carried by %i, comes to place %i', (from, carried, place) => {
  expect(placeOf(rows, from, carried)).toBe(place);
});

test.each([
  [0, 1, [90, -50, 0]],
  [0, 2, [140, -50, -50]],
  [2, 0, [50, 50, -140]],
  [1, 2, [0, 50, -90]],
  [1, 1, [0, 0, 0]],
])('from %i to %i the rows make room and close up', (from, to, expected) => {
  // Adding 0 turns -0 into 0, which toEqual tells apart; an unmoved row gets -0.
  expect(shifts(rows, from, to).map((shift) => shift + 0)).toEqual(expected);
});

test('a row stays inside its list', () => {
  expect([holdInside(rows, 1, -300), holdInside(rows, 1, 300)]).toEqual([-50, 50]);
});

// At 130 the finger is 34 inside the upper edge zone: 260 * (1 + 3 * 34 / 64) is about 674,
// negative for upwards.
test('only the edges of a view scroll it, the faster the closer', () => {
  const view = { top: 100, height: 600 };
  const speeds = [90, 130, 400, 660, 690, 800].map((y) => Math.round(edgeSpeed(y, view)));
  expect(speeds).toEqual([-1040, -674, 0, 553, 918, 1040]);
});
