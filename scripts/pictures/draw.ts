export interface Picture {
  /** Below src/assets/Images; the ending decides the format. */
  name: string;
  /** In pixels; the height follows from the drawing. */
  width: number;
  drawing: string;
  /** For WebP and JPEG, from 0 to 1. */
  quality?: number;
}

export type Point = [x: number, y: number];

export const svg = ([width, height]: Point, body: string): string =>
  `<svg xmlns="http://www.w3.org/2000/svg" width="${width}" height="${height}" viewBox="0 0 ${width} ${height}">${body}</svg>`;

/** Every drawing stands alone, but within one each gradient needs a name of its own. */
let names = 0;

type Stop = [offset: number, colour: string, opacity?: number];

/** Calls `draw` with the fill; runs from top to bottom, or outwards from the middle. */
export function gradient(
  stops: Stop[],
  draw: (fill: string) => string,
  kind: 'linear' | 'radial' = 'linear',
): string {
  const id = `g${names++}`;
  const list = stops.map(
    ([at, colour, opacity = 1]) =>
      `<stop offset="${at}" stop-color="${colour}" stop-opacity="${opacity}"/>`,
  );
  const ends = kind === 'linear' ? ' x1="0" y1="0" x2="0" y2="1"' : '';
  return `<${kind}Gradient id="${id}"${ends}>${list.join('')}</${kind}Gradient>${draw(`url(#${id})`)}`;
}

/** The same seed gives the same numbers, so that a picture can be drawn again. */
export function random(seed: number): () => number {
  let state = seed * 7919 + 17;
  return () => {
    state = (state * 1103515245 + 12345) % 2147483648;
    return state / 2147483648;
  };
}

export const line = (points: Point[]): string =>
  points.map(([x, y], index) => `${index ? 'L' : 'M'}${x.toFixed(1)} ${y.toFixed(1)}`).join('');

/** A smooth line through the middles between the points. */
export function curve(points: Point[]): string {
  const [first, ...rest] = points;
  if (!first) return '';
  const steps = rest.map(([x, y], index) => {
    const [nextX, nextY] = rest[index + 1] ?? [x, y];
    const end = index + 1 < rest.length ? [(x + nextX) / 2, (y + nextY) / 2] : [x, y];
    return `Q${x.toFixed(1)} ${y.toFixed(1)} ${end.map((value) => value?.toFixed(1)).join(' ')}`;
  });
  return `M${first.join(' ')}${steps.join('')}`;
}

interface StrokeOptions {
  width: number;
  opacity?: number;
  dash?: string;
}

export const stroke = (
  path: string,
  colour: string,
  { width, opacity = 1, dash }: StrokeOptions,
): string =>
  `<path d="${path}" fill="none" stroke="${colour}" stroke-width="${width}" stroke-opacity="${opacity}" stroke-linecap="round" stroke-linejoin="round"${dash ? ` stroke-dasharray="${dash}"` : ''}/>`;

export const disc = ([x, y]: Point, radius: number, fill: string, opacity = 1): string =>
  `<circle cx="${x}" cy="${y}" r="${radius}" fill="${fill}" fill-opacity="${opacity}"/>`;

export const panel = (
  [x, y]: Point,
  [width, height]: Point,
  radius: number,
  look: string,
): string => `<rect x="${x}" y="${y}" width="${width}" height="${height}" rx="${radius}" ${look}/>`;
