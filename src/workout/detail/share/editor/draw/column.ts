import { type Block, stackUp } from './blocks';
import { drawTopLine } from './brand';
import { BOTTOM, INNER, MARGIN, type Scene } from './scene';
import { drawWay, type WayStyle } from './way';

interface Column {
  title: Block;
  records: Block;
  hero: Block;
  grid: Block;
  way: WayStyle;
  /** Where the title begins. */
  top?: number;
  /** Between the hero and the grid. */
  gap?: number;
  /** What stays free above and below the way. */
  room?: [above: number, below: number];
  /** The way and its room end here, however low the figures begin. */
  lowest?: number;
}

/** The title and the records above, the figures at the foot, and the way between them. */
export function drawColumn(scene: Scene, column: Column): void {
  const { title, records, hero, grid, way } = column;
  const { top = 226, gap = 46, room = [40, 40], lowest = BOTTOM } = column;
  const [above, below] = room;
  const [heroTop = 0, gridTop = 0] = stackUp(BOTTOM, gap, hero, grid);
  const recordsTop = top + title.height;
  const y = recordsTop + records.height + above;
  const height = Math.min(heroTop, lowest) - below - y;
  drawWay(scene, { x: MARGIN, y, width: INNER, height }, way);
  drawTopLine(scene);
  title.draw(top);
  records.draw(recordsTop);
  hero.draw(heroTop);
  grid.draw(gridTop);
}
