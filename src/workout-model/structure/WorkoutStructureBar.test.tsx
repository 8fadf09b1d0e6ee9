/*
 * Checks the bars of a planned structure, first as plain data and then as drawn by the component.
 * The same blocks serve both, so the order of the weights in the first test is also the order of
 * the buttons in the press test.
 */
import { fireEvent, render, screen } from '@testing-library/react';
import { expect, test, vi } from 'vitest';
import type { StructureBlock } from '#/backend/types';
import { structureBars } from './bars';
import { WorkoutStructureBar } from './WorkoutStructureBar';

/**
 * Without a minimum the spread adds nothing, so the step has no targets key at all.
 */
const step = (value: number, minValue?: number, maxValue?: number) => ({
  length: { value, unit: 'second' },
  ...(minValue && { targets: [{ minValue, maxValue }] }),
});
/**
 * The last block has a length but no steps, so it yields no bar: 1 + 3 × 2 + 1 = 8.
 */
const blocks: StructureBlock[] = [
  { type: 'step', steps: [step(600)] },
  {
    type: 'repetition',
    length: { value: 3, unit: 'repetition' },
    steps: [{ ...step(60, 115, 125), name: 'Fast' }, step(60, 45, 55)],
  },
  { type: 'step', steps: [step(300)] },
  { type: 'step', length: { value: 60, unit: 'second' } },
];

test('there is a bar for every step as it is done', () => {
  const bars = structureBars(blocks);
  expect(bars.map(({ weight }) => weight)).toEqual([600, 60, 60, 60, 60, 60, 60, 300]);
  // Heights are relative to the hardest step: 115 to 125 counts as 120 and is the peak, 45 to 55
  // counts as 50.
  expect(bars.map(({ height }) => height).slice(0, 3)).toEqual([0, 1, 50 / 120]);
  expect(structureBars(blocks, { layoutMode: 'count' }).map(({ weight }) => weight)).toEqual(
    Array(8).fill(1),
  );
});

test('a step without a length shares the total', () => {
  const structure = [{ steps: Array(8).fill({}) }];
  // None of the eight steps has a length, so each gets 3600 / 8 = 450.
  expect(structureBars(structure, { totalDuration: 3600 })[0]?.weight).toBe(450);
});

test('a pressed bar says which step it is, whatever the pass', () => {
  const onStepPress = vi.fn();
  render(<WorkoutStructureBar structure={blocks} onStepPress={onStepPress} />);
  const bars = screen.getAllByRole('button');
  expect(bars).toHaveLength(8);
  expect(bars[5]?.getAttribute('aria-label')).toBe('Fast');
  // Bar 6 is the second step in the third pass. The callback gets block 1 and step 1, both counted
  // from 0, and nothing about the pass.
  fireEvent.click(bars[6] as HTMLElement);
  expect(onStepPress).toHaveBeenCalledWith(1, 1);
});

test('an empty structure draws nothing', () => {
  const { container } = render(<WorkoutStructureBar structure={[]} />);
  expect(container.innerHTML).toBe('');
});
