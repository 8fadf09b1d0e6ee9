import { useLayoutEffect, useRef, useState } from 'react';
import { Animated, Easing } from 'react-native';
import { useNativeDriver } from '#/design/motion/nativeDriver';
import { useReducedMotion } from '#/design/motion/reducedMotion';
import { useDrag } from '#/design/motion/useDrag';
import { localeValue } from '#/locale/translate';
import { swipeWay, weekTravel } from './weekSwipe';

/**
 * Slides from week to week with the finger. Each week keeps the place that it came to: when the
 * next one has arrived, nothing has to jump back, and the week before can't flash up.
 */
export function useWeekSlides(week: string, onTurn: (weeks: 1 | -1) => void) {
  const still = useReducedMotion();
  const [offset] = useState(() => new Animated.Value(0));
  const [width, setWidth] = useState(0);
  /** How many weeks the user has slid on so far. */
  const [turned, setTurned] = useState(0);
  const moving = useRef(false);
  const latest = useRef({ week, onTurn });

  // Time runs in the reading direction.
  const side = localeValue(-1, 1);
  const placeOf = (weeks: number) => side * (turned + weeks) * width;
  const rest = -placeOf(0);
  useLayoutEffect(() => {
    latest.current = { week, onTurn };
  });
  useLayoutEffect(() => offset.setValue(rest), [offset, rest]);

  const arrive = (way: -1 | 0 | 1) => {
    // Another day may have been chosen meanwhile.
    if (way === 0 || latest.current.week !== week) {
      offset.setValue(rest);
      return;
    }
    const weeks = way === side ? -1 : 1;
    setTurned(turned + weeks);
    latest.current.onTurn(weeks);
  };
  const move = (way: -1 | 0 | 1) => {
    moving.current = true;
    const toValue = rest + way * width;
    const easing = Easing.inOut(Easing.ease);
    const motion = { toValue, easing, duration: still ? 0 : 260, useNativeDriver };
    Animated.timing(offset, motion).start(({ finished }) => {
      moving.current = false;
      // Cut short by a turn of the phone, which has put the weeks in their new places.
      if (finished) arrive(way);
    });
  };
  const { wasDragged, ...drag } = useDrag({
    axis: 'x',
    slack: 10,
    mayStart: () => width > 0 && !moving.current,
    onMove: (travel) => offset.setValue(rest + weekTravel(travel, width)),
    onEnd: (travel, velocity, cancelled) => move(cancelled ? 0 : swipeWay(travel, velocity, width)),
  });
  return {
    drag,
    offset,
    placeOf,
    /** Before that there is only room for one week. */
    measured: width > 0,
    measure: setWidth,
    isMoving: () => moving.current || wasDragged(),
  };
}
