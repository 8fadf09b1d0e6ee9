/*
 * Checks which callbacks the slider fires, and in which order, for drags, taps, steppers and keys.
 * A small stateful parent feeds each reported value back and logs every call as text, so a test
 * can compare a whole gesture with one array. Since nothing is laid out here, each test first goes
 * through a helper that renders the slider and hands the track a width; with the usual 200 and a
 * range of 0 to 10, x = 100 means 5.
 */
import { act, fireEvent, render, screen } from '@testing-library/react';
import { type ComponentProps, useState } from 'react';
import { Platform } from 'react-native';
import { beforeAll, expect, test, vi } from 'vitest';
import { loadAllTexts } from '#/locale/allTexts.fixture';
import { t } from '#/locale/translate';
import { FormScrollContext } from '../surfaces/FormScrollView';
import { DSSlider } from './DSSlider';

// The tests find the step buttons by their translated names, so the texts must be there first.
beforeAll(loadAllTexts);

type Calls = string[];

/** Keeps the value, as a screen does, and writes down what is reported. */
function Sample({ calls, ...slider }: { calls: Calls } & Partial<ComponentProps<typeof DSSlider>>) {
  // Every test starts from 3 unless it passes a value of its own.
  const [value, setValue] = useState(3);
  return (
    <DSSlider
      value={value}
      valueText={String(value)}
      minimumValue={0}
      maximumValue={10}
      showSteppers
      {...slider}
      onValueChange={(next) => {
        // The log is spread in after the test's own props, so a test cannot replace these
        // callbacks by accident.
        calls.push(`change ${next}`);
        setValue(next);
      }}
      onSlidingStart={() => calls.push('start')}
      onSlidingComplete={(next) => calls.push(`complete ${next}`)}
    />
  );
}

async function show(
  props: Partial<ComponentProps<typeof DSSlider>> = {},
  width = 200,
  hold: (on: boolean) => void = () => undefined,
) {
  const calls: Calls = [];
  await act(async () => {
    render(
      <FormScrollContext value={{ view: { current: null }, hold }}>
        <Sample calls={calls} {...props} />
      </FormScrollContext>,
    );
  });
  // There must be exactly one slider on the page, or this query throws.
  const track = screen.getByRole('slider');
  // There is no layout here: the track is told its width.
  const { __reactLayoutHandler: layOut } = track as never as {
    __reactLayoutHandler: (event: unknown) => void;
  };
  // Calls the track's layout callback by hand, as the browser would after measuring, which fills
  // in the width that positions are divided by.
  act(() => layOut({ nativeEvent: { layout: { width } } }));
  return { track, calls };
}

/** A finger as browsers tell of it; the track begins at the left edge of the page. */
const finger = (x: number, y = 1) => {
  const changedTouches = [{ identifier: 1, clientX: x, clientY: y, pageX: x, pageY: y }];
  return { changedTouches, touches: changedTouches };
};
/**
 * On a lift the finger is still among the changed touches but no longer among those on the screen.
 */
const lifted = (x: number, y = 1) => ({ ...finger(x, y), touches: [] });

test('a drag that the system ends keeps the value chosen until then', async () => {
  const { track, calls } = await show();
  fireEvent.touchStart(track, finger(100));
  fireEvent.touchMove(track, finger(900));
  fireEvent.touchCancel(track, lifted(900));
  // 900 / 200 is clamped to 1, hence 10. The cancelled end adds no further change; it only
  // completes the last one.
  expect(calls).toEqual(['start', 'change 10', 'complete 10']);
});

test('a tap sets the value, and a swipe up the page leaves it alone', async () => {
  const { track, calls } = await show();
  fireEvent.touchStart(track, finger(100));
  fireEvent.touchMove(track, finger(110, 40));
  fireEvent.touchEnd(track, lifted(130, 90));
  // The finger moved 39 down and 10 across, so this is neither a drag nor a tap.
  expect(calls).toEqual([]);
  fireEvent.touchStart(track, finger(100));
  fireEvent.touchEnd(track, lifted(102, 2));
  // The tap counts where the finger went down: 100 / 200 of the range is 5.
  expect(calls).toEqual(['start', 'change 5', 'complete 5']);
});

test('phones keep the page from scrolling under a drag, and only then', async () => {
  const hold = vi.fn();
  vi.spyOn(Platform, 'OS', 'get').mockReturnValue('android');
  const { track } = await show({}, 200, hold);
  fireEvent.touchStart(track, finger(100));
  fireEvent.touchMove(track, finger(102, 40));
  // Only 2 across so far, which does not start a drag, so the page may still scroll.
  expect(hold).not.toHaveBeenCalled();
  fireEvent.touchMove(track, finger(160, 40));
  expect(hold).toHaveBeenLastCalledWith(true);
  fireEvent.touchEnd(track, lifted(160, 40));
  expect(hold).toHaveBeenLastCalledWith(false);
});

test('a track without a width reports nothing', async () => {
  const { track, calls } = await show({}, 0);
  fireEvent.touchStart(track, finger(100));
  fireEvent.touchEnd(track, lifted(100));
  // Without a width no value can be worked out, so there is neither a change nor a completion.
  expect(calls).toEqual(['start']);
});

test('steppers and arrow keys take one step, also without a valid one', async () => {
  const { track, calls } = await show({ step: 0 });
  fireEvent.click(screen.getByRole('button', { name: t('dsControls.increase') }));
  fireEvent.keyDown(track, { key: 'ArrowLeft' });
  // A step of 0 counts as 1: from 3 to 4 and back. Neither way reports a start.
  expect(calls).toEqual(['change 4', 'complete 4', 'change 3', 'complete 3']);
});

test('a slider to be read only reports nothing', async () => {
  const { track, calls } = await show({ readOnly: true });
  fireEvent.mouseDown(track, { clientX: 100, button: 0 });
  fireEvent.keyDown(track, { key: 'End' });
  fireEvent.click(screen.getByRole('button', { name: t('dsControls.decrease') }));
  expect(calls).toEqual([]);
  // Read only is announced as disabled to assistive technology as well.
  expect(track.getAttribute('aria-disabled')).toBe('true');
});
