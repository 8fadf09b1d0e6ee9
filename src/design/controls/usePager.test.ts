/*
 * Replays a tablet's turn by calling the pager's scroll handlers by hand, without a real scroll
 * view.
 */
import { act, renderHook } from '@testing-library/react';
import type { NativeScrollEvent, NativeSyntheticEvent } from 'react-native';
import { expect, it } from 'vitest';
import { usePager } from './usePager';

it('keeps the last page in front when a turned tablet scrolls before the pages are as wide', () => {
  const { result } = renderHook(() => usePager(5));
  const layOut = (width: number) =>
    act(() => result.current.scrollProps.onLayout({ nativeEvent: { layout: { width } } }));
  const scroll = (x: number, width: number) => {
    const nativeEvent = { contentOffset: { x }, layoutMeasurement: { width } };
    const event = { nativeEvent } as NativeSyntheticEvent<NativeScrollEvent>;
    act(() => result.current.scrollProps.onScroll(event));
  };
  layOut(390);
  // Mounting leads to page 0 and ignores scrolls meanwhile; a drag ends that.
  result.current.scrollProps.onScrollBeginDrag();
  scroll(4 * 390, 390);
  expect(result.current.current).toBe(4);
  // The end of the old content: 1238 / 390 would round to page 3 if this scroll counted.
  scroll(5 * 390 - 712, 712);
  layOut(712);
  expect(result.current.current).toBe(4);
});
