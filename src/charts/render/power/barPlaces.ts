import { isFiniteNumber } from '#/design/kit/plot';
import { clamp } from '#/platform/clamp';
import type { PowerProfileBar, PowerProfileGroup } from '../data/powerProfile';

export interface PowerBarPlace {
  group: PowerProfileGroup;
  bar: PowerProfileBar;
  index: number;
  /** The bar's left side. */
  x: number;
  width: number;
}

/** Sizes are told for a drawing 1000 wide. */
const UNITS = 1000;
const GAP = 5;
const COLUMN_GAP = 14;
const WIDEST = 0.72;

/** A column for each group, its bars side by side in the middle. */
export function powerBarPlaces(
  groups: readonly PowerProfileGroup[],
  drawingWidth: number,
): PowerBarPlace[] {
  const unit = drawingWidth / UNITS;
  const column = UNITS / groups.length;
  const room = column - COLUMN_GAP;
  return groups.flatMap((group, at) => {
    const count = group.bars.length;
    const gaps = GAP * (count - 1);
    const width = Math.min((room - gaps) / count, WIDEST * room);
    const first = column * (at + 0.5) - (count * width + gaps) / 2;
    return group.bars.map((bar, index) => ({
      group,
      bar,
      index,
      x: (first + index * (width + GAP)) * unit,
      width: Math.max(1, width * unit),
    }));
  });
}

/** Scores run from 0 at the bottom to 100 at the top. */
export const scoreY = (score: number, height: number): number =>
  height * (1 - (isFiniteNumber(score) ? clamp(score, 0, 100) : 0) / 100);

/** The first of the best. */
export const bestBar = (bars: readonly PowerProfileBar[]): PowerProfileBar | undefined =>
  bars.reduce<PowerProfileBar | undefined>(
    (best, bar) => (best && best.wkg >= bar.wkg ? best : bar),
    undefined,
  );
