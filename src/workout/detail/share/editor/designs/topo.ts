/*
 * Strokes contour lines in a slanting neon gradient, dims them towards the top and the bottom, and
 * centres the column over them. The paths belong to a store inside contours that hands them out
 * again, so they are stroked here and not changed.
 */
import { gridBlock, heroBlock, recordsBlock, titleBlock } from '../draw/blocks';
import { drawColumn } from '../draw/column';
import { contours } from '../draw/contours';
import { fill, shine } from '../draw/ground';
import { type Design, HEIGHT, WIDTH } from '../draw/scene';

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
    // The grid takes only the alignment, not x: it centres each figure in its own column, and this
    // x would start its first column in the middle of the picture.
    const center = { align: 'center', x: WIDTH / 2 } as const;
    drawColumn(scene, {
      title: titleBlock(scene, { size: 84, ...center }),
      records: recordsBlock(scene, { size: 34, ...center }),
      hero: heroBlock(scene, { size: 230, ...center }),
      grid: gridBlock(scene, { size: 66, columns: 3, align: 'center' }),
      way: { colour: scene.accent, glow: scene.accent, casing: '#07070C', width: 12 },
    });
  },
};
