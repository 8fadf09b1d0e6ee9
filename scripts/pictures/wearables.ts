/*
 * Draws one picture of a watch and a ring as SVG text. `gradient` hands each shape its paint
 * through a callback, and the shapes are joined from back to front: the face has to follow the
 * strap to cover its middle, and the bright lines and dots come after what they lie on.
 */
import { LIME, WHITE } from './brand.ts';
import { disc, gradient, line, type Picture, type Point, panel, stroke, svg } from './draw.ts';

const FRAME: Point = [640, 440];

/**
 * Swings 46 up and 46 down from a rest at 222, within the face around x 220.
 */
const pulse: Point[] = [
  [150, 222],
  [188, 222],
  [206, 176],
  [232, 268],
  [250, 222],
  [290, 222],
];

/** A watch on its strap, and a ring beside it; nothing behind them. */
function wearables(): string {
  const edge = `stroke="${WHITE}" stroke-opacity="0.4" stroke-width="3"`;
  const strap = gradient(
    [
      [0, '#3C4845'],
      [0.5, '#1E2624'],
      [1, '#3C4845'],
    ],
    (fill) => panel([160, 14], [120, 412], 34, `fill="${fill}"`),
  );
  const face = gradient(
    [
      [0, '#2A3431'],
      [1, '#0F1413'],
    ],
    (fill) => `<circle cx="220" cy="220" r="112" fill="${fill}" ${edge}/>`,
  );
  // Only the outline is painted, 34 wide, so the hole stays transparent.
  const ring = gradient(
    [
      [0, '#E4E8E6'],
      [0.45, '#6E7A76'],
      [1, '#2B3431'],
    ],
    (fill) =>
      `<ellipse cx="474" cy="252" rx="84" ry="96" fill="none" stroke="${fill}" stroke-width="34"/>`,
  );
  return (
    strap +
    face +
    stroke('M132 220A88 88 0 0 1 292 170', LIME, { width: 7, opacity: 0.9 }) +
    stroke(line(pulse), LIME, { width: 6 }) +
    ring +
    stroke('M404 212A74 86 0 0 1 452 172', WHITE, { width: 5, opacity: 0.7 }) +
    disc([474, 332], 6, LIME) +
    disc([496, 328], 4, LIME, 0.6)
  );
}

export const wearablePictures: Picture[] = [
  { name: 'ring-wearables.webp', width: 640, drawing: svg(FRAME, wearables()) },
];
