/*
 * Renders the map view over a stub of the native map and checks which moves reach `onMoved`. The
 * stub leaves its handler in `phone`, and each row calls that with its own flags.
 */
import { render } from '@testing-library/react';
import { expect, it, vi } from 'vitest';
import { MapView } from './map.tsx';

type Move = (event: { nativeEvent: object }) => void;

/**
 * Hoisted because the mock factories run before the rest of this module and need it.
 */
const phone = vi.hoisted(() => ({ name: '', move: (() => {}) as Move }));
vi.mock('./device', () => ({
  // A getter, so that each row's name is read when the move is judged, not when the module loads.
  get platformName() {
    return phone.name;
  },
}));
vi.mock('@maplibre/maplibre-react-native', () => ({
  Camera: () => null,
  Map({ onRegionDidChange }: { onRegionDidChange: Move }) {
    phone.move = onRegionDidChange;
    return null;
  },
}));

// The map stops following the athlete once it is moved by hand.
it.each([
  ['android', 'a finger', { userInteraction: true, animated: false }, true],
  ['android', 'the app itself', { userInteraction: true, animated: true }, false],
  ['android', 'the system', { userInteraction: false, animated: true }, false],
  ['ios', 'a finger that let it glide on', { userInteraction: true, animated: true }, true],
  ['ios', 'the app itself', { userInteraction: false, animated: true }, false],
])('knows who moved the map on %s: %s', (name, _, flags, byHand) => {
  phone.name = name;
  const moved = vi.fn();
  render(<MapView mapStyle="" ground="#000" start={{ zoom: 1 }} label="" onMoved={moved} />);
  phone.move({ nativeEvent: { ...flags, zoom: 14 } });
  expect(moved.mock.calls).toEqual(byHand ? [[14]] : []);
});
