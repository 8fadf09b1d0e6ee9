/*
 * Checks that only the innermost KeyboardRoom around the focused field gives way to the keyboard,
 * and that a form scrolls just far enough to show a field. Keyboard events, focus and sizes are
 * simulated: the hook's listeners are collected in a list and called by hand with the keyboard's
 * top edge.
 */
import { act, cleanup, render, screen } from '@testing-library/react';
import { useContext } from 'react';
import { Keyboard, Platform, Text, TextInput } from 'react-native';
import { SafeAreaInsetsContext } from 'react-native-safe-area-context';
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { revealField } from './FormScrollView';
import { KeyboardRoom } from './keyboardRoom';

const HEIGHT = 800;
const insets = { top: 24, left: 0, right: 0, bottom: 34 };

const system = Platform.OS;
let listeners: [name: string, hear: (event: object) => void][];
const keyboard = (event: 'keyboardDidShow' | 'keyboardDidHide', screenY: number) =>
  act(async () => {
    for (const [name, hear] of listeners) if (name === event) hear({ endCoordinates: { screenY } });
    vi.runAllTimers();
  });

beforeEach(() => {
  vi.useFakeTimers();
  // The hook listens to nothing on web. Its event names were picked on import, where any system
  // but iOS gives the keyboardDid ones.
  Platform.OS = 'android' as typeof system;
  listeners = [];
  vi.spyOn(Keyboard, 'addListener').mockImplementation(((name: string, hear: () => void) => {
    listeners.push([name, hear]);
    return { remove: () => undefined };
  }) as never);
  Object.assign(TextInput.State, { currentlyFocusedInput: () => document.activeElement });
  // Each element seems to fill the window, so a keyboard whose top is at 500 covers 800 - 500 =
  // 300 of it.
  vi.spyOn(Element.prototype, 'getBoundingClientRect').mockImplementation(
    () => ({ left: 0, top: 0, width: 390, height: HEIGHT }) as DOMRect,
  );
});
afterEach(() => {
  cleanup();
  Platform.OS = system;
  vi.useRealTimers();
});

const Inset = ({ testID }: { testID: string }) => (
  <Text testID={testID}>{useContext(SafeAreaInsetsContext)?.bottom}</Text>
);

test('the view around the written field ends above the keyboard, and no other one', async () => {
  render(
    <SafeAreaInsetsContext value={insets}>
      <KeyboardRoom testID="screen">
        <KeyboardRoom testID="sheet">
          <TextInput testID="field" />
          <Inset testID="inset" />
        </KeyboardRoom>
      </KeyboardRoom>
    </SafeAreaInsetsContext>,
  );
  const rooms = () => ['screen', 'sheet'].map((id) => screen.getByTestId(id).style.paddingBottom);
  const inset = () => screen.getByTestId('inset').textContent;
  act(() => screen.getByTestId('field').focus());
  await keyboard('keyboardDidShow', 500);
  // The sheet stops the focus event, so the screen never takes the field for its own. The inset of
  // 34 drops to 0 while the keyboard covers that edge.
  expect([rooms(), inset()]).toEqual([['', '300px'], '0']);
  await keyboard('keyboardDidHide', HEIGHT);
  expect([rooms(), inset()]).toEqual([['', ''], '34']);
});

test.each([
  ['stays where the field is seen', 100, 48, undefined],
  ['scrolls to a hidden field', 460, 48, 1024],
  ['scrolls no further than to the beginning of a long one', 300, 700, 1300],
])('a form %s', (_name, above, height, y) => {
  const scrollTo = vi.fn();
  const top = 60;
  const scroll = {
    scrollTo,
    getInnerViewRef: () => ({}),
    getNativeScrollRef: () => ({ measureInWindow: (tell: Tell) => tell(0, top, 390, 500) }),
  };
  // These two positions together mean that the form is already scrolled by 1000. At 460 a field of
  // 48 ends 8 below the visible 500, and the form moves on to 1024; one of 700 can't fit, so its
  // start at 1300 is the target.
  const field = {
    measureLayout: (_content: unknown, tell: Tell) => tell(0, 1000 + above, 390, height),
    measureInWindow: (tell: Tell) => tell(0, top + above, 390, height),
  };
  revealField(scroll as never, field as never);
  expect(scrollTo.mock.calls).toEqual(y === undefined ? [] : [[{ y }]]);
});
type Tell = (x: number, y: number, width: number, height: number) => void;
