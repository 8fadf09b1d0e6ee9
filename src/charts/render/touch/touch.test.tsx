import { act, fireEvent, render, renderHook, screen } from '@testing-library/react';
import type { GestureResponderEvent } from 'react-native';
import { afterEach, beforeEach, describe, expect, it, vi } from 'vitest';
import { attachChartTouchLock } from './attachChartTouchLock';
import { ChartTouch, type ChartTouchProps } from './ChartTouch';
import { ChartTurned } from './direction';
import { useFrameSelection } from './useFrameSelection';
import { useNativeChartScrub } from './useNativeChartScrub';
import type { Gestures } from './useTouchReports';

beforeEach(() => void vi.useFakeTimers());
afterEach(() => void vi.useRealTimers());

const nextFrame = () => act(() => vi.advanceTimersToNextFrame());

it('hands over the newest value once a frame, and none that was chosen from other data', () => {
  const onSelect = vi.fn();
  const { result, rerender } = renderHook(({ key }) => useFrameSelection(onSelect, key), {
    initialProps: { key: 1 },
  });
  const { select } = result.current;
  for (const value of ['a', 'b', 'c']) select(value);
  nextFrame();
  expect(onSelect.mock.calls).toEqual([['c']]);
  select('d');
  select('e', true);
  nextFrame();
  select('f');
  rerender({ key: 2 });
  nextFrame();
  expect(onSelect.mock.calls).toEqual([['c'], ['e']]);
});

interface Step {
  type: 'Down' | 'Move' | 'Up' | 'Cancel';
  x: number;
  y?: number;
  id?: number;
  mouse?: boolean;
  buttons?: number;
}

/** A chart 300 wide and 200 high; what it tells of the steps, written short. */
function touched(steps: readonly Step[], props: Partial<ChartTouchProps> = {}, turned = false) {
  const told: string[] = [];
  const { unmount } = render(
    <ChartTurned value={turned}>
      <ChartTouch
        label="Load"
        onSelect={({ x, travel, by }) => told.push(`${by} ${x} ${travel}`)}
        onTap={(x, y) => told.push(`tap ${x},${y}`)}
        {...props}
      />
    </ChartTurned>,
  );
  const chart = screen.getByLabelText('Load');
  chart.getBoundingClientRect = () => new DOMRect(0, 0, turned ? 200 : 300, turned ? 300 : 200);
  for (const { type, x, y = 50, id = 1, mouse = false, buttons = 1 } of steps) {
    fireEvent[`pointer${type}`](chart, {
      clientX: x,
      clientY: y,
      pointerId: id,
      isPrimary: id === 1,
      pointerType: mouse ? 'mouse' : 'touch',
      buttons,
    });
    nextFrame();
  }
  act(() => vi.advanceTimersByTime(400));
  unmount();
  return told;
}

