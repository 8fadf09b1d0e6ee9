import {
  type ComponentProps,
  createContext,
  type ReactNode,
  useContext,
  useLayoutEffect,
  useRef,
  useState,
} from 'react';
import { Animated, Easing, Platform, StyleSheet, type View } from 'react-native';
import { localeValue } from '#/locale/translate';
import { useNativeDriver } from './nativeDriver';
import { useReducedMotionPreference } from './reducedMotion';

export const CARD_ENTRANCE = {
  duration: 480,
  reducedDuration: 120,
  /** Each card waits this much longer than the one before it, up to `maxOrder`. */
  stagger: 70,
  maxOrder: 6,
  distance: 48,
} as const;

const easing = Easing.bezier(0.22, 1, 0.36, 1);

/** A card inside one that enters doesn't move by itself. */
const InsideEntrance = createContext(false);
const TakeNumber = createContext<() => number>(() => 0);
/** The place that a list gives to the cards of one of its items. */
export const CardEntranceOrder = createContext<number | undefined>(undefined);

/** Numbers the cards below in the order in which they appear. */
export function CardEntranceGroup({ children }: { children?: ReactNode }) {
  const [takeNumber] = useState(() => {
    let count = 0;
    return () => count++;
  });
  return <TakeNumber value={takeNumber}>{children}</TakeNumber>;
}

/** A fresh start, for what opens on top of a screen. */
export function CardEntranceRoot({ children }: { children?: ReactNode }) {
  return (
    <InsideEntrance value={false}>
      <CardEntranceGroup>{children}</CardEntranceGroup>
    </InsideEntrance>
  );
}

interface EntranceOptions {
  /** Without it this is a plain view. */
  enabled?: boolean;
  /** While false the card stands still; the entrance plays when it turns true. */
  ready?: boolean;
  order?: number;
  /** How far the card slides; 0 means that it only fades in. */
  distance?: number;
  /** The entrance plays again when it changes. */
  replayKey?: unknown;
}

interface CardMotionViewProps extends ComponentProps<typeof View>, EntranceOptions {}

function useEntrance(active: boolean, options: EntranceOptions) {
  const { ready = true, distance = CARD_ENTRANCE.distance, replayKey } = options;
  const takeNumber = useContext(TakeNumber);
  const listOrder = useContext(CardEntranceOrder);
  const reduced = useReducedMotionPreference(active);
  const [order] = useState(() => {
    const number = active ? takeNumber() : 0;
    return options.order ?? listOrder ?? number;
  });
  // Cards come in from the side where reading starts.
  const [side] = useState(() => localeValue(1, -1));
  const [progress] = useState(() => new Animated.Value(active && ready ? 0 : 1));
  const [running, setRunning] = useState(active && ready);
  const played = useRef<{ key: unknown }>(undefined);

  useLayoutEffect(() => {
    const waiting = active && ready && reduced === undefined;
    if (waiting) return;
    const done = played.current && Object.is(played.current.key, replayKey);
    if (!active || !ready || done) {
      progress.setValue(1);
      setRunning(false);
      return;
    }
    played.current = { key: replayKey };
    progress.setValue(0);
    setRunning(true);
    const { duration, reducedDuration, stagger, maxOrder } = CARD_ENTRANCE;
    const animation = Animated.timing(progress, {
      toValue: 1,
      duration: reduced ? reducedDuration : duration,
      delay: reduced ? 0 : Math.min(maxOrder, Math.max(0, order)) * stagger,
      easing,
      isInteraction: false,
      useNativeDriver,
    });
    animation.start(({ finished }) => finished && setRunning(false));
    return () => animation.stop();
  }, [active, ready, replayKey, reduced, order, progress]);

  if (!running) return undefined;
  const slides = !reduced && distance !== 0;
  const translateX = progress.interpolate({
    inputRange: [0, 1],
    outputRange: [side * distance, 0],
  });
  return { opacity: progress, slide: slides ? [{ translateX }] : undefined };
}

/** A view that fades in and slides a short way into its place, one card after another. */
export function CardMotionView({
  children,
  style,
  enabled = true,
  ready,
  order,
  distance,
  replayKey,
  ...view
}: CardMotionViewProps) {
  const inside = useContext(InsideEntrance);
  const motion = useEntrance(enabled && !inside, { ready, order, distance, replayKey });
  const ownTransform = motion?.slide && StyleSheet.flatten(style)?.transform;
  const motionStyle = motion && {
    opacity: motion.opacity,
    ...(motion.slide && {
      transform: [...(Array.isArray(ownTransform) ? ownTransform : []), ...motion.slide],
    }),
  };
  const mark = enabled &&
    Platform.OS === 'web' && {
      dataSet: { cardEntrance: inside ? 'nested' : motion ? 'running' : 'settled' },
    };
  return (
    <Animated.View {...view} {...mark} style={[style, motionStyle]}>
      <InsideEntrance value={inside || enabled}>{children}</InsideEntrance>
    </Animated.View>
  );
}
