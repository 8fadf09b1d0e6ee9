/*
 * Checks when the sheet's content is mounted, with the end of each animation and the system's
 * answer about reduced motion in the test's hands. The stubs for `Animated` move nothing: they
 * keep the completion callbacks in `endings`, to be called in whatever order a test needs.
 */
import { act, render, screen } from '@testing-library/react';
import { AccessibilityInfo, Animated, Text } from 'react-native';
import { beforeEach, expect, test, vi } from 'vitest';
import { DSBottomSheet } from './DSBottomSheet';

/** Ends the animations that were stopped or have run, as late as the test wants. */
let endings: (() => void)[] = [];
let springs = 0;
let answer: (reduced: boolean) => void = () => undefined;

beforeEach(() => {
  endings = [];
  springs = 0;
  const animation = () =>
    ({
      start: (done?: (result: { finished: boolean }) => void) => {
        // `finished` is false, as for a stopped animation; the sheet doesn't look at it and goes
        // by its own record.
        endings.push(() => done?.({ finished: false }));
      },
      stop: () => undefined,
    }) as never;
  vi.spyOn(Animated, 'timing').mockImplementation(animation);
  vi.spyOn(Animated, 'spring').mockImplementation(() => {
    springs += 1;
    return animation();
  });
  vi.spyOn(AccessibilityInfo, 'isReduceMotionEnabled').mockReturnValue(
    new Promise((resolve) => {
      // Keeps the promise open until a test calls `answer`.
      answer = resolve;
    }),
  );
});

const sheet = (visible: boolean) => (
  <DSBottomSheet visible={visible} onClose={() => undefined}>
    <Text>{'content'}</Text>
  </DSBottomSheet>
);
const isShown = () => screen.queryByText('content') !== null;

// Comes first: later tests know the system's answer already.
test('an open sheet does not come in again when the system says that things may move', async () => {
  render(sheet(true));
  await act(async () => answer(false));
  // No spring: the answer arrives with `visible` unchanged, so the offset is set directly.
  expect([isShown(), springs]).toEqual([true, 0]);
});

test('a sheet opened again while it closes stays, however late the closing ends', async () => {
  const { rerender } = render(sheet(false));
  expect(isShown()).toBe(false);
  await act(async () => answer(false));
  await act(async () => rerender(sheet(true)));
  await act(async () => rerender(sheet(false)));
  // Taken before the sheet opens again, which adds an ending of its own behind this one.
  const closing = endings.at(-1);
  expect(isShown()).toBe(true);
  await act(async () => rerender(sheet(true)));
  await act(async () => closing?.());
  expect(isShown()).toBe(true);
  await act(async () => rerender(sheet(false)));
  await act(async () => endings.at(-1)?.());
  expect(isShown()).toBe(false);
});
