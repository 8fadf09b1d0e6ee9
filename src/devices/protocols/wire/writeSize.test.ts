import { expect, it } from 'vitest';
import { writeSize } from './writeSize';

it.each([
  [undefined, 20],
  [23, 20],
  [185, 182],
  [515, 512],
  // Newer phones answer any wish with 517, and drop writes that fill it.
  [517, 512],
])('writes to a link of %s in pieces of %d', (mtu, size) => {
  expect(writeSize(mtu)).toBe(size);
});
