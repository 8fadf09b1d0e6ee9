import { type ComponentRef, useEffect, useRef, useState } from 'react';
import { Animated, StyleSheet, View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { useHeld } from '#/backend/store/held';
import { useNativeDriver } from '#/design/motion/nativeDriver';
import { useReducedMotion } from '#/design/motion/reducedMotion';
import { firstRoom, waysOut } from '#/design/motion/waysOut';
import { ReplayMask } from '#/design/surfaces/replayMask';
import { after } from '#/platform/after';
import { AppToastCard } from './AppToastCard';
import { hideToast, type ToastMessage, useToast } from './toastSurface';

const GAP = 12;
/** A screen that is being left has gone by then, and the next one stands. */
const SETTLED_MS = 60;

/** Toasts that were seen already: another host takes them over without a new entrance. */
const seen = new WeakSet<ToastMessage>();

/** Stands once above all screens, and again in front of each modal; never on the way out of one. */
export function AppToastHost() {
  const toast = useToast();
  const { top } = useSafeAreaInsets();
  const reduced = useReducedMotion();
  const [progress] = useState(() => new Animated.Value(0));
  // Keeps what it shows until it has faded out.
  const [drawn, setDrawn] = useState(toast);
  if (toast && toast !== drawn) setDrawn(toast);
  const card = useRef<ComponentRef<typeof View>>(null);
  const highest = top + GAP;
  const [place, setPlace] = useState(highest);
  const ways = useHeld(waysOut);

  useEffect(() => {
    if (!toast) return undefined;
    return after(SETTLED_MS, () => {
      const height = card.current?.getBoundingClientRect().height ?? 0;
      const taken = ways.map((way) => way.getBoundingClientRect());
      setPlace(firstRoom(highest, height, GAP, taken));
    });
  }, [toast, ways, highest]);

  useEffect(() => {
    const still = reduced || (toast !== undefined && seen.has(toast));
    if (toast) seen.add(toast);
    const move = Animated.timing(progress, {
      toValue: toast ? 1 : 0,
      delay: toast ? SETTLED_MS : 0,
      duration: still ? 0 : 220,
      useNativeDriver,
    });
    move.start(({ finished }) => {
      if (finished && !toast) setDrawn(undefined);
    });
    return () => move.stop();
  }, [toast, reduced, progress]);

  if (!drawn) return null;
  const translateY = progress.interpolate({ inputRange: [0, 1], outputRange: [-GAP, 0] });
  return (
    <ReplayMask style={[styles.host, { top: place }]}>
      <Animated.View
        style={[
          { opacity: progress, transform: [{ translateY }] },
          { pointerEvents: toast ? 'auto' : 'none' },
        ]}
      >
        <View ref={card}>
          <AppToastCard
            tone={drawn.type}
            text1={drawn.text1}
            text2={drawn.text2}
            onPress={hideToast}
            hide={hideToast}
          />
        </View>
      </Animated.View>
    </ReplayMask>
  );
}

const styles = StyleSheet.create({
  host: {
    position: 'absolute',
    left: 0,
    right: 0,
    zIndex: 1000,
    alignItems: 'center',
    pointerEvents: 'box-none',
  },
});
