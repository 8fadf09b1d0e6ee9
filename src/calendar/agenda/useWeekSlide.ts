/*
 * Animates the change from one week to another in two halves. A new start only sets off the
 * leaving; the shown week changes when that has finished, and this change starts the entering from
 * the opposite side. Both halves drive the same two animated values, so callers must draw the
 * shown start and not the one they passed in.
 */
import { useEffect, useLayoutEffect, useState } from 'react';
import { Animated, Easing } from 'react-native';
import { useNativeDriver } from '#/design/motion/nativeDriver';
import { useReducedMotion } from '#/design/motion/reducedMotion';

const LEAVE_MS = 140;
const ENTER_MS = 300;
const LEAVE_BY = 34;
const ENTER_BY = 28;

interface ShownWeek {
  start: number;
  /** 1 towards later weeks; 0 for the first one, which doesn't slide. */
  direction: -1 | 0 | 1;
}

/** Lets the old week leave to one side before the new one comes from the other. */
export function useWeekSlide(start: number) {
  const reduced = useReducedMotion();
  const [shown, setShown] = useState<ShownWeek>({ start, direction: 0 });
  // Made once and kept in state, so that running animations and the returned style share one value
  // across renders.
  const [opacity] = useState(() => new Animated.Value(1));
  const [offset] = useState(() => new Animated.Value(0));

  useEffect(() => {
    // Also ends the cycle: after the change this effect runs again and finds both equal.
    if (start === shown.start) return undefined;
    const direction = start > shown.start ? 1 : -1;
    const change = () => setShown({ start, direction });
    if (reduced) {
      change();
      return undefined;
    }
    const timing = { duration: LEAVE_MS, easing: Easing.in(Easing.quad), useNativeDriver };
    const leaving = Animated.parallel([
      Animated.timing(opacity, { ...timing, toValue: 0 }),
      Animated.timing(offset, { ...timing, toValue: -LEAVE_BY * direction }),
    ]);
    // Stopping reports finished as false, so a leaving that is cut short by yet another week
    // doesn't change what is shown.
    leaving.start(({ finished }) => finished && change());
    return () => leaving.stop();
  }, [start, shown.start, reduced, opacity, offset]);

  // A layout effect, so the new week is moved aside before it is painted and doesn't flash where
  // the old one ended.
  useLayoutEffect(() => {
    if (reduced || shown.direction === 0) {
      opacity.setValue(1);
      offset.setValue(0);
      return undefined;
    }
    // Towards later weeks the old one ends at -34 and the new one begins at 28.
    offset.setValue(ENTER_BY * shown.direction);
    const timing = { duration: ENTER_MS, easing: Easing.out(Easing.cubic), useNativeDriver };
    const entering = Animated.parallel([
      Animated.timing(opacity, { ...timing, toValue: 1 }),
      Animated.timing(offset, { ...timing, toValue: 0 }),
    ]);
    entering.start();
    return () => entering.stop();
  }, [shown, reduced, opacity, offset]);

  return {
    shownStart: shown.start,
    sliding: start !== shown.start,
    style: { opacity, transform: [{ translateX: offset }] },
  };
}
