import type { RecorderMetric } from './metrics';

const MARGIN = 16;
export const GRID_GAP = 6;
/** What the caption takes of a cell's height. */
const CAPTION = 26;
/** Up to here a mark beside the caption takes no more. */
const LOW_MARK = 18;

export interface GridPage {
  width: number;
  height: number;
  focus: boolean;
}

/** Cuts the figures into rows: the two large ones, then as many side by side as there is room for. */
export function metricRows(
  { first, others }: { first: RecorderMetric[]; others: RecorderMetric[] },
  { width, height, focus }: GridPage,
): { rows: RecorderMetric[][]; rowHeight: number } {
  const columns = focus && width >= 480 && width > 1.15 * height ? 4 : 2;
  const rows = [first];
  for (let at = 0; at < others.length; at += columns) rows.push(others.slice(at, at + columns));
  const room = (height - MARGIN - GRID_GAP * (rows.length - 1)) / rows.length;
  return { rows, rowHeight: Math.max(focus ? 44 : 72, room) };
}

export const markSize = (large: boolean, rowHeight: number): number =>
  large && rowHeight >= 90 ? 23 : LOW_MARK;

/** The largest type in which the value fits its cell. */
export function valueSize(
  value: string,
  cells: number,
  rowHeight: number,
  { width, focus }: GridPage,
  mark: number,
): number {
  const cellWidth = (width - MARGIN - GRID_GAP * (cells - 1)) / cells;
  const excess = Math.max(0, mark - LOW_MARK);
  return Math.min(
    focus ? 92 : 68,
    (rowHeight - CAPTION - excess) / 1.4,
    Math.max(12, (cellWidth - 14) / Math.max(1, 0.65 * value.length)),
  );
}
