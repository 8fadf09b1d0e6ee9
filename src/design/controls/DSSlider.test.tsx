import { act, cleanup, fireEvent, render, screen } from '@testing-library/react';
import { type ComponentProps, useState } from 'react';
import { afterEach, beforeAll, expect, test } from 'vitest';
import { loadAllTexts } from '#/locale/texts';
import { t } from '#/locale/translate';
import { DSSlider } from './DSSlider';

beforeAll(loadAllTexts);
afterEach(cleanup);

type Calls = string[];

/** Keeps the value, as a screen does, and writes down what is reported. */
function Sample({ calls, ...slider }: { calls: Calls } & Partial<ComponentProps<typeof DSSlider>>) {
  const [value, setValue] = useState(3);
  return (
    <DSSlider
      value={value}
      minimumValue={0}
      maximumValue={10}
      showSteppers
      {...slider}
      onValueChange={(next) => {
        calls.push(`change ${next}`);
        setValue(next);
      }}
      onSlidingStart={() => calls.push('start')}
      onSlidingComplete={(next) => calls.push(`complete ${next}`)}
    />
  );
}

async function show(props: Partial<ComponentProps<typeof DSSlider>> = {}, width = 200) {
  const calls: Calls = [];
  await act(async () => void render(<Sample calls={calls} {...props} />));
  const track = screen.getByRole('slider');
  // There is no layout here: the track is told its width.
  const { __reactLayoutHandler: layOut } = track as never as {
    __reactLayoutHandler: (event: unknown) => void;
  };
  act(() => layOut({ nativeEvent: { layout: { width } } }));
  return { track, calls };
}

const touch = (clientX: number, clientY = 1) => ({
  changedTouches: [{ identifier: 1, clientX, clientY }],
});

test('a drag that the system ends keeps the value chosen until then', async () => {
  const { track, calls } = await show();
  fireEvent.touchStart(track, { ...touch(100), touches: [{ identifier: 1 }] });
  fireEvent.touchMove(track, { ...touch(900), touches: [{ identifier: 1 }] });
  fireEvent.touchCancel(track, { ...touch(900), touches: [] });
  expect(calls).toEqual(['start', 'change 10', 'complete 10']);
});

test('a tap sets the value, and a swipe up the page leaves it alone', async () => {
  const { track, calls } = await show();
  const finger = { touches: [{ identifier: 1 }] };
  fireEvent.touchStart(track, { ...touch(100), ...finger });
  fireEvent.touchMove(track, { ...touch(110, 40), ...finger });
  fireEvent.touchEnd(track, { ...touch(130, 90), touches: [] });
  expect(calls).toEqual([]);
  fireEvent.touchStart(track, { ...touch(100), ...finger });
  fireEvent.touchEnd(track, { ...touch(102, 2), touches: [] });
  expect(calls).toEqual(['start', 'change 5', 'complete 5']);
});

test('a track without a width reports nothing', async () => {
  const { track, calls } = await show({}, 0);
  fireEvent.touchStart(track, { ...touch(100), touches: [{ identifier: 1 }] });
  fireEvent.touchEnd(track, { ...touch(100), touches: [] });
  expect(calls).toEqual(['start']);
});

test('steppers and arrow keys take one step, also without a valid one', async () => {
  const { track, calls } = await show({ step: 0 });
  fireEvent.click(screen.getByRole('button', { name: t('dsControls.increase') }));
  fireEvent.keyDown(track, { key: 'ArrowLeft' });
  expect(calls).toEqual(['change 4', 'complete 4', 'change 3', 'complete 3']);
});

test('a slider to be read only reports nothing', async () => {
  const { track, calls } = await show({ readOnly: true });
  fireEvent.mouseDown(track, { clientX: 100, button: 0 });
  fireEvent.keyDown(track, { key: 'End' });
  fireEvent.click(screen.getByRole('button', { name: t('dsControls.decrease') }));
  expect(calls).toEqual([]);
  expect(track.getAttribute('aria-disabled')).toBe('true');
});
