/*
 * Pins the noise to fixed values and a flat outline to its exact text, then compares two outlines
 * 0.05 seconds apart to see that the surface moves, but only a little.
 */
import { expect, it } from 'vitest';
import { formOrbWavePath, noise } from './formOrbWave';

it('gives the same surface on every phone', () => {
  expect(noise(0, 0)).toBe(-1);
  expect(noise(1, 0)).toBeCloseTo(0.016249, 6);
  expect(noise(0, 1)).toBeCloseTo(0.536549, 6);
  expect(noise(0.5, 0.5)).toBeCloseTo(-0.330773, 6);
});

it('is flat without an amplitude', () => {
  const path = formOrbWavePath(0, 5, 1);
  expect(path).toMatch(/^M -120 0\.00 C -115\.00 0\.00 -100\.00 0\.00 -90 0\.00 C -80\.00 0\.00 /);
  expect(path).toMatch(/ C 460\.00 0\.00 475\.00 0\.00 480 0\.00 L 480 360 L -120 360 Z$/);
});

it('moves little from one step to the next, and stays within its amplitude', () => {
  // Picks each number that stands before a curve or before the closing line, which is a point's y:
  // one from the start and 20 from the curves make 21.
  const heights = (time: number) =>
    [...formOrbWavePath(52, time).matchAll(/-?[\d.]+(?= C| L 480)/g)].map(Number);
  const [now, soon] = [heights(100), heights(100.05)];
  expect(now).toHaveLength(21);
  expect(Math.max(...now.map(Math.abs))).toBeLessThanOrEqual(52);
  expect(now).not.toEqual(soon);
  expect(Math.max(...now.map((y, at) => Math.abs(y - (soon[at] ?? 0))))).toBeLessThan(6);
});
