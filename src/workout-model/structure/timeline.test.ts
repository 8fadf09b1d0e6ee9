/*
 * Pins down how structure blocks become segments on a time axis: laid end to end, placed by the
 * server's offsets, and stretched to a planned duration. The small builders below make blocks in
 * the server's shape, so each case can state its lengths in plain seconds. The last table feeds
 * single blocks to the two builder functions, to keep what is displayed and what is edited in
 * agreement about repeats.
 */
import { describe, expect, test } from 'vitest';
import type { StructureBlock } from '#/backend/types';
import { apiStructureToBuilderSteps, groupStructureBlocksForDisplay } from './builderSteps';
import { buildStructureTimeline } from './timeline';

const seconds = (value: number) => ({ value, unit: 'second' });
const step = (value: number): StructureBlock => ({
  type: 'step',
  steps: [{ length: seconds(value) }],
});
const repetition = (value: number | string, ...lengths: number[]): StructureBlock => ({
  type: 'repetition',
  length: { value, unit: 'repetition' },
  steps: lengths.map((length) => ({ length: seconds(length) })),
});

describe('a structure without offsets', () => {
  const structure = [step(600), repetition(3, 60, 120), step(300)];
  const ends = (planned?: number) =>
    buildStructureTimeline({ structure }, planned).map(({ endSec }) => endSec);

  test('is laid end to end, repetitions unrolled', () => {
    // The 180 s pass runs three times from 600 to 1140 before the last 300 s follow.
    expect(ends()).toEqual([600, 660, 780, 840, 960, 1020, 1140, 1440]);
  });

  test('is stretched to the planned duration unless it fits nearly', () => {
    // 1445 / 1440 is about 0.35 % off, under the 0.5 % tolerance, so nothing moves; 1800 / 1440
    // scales each end by 1.25.
    expect(ends(1445).at(-1)).toBe(1440);
    expect(ends(1800)).toEqual([750, 825, 975, 1050, 1200, 1275, 1425, 1800]);
  });
});

test('passes share the time between a block’s offsets, and what follows joins on', () => {
  const placed = { ...repetition(2, 60, 60), begin: 100, end: 580 };
  const segments = buildStructureTimeline({ structure: [placed, step(30)] });
  // The span of 480 s holds 240 s of steps, so each 60 s step becomes 120 s. The block without
  // offsets starts at 580 and keeps its 30 s.
  expect(segments.map(({ startSec }) => startSec)).toEqual([100, 220, 340, 460, 580]);
  expect(segments.map(({ durationSec }) => durationSec)).toEqual([120, 120, 120, 120, 30]);
});

test.each([
  ['end to end', {}],
  ['between offsets', { begin: 0, end: 3600 }],
])('a slip of the finger in the count does not fill the memory, %s', (_, offsets) => {
  const structure = [{ ...repetition(100_000_000, 60, 60), ...offsets }];
  expect(buildStructureTimeline({ structure }).length).toBeLessThan(2100);
});

test.each<[StructureBlock, string, number, string]>([
  [repetition('0', 60), 'step', 1, 'repeat'],
  [repetition(3, 60), 'repeat', 3, 'repeat'],
  [{ ...repetition(3, 60), type: 'Repeat' }, 'repeat', 3, 'repeat'],
  [repetition(1, 60, 60), 'repeat', 1, 'repeat'],
  [repetition(1, 60), 'step', 1, 'repeat'],
  [{ type: 'step', length: seconds(60) }, 'step', 1, 'simple'],
])('%j is shown as a %s × %s and edited as a %s', (block, kind, repeatCount, type) => {
  expect(groupStructureBlocksForDisplay([block])).toMatchObject([{ kind, repeatCount }]);
  expect(apiStructureToBuilderSteps({ structure: [block] })).toMatchObject([{ id: 1, type }]);
});
