import {
  type ComponentProps,
  cloneElement,
  createContext,
  type RefObject,
  useContext,
  useEffect,
  useImperativeHandle,
  useRef,
  useState,
} from 'react';
import {
  type HostInstance,
  Platform,
  ScrollView,
  type ScrollViewInstance,
  TextInput,
} from 'react-native';

/** What stays free below the field that is written in. */
const BELOW_FIELD = 16;

/** Scrolls so far that the field is seen whole, or its beginning at least. */
export function revealField(
  scroll: ScrollViewInstance | null,
  field: HostInstance | null | undefined,
): void {
  const content = scroll?.getInnerViewRef();
  if (!field || !content) return;
  // Fails for a field that isn't in here.
  field.measureLayout(content, (_x, inContent) =>
    scroll?.getNativeScrollRef()?.measureInWindow((_left, top, _width, room) =>
      field.measureInWindow((_fieldLeft, fieldTop, _fieldWidth, height) => {
        const above = fieldTop - top;
        const hidden = above + height + BELOW_FIELD - room;
        if (hidden > 0) scroll.scrollTo({ y: inContent - above + Math.min(hidden, above) });
      }),
    ),
  );
}

/** Scrolls to where the view begins, or is there `atOnce`. */
export function scrollToView(
  scroll: ScrollViewInstance | null,
  view: HostInstance,
  atOnce = false,
): void {
  const content = scroll?.getInnerViewRef();
  if (!content) return;
  view.measureLayout(content, (_x, y) =>
    scroll?.scrollTo({ y: Math.max(0, y - 12), animated: !atOnce }),
  );
}

interface FormScroll {
  view: RefObject<ScrollViewInstance | null>;
  /** Keeps the finger from scrolling while it carries something. */
  hold: (on: boolean) => void;
}

/** The view that scrolls what stands below. */
export const FormScrollContext = createContext<FormScroll | undefined>(undefined);

/**
 * Keeps the page from scrolling along while a finger drags something in it: iPhones scroll under every
 * finger, Android under one that goes the page's way. Browsers read it from the style of what is dragged.
 */
export function useHeldPage(): (on: boolean) => void {
  const form = useContext(FormScrollContext);
  const holds = useRef(false);
  // What is dragged may go while a finger holds it.
  useEffect(
    () => () => {
      if (holds.current) form?.hold(false);
    },
    [form],
  );
  return (on) => {
    if (Platform.OS === 'web' || holds.current === on) return;
    holds.current = on;
    form?.hold(on);
  };
}

/** What forms scroll in: the keyboard stays while something is pressed, and covers no field. */
export function FormScrollView({
  ref,
  onLayout,
  scrollEnabled,
  refreshControl,
  keyboardDismissMode,
  children,
  ...scroll
}: ComponentProps<typeof ScrollView>) {
  const own = useRef<ScrollViewInstance>(null);
  const [held, hold] = useState(false);
  const [form] = useState<FormScroll>(() => ({ view: own, hold }));
  useImperativeHandle(ref, () => own.current as ScrollViewInstance);
  return (
    <ScrollView
      keyboardShouldPersistTaps="handled"
      {...scroll}
      // Browsers scroll a field into sight themselves, which would take the keyboard from it.
      keyboardDismissMode={Platform.OS === 'web' ? 'none' : keyboardDismissMode}
      ref={own}
      scrollEnabled={!held && scrollEnabled}
      // On Android it takes a finger that goes down, whoever follows that one.
      refreshControl={
        held && refreshControl ? cloneElement(refreshControl, { enabled: false }) : refreshControl
      }
      onLayout={(event) => {
        if (Platform.OS !== 'web')
          revealField(own.current, TextInput.State.currentlyFocusedInput?.());
        onLayout?.(event);
      }}
    >
      <FormScrollContext value={form}>{children}</FormScrollContext>
    </ScrollView>
  );
}
