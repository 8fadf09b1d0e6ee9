export interface Pinch {
  /** How many times as far apart as at first the fingers are. */
  scale: number;
  /** The middle between them, at first and now. */
  from: number;
  to: number;
}

export type Finger = readonly [x: number, y: number];

/** Follows two fingers from where they first were. */
export function beginPinch(fingers: readonly [Finger, Finger]) {
  const middle = ([[a], [b]]: readonly [Finger, Finger]) => (a + b) / 2;
  // Fingers may begin on one spot.
  const apart = ([[ax, ay], [bx, by]]: readonly [Finger, Finger]) =>
    Math.max(1, Math.hypot(bx - ax, by - ay));
  const [from, distance] = [middle(fingers), apart(fingers)];
  return (now: readonly [Finger, Finger]): Pinch => ({
    scale: apart(now) / distance,
    from,
    to: middle(now),
  });
}
