import { type RefObject, useEffect, useLayoutEffect, useRef } from 'react';
import type { LayoutChangeEvent, ScrollViewInstance } from 'react-native';

const SETTLE_MS = 80;
const ROOM_ABOVE = 8;

interface ScrollToDayOptions {
  scrollRef: RefObject<ScrollViewInstance | null>;
  /** The rows from the first to the last. */
  dateKeys: readonly string[];
  selected: string;
  /** Another one asks again for the same day. */
  request: string;
  /** All rows, and what stands above them, have what belongs into them: then the user scrolls alone. */
  settled: boolean;
  paused: boolean;
}

/** Brings the selected day near the top, once for each selection. */
export function useScrollToDay(options: ScrollToDayOptions) {
  const { selected, request, settled, paused } = options;
  const latest = useRef(options);
  useLayoutEffect(() => {
    latest.current = options;
  });
  /** Browsers report a row that grew, but not those that it moved: places are added up. */
  const heights = useRef(new Map<string, number>());
  const wanted = useRef(false);
  const timer = useRef<ReturnType<typeof setTimeout>>(undefined);

  const scrollSoon = useRef(() => {
    clearTimeout(timer.current);
    timer.current = setTimeout(() => {
      const { dateKeys, ...now } = latest.current;
      const before = ['', ...dateKeys.slice(0, dateKeys.indexOf(now.selected))];
      if (!wanted.current || now.paused || !dateKeys.includes(now.selected)) return;
      let y = 0;
      for (const key of before) y += heights.current.get(key) ?? 0;
      now.scrollRef.current?.scrollTo({ y: Math.max(0, y - ROOM_ABOVE) });
      if (now.settled) wanted.current = false;
    }, SETTLE_MS);
  });

  // biome-ignore lint/correctness/useExhaustiveDependencies: each of these asks for the day anew
  useEffect(() => {
    wanted.current = true;
    scrollSoon.current();
    return () => clearTimeout(timer.current);
  }, [selected, request, paused]);
  useEffect(() => {
    if (settled) scrollSoon.current();
  }, [settled]);

  return {
    /** For each row by its key, and for what stands above the rows by the empty one. */
    onRowLayout(key: string, { nativeEvent }: LayoutChangeEvent): void {
      heights.current.set(key, nativeEvent.layout.height);
      if (wanted.current) scrollSoon.current();
    },
    /** The user scrolls: what comes late must not take the page out of the hand. */
    letGo(): void {
      wanted.current = false;
    },
  };
}