describe('a chart in the browser', () => {
  it.each<[string, Step[], string[]]>([
    [
      'follows a finger that moves along it',
      [
        { type: 'Down', x: 100 },
        { type: 'Move', x: 105, y: 53 },
        { type: 'Move', x: 109, y: 53 },
        { type: 'Move', x: 150, y: 90 },
        { type: 'Up', x: 150, y: 90 },
      ],
      ['press 100 0', 'drag 109 9', 'drag 150 50', 'drag 150 50'],
    ],
    [
      'leaves an upright drag to the page',
      [
        { type: 'Down', x: 100 },
        { type: 'Move', x: 105, y: 61 },
        { type: 'Move', x: 200, y: 61 },
        { type: 'Up', x: 200, y: 61 },
      ],
      ['press 100 0'],
    ],
    [
      'hears a tap that trembles',
      [
        { type: 'Down', x: 100 },
        { type: 'Move', x: 104, y: 53 },
        { type: 'Up', x: 104, y: 53 },
      ],
      ['press 100 0', 'press 104 4', 'tap 104,53'],
    ],
    [
      'follows a mouse, pressed or not',
      [
        { type: 'Move', x: 20, mouse: true, buttons: 0 },
        { type: 'Down', x: 20, mouse: true },
        { type: 'Move', x: 22, mouse: true },
        { type: 'Move', x: 60, mouse: true },
        { type: 'Up', x: 60, mouse: true },
      ],
      ['hover 20 20', 'press 20 0', 'drag 60 40', 'drag 60 40'],
    ],
  ])('%s', (_, steps, told) => {
    expect(touched(steps)).toEqual(told);
  });

  it('reads the axis down the screen where it stands turned', () => {
    const steps: Step[] = [
      { type: 'Down', x: 150, y: 40 },
      { type: 'Move', x: 150, y: 90 },
      { type: 'Up', x: 150, y: 90 },
    ];
    expect(touched(steps, {}, true)).toEqual(['press 40 0', 'drag 90 50', 'drag 90 50']);
  });

  it('tells one tap from two', () => {
    const onDoubleTap = vi.fn();
    const tap: Step[] = [
      { type: 'Down', x: 100 },
      { type: 'Up', x: 100 },
    ];
    const taps = (told: string[]) => told.filter((each) => each.startsWith('tap'));
    expect(taps(touched(tap, { onDoubleTap }))).toEqual(['tap 100,50']);
    expect(taps(touched([...tap, ...tap], { onDoubleTap }))).toEqual([]);
    expect(onDoubleTap).toHaveBeenCalledOnce();
  });

  it('follows two fingers by the whole distance between them', () => {
    const onPinch = vi.fn();
    const steps: Step[] = [
      { type: 'Down', x: 100 },
      { type: 'Down', x: 100, id: 2 },
      { type: 'Move', x: 100, y: 90, id: 2 },
      { type: 'Move', x: 140, y: 50 },
      { type: 'Up', x: 140, y: 50 },
    ];
    expect(touched(steps, { onPinch })).toEqual(['press 100 0']);
    expect(onPinch.mock.calls.at(-1)).toEqual([{ scale: Math.hypot(40, 40), from: 100, to: 120 }]);
  });

  it('is stepped through by keys', () => {
    const onStep = vi.fn();
    render(<ChartTouch label="Load" value="3 July: 50" onStep={onStep} />);
    const chart = screen.getByRole('slider', { name: 'Load' });
    expect(chart.getAttribute('aria-valuetext')).toBe('3 July: 50');
    fireEvent.keyDown(chart, { key: 'ArrowLeft' });
    fireEvent.keyDown(chart, { key: 'Tab' });
    expect(onStep.mock.calls).toEqual([[-1]]);
  });
});

