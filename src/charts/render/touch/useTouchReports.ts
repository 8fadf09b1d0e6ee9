import { useEffect, useLayoutEffect, useRef, useState } from 'react';
import { Platform } from 'react-native';
import { isTap } from '#/design/motion/finger';
import { after } from '#/platform/after';
import type { ChartTouchProps } from './ChartTouch';
import { beginPinch, type Finger } from './pinch';
import { CHART_SELECTION_HOLD_MS, NATIVE_CHART_SELECTION_HOLD_MS } from './rangeSelection';
import { useFrameSelection } from './useFrameSelection';

export type Gestures = Omit<ChartTouchProps, 'label' | 'value' | 'cursor' | 'onStep' | 'onOpen'>;

const DOUBLE_TAP_MS = 300;

/** How far a finger that rests may move, and how long it rests until it holds. */
const STILL = Platform.OS === 'web' ? 6 : 3;
export const HOLD_MS =
  Platform.OS === 'web' ? CHART_SELECTION_HOLD_MS : NATIVE_CHART_SELECTION_HOLD_MS;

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
    let pinched = false;
    let stopWaiting: (() => void) | undefined;
    let touching = false;
    let held = false;
    let stopResting: (() => void) | undefined;

    const endRest = () => {
      if (!stopResting) return;
      stopResting();
      stopResting = undefined;
      latest.current.onRest?.();
    };
    const rest = (x: number, y: number) => {
      if (!latest.current.onHold) return;
      latest.current.onRest?.({ x, y });
      stopResting = after(HOLD_MS, () => {
        endRest();
        held = moved = true;
        latest.current.onHold?.(x, y);
      });
    };
    const end = (lifted: boolean) => {
      endRest();
      held = false;
      if (touching) latest.current.onEnd?.(lifted);
      touching = false;
    };
    const stop = () => {
      endRest();
      stopWaiting?.();
      stopWaiting = undefined;
    };
    const select = (x: number, y: number, by: 'press' | 'drag' | 'hover') =>
      latest.current.onSelect?.({ x, y, travel: x - start.x, by });

    return {
      stop,
      finish: frame.flush,
      begin(x: number, y: number) {
        end(false);
        start = { x, y };
        moved = pinched = false;
        touching = true;
        latest.current.onBegin?.();
        rest(x, y);
      },
      /** Wherever the finger goes, also where the chart doesn't follow it. */
      trail(x: number, y: number) {
        if (Math.abs(x - start.x) >= STILL || Math.abs(y - start.y) >= STILL) endRest();
      },
      end,
      isHeld: () => held,
      press(x: number, y: number) {
        const by = moved ? 'drag' : 'press';
        frame.select(() => select(x, y, by), true);
      },
      hover: (x: number, y: number) => frame.select(() => select(x, y, 'hover')),
      drag(x: number, y: number) {
        // The finger that two have left means nothing until it lifts as well.
        if (pinched) return;
        // A click trembles.
        if (!moved) moved = !isTap(x - start.x, y - start.y);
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
          end(false);
          latest.current.onBegin?.();
          pinch = beginPinch([first, second]);
          moved = pinched = true;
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
