import { chance } from './ground';
import { HEIGHT, WIDTH } from './scene';

const CELL = 24;
const COLUMNS = WIDTH / CELL;
const ROWS = HEIGHT / CELL;

/** A landscape of hills: the height at each corner of a grid, as waves of chance. */
function landscape(seed: number): (column: number, row: number) => number {
  const next = chance(seed);
  const waves = Array.from({ length: 7 }, (_, at) => {
    const turn = next() * Math.PI;
    const length = 0.05 + 0.035 * at * next() + 0.02 * at;
    return [Math.cos(turn) * length, Math.sin(turn) * length, next() * 7, 1 / (1 + at * 0.6)];
  });
  return (column, row) =>
    waves.reduce(
      (sum, [x = 0, y = 0, shift = 0, height = 0]) =>
        sum + Math.sin(column * x + row * y + shift) * height,
      0,
    );
}

/** The corners of a cell in turn, each with the next one. */
const SIDES = [
  [0, 0, 1, 0],
  [1, 0, 1, 1],
  [1, 1, 0, 1],
  [0, 1, 0, 0],
] as const;

const known = new Map<number, Path2D[]>();

/** The lines of equal height in a landscape, from the valleys to the tops. */
export function contours(seed: number, levels: number): Path2D[] {
  const kept = known.get(seed * 100 + levels);
  if (kept) return kept;
  const heightAt = landscape(seed);
  const heights = Array.from({ length: (COLUMNS + 1) * (ROWS + 1) }, (_, at) =>
    heightAt(at % (COLUMNS + 1), Math.floor(at / (COLUMNS + 1))),
  );
  const of = (column: number, row: number) => heights[row * (COLUMNS + 1) + column] ?? 0;
  const lines = Array.from({ length: levels }, (_, level) => {
    const height = -2.4 + (4.8 * (level + 0.5)) / levels;
    const line = new Path2D();
    for (let row = 0; row < ROWS; row += 1)
      for (let column = 0; column < COLUMNS; column += 1) {
        let begun = false;
        for (const [x1, y1, x2, y2] of SIDES) {
          const [from, to] = [of(column + x1, row + y1), of(column + x2, row + y2)];
          if (from < height === to < height) continue;
          const part = (height - from) / (to - from);
          const x = (column + x1 + (x2 - x1) * part) * CELL;
          const y = (row + y1 + (y2 - y1) * part) * CELL;
          if (begun) line.lineTo(x, y);
          else line.moveTo(x, y);
          begun = !begun;
        }
      }
    return line;
  });
  known.set(seed * 100 + levels, lines);
  return lines;
}
