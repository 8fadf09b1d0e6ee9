/*
 * Stacks title, records, hero and grid on the bottom line and keeps the middle of the picture
 * free, with the way small in the upper corner across from where the text starts. The backdrop is
 * a fade from blue to brown with a warm glow.
 */
import { gridBlock, heroBlock, recordsBlock, stackUp, titleBlock } from '../draw/blocks';
import { drawTopLine } from '../draw/brand';
import { fade, fill, shine } from '../draw/ground';
import { BOTTOM, type Design, MARGIN, WIDTH } from '../draw/scene';
import { drawWay } from '../draw/way';

/** Leaves the room to the photo and keeps to its lower edge. */
export const photo: Design = {
  ground: '#0E1413',
  ink: '#FFFFFF',
  quiet: '#E6EAE8',
  backdrop(scene) {
    fill(
      scene,
      fade(scene, [
        [0, '#12303A'],
        [0.4, '#3D6A70'],
        [0.62, '#B98A66'],
        [0.8, '#4A2C2A'],
        [1, '#170F12'],
      ]),
    );
    shine(scene, 760, 1010, 640, '#FFD9A0', 0.7);
  },
  draw(scene) {
    const title = titleBlock(scene, { size: 70 });
    const records = recordsBlock(scene, { size: 34, colour: scene.ink });
    const hero = heroBlock(scene, { size: 180 });
    const grid = gridBlock(scene, { size: 62, columns: 3, rule: scene.accent });
    // The tops come back in the order the blocks went in. An absent block takes neither height nor
    // gap: without records, the title ends 34 above the hero.
    const [titleTop = 0, recordsTop = 0, heroTop = 0, gridTop = 0] = stackUp(
      BOTTOM,
      34,
      title,
      records,
      hero,
      grid,
    );
    const x = scene.rtl ? MARGIN : WIDTH - MARGIN - 300;
    drawWay(
      scene,
      { x, y: 200, width: 300, height: 360 },
      { colour: scene.ink, width: 7, streets: 0.35 },
    );
    drawTopLine(scene);
    title.draw(titleTop);
    records.draw(recordsTop);
    hero.draw(heroTop);
    grid.draw(gridTop);
  },
};
