/*
 * Sets a magazine cover: a rule and the title at the top, the hero and the grid stacked up from
 * the bottom, and the way in what is left between. Heights are measured first, then the way is
 * drawn, and the text goes over it last.
 */
import { gridBlock, heroBlock, recordsBlock, stackUp, titleBlock } from '../draw/blocks';
import { drawTopLine } from '../draw/brand';
import { fill } from '../draw/ground';
import { BOTTOM, type Design, INNER, MARGIN, WIDTH } from '../draw/scene';
import { drawWay } from '../draw/way';

/** The cover of a magazine: large letters, fine rules and one spot of colour. */
export const editorial: Design = {
  light: true,
  ground: '#F6F5F1',
  ink: '#141414',
  quiet: '#66645E',
  backdrop(scene) {
    const { pen, spot, rtl } = scene;
    fill(scene, '#F6F5F1');
    pen.fillStyle = spot;
    pen.beginPath();
    // The centre lies 250 from the edge and the radius is 330, so 80 of the circle is cut off, on
    // the left for rtl.
    pen.arc(rtl ? 250 : WIDTH - 250, 1010, 330, 0, 7);
    pen.fill();
  },
  draw(scene) {
    const { pen, ink } = scene;
    const title = titleBlock(scene, { size: 132 }, 3);
    const records = recordsBlock(scene, { size: 36, colour: ink });
    const hero = heroBlock(scene, { size: 330 });
    const grid = gridBlock(scene, { size: 66, columns: 3, rule: ink });
    const [heroTop = 0, gridTop = 0] = stackUp(BOTTOM, 50, hero, grid);
    const top = 240 + title.height + records.height;
    drawWay(
      scene,
      { x: MARGIN, y: top + 30, width: INNER, height: heroTop - top - 60 },
      { colour: ink, width: 9 },
    );
    pen.fillStyle = ink;
    pen.fillRect(MARGIN, 182, INNER, 6);
    drawTopLine(scene);
    title.draw(232);
    records.draw(240 + title.height);
    hero.draw(heroTop);
    grid.draw(gridTop);
  },
};
