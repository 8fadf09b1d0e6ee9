import { type RefObject, useEffect, useLayoutEffect, useRef } from 'react';
import type { LayoutChangeEvent, ScrollViewInstance } from 'react-native';

const SETTLE_MS = 80;
const ROOM_ABOVE = 8;

interface ScrollToDayOptions {
  scrollRef: RefObject<ScrollViewInstance | null>;
  topOverlayHeight: number;
  dateKey: string;
  /** Another one asks again for the same day. */
  request: number;
  /** The rows are at their final height: from then on the user scrolls alone. */
  settled: boolean;
  paused: boolean;
}

/** Brings the selected day near the top, once for each selection. */
export function useScrollToDay({
  scrollRef,
  topOverlayHeight,
  dateKey,
  request,
  settled,
  paused,
}: ScrollToDayOptions) {
  const rows = useRef(new Map<string, number>());
  const top = useRef(0);
  const wanted = useRef(true);
  const timer = useRef<ReturnType<typeof setTimeout>>(undefined);
  const latest = useRef({ dateKey, settled, paused, topOverlayHeight });
  useLayoutEffect(() => {
    latest.current = { dateKey, settled, paused, topOverlayHeight };
  });

  const scroll = useRef(() => {
    clearTimeout(timer.current);
    timer.current = setTimeout(() => {
      const row = rows.current.get(latest.current.dateKey);
      if (!wanted.current || latest.current.paused || row === undefined) return;
      const covered = latest.current.topOverlayHeight + ROOM_ABOVE;
      scrollRef.current?.scrollTo({ y: Math.max(0, top.current + row - covered) });
      if (latest.current.settled) wanted.current = false;
    }, SETTLE_MS);
  });

  // biome-ignore lint/correctness/useExhaustiveDependencies: each of these asks for the day anew
  useEffect(() => {
    wanted.current = true;
    scroll.current();
    return () => clearTimeout(timer.current);
  }, [dateKey, request, paused]);
  useEffect(() => {
    if (settled) scroll.current();
  }, [settled]);

  return {
    onAgendaLayout({ nativeEvent }: LayoutChangeEvent) {
      top.current = nativeEvent.layout.y;
    },
    onRowLayout(key: string, { nativeEvent }: LayoutChangeEvent) {
      rows.current.set(key, nativeEvent.layout.y);
      if (wanted.current) scroll.current();
    },
  };
}
