import { useIsFocused } from '@react-navigation/native';
import { type ReactNode, useEffect, useEffectEvent, useRef, useState } from 'react';
import { Animated } from 'react-native';
import { useNativeDriver } from '#/design/motion/nativeDriver';
import { useReducedMotion } from '#/design/motion/reducedMotion';
import { inertProps } from '#/platform/inert';

interface AnimatedTabScreenProps {
  /** The app opens with it: the first time, it stands there at once. */
  first: boolean;
  /** Something lies over it that has to be closed first. */
  covered: boolean;
  children: ReactNode;
}

/** A tab's content rises into place when the tab is shown. No key leads into the others. */
export function AnimatedTabScreen({ first, covered, children }: AnimatedTabScreenProps) {
  const focused = useIsFocused();
  const reduced = useReducedMotion();
  const [shown] = useState(() => new Animated.Value(first ? 1 : 0));
  const [offset] = useState(() => new Animated.Value(first ? 0 : 18));
  const seen = useRef(false);

  const enter = useEffectEvent(() => {
    const opens = first && !seen.current;
    const duration = seen.current ? 300 : 340;
    seen.current = true;
    const still = reduced || opens;
    shown.setValue(still ? 1 : 0);
    offset.setValue(still ? 0 : 18);
    if (still) return undefined;
    const entrance = Animated.parallel([
      Animated.timing(shown, { toValue: 1, duration, useNativeDriver }),
      Animated.spring(offset, { toValue: 0, damping: 22, stiffness: 170, useNativeDriver }),
    ]);
    entrance.start();
    return () => entrance.stop();
  });
  useEffect(() => (focused ? enter() : undefined), [focused]);

  return (
    <Animated.View
      {...inertProps(!focused || covered)}
      style={{ flex: 1, opacity: shown, transform: [{ translateY: offset }] }}
    >
      {children}
    </Animated.View>
  );
}
