import type { Figure } from '../figures';
import { INNER, MARGIN, type Scene, WIDTH } from './scene';
import { across, linesOf, type TextStyle, widthOf, write } from './text';

/** A part of the layout that knows its height before it has a place. */
export interface Block {
  height: number;
  draw(top: number): void;
}

interface BlockStyle extends TextStyle {
  /** Where it begins, is centred or ends, by its alignment. */
  x?: number;
}

const NOTHING: Block = { height: 0, draw: () => undefined };

const LINE = 1.18;

export function titleBlock(scene: Scene, style: BlockStyle, most = 2): Block {
  if (!scene.title) return NOTHING;
  const { size, x = MARGIN, width = INNER } = style;
  const lines = linesOf(scene, scene.title, { ...style, width }, most);
  return {
    height: size * LINE * lines.length,
    draw(top) {
      lines.forEach((line, at) => {
        write(scene, line, x, top + size * (0.9 + at * LINE), { ...style, width });
      });
    },
  };
}

interface FigureStyle extends BlockStyle {
  /** Of the label and of the unit. */
  labelColour?: string;
}

/** A figure with its label above. */
function figureBlock(scene: Scene, figure: Figure, style: FigureStyle): Block {
  const { label, value, unit } = figure;
  const { size, x = MARGIN, width = INNER, align = 'start', colour = scene.ink } = style;
  const { labelColour = scene.quiet } = style;
  const labelSize = Math.max(28, size * 0.24);
  const unitStyle = { size: size * 0.36, light: true, colour: labelColour };
  const gap = unit ? size * 0.1 : 0;
  const whole = widthOf(scene, value, { size }) + gap + widthOf(scene, unit, unitStyle);
  const scale = Math.min(1, width / whole);
  const place = { start: 0, center: 0.5, end: 1 }[align] * whole * scale;
  return {
    height: labelSize * 1.5 + size * 0.82,
    draw(top) {
      const line = top + labelSize * 1.5 + size * 0.76;
      write(scene, label, x, top + labelSize, {
        size: labelSize,
        align,
        width,
        light: true,
        colour: labelColour,
      });
      write(scene, value, x - place, line, { size: size * scale, colour });
      const unitStart = x - place + (widthOf(scene, value, { size }) + gap) * scale;
      write(scene, unit, unitStart, line, { ...unitStyle, size: unitStyle.size * scale });
    },
  };
}

export const heroBlock = (scene: Scene, style: FigureStyle): Block =>
  scene.hero ? figureBlock(scene, scene.hero, style) : NOTHING;

interface GridStyle extends FigureStyle {
  columns: number;
  gap?: number;
  /** The colour of a line above each row. */
  rule?: string;
}

/** The other figures, in columns of equal width. */
export function gridBlock(scene: Scene, style: GridStyle): Block {
  const { figures, pen, rtl } = scene;
  const { x = MARGIN, width = INNER, gap = 44, rule, align = 'start' } = style;
  if (figures.length === 0) return NOTHING;
  // The last row shall not be left with one figure where the others can make room.
  const columns = Math.ceil(figures.length / Math.ceil(figures.length / style.columns));
  const column = width / columns;
  const inset = align === 'center' ? column / 2 : 0;
  const blocks = figures.map((figure, at) =>
    figureBlock(scene, figure, {
      ...style,
      x: x + (at % columns) * column + inset,
      width: column - 40,
    }),
  );
  const row = (blocks[0]?.height ?? 0) + gap;
  const ruled = rule ? gap * 0.6 : 0;
  return {
    height: Math.ceil(figures.length / columns) * row - gap + ruled,
    draw(top) {
      blocks.forEach((block, at) => {
        const y = top + Math.floor(at / columns) * row;
        if (rule && at % columns === 0) {
          pen.fillStyle = rule;
          pen.fillRect(rtl ? WIDTH - x - width : x, y, width, 2);
        }
        block.draw(y + ruled);
      });
    },
  };
}

/** How many yearly records the workout broke, behind a star. */
export function recordsBlock(scene: Scene, style: BlockStyle): Block {
  const { records, accent, pen } = scene;
  if (!records) return NOTHING;
  const { size, x = MARGIN, align = 'start', colour = accent } = style;
  const room = size * 1.2;
  const start = align === 'center' ? x - (widthOf(scene, records, style) + room) / 2 : x;
  return {
    height: size * 1.6,
    draw(top) {
      write(scene, records, start + room, top + size, { size, colour });
      const middle = across(scene, start + size * 0.45);
      pen.beginPath();
      for (let point = 0; point < 10; point += 1) {
        const reach = size * (point % 2 ? 0.2 : 0.48);
        const turn = (point * Math.PI) / 5;
        pen.lineTo(middle + Math.sin(turn) * reach, top + size * 0.64 - Math.cos(turn) * reach);
      }
      pen.fill();
    },
  };
}

/** Where blocks begin that stand on each other above a line; an empty one takes no gap. */
export function stackUp(bottom: number, gap: number, ...blocks: Block[]): number[] {
  let line = bottom;
  return blocks
    .reverse()
    .map(({ height }) => {
      const top = line - height;
      if (height > 0) line = top - gap;
      return top;
    })
    .reverse();
}
