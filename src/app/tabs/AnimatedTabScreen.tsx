import { useIsFocused } from '@react-navigation/native';
import { type ReactNode, useEffect, useRef, useState } from 'react';
import { Animated } from 'react-native';
import { useNativeDriver } from '#/design/motion/nativeDriver';
import { useReducedMotion } from '#/design/motion/reducedMotion';

/** A tab's content rises into place when the tab is shown. */
export function AnimatedTabScreen({ children }: { children: ReactNode }) {
  const focused = useIsFocused();
  const reduced = useReducedMotion();
  const [shown] = useState(() => new Animated.Value(0));
  const [offset] = useState(() => new Animated.Value(18));
  const seen = useRef(false);

  useEffect(() => {
    if (!focused) return undefined;
    if (reduced) {
      shown.setValue(1);
      offset.setValue(0);
      return undefined;
    }
    shown.setValue(0);
    offset.setValue(18);
    const entrance = Animated.parallel([
      Animated.timing(shown, {
        toValue: 1,
        duration: seen.current ? 300 : 340,
        useNativeDriver,
      }),
      Animated.spring(offset, { toValue: 0, damping: 22, stiffness: 170, useNativeDriver }),
    ]);
    seen.current = true;
    entrance.start();
    return () => entrance.stop();
  }, [focused, reduced, shown, offset]);

  return (
    <Animated.View style={{ flex: 1, opacity: shown, transform: [{ translateY: offset }] }}>
      {children}
    </Animated.View>
  );
}
