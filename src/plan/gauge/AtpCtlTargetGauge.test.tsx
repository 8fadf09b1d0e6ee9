import { cleanup, fireEvent, render, screen } from '@testing-library/react';
import { afterEach, expect, test, vi } from 'vitest';
import { AtpCtlTargetGauge } from './AtpCtlTargetGauge';
import { gaugePolar } from './geometry';

afterEach(cleanup);

/** On the ring, at so many degrees from its top; or as far from the centre as told. */
const at = (degrees: number, distance = 76) => {
  const { x, y } = gaugePolar(100, 100, distance, degrees);
  return [x, y] as const;
};

/** Leads a finger over a dial of 60 to 300, 200 wide, that stands at 180: its knob is at the left. */
function touched(...places: (readonly [x: number, y: number])[]) {
  const onChange = vi.fn();
  render(
    <AtpCtlTargetGauge {...{ onChange }} value={180} min={60} max={300} size={200} label="" />,
  );
  const dial = screen.getByRole('slider');
  const tell = (
    type: 'touchStart' | 'touchMove' | 'touchEnd',
    [x, y]: readonly [number, number],
  ) => {
    const finger = { identifier: 1, clientX: x, clientY: y, pageX: x, pageY: y };
    fireEvent[type](dial, {
      changedTouches: [finger],
      touches: type === 'touchEnd' ? [] : [finger],
    });
  };
  const [first = at(0), ...rest] = places;
  tell('touchStart', first);
  for (const place of rest) tell('touchMove', place);
  tell('touchEnd', rest.at(-1) ?? first);
  return onChange.mock.calls.flat();
}

test.each([
  ['a drag that begins at the knob turns it', [at(265), at(300), at(360)], [260]],
  ['so does one that leaves the ring', [at(275), at(180, 400)], [100]],
  ['a tap on the ring brings the knob there', [at(0)], [260]],
  ['a scroll that begins on the ring changes nothing', [at(0), at(0, 40), at(0, 10)], []],
  ['neither does a tap in the middle', [at(0, 10)], []],
])('%s', (_, places, chosen) => {
  expect(touched(...places)).toEqual(chosen);
});
