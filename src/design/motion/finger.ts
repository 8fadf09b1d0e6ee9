import type { NativeTouchEvent } from 'react-native';

type Touch = Pick<NativeTouchEvent, 'pageX' | 'pageY' | 'locationX' | 'locationY'>;

interface Place {
  x: number;
  y: number;
}

/** A finger in the view that it came down on. */
export interface Finger {
  start: Place;
  placeOf: (touch: Touch) => Place;
  /** Whether it has gone no further than a tap does. */
  taps: (touch: Touch) => boolean;
}

/**
 * Takes a finger where it comes down. Android tells later places in whatever view lies under it by
 * then, so only the way over the screen leads to them. What stands turned by a quarter, clockwise, has
 * its first axis down the screen.
 */
export function followFinger(first: Touch, turned = false): Finger {
  const start = { x: first.locationX, y: first.locationY };
  const { pageX, pageY } = first;
  return {
    start,
    placeOf(touch) {
      const [right, down] = [touch.pageX - pageX, touch.pageY - pageY];
      return turned
        ? { x: start.x + down, y: start.y - right }
        : { x: start.x + right, y: start.y + down };
    },
    taps: (touch) => isTap(touch.pageX - pageX, touch.pageY - pageY),
  };
}

/** How far a tap may go between its beginning and its end. */
const TAP_SLACK = 8;

export const isTap = (dx: number, dy: number): boolean => Math.hypot(dx, dy) <= TAP_SLACK;
