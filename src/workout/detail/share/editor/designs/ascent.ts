/*
 * Paints an evening sky with a low sun and five mountain ranges, and lays the workout's column of
 * figures over it. The ranges go from far to near, so that each covers the foot of the one before.
 * The seed decides their outlines, so a scene keeps its mountains.
 */
import { gridBlock, heroBlock, recordsBlock, titleBlock } from '../draw/blocks';
import { drawColumn } from '../draw/column';
import { chance, fade, fill, shine } from '../draw/ground';
import { type Design, HEIGHT, type Scene, WIDTH } from '../draw/scene';

/** From the farthest range to the nearest. */
const RANGES = ['#8C5A8E', '#64437C', '#432F63', '#291F47', '#16122C'];

/** Ranges of mountains in the last light. */
export const ascent: Design = {
  ground: '#16122C',
  ink: '#FFF8F2',
  quiet: '#E3CFDD',
  backdrop(scene) {
    const { pen, spot, seed } = scene;
    fill(
      scene,
      fade(scene, [
        [0, '#241B4B'],
        [0.3, '#6B3F7D'],
        [0.52, '#E0836F'],
        [0.62, '#F7BE85'],
      ]),
    );
    shine(scene, 720, 860, 620, '#FFE3B0', 0.75);
    pen.fillStyle = spot;
    pen.beginPath();
    pen.arc(720, 900, 120, 0, 7);
    pen.fill();
    RANGES.forEach((colour, at) => {
      // Each range lies 96 lower and rises 18 less than the last: the first stands at 1010 with a
      // rise of 190, the fifth at 1394 with 118.
      drawRange(scene, seed + at, 1010 + at * 96, 190 - at * 18, colour);
    });
  },
  draw(scene) {
    drawColumn(scene, {
      title: titleBlock(scene, { size: 80 }),
      records: recordsBlock(scene, { size: 34, colour: scene.ink }),
      hero: heroBlock(scene, { size: 230 }),
      grid: gridBlock(scene, { size: 66, columns: 3 }),
      way: { colour: scene.ink, width: 8, streets: 0.3 },
      lowest: 960,
    });
  },
};

/** A jagged line with its mountains: each half of it is broken anew in its middle. */
function drawRange({ pen }: Scene, seed: number, line: number, rise: number, colour: string): void {
  const next = chance(seed * 7 + 3);
  let heights = [next(), next(), next(), next(), next()];
  // Five heights become 9, 17, 33, 65, 129 and, as 129 is still below 130, 257. The shift of a new
  // middle begins at up to 0.25 either way and shrinks by 0.52 a pass, so the late passes only
  // roughen the edge.
  for (let rough = 0.5; heights.length < 130; rough *= 0.52) {
    heights = heights.flatMap((height, at) => {
      const after = heights[at + 1];
      return after === undefined
        ? [height]
        : [height, (height + after) / 2 + (next() - 0.5) * rough];
    });
  }
  const range = new Path2D();
  range.moveTo(0, HEIGHT);
  heights.forEach((height, at) => {
    range.lineTo((at / (heights.length - 1)) * WIDTH, line - height * rise);
  });
  range.lineTo(WIDTH, HEIGHT);
  pen.fillStyle = colour;
  pen.fill(range);
}
