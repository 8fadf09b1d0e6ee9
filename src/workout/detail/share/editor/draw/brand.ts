/*
 * Draws the app's name with its slanted bars on one side and the date, if there is one, on the
 * other. The word is measured first, as the place of the bars and the position for rtl depend on
 * its width.
 */
import { MARGIN, type Scene, WIDTH } from './scene';
import { widthOf, write } from './text';

interface BrandStyle {
  y?: number;
  colour?: string;
  bars?: string;
  dateColour?: string;
}

/** The name of the app, with the two leaning bars of its sign, and the date across from it. */
export function drawTopLine(scene: Scene, style: BrandStyle = {}): void {
  const { pen, rtl, date } = scene;
  const { y = 150, colour = scene.ink, bars = scene.accent, dateColour = scene.quiet } = style;
  const size = 46;
  const word = widthOf(scene, 'XELTO', { size });
  // The bars reach 6 + 15 + 31 = 52 past the word, so 54 keeps them inside the margin.
  const left = rtl ? WIDTH - MARGIN - word - 54 : MARGIN;
  pen.fillStyle = colour;
  pen.textAlign = 'left';
  pen.direction = 'ltr';
  // No font is set here: the word takes the one the pen has after widthOf.
  pen.fillText('XELTO', left, y);
  pen.fillStyle = bars;
  for (const shift of [0, 15]) {
    const x = left + word + 6 + shift;
    pen.beginPath();
    pen.moveTo(x, y);
    pen.lineTo(x + 9, y);
    pen.lineTo(x + 31, y - 33);
    pen.lineTo(x + 22, y - 33);
    pen.fill();
  }
  if (date) {
    write(scene, date, WIDTH - MARGIN, y, {
      size: 34,
      align: 'end',
      light: true,
      colour: dateColour,
    });
  }
}
