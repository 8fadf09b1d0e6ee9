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

/** Pages side by side: the one in front, and the ways to another. */
export function usePager(count: number) {
  const windowWidth = useWindowDimensions().width;
  const [measured, setMeasured] = useState(0);
  const width = measured || Math.max(1, windowWidth - 16);
  const [chosen, setChosen] = useState(0);
  const scroll = useRef<ScrollViewInstance>(null);
  /** Where a press is leading to. The pages passed on the way don't count. */
  const target = useRef<{ page: number; until: number } | null>(null);
  const current = Math.min(chosen, count - 1);

  const show = (page: number, animated: boolean) => {
    target.current = { page, until: performance.now() + LONGEST_WAY_MS };
    setChosen(page);
    scroll.current?.scrollTo({ x: page * width, animated });
  };

  // Pages of another width stand elsewhere, and the last one may have gone.
  const stay = useEffectEvent((_width: number, pages: number) =>
    show(Math.min(chosen, pages - 1), false),
  );
  useLayoutEffect(() => stay(width, count), [width, count]);

  return {
    current,
    width,
    goTo: (page: number) => show(page, true),
    scrollProps: {
      ref: scroll,
      onLayout: ({ nativeEvent }: { nativeEvent: { layout: { width: number } } }) => {
        if (nativeEvent.layout.width > 0) setMeasured(nativeEvent.layout.width);
      },
      scrollEventThrottle: 80,
      onScroll({ nativeEvent }: NativeSyntheticEvent<NativeScrollEvent>) {
        const { x } = nativeEvent.contentOffset;
        const leading = target.current;
        if (leading && performance.now() < leading.until) {
          if (Math.abs(x - leading.page * width) <= 1) target.current = null;
          return;
        }
        target.current = null;
        setChosen(clamp(Math.round(x / width), 0, count - 1));
      },
      onScrollBeginDrag() {
        target.current = null;
      },
    },
  };
}
