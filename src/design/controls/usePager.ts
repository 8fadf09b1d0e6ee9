import { useEffectEvent, useLayoutEffect, useRef, useState } from 'react';
import {
  type NativeScrollEvent,
  type NativeSyntheticEvent,
  type ScrollViewInstance,
  useWindowDimensions,
} from 'react-native';
import { clamp } from '#/platform/clamp';

/** Later than this a scroll was stopped on its way, and where it stands counts. */
const LONGEST_WAY_MS = 1000;

/** Points by which a page may stand beside its place. */
const PLACE_TOLERANCE = 1;

/**
 * Pages side by side: the one in front, and the ways to another. Where the first stands at the right,
 * the caller draws them in that order.
 */
export function usePager(count: number, rightToLeft = false) {
  const windowWidth = useWindowDimensions().width;
  const [measured, setMeasured] = useState(0);
  const width = measured || Math.max(1, windowWidth - 16);
  const [chosen, setChosen] = useState(0);
  const [moving, setMoving] = useState(false);
  const scroll = useRef<ScrollViewInstance>(null);
  /** Where a press is leading to. The pages passed on the way don't count. */
  const target = useRef<{ page: number; until: number } | null>(null);
  const current = Math.min(chosen, count - 1);
  /** Of a page among all from the left, and the other way round. */
  const place = (page: number) => (rightToLeft ? count - 1 - page : page);

  const show = (page: number, animated = true) => {
    target.current = { page, until: performance.now() + LONGEST_WAY_MS };
    setChosen(page);
    scroll.current?.scrollTo({ x: place(page) * width, animated });
  };

  // Pages of another width stand elsewhere, and the last one may have gone.
  const stay = useEffectEvent((_width: number, pages: number, _mirrored: boolean) =>
    show(Math.min(chosen, pages - 1), false),
  );
  useLayoutEffect(() => stay(width, count, rightToLeft), [width, count, rightToLeft]);

  const noteMoving = (x: number) =>
    setMoving(Math.abs(x - Math.round(x / width) * width) > PLACE_TOLERANCE);

  return {
    current,
    /** Two pages can be seen, each in part. */
    moving,
    width,
    goTo: show,
    scrollProps: {
      ref: scroll,
      onLayout: ({ nativeEvent }: { nativeEvent: { layout: { width: number } } }) => {
        if (nativeEvent.layout.width > 0) setMeasured(nativeEvent.layout.width);
      },
      scrollEventThrottle: 80,
      onScroll({ nativeEvent }: NativeSyntheticEvent<NativeScrollEvent>) {
        // Turned, a phone may scroll before the pages have their new width.
        const shownWidth = nativeEvent.layoutMeasurement.width;
        if (measured && Math.abs(shownWidth - measured) > PLACE_TOLERANCE) return;
        const { x } = nativeEvent.contentOffset;
        noteMoving(x);
        const leading = target.current;
        if (leading && performance.now() < leading.until) {
          if (Math.abs(x - place(leading.page) * width) <= PLACE_TOLERANCE) target.current = null;
          return;
        }
        target.current = null;
        setChosen(place(clamp(Math.round(x / width), 0, count - 1)));
      },
      // The last of the scrolls may be left out.
      onMomentumScrollEnd({ nativeEvent }: NativeSyntheticEvent<NativeScrollEvent>) {
        noteMoving(nativeEvent.contentOffset.x);
      },
      onScrollBeginDrag() {
        target.current = null;
      },
    },
  };
}
