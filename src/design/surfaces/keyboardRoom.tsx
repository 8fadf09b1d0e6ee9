import {
  type ReactNode,
  useContext,
  useEffect,
  useRef,
  useState,
  useSyncExternalStore,
} from 'react';
import {
  type FocusEvent,
  Keyboard,
  type KeyboardEvent,
  Platform,
  TextInput,
  View,
  type ViewInstance,
  type ViewProps,
} from 'react-native';
import { SafeAreaInsetsContext } from 'react-native-safe-area-context';

/** iPhones tell before the keyboard moves, so that all moves together; Androids only afterwards. */
const shows = Platform.OS === 'ios' ? 'keyboardWillShow' : 'keyboardDidShow';
const hides = Platform.OS === 'ios' ? 'keyboardWillHide' : 'keyboardDidHide';

/**
 * How much of a view the keyboard covers; `watch` goes onto the view. Only the innermost one around
 * the field that is written in makes room. Nothing here counts on the system to shrink the window,
 * which newer Androids don't, and nothing is added where it does. Browsers see to it themselves.
 */
export function useKeyboardRoom(active = true) {
  const view = useRef<ViewInstance>(null);
  const [room, setRoom] = useState(0);
  const written = useRef(false);

  const makeRoom = (event?: KeyboardEvent) => {
    const keyboard = event?.endCoordinates ?? Keyboard.metrics?.();
    // Another view's field has the keyboard; something else than a field may be anywhere.
    const elsewhere = !written.current && TextInput.State.currentlyFocusedInput?.();
    if (!active || !keyboard?.screenY || elsewhere) {
      setRoom(0);
      return;
    }
    view.current?.measureInWindow((_x, y, _width, height) => {
      if (event && Platform.OS === 'ios') Keyboard.scheduleLayoutAnimation(event);
      setRoom(Math.max(0, Math.round(y + height - keyboard.screenY)));
    });
  };
  const latest = useRef(makeRoom);
  useEffect(() => {
    latest.current = makeRoom;
  });

  useEffect(() => {
    if (Platform.OS === 'web') return undefined;
    const subscriptions = [
      Keyboard.addListener(shows, (event) => latest.current(event)),
      Keyboard.addListener(hides, (event) => {
        if (Platform.OS === 'ios') Keyboard.scheduleLayoutAnimation(event);
        setRoom(0);
      }),
    ];
    return () => {
      for (const subscription of subscriptions) subscription.remove();
    };
  }, []);

  const watch = {
    ref: view,
    onLayout: () => makeRoom(),
    onFocus(event: FocusEvent) {
      event.stopPropagation();
      written.current = true;
      makeRoom();
    },
    onBlur(event: FocusEvent) {
      event.stopPropagation();
      written.current = false;
    },
  };
  return { room, watch: Platform.OS === 'web' ? undefined : watch };
}

const subscribeKeyboard = (listener: () => void) => {
  const subscriptions = ([shows, hides] as const).map((event) =>
    Keyboard.addListener(event, listener),
  );
  return () => {
    for (const subscription of subscriptions) subscription.remove();
  };
};

/** For screens that leave something out while there is hardly room for the field itself. */
export const useKeyboardShown = (): boolean =>
  useSyncExternalStore(subscribeKeyboard, () => Platform.OS !== 'web' && Keyboard.isVisible());

/** The keyboard lies over the phone's lower edge: nothing has to keep clear of that as well. */
export function AboveKeyboard({ room, children }: { room: number; children?: ReactNode }) {
  const insets = useContext(SafeAreaInsetsContext);
  return (
    <SafeAreaInsetsContext value={insets && room > 0 ? { ...insets, bottom: 0 } : insets}>
      {children}
    </SafeAreaInsetsContext>
  );
}

interface KeyboardRoomProps extends ViewProps {
  active?: boolean;
}

/** A view whose content ends above the keyboard. Screens and sheets have it already. */
export function KeyboardRoom({ active, style, children, ...view }: KeyboardRoomProps) {
  const { room, watch } = useKeyboardRoom(active);
  return (
    <View {...view} {...watch} style={[style, room > 0 && { paddingBottom: room }]}>
      <AboveKeyboard room={room}>{children}</AboveKeyboard>
    </View>
  );
}
