import { gridBlock, heroBlock, recordsBlock, stackUp, titleBlock } from '../draw/blocks';
import { drawTopLine } from '../draw/brand';
import { contours } from '../draw/contours';
import { fill, shine } from '../draw/ground';
import { BOTTOM, type Design, HEIGHT, INNER, MARGIN, WIDTH } from '../draw/scene';
import { drawWay } from '../draw/way';

/** The lines of a landscape as neon tubes. */
export const topo: Design = {
  ground: '#07070C',
  ink: '#FFFFFF',
  quiet: '#B4B4CC',
  backdrop(scene) {
    const { pen, accent, seed } = scene;
    fill(scene, '#07070C');
    const neon = pen.createLinearGradient(0, 0, WIDTH, HEIGHT);
    neon.addColorStop(0, accent);
    neon.addColorStop(0.5, '#7A5CFF');
    neon.addColorStop(1, '#FF4FA3');
    pen.strokeStyle = neon;
    contours(seed + 11, 16).forEach((line, at) => {
      pen.globalAlpha = 0.1;
      pen.lineWidth = 14;
      pen.stroke(line);
      pen.globalAlpha = at % 4 ? 0.5 : 0.9;
      pen.lineWidth = at % 4 ? 2.5 : 4;
      pen.stroke(line);
    });
    pen.globalAlpha = 1;
    shine(scene, WIDTH / 2, 1750, 950, '#07070C', 0.95);
    shine(scene, WIDTH / 2, 180, 800, '#07070C', 0.9);
  },
  draw(scene) {
    const center = { align: 'center', x: WIDTH / 2 } as const;
    const title = titleBlock(scene, { size: 84, ...center });
    const records = recordsBlock(scene, { size: 34, ...center });
    const hero = heroBlock(scene, { size: 230, ...center });
    const grid = gridBlock(scene, { size: 66, columns: 3, align: 'center' });
    const [heroTop = 0, gridTop = 0] = stackUp(BOTTOM, 46, hero, grid);
    const top = 226 + title.height + records.height;
    drawWay(
      scene,
      { x: MARGIN, y: top + 40, width: INNER, height: heroTop - top - 80 },
      { colour: scene.accent, glow: scene.accent, casing: '#07070C', width: 12 },
    );
    drawTopLine(scene);
    title.draw(226);
    records.draw(226 + title.height);
    hero.draw(heroTop);
    grid.draw(gridTop);
  },
};
