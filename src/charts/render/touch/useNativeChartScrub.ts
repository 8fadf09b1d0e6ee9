import { useContext, useEffect, useLayoutEffect, useRef, useState } from 'react';
import type { GestureResponderEvent, ViewProps } from 'react-native';
import { ChartTurned, type Direction, fingerDirection } from './direction';

type TouchHandler = (event: GestureResponderEvent) => void;

/** Answers what keeps scroll views from taking the finger as well. */
export const lockChartResponder = (onGrant: TouchHandler) => (event: GestureResponderEvent) => {
  onGrant(event);
  return true;
};

/** A chart that follows a finger hands it to nobody else. */
export const keepChartResponder = (): boolean => false;

interface Scrub {
  /** At once where a finger comes down, else when there is time for it. */
  select: (event: GestureResponderEvent, immediate?: boolean) => void;
  flush: () => void;
  /** Told when the chart takes the finger and when it has lost it. */
  onActiveChange?: (active: boolean) => void;
  /** Before the first selection of each touch. */
  onBegin?: () => void;
  /** Whether the chart follows the finger wherever it goes. */
  isHeld?: () => boolean;
}

/** Follows a finger that moves along the chart; taps and what goes across it stay with the page. */
export function useNativeChartScrub(
  select: Scrub['select'],
  flush: Scrub['flush'],
  onActiveChange?: Scrub['onActiveChange'],
  onBegin?: Scrub['onBegin'],
  isHeld?: Scrub['isHeld'],
) {
  const turned = useContext(ChartTurned);
  const latest = useRef({ select, flush, onActiveChange, onBegin, isHeld, turned });
  useLayoutEffect(() => {
    latest.current = { select, flush, onActiveChange, onBegin, isHeld, turned };
  });
  const [{ handlers, finish }] = useState(() => {
    let contact = { x: 0, y: 0 };
    let direction: Direction = 'pending';
    let active = false;

    const place = ({ nativeEvent }: GestureResponderEvent) => ({
      x: nativeEvent.pageX ?? nativeEvent.locationX,
      y: nativeEvent.pageY ?? nativeEvent.locationY,
    });
    const finish = () => {
      direction = 'pending';
      if (active) {
        active = false;
        latest.current.onActiveChange?.(false);
      }
      latest.current.flush();
    };
    const isSingle = ({ nativeEvent }: GestureResponderEvent) => nativeEvent.touches.length === 1;

    const claims = (event: GestureResponderEvent): boolean => {
      if (!isSingle(event)) {
        finish();
        return false;
      }
      if (latest.current.isHeld?.()) direction = 'horizontal';
      if (direction === 'pending') {
        const { x, y } = place(event);
        const [dx, dy] = [x - contact.x, y - contact.y];
        direction = latest.current.turned ? fingerDirection(dy, dx) : fingerDirection(dx, dy);
      }
      return direction === 'horizontal';
    };
    const handlers = {
      onTouchStart(event) {
        finish();
        if (event.nativeEvent.touches && !isSingle(event)) return;
        contact = place(event);
        latest.current.onBegin?.();
        latest.current.select(event);
      },
      onTouchEnd(event) {
        if (event.nativeEvent.touches.length === 0) finish();
      },
      onTouchCancel: finish,
      onMoveShouldSetResponderCapture: claims,
      onMoveShouldSetResponder: claims,
      onResponderGrant: lockChartResponder((event) => {
        if (!active) {
          active = true;
          latest.current.onActiveChange?.(true);
        }
        latest.current.select(event, false);
      }),
      onResponderMove(event) {
        if (isSingle(event)) latest.current.select(event, false);
        else finish();
      },
      onResponderTerminationRequest: () => !active || keepChartResponder(),
      onResponderRelease: finish,
      onResponderTerminate: finish,
    } satisfies ViewProps;
    return { handlers, finish };
  });
  useEffect(() => finish, [finish]);
  return handlers;
}
