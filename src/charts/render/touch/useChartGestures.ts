import { type RefCallback, useCallback, useContext, useRef } from 'react';
import {
  type GestureResponderEvent,
  type NativeTouchEvent,
  Platform,
  type ViewProps,
} from 'react-native';
import { followFinger } from '#/design/motion/finger';
import { useHeldPage } from '#/design/surfaces/FormScrollView';
import { watchPageTouches, watchWheelZoom } from '#/platform/touchLock';
import { type ChartEvent, chartLocalPoint } from './chartPoint';
import { ChartTurned } from './direction';
import type { Finger } from './pinch';
import { type ChartPointerEvent, useChartPointerScrub } from './useChartPointerScrub';
import { useNativeChartScrub } from './useNativeChartScrub';
import { type Gestures, useTouchReports } from './useTouchReports';

type Handlers = ViewProps & { ref?: RefCallback<unknown> };

/** Browsers scroll under two fingers, or one that holds, unless each of their moves is called off. */
const holdPage = (element: unknown, isHeld: () => boolean) =>
  watchPageTouches(element, {
    onStart: () => undefined,
    onMove: (fingers) => fingers.length > 1 || isHeld(),
    onEnd: () => undefined,
  });

function usePointerGestures(gestures: Gestures): Handlers {
  const turned = useContext(ChartTurned);
  const reports = useTouchReports(gestures);
  const fingers = useRef(new Map<number, Finger>());
  const place = (event: ChartPointerEvent): Finger => {
    const { locationX, locationY } = chartLocalPoint(event as ChartEvent, { turned });
    return [locationX, locationY];
  };
  const scrub = useChartPointerScrub(
    (event, immediate = true) => {
      const at = place(event);
      if (event.type === 'pointerdown') reports.begin(...at);
      if (immediate) reports.press(...at);
      else if (event.pointerType === 'mouse' && !event.buttons) reports.hover(...at);
      else reports.drag(...at);
    },
    reports.finish,
    (event) => reports.tap(...place(event)),
    reports.isHeld,
  );

  const follow = (event: ChartPointerEvent) => {
    fingers.current.set(event.pointerId, place(event));
    return reports.pinch([...fingers.current.values()]);
  };
  const lift = (event: ChartPointerEvent) => {
    fingers.current.delete(event.pointerId);
    reports.endPinch();
  };
  const handlers = {
    onPointerDown(event: ChartPointerEvent) {
      if (event.isPrimary) fingers.current.clear();
      // What is held may be carried beyond the chart.
      if (gestures.onHold) event.currentTarget.setPointerCapture?.(event.pointerId);
      scrub.onPointerDown(event);
      follow(event);
    },
    onPointerMove(event: ChartPointerEvent) {
      reports.trail(...place(event));
      if (!fingers.current.has(event.pointerId) || !follow(event)) scrub.onPointerMove(event);
    },
    onPointerUp(event: ChartPointerEvent) {
      lift(event);
      scrub.onPointerUp(event);
      reports.end(true);
    },
    onPointerCancel(event: ChartPointerEvent) {
      lift(event);
      scrub.onPointerCancel();
      reports.end(false);
    },
    onPointerLeave: scrub.onPointerLeave,
  };
  const pinches = gestures.onPinch !== undefined;
  const { zoom, isHeld } = reports;
  const ref = useCallback(
    (element: unknown) => {
      if (!element || !pinches) return undefined;
      const stopHolding = holdPage(element, isHeld);
      const stopZooming = watchWheelZoom(element, ({ scale, ...event }) =>
        zoom(chartLocalPoint(event, { turned }).locationX, scale),
      );
      return () => {
        stopHolding();
        stopZooming();
      };
    },
    [pinches, turned, zoom, isHeld],
  );
  return { ...(handlers as unknown as ViewProps), ref };
}

function useFingerGestures(gestures: Gestures): Handlers {
  const turned = useContext(ChartTurned);
  const hold = useHeldPage();
  const { onHold } = gestures;
  const reports = useTouchReports({
    ...gestures,
    onHold:
      onHold &&
      ((x, y) => {
        hold(true);
        onHold(x, y);
      }),
  });
  const first = useRef<ReturnType<typeof followFinger>>(undefined);
  const placeOf = (touch: NativeTouchEvent): Finger => {
    const { x, y } = (first.current ?? followFinger(touch)).placeOf(touch);
    return [x, y];
  };
  const place = ({ nativeEvent }: GestureResponderEvent) => placeOf(nativeEvent);
  const fingersOf = ({ nativeEvent }: GestureResponderEvent) => nativeEvent.touches.map(placeOf);
  const scrub = useNativeChartScrub(
    (event, immediate = true) => {
      const at = place(event);
      if (immediate) {
        reports.begin(...at);
        reports.press(...at);
      } else reports.drag(...at);
    },
    reports.finish,
    (active) => {
      hold(active);
      gestures.onActiveChange?.(active);
    },
    undefined,
    reports.isHeld,
  );
  const end = (lifted: boolean) => {
    if (reports.isHeld()) hold(false);
    reports.end(lifted);
  };

  const claims = (event: GestureResponderEvent): boolean => {
    const claimed = scrub.onMoveShouldSetResponder(event);
    return reports.pinch(fingersOf(event)) || claimed;
  };
  const endPinch = () => {
    if (!reports.isPinching()) return;
    reports.endPinch();
    hold(false);
  };
  return {
    ...scrub,
    onTouchStart(event) {
      const { touches, changedTouches } = event.nativeEvent;
      if (touches.length === changedTouches.length) {
        first.current = followFinger(event.nativeEvent, turned);
      }
      scrub.onTouchStart(event);
    },
    onMoveShouldSetResponder: claims,
    onMoveShouldSetResponderCapture: claims,
    onResponderGrant(event) {
      if (!reports.isPinching()) return scrub.onResponderGrant(event);
      hold(true);
      return true;
    },
    onResponderMove(event) {
      scrub.onResponderMove(event);
      if (reports.pinch(fingersOf(event))) hold(true);
      else endPinch();
    },
    onResponderTerminationRequest: () =>
      !reports.isPinching() && scrub.onResponderTerminationRequest(),
    onResponderRelease() {
      endPinch();
      scrub.onResponderRelease();
    },
    onResponderTerminate() {
      endPinch();
      scrub.onResponderTerminate();
      end(false);
    },
    onTouchMove: (event) => reports.trail(...place(event)),
    onTouchCancel() {
      scrub.onTouchCancel();
      end(false);
    },
    onTouchEnd(event) {
      const last = event.nativeEvent.touches.length === 0;
      if (last) reports.tap(...place(event));
      scrub.onTouchEnd(event);
      if (last) end(true);
    },
  };
}

export const useChartGestures = Platform.OS === 'web' ? usePointerGestures : useFingerGestures;
