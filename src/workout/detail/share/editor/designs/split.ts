/*
 * Parts the picture along a slanted edge: the accent above with title, hero and records, the dark
 * ground below with the way and the grid. The edge follows from the measured heights, so these
 * come before any painting. A transparent scene gets no accent area, and its upper text takes the
 * ink colours instead.
 */
import { gridBlock, heroBlock, recordsBlock, stackUp, titleBlock } from '../draw/blocks';
import { drawTopLine } from '../draw/brand';
import { fill } from '../draw/ground';
import { BOTTOM, type Design, INNER, MARGIN, WIDTH } from '../draw/scene';
import { drawWay } from '../draw/way';

const DARK = '#141614';

/** The accent above, the way below, parted by a line that leans as the app's sign does. */
export const split: Design = {
  ground: DARK,
  ink: '#FFFFFF',
  quiet: '#A9B0A7',
  backdrop: (scene) => fill(scene, DARK),
  draw(scene) {
    const { pen, accent, rtl, transparent, ink, quiet } = scene;
    const over = transparent
      ? { colour: ink, labelColour: quiet }
      : { colour: DARK, labelColour: '#141614CC' };
    const title = titleBlock(scene, { size: 92, colour: over.colour }, 3);
    const hero = heroBlock(scene, { size: 300, ...over });
    const records = recordsBlock(scene, { size: 34, colour: over.colour });
    const grid = gridBlock(scene, { size: 66, columns: 3 });
    const heroTop = 250 + title.height;
    const [gridTop = 0] = stackUp(BOTTOM, 0, grid);
    const used = heroTop + hero.height + records.height + 70;
    // A one-line title and a hero without records make used 250 + 108.56 + 354 + 70 = 782.56, so
    // 620 counts only where there is no hero. Without a route the edge sinks to 260 above the
    // grid, unless the text reaches lower.
    const edge = scene.route ? Math.max(620, used) : Math.max(used, gridTop - 260);
    drawWay(
      scene,
      { x: MARGIN, y: edge + 150, width: INNER, height: gridTop - edge - 200 },
      { width: 12 },
    );
    if (!transparent) {
      // The deeper end is on the side where the text starts. The way's box begins at that depth,
      // edge + 150, and so stays clear of the accent.
      const [near, far] = rtl ? [edge, edge + 150] : [edge + 150, edge];
      pen.fillStyle = accent;
      pen.beginPath();
      pen.moveTo(0, 0);
      pen.lineTo(WIDTH, 0);
      pen.lineTo(WIDTH, far);
      pen.lineTo(0, near);
      pen.fill();
    }
    const top = transparent ? {} : { colour: DARK, bars: DARK, dateColour: DARK };
    drawTopLine(scene, top);
    title.draw(236);
    hero.draw(heroTop);
    records.draw(heroTop + hero.height + 16);
    grid.draw(gridTop);
  },
};
