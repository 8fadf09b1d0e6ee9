import { isRightToLeft } from '#/design/text/dataRuns';
import { type Scene, WIDTH } from './scene';

/** Latin letters and digits come from the first family, all others from the second. */
const FAMILIES = 'Oxanium, Vazirmatn, sans-serif';

export interface TextStyle {
  size: number;
  colour?: string;
  /** "start" is where reading begins. */
  align?: 'start' | 'end' | 'center';
  light?: boolean;
  /** A wider text is drawn smaller. */
  width?: number;
}

function setFont({ pen }: Scene, size: number, light?: boolean): void {
  pen.font = `${light ? 500 : 800} ${size}px ${FAMILIES}`;
}

export function widthOf(scene: Scene, text: string, { size, light }: TextStyle): number {
  setFont(scene, size, light);
  return scene.pen.measureText(text).width;
}

/** A place counted from where reading begins. */
export const across = ({ rtl }: Scene, x: number): number => (rtl ? WIDTH - x : x);

/** Draws a text on a line and gives its size, which may be less than what was asked for. */
export function write(scene: Scene, text: string, x: number, y: number, style: TextStyle): number {
  const { pen, rtl } = scene;
  const { align = 'start', light, width } = style;
  const wanted = widthOf(scene, text, style);
  const size = width && wanted > width ? (style.size * width) / wanted : style.size;
  setFont(scene, size, light);
  pen.fillStyle = style.colour ?? scene.ink;
  pen.direction = isRightToLeft(text) ? 'rtl' : 'ltr';
  pen.textAlign = align === 'center' ? 'center' : (align === 'start') === rtl ? 'right' : 'left';
  pen.fillText(text, across(scene, x), y);
  return size;
}

/** The lines of a text as wide as asked; what has no place in the last one is left out. */
export function linesOf(
  scene: Scene,
  text: string,
  style: TextStyle & { width: number },
  most: number,
): string[] {
  const fits = (line: string) => widthOf(scene, line, style) <= style.width;
  const lines: string[] = [];
  let line = '';
  for (const word of text.split(/\s+/).filter(Boolean)) {
    const longer = line ? `${line} ${word}` : word;
    if (!line || fits(longer)) line = longer;
    else {
      lines.push(line);
      line = word;
    }
  }
  if (line) lines.push(line);
  const shown = lines.slice(0, most);
  if (lines.length > most) shown[most - 1] += '…';
  return shown.map((each) => shorten(each, fits));
}

/** Cuts letters off the end until the rest fits. */
function shorten(line: string, fits: (line: string) => boolean): string {
  if (fits(line)) return line;
  const letters = [...line.replace(/…$/, '')];
  while (letters.length > 1 && !fits(`${letters.join('').trimEnd()}…`)) letters.pop();
  return `${letters.join('').trimEnd()}…`;
}
