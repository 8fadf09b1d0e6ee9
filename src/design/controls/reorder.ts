import { clamp } from '#/platform/clamp';

/** Where a row of a list stands in it. */
export interface RowBox {
  top: number;
  height: number;
}

export function moveItem<Item>(items: readonly Item[], from: number, to: number): Item[] {
  const moved = [...items];
  if (from < 0 || from >= items.length || to < 0 || to >= items.length) return moved;
  moved.splice(to, 0, ...moved.splice(from, 1));
  return moved;
}

const middle = ({ top, height }: RowBox): number => top + height / 2;
const bottom = ({ top, height }: RowBox): number => top + height;

/** How far a lifted row can be carried without leaving the list. */
export function holdInside(rows: readonly RowBox[], from: number, carried: number): number {
  const row = rows[from];
  const [first, last] = [rows[0], rows.at(-1)];
  if (!row || !first || !last) return 0;
  return clamp(carried, first.top - row.top, bottom(last) - bottom(row));
}

/** The place of a row that is carried so far: it has passed the rows whose middle it covers. */
export function placeOf(rows: readonly RowBox[], from: number, carried: number): number {
  const row = rows[from];
  if (!row) return from;
  const passed = rows.filter((other, at) =>
    at < from
      ? middle(other) < row.top + carried
      : at > from && middle(other) < bottom(row) + carried,
  );
  return passed.length;
}

/** The room that a row takes together with the gap to the next one. */
function roomOf(rows: readonly RowBox[], at: number): number {
  const [before, row, after] = [rows[at - 1], rows[at], rows[at + 1]];
  if (!row) return 0;
  if (after) return after.top - row.top;
  return before ? bottom(row) - bottom(before) : row.height;
}

/** How far each row stands from its place while one is carried from one place to another. */
export function shifts(rows: readonly RowBox[], from: number, to: number): number[] {
  const room = roomOf(rows, from);
  const moved = rows.map((_, at) => {
    if (at > from && at <= to) return -room;
    return at < from && at >= to ? room : 0;
  });
  const passed = rows.map((_, at) => (moved[at] ? roomOf(rows, at) : 0));
  const way = passed.reduce((sum, each) => sum + each, 0);
  moved[from] = to > from ? way : -way;
  return moved;
}

/** So close to an edge the list scrolls along, the faster the closer. */
const EDGE = 64;
const SLOWEST = 260;

/** Points a second by which a view scrolls while something is carried at this height. */
export function edgeSpeed(finger: number, view: RowBox): number {
  const above = view.top + EDGE - finger;
  const below = finger - (bottom(view) - EDGE);
  const beyond = Math.min(EDGE, Math.max(above, below));
  if (beyond <= 0) return 0;
  const speed = SLOWEST * (1 + (3 * beyond) / EDGE);
  return above > below ? -speed : speed;
}
