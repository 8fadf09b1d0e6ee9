import {
  type ComponentProps,
  createContext,
  type ReactNode,
  useContext,
  useEffect,
  useLayoutEffect,
  useRef,
  useState,
} from 'react';
import { Animated, Easing, Platform, StyleSheet, type View } from 'react-native';
import { localeValue } from '#/locale/translate';
import { clamp } from '#/platform/clamp';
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
/** What the cards of one screen share. */
interface CardGroup {
  takeNumber: () => number;
  /** What has come in here, by the names that `EnterOnce` gives it. */
  seen: Set<unknown>;
}
const Group = createContext<CardGroup>({ takeNumber: () => 0, seen: new Set() });
/** Whatever the cards below show when they first appear, was there before. */
const Kept = createContext(false);
/** The place that a list gives to the cards of one of its items. */
export const CardEntranceOrder = createContext<number | undefined>(undefined);

function newGroup(): CardGroup {
  let count = 0;
  return { takeNumber: () => count++, seen: new Set() };
}

/** Numbers the cards below in the order in which they appear. */
export function CardEntranceGroup({ children }: { children?: ReactNode }) {
  const [group] = useState(newGroup);
  return <Group value={group}>{children}</Group>;
}

interface EnterOnceProps {
  /** What the cards are about: a row that scrolls back into view doesn't come in again. */
  id: unknown;
  /** The screen opens with what the phone has kept, so there is nothing to wait for. */
  kept?: boolean;
  children?: ReactNode;
}

/** Cards that come in only where they are new, and else stand there at once. */
export function EnterOnce({ id, kept = false, children }: EnterOnceProps) {
  const { seen } = useContext(Group);
  const [known] = useState(() => kept || seen.has(id));
  useEffect(() => void seen.add(id), [seen, id]);
  return <Kept value={known}>{children}</Kept>;
}

/** Whether what is drawn here was there before, for entrances of another kind than the cards'. */
export const useIsKept = (): boolean => useContext(Kept);

/** A fresh start, for what opens on top of a screen. */
export function CardEntranceRoot({ children }: { children?: ReactNode }) {
  return (
    <InsideEntrance value={false}>
      <Kept value={false}>
        <CardEntranceGroup>{children}</CardEntranceGroup>
      </Kept>
    </InsideEntrance>
  );
}

interface EntranceOptions {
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
  const { takeNumber } = useContext(Group);
  const kept = useContext(Kept);
  const listOrder = useContext(CardEntranceOrder);
  const reduced = useReducedMotionPreference(active);
  const [order] = useState(() => {
    const number = active && !kept ? takeNumber() : 0;
    return options.order ?? listOrder ?? number;
  });
  // Cards come in from the side where reading starts.
  const [side] = useState(() => localeValue(1, -1));
  const enters = active && ready && !kept;
  const [progress] = useState(() => new Animated.Value(enters ? 0 : 1));
  const [running, setRunning] = useState(enters);
  const played = useRef<{ key: unknown }>(kept ? { key: replayKey } : undefined);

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
      delay: reduced ? 0 : clamp(order, 0, maxOrder) * stagger,
      easing,
      isInteraction: false,
      useNativeDriver,
    });
    animation.start(({ finished }) => finished && setRunning(false));
    return () => animation.stop();
  }, [active, ready, replayKey, reduced, order, progress]);

  if (!running) return undefined;
  // A card that stays in its place has a transform as well: Chromium blurs what lies behind a card
  // that has faded in only once a transform goes with the opacity.
  const translateX = progress.interpolate({
    inputRange: [0, 1],
    outputRange: [reduced ? 0 : side * distance, 0],
  });
  return { opacity: progress, translateX };
}

/** A view that fades in and slides a short way into its place, one card after another. */
export function CardMotionView({
  children,
  style,
  ready,
  order,
  distance,
  replayKey,
  ...view
}: CardMotionViewProps) {
  const inside = useContext(InsideEntrance);
  const motion = useEntrance(!inside, { ready, order, distance, replayKey });
  const ownTransform = motion && StyleSheet.flatten(style)?.transform;
  const motionStyle = motion && {
    opacity: motion.opacity,
    transform: [
      ...(Array.isArray(ownTransform) ? ownTransform : []),
      { translateX: motion.translateX },
    ],
  };
  const mark = Platform.OS === 'web' && {
    dataSet: { cardEntrance: inside ? 'nested' : motion ? 'running' : 'settled' },
  };
  return (
    <Animated.View {...view} {...mark} style={[style, motionStyle]}>
      <InsideEntrance value>{children}</InsideEntrance>
    </Animated.View>
  );
}
