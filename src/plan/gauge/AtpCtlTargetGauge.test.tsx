/*
 * Drives the dial with simulated touches and checks which numbers reach onChange. `at` turns an
 * angle into a point, showDial renders the dial and keeps track of the fingers, and touched plays
 * one finger's whole way from start to end. The expected lists hold the calls in order, so an
 * empty one means that onChange wasn't called.
 */
import { fireEvent, render, screen } from '@testing-library/react';
import { expect, test, vi } from 'vitest';
import { AtpCtlTargetGauge } from './AtpCtlTargetGauge';
import { gaugePolar } from './geometry';

/** On the ring, at so many degrees from its top; or as far from the centre as told. */
const at = (degrees: number, distance = 76) => {
  // The dial is 200 wide, so its centre is at 100, 100 and its ring at 0.38 * 200 = 76.
  const { x, y } = gaugePolar(100, 100, distance, degrees);
  return [x, y] as const;
};

type Place = ReturnType<typeof at>;

/** A dial of 60 to 300, 200 wide, that stands at 180: its knob is at the left. */
function showDial() {
  const onChange = vi.fn();
  render(
    <AtpCtlTargetGauge onChange={onChange} value={180} min={60} max={300} size={200} label="" />,
  );
  const dial = screen.getByRole('slider');
  // The fingers that are down now. A touch event lists them all in `touches`, and the one it is
  // about in `changedTouches`; a lifted finger is no longer among the former.
  const fingers = new Map<number, object>();
  const tell = (type: 'touchStart' | 'touchMove' | 'touchEnd', [x, y]: Place, identifier = 1) => {
    const finger = { identifier, target: dial, clientX: x, clientY: y, pageX: x, pageY: y };
    if (type === 'touchEnd') fingers.delete(identifier);
    else fingers.set(identifier, finger);
    fireEvent[type](dial, { changedTouches: [finger], touches: [...fingers.values()] });
  };
  return { tell, chosen: () => onChange.mock.calls.flat() };
}

/** Leads a finger over it. */
function touched(...places: Place[]) {
  const { tell, chosen } = showDial();
  const [first = at(0), ...rest] = places;
  tell('touchStart', first);
  for (const place of rest) tell('touchMove', place);
  // The finger lifts where it last was, which for a tap is where it came down.
  tell('touchEnd', rest.at(-1) ?? first);
  return chosen();
}

// The arc starts at 135 degrees and spans 270. A finger led to the top stands at 360, so (360 -
// 135) / 270 = 0.833 and 60 + 0.833 * 240 = 260. At 180 degrees it is 45 / 270, which gives 100,
// however far out the finger is.
test.each([
  ['a drag that begins at the knob turns it', [at(265), at(300), at(360)], [260]],
  ['so does one that leaves the ring', [at(275), at(180, 400)], [100]],
  ['a tap on the ring brings the knob there', [at(0)], [260]],
  ['a scroll that begins on the ring changes nothing', [at(0), at(0, 40), at(0, 10)], []],
  ['neither does a tap in the middle', [at(0, 10)], []],
])('%s', (_, places, chosen) => {
  expect(touched(...places)).toEqual(chosen);
});

// The second finger comes down on the ring and moves, yet the result is the 260 of the first one,
// and onChange is called once.
test('another finger that rests on the dial has no say', () => {
  const { tell, chosen } = showDial();
  tell('touchStart', at(270));
  tell('touchMove', at(300));
  tell('touchStart', at(180), 2);
  tell('touchMove', at(182), 2);
  tell('touchMove', at(360));
  tell('touchEnd', at(360));
  tell('touchEnd', at(182), 2);
  expect(chosen()).toEqual([260]);
});
