/*
 * Shows effort as 56 bars between the headline and the grid or, where nothing was measured, gives
 * that room to the way or to fading rings. The chart gets the height that the measured blocks
 * leave free. With bars, the way moves to a small box in an upper corner; for a route the title
 * and the hero stay narrow to leave that corner open.
 */
import { mean } from '#/workout-model/numbers';
import { gridBlock, heroBlock, recordsBlock, stackUp, titleBlock } from '../draw/blocks';
import { drawTopLine } from '../draw/brand';
import { fade, fill, shine } from '../draw/ground';
import { BOTTOM, type Design, INNER, MARGIN, type Scene, WIDTH } from '../draw/scene';
import { drawWay } from '../draw/way';
import type { Box } from '../route';

const BARS = 56;

/** How hard the workout was from its start to its end. */
export const effort: Design = {
  ground: '#101211',
  ink: '#FFFFFF',
  quiet: '#A6ADA4',
  backdrop(scene) {
    fill(
      scene,
      fade(scene, [
        [0, '#191C1A'],
        [1, '#0B0D0C'],
      ]),
    );
    shine(scene, WIDTH / 2, 1180, 900, scene.accent, 0.13);
  },
  draw(scene) {
    const title = titleBlock(scene, { size: 64, width: scene.route ? 600 : INNER });
    const records = recordsBlock(scene, { size: 34 });
    const hero = heroBlock(scene, {
      size: 290,
      width: scene.route ? 620 : INNER,
      colour: scene.accent,
    });
    const grid = gridBlock(scene, { size: 84, columns: 2, rule: '#FFFFFF24' });
    const [gridTop = 0] = stackUp(BOTTOM, 0, grid);
    const heroTop = 236 + title.height;
    const top = heroTop + hero.height + records.height;
    const chart = { x: MARGIN, y: top + 60, width: INNER, height: gridTop - top - 130 };
    const bars = scene.effort.length > 0;
    if (bars) drawBars(scene, chart);
    else if (!scene.route) drawEchoes(scene, chart);
    const corner = {
      x: scene.rtl ? MARGIN : WIDTH - MARGIN - 250,
      y: 230,
      width: 250,
      height: 330,
    };
    drawWay(scene, bars ? corner : chart, {
      colour: scene.ink,
      width: bars ? 6 : 10,
      streets: 0.3,
    });
    drawTopLine(scene);
    title.draw(226);
    hero.draw(heroTop);
    records.draw(heroTop + hero.height + 16);
    grid.draw(gridTop);
  },
};

/** Rings that spread and fade, where nothing was measured. */
function drawEchoes({ pen, accent }: Scene, { x, y, width, height }: Box): void {
  pen.strokeStyle = accent;
  pen.lineWidth = 4;
  for (let ring = 1; ring <= 9; ring += 1) {
    pen.globalAlpha = 1 - ring / 10;
    pen.beginPath();
    // The ninth radius is 0.495 of the shorter side, so the rings nearly fill the box across.
    pen.arc(x + width / 2, y + height / 2, ring * Math.min(width, height) * 0.055, 0, 7);
    pen.stroke();
  }
  pen.globalAlpha = 1;
}

function drawBars({ pen, effort, accent, ink }: Scene, { x, y, width, height }: Box): void {
  // Samples are shared out evenly, at least one to a bar, so mean gets no empty part. With 100
  // samples per is about 1.79 and bar 1 takes samples 1 and 2; with 28 it is 0.5, and bars 0 and 1
  // both take sample 0.
  const per = effort.length / BARS;
  const values = Array.from({ length: BARS }, (_, at) => {
    const part = effort.slice(
      Math.floor(at * per),
      Math.max(Math.floor(at * per) + 1, Math.floor((at + 1) * per)),
    );
    return mean(part);
  });
  // The 1 keeps the divisions below from being by zero when all values are 0.
  const highest = Math.max(...values, 1);
  const step = width / BARS;
  values.forEach((value, at) => {
    const tall = Math.max(step * 0.6, (value / highest) * height);
    const bar = new Path2D();
    bar.roundRect(x + at * step + step * 0.2, y + height - tall, step * 0.6, tall, step * 0.3);
    pen.fillStyle = value === highest ? ink : accent;
    // Half the highest value gives about 0.52, from 0.25 + 0.75 * 0.354. Bars that tie for the
    // highest are all drawn in full ink.
    pen.globalAlpha = value === highest ? 1 : 0.25 + 0.75 * (value / highest) ** 1.5;
    pen.fill(bar);
  });
  pen.globalAlpha = 1;
}
