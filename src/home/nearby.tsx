import {
  createContext,
  type ReactNode,
  useContext,
  useEffect,
  useState,
  useSyncExternalStore,
} from 'react';
import { type NativeScrollEvent, type NativeSyntheticEvent, View } from 'react-native';
import { createHeld } from '#/backend/store/held';
import { EnterOnce } from '#/design/motion/cardEntrance';
import { RecordBoundary } from '#/design/surfaces/RecordBoundary';
import { neverChanges } from '#/platform/neverChanges';

/** How far a page has been scrolled, for the cards that wait below its end. */
function createReach() {
  const { get, set, subscribe } = createHeld(0);
  /** Only ever grows: a card that was drawn stays. */
  const extend = (to: number) => set(Math.max(get(), to));
  return { get, subscribe, extend };
}

export const Reach = createContext<ReturnType<typeof createReach> | null>(null);
const nowhere = { get: () => Number.POSITIVE_INFINITY, subscribe: neverChanges };

/** Half a screen below the edge: a card is there before the finger gets to it. */
const AHEAD = 1.5;

/** What a scroll view takes so that cards in `Near` come up as they are needed. */
export function useReach() {
  const [reach] = useState(createReach);
  return {
    reach,
    scroll: {
      scrollEventThrottle: 100,
      onScroll({ nativeEvent: at }: NativeSyntheticEvent<NativeScrollEvent>) {
        reach.extend(at.contentOffset.y + at.layoutMeasurement.height * AHEAD);
      },
      onLayout({ nativeEvent }: { nativeEvent: { layout: { height: number } } }) {
        reach.extend(nativeEvent.layout.height);
      },
    },
  };
}

interface NearProps {
  /** About as high as what comes. */
  height: number;
  children: ReactNode;
}

/** Draws a card, and lets it ask the server, when it comes near. It stands directly in the page. */
export function Near({ height, children }: NearProps) {
  const reach = useContext(Reach) ?? nowhere;
  const [top, setTop] = useState<number>();
  const [drawn, setDrawn] = useState(reach === nowhere);
  const isNear = useSyncExternalStore(
    reach.subscribe,
    () => top !== undefined && top < reach.get(),
  );
  useEffect(() => {
    if (isNear) setDrawn(true);
  }, [isNear]);
  if (drawn || isNear) {
    // Under a finger that scrolls nothing slides in.
    return (
      <EnterOnce id="near" kept>
        <RecordBoundary>{children}</RecordBoundary>
      </EnterOnce>
    );
  }
  return <View style={{ height }} onLayout={({ nativeEvent }) => setTop(nativeEvent.layout.y)} />;
}
