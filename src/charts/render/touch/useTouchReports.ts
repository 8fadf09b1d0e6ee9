import { useEffect, useLayoutEffect, useRef, useState } from 'react';
import { after } from '#/platform/after';
import type { ChartTouchProps } from './ChartTouch';
import { isTap } from './direction';
import { beginPinch, type Finger } from './pinch';
import { useFrameSelection } from './useFrameSelection';

export type Gestures = Omit<ChartTouchProps, 'label' | 'value' | 'onStep' | 'onOpen'>;

const DOUBLE_TAP_MS = 300;

/** What is told of a touch, however it was followed: places, one a frame, taps and two fingers. */
export function useTouchReports(gestures: Gestures) {
  const latest = useRef(gestures);
  useLayoutEffect(() => {
    latest.current = gestures;
  });
  const frame = useFrameSelection((report: () => void) => report(), gestures.resetKey);
  const [{ stop, ...reports }] = useState(() => {
    let start = { x: 0, y: 0 };
    let moved = false;
    let pinch: ReturnType<typeof beginPinch> | undefined;
    let stopWaiting: (() => void) | undefined;

    const stop = () => {
      stopWaiting?.();
      stopWaiting = undefined;
    };
    const select = (x: number, y: number, by: 'press' | 'drag' | 'hover') =>
      latest.current.onSelect?.({ x, y, travel: x - start.x, by });

    return {
      stop,
      finish: frame.flush,
      begin(x: number, y: number) {
        start = { x, y };
        moved = false;
        latest.current.onBegin?.();
      },
      press(x: number, y: number) {
        const by = moved ? 'drag' : 'press';
        frame.select(() => select(x, y, by), true);
      },
      hover: (x: number, y: number) => frame.select(() => select(x, y, 'hover')),
      drag(x: number, y: number) {
        // A click trembles.
        moved ||= !isTap(x - start.x, y - start.y);
        if (moved) frame.select(() => select(x, y, 'drag'));
      },
      tap(x: number, y: number) {
        if (moved || !isTap(x - start.x, y - start.y)) return;
        const second = stopWaiting !== undefined;
        stop();
        if (!latest.current.onDoubleTap) latest.current.onTap?.(x, y);
        else if (second) latest.current.onDoubleTap();
        else {
          stopWaiting = after(DOUBLE_TAP_MS, () => {
            stopWaiting = undefined;
            latest.current.onTap?.(x, y);
          });
        }
      },
      /** Whether the fingers are two that the chart follows. */
      pinch([first, second]: readonly Finger[]): boolean {
        if (!latest.current.onPinch || !first || !second) return false;
        if (!pinch) {
          frame.cancel();
          latest.current.onBegin?.();
          pinch = beginPinch([first, second]);
          moved = true;
        }
        const now = pinch([first, second]);
        frame.select(() => latest.current.onPinch?.(now));
        return true;
      },
      /** Around a place that stays where it is. */
      zoom(x: number, scale: number) {
        latest.current.onBegin?.();
        latest.current.onPinch?.({ scale, from: x, to: x });
      },
      isPinching: () => pinch !== undefined,
      endPinch() {
        if (pinch) frame.flush();
        pinch = undefined;
      },
    };
  });
  useEffect(() => stop, [stop]);
  return reports;
}