describe('a chart on a phone', () => {
  const touches = (...places: [x: number, y: number, locationX?: number][]) => {
    const fingers = places.map(([pageX, pageY, locationX = pageX]) => {
      return { pageX, pageY, locationX, locationY: pageY };
    });
    const nativeEvent = { ...fingers[0], touches: fingers, changedTouches: fingers };
    return { nativeEvent } as unknown as GestureResponderEvent;
  };

  const scrub = () => {
    const heard = { select: vi.fn(), flush: vi.fn(), onActiveChange: vi.fn() };
    const { result, unmount } = renderHook(() =>
      useNativeChartScrub(heard.select, heard.flush, heard.onActiveChange),
    );
    return { ...heard, unmount, on: result.current };
  };

  it('takes a finger that moves sideways, and keeps it until a second one comes', () => {
    const { on, select, onActiveChange } = scrub();
    on.onTouchStart(touches([100, 50]));
    expect(select).toHaveBeenCalledOnce();
    expect(on.onResponderTerminationRequest()).toBe(true);
    expect(on.onMoveShouldSetResponder(touches([104, 50]))).toBe(false);
    expect(on.onMoveShouldSetResponder(touches([105, 53]))).toBe(true);
    expect(on.onResponderGrant(touches([105, 53]))).toBe(true);
    expect(on.onResponderTerminationRequest()).toBe(false);
    on.onResponderMove(touches([130, 90]));
    expect(select).toHaveBeenCalledTimes(3);
    on.onResponderMove(touches([130, 90], [10, 10]));
    on.onResponderRelease();
    expect(onActiveChange.mock.calls).toEqual([[true], [false]]);
  });

  it('leaves an upright drag to the page, also when it turns sideways later', () => {
    const { on } = scrub();
    on.onTouchStart(touches([100, 50]));
    expect(on.onMoveShouldSetResponderCapture(touches([102, 57]))).toBe(false);
    expect(on.onMoveShouldSetResponder(touches([190, 57]))).toBe(false);
  });

  it('follows a finger that holds wherever it goes', () => {
    const none = () => undefined;
    const { result } = renderHook(() => useNativeChartScrub(none, none, none, none, () => true));
    result.current.onTouchStart(touches([100, 50]));
    expect(result.current.onMoveShouldSetResponder(touches([100, 90]))).toBe(true);
  });

  /** The handlers that phones get. */
  const gestures = async (props: Gestures) => {
    vi.resetModules();
    const { Platform } = await import('react-native');
    Platform.OS = 'ios' as typeof Platform.OS;
    const { useChartGestures } = await import('./useChartGestures');
    const { FormScrollContext } = await import('#/design/surfaces/FormScrollView');
    const hold = vi.fn();
    const { result, unmount } = renderHook(() => useChartGestures(props), {
      wrapper: ({ children }) => (
        <FormScrollContext value={{ view: { current: null }, hold }}>{children}</FormScrollContext>
      ),
    });
    return { on: result.current, hold, unmount };
  };

  it('finds a finger that has left it, though Android tells its place in another view', async () => {
    const places: number[] = [];
    const { on } = await gestures({ onSelect: ({ x }) => places.push(x) });
    on.onTouchStart?.(touches([100, 50, 80]));
    on.onResponderGrant?.(touches([120, 50, 100]));
    nextFrame();
    on.onResponderMove?.(touches([150, 300, 7]));
    nextFrame();
    expect(places).toEqual([80, 100, 130]);
  });

  it('hears nothing of the finger that stays after a pinch, until the next touch', async () => {
    const told: string[] = [];
    const { on } = await gestures({
      onSelect: ({ x, by }) => told.push(`${by} ${x}`),
      onPinch: ({ scale }) => told.push(`pinch ${scale}`),
    });
    const move = (...places: [number, number][]) => {
      on.onResponderMove?.(touches(...places));
      nextFrame();
    };
    on.onTouchStart?.(touches([100, 50]));
    on.onMoveShouldSetResponder?.(touches([100, 50], [150, 50]));
    on.onResponderGrant?.(touches([100, 50], [150, 50]));
    move([100, 50], [200, 50]);
    move([100, 50]);
    move([160, 50]);
    on.onResponderRelease?.(touches());
    on.onTouchStart?.(touches([100, 50]));
    on.onResponderGrant?.(touches([120, 50]));
    nextFrame();
    expect(told).toEqual(['press 100', 'pinch 1', 'pinch 2', 'press 100', 'drag 120']);
  });

  it('hears no tap of a finger that has scrolled it away', async () => {
    const onTap = vi.fn();
    const { on } = await gestures({ onTap });
    on.onTouchStart?.(touches([100, 50]));
    const { nativeEvent } = touches([100, 200]);
    // An iPhone's finger stays on one spot of what it scrolls.
    const lifted = { ...nativeEvent, locationY: 50, touches: [] };
    on.onTouchEnd?.({ nativeEvent: lifted } as unknown as GestureResponderEvent);
    expect(onTap).not.toHaveBeenCalled();
  });

  it('lets the page scroll again when it goes while a finger holds', async () => {
    const { on, hold, unmount } = await gestures({ onHold: () => undefined });
    on.onTouchStart?.(touches([100, 50]));
    act(() => vi.advanceTimersByTime(1000));
    expect(hold).toHaveBeenLastCalledWith(true);
    unmount();
    expect(hold).toHaveBeenLastCalledWith(false);
  });

  it('lets go when the chart is gone', () => {
    const { on, unmount, onActiveChange } = scrub();
    on.onTouchStart(touches([100, 50]));
    on.onResponderGrant(touches([110, 50]));
    unmount();
    expect(onActiveChange).toHaveBeenLastCalledWith(false);
  });
});

it.each([
  [300, [112, 52], true],
  [300, [105, 70], false],
  [80, [112, 52], false],
])('holds the page under a drawing %d wide moved to %j: %j', (width, [clientX, clientY], held) => {
  const card = document.createElement('div');
  const drawing = document.createElementNS('http://www.w3.org/2000/svg', 'svg');
  drawing.getBoundingClientRect = () => new DOMRect(0, 0, width, 100);
  card.append(drawing);
  const detach = attachChartTouchLock(card);
  const touch = (type: string, x = 0, y = 0) => {
    const event = new Event(type, { bubbles: true, cancelable: true });
    Object.assign(event, { touches: [{ clientX: x, clientY: y, target: drawing }] });
    drawing.dispatchEvent(event);
    return event.defaultPrevented;
  };
  touch('touchstart', 100, 50);
  expect(touch('touchmove', clientX, clientY)).toBe(held);
  detach();
  expect(touch('touchmove', 200, 50)).toBe(false);
});
