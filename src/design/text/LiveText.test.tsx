import { cleanup, render } from '@testing-library/react';
import { AccessibilityInfo, Platform } from 'react-native';
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { DataText, type DataTextProps } from './DataText';

const system = Platform.OS;
const runOn = (os: string) => {
  Platform.OS = os as typeof system;
};
const announce = vi.fn();

beforeEach(() => {
  vi.useFakeTimers();
  AccessibilityInfo.announceForAccessibilityWithOptions = announce;
});

afterEach(() => {
  cleanup();
  runOn(system);
  vi.useRealTimers();
  announce.mockClear();
});

/** Draws one text after another; the answer is what each of them made of the element. */
function draw(props: DataTextProps, ...texts: string[]) {
  const { container, rerender } = render(null);
  return texts.map((text) => {
    rerender(<DataText {...props}>{text}</DataText>);
    vi.advanceTimersByTime(300);
    return container.firstElementChild as Element;
  });
}

test.each<[props: DataTextProps, said: string[]]>([
  [{ live: true }, ['3 W', '4 W', '3 W']],
  [{ accessibilityRole: 'alert' }, ['3 W', '4 W', '3 W']],
  [{ live: 'changes' }, ['4 W', '3 W']],
  [{}, []],
])('iPhones are told of a text with %j', (props, said) => {
  runOn('ios');
  draw(props, '3 W', '3 W', '4 W', '3 W');
  expect(announce.mock.calls.map(([text]) => text)).toEqual(said);
});

test('of what changes quickly only the last is said', () => {
  runOn('ios');
  const { rerender } = render(<DataText live>{1}</DataText>);
  rerender(<DataText live>{2}</DataText>);
  vi.advanceTimersByTime(300);
  expect(announce.mock.calls.map(([text]) => text)).toEqual(['2']);
});

test('Android is given a new live text for the first change of one that is known', () => {
  runOn('android');
  const live = (element: Element) => element.getAttribute('aria-live');
  const [known, same, changed, back] = draw({ live: 'changes' }, 'a', 'a', 'b', 'a') as [
    Element,
    Element,
    Element,
    Element,
  ];
  expect([live(known), live(changed)]).toEqual(['off', 'polite']);
  expect([same === known, changed === known, back === changed]).toEqual([true, false, true]);
  expect(announce).not.toHaveBeenCalled();
});

test('browsers have one live region, and none around an alert, which is live by itself', () => {
  const [polite] = draw({ live: 'changes' }, 'a');
  const [alert] = draw({ accessibilityRole: 'alert', live: true }, 'a');
  expect(polite?.getAttribute('aria-live')).toBe('polite');
  expect(alert?.getAttribute('role')).toBe('alert');
  expect(alert?.hasAttribute('aria-live')).toBe(false);
});
