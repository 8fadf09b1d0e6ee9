/*
 * Draws an atlas sheet: contour lines and a grid on paper, a double frame, centred headings and a
 * legend at the foot. The hero and the legend are stacked up from the bottom, the title and the
 * records come down from the top, and the way takes the gap. Without a route, a compass rose
 * stands in the middle of that gap.
 */
import { type Block, heroBlock, recordsBlock, stackUp, titleBlock } from '../draw/blocks';
import { drawTopLine } from '../draw/brand';
import { contours } from '../draw/contours';
import { fill } from '../draw/ground';
import { BOTTOM, type Design, HEIGHT, INNER, MARGIN, type Scene, WIDTH } from '../draw/scene';
import { widthOf, write } from '../draw/text';
import { drawWay } from '../draw/way';

const BROWN = '#8A6F47';

/** A sheet of an old atlas, with the figures as its legend. */
export const paper: Design = {
  light: true,
  ground: '#F3ECDD',
  ink: '#2A2620',
  quiet: '#75694F',
  backdrop(scene) {
    const { pen } = scene;
    fill(scene, '#F3ECDD');
    pen.strokeStyle = `${BROWN}40`;
    pen.lineWidth = 2;
    for (const line of contours(scene.seed, 9)) pen.stroke(line);
    pen.strokeStyle = `${BROWN}26`;
    // A rectangle without width or height is stroked as a single line. Each begins 9 before one
    // edge and ends 9 past the other, so no line end shows.
    for (let at = 120; at < HEIGHT; at += 120) {
      pen.strokeRect(at, -9, 0, HEIGHT + 18);
      pen.strokeRect(-9, at, WIDTH + 18, 0);
    }
  },
  draw(scene) {
    const { pen, ink } = scene;
    const title = titleBlock(scene, { size: 78, align: 'center', x: WIDTH / 2 });
    const records = recordsBlock(scene, { size: 34, align: 'center', x: WIDTH / 2 });
    const hero = heroBlock(scene, { size: 210, align: 'center', x: WIDTH / 2 });
    const legend = legendBlock(scene);
    const [heroTop = 0, legendTop = 0] = stackUp(BOTTOM - 10, 50, hero, legend);
    const top = 226 + title.height + records.height;
    if (!scene.route) drawRose(scene, (top + heroTop) / 2);
    drawWay(
      scene,
      { x: MARGIN, y: top + 30, width: INNER, height: heroTop - top - 70 },
      { casing: '#FFFDF7', width: 12, streets: 0.5 },
    );
    pen.strokeStyle = ink;
    pen.lineWidth = 5;
    pen.strokeRect(44, 44, WIDTH - 88, HEIGHT - 88);
    pen.lineWidth = 2;
    pen.strokeRect(58, 58, WIDTH - 116, HEIGHT - 116);
    drawTopLine(scene);
    title.draw(226);
    records.draw(226 + title.height);
    hero.draw(heroTop);
    legend.draw(legendTop);
  },
};

/** The points of the compass, in place of a way. */
function drawRose({ pen, accent, ink }: Scene, y: number): void {
  // Even points are the long ones at quarter turns, odd ones the short ones between. Each is drawn
  // in two halves, the right dark and the left pale, but the left half of the first point,
  // straight up, takes the accent.
  for (let point = 0; point < 8; point += 1) {
    const [long, half] = point % 2 ? [110, 24] : [190, 34];
    for (const side of [-1, 1]) {
      pen.save();
      pen.translate(WIDTH / 2, y);
      pen.rotate((point * Math.PI) / 4);
      pen.beginPath();
      pen.moveTo(0, 0);
      pen.lineTo(0, -long);
      pen.lineTo(side * half * 0.7, -half);
      pen.closePath();
      pen.fillStyle = side > 0 ? ink : point === 0 ? accent : '#FFFDF7';
      pen.strokeStyle = ink;
      pen.lineWidth = 2.5;
      pen.fill();
      pen.stroke();
      pen.restore();
    }
  }
}

const ROW = 74;

/** Each figure in a line of its own, with dots from its label to its value. */
function legendBlock(scene: Scene): Block {
  const { figures, pen, quiet, rtl } = scene;
  return {
    height: figures.length * ROW,
    draw(top) {
      figures.forEach(({ label, value, unit }, at) => {
        const line = top + at * ROW + 50;
        const name = { size: 36, light: true };
        const amount = { size: 46 };
        // An empty unit is dropped before joining, so no stray space widens the text measured
        // below.
        const text = [value, unit].filter(Boolean).join(' ');
        write(scene, label, MARGIN, line, { ...name, colour: quiet });
        write(scene, text, WIDTH - MARGIN, line, { ...amount, align: 'end' });
        const from = MARGIN + widthOf(scene, label, name) + 18;
        const to = WIDTH - MARGIN - widthOf(scene, text, amount) - 18;
        pen.fillStyle = `${BROWN}99`;
        // Here x is counted from the side where the label stands and mirrored for rtl. Where label
        // and value leave no room between them, from is not below to and no dot is drawn.
        for (let x = from; x < to; x += 16) pen.fillRect(rtl ? WIDTH - x : x, line - 4, 4, 4);
      });
    },
  };
}
