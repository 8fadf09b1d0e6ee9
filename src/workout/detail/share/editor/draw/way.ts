import { type Box, type Fit, fitRoute, mapBox } from '../route';
import type { Scene } from './scene';

export interface WayStyle {
  colour?: string;
  width?: number;
  /** Shines like a light in this colour. */
  glow?: string;
  /** Sets the way off from what lies behind it. */
  casing?: string;
  /** How clearly the streets show, up to 1. */
  streets?: number;
}

/** Wider and weaker lines beneath the way: blurred shadows take phones too long. */
const GLOW: [width: number, alpha: number][] = [
  [9, 0.05],
  [6, 0.08],
  [3.4, 0.14],
  [2, 0.3],
];

/** The route with its start and its end, on the streets around it where they are known. */
export function drawWay(scene: Scene, into: Box, style: WayStyle = {}): void {
  const { pen, route, accent, ink } = scene;
  const { colour = accent, width = 11, glow, casing, streets = 0.4 } = style;
  const edge = width * 2;
  if (!route || into.height < 8 * edge) return;
  const fit = fitRoute(route, {
    x: into.x + edge,
    y: into.y + edge,
    width: into.width - 2 * edge,
    height: into.height - 2 * edge,
  });
  drawStreets(scene, fit, streets);
  const places = route.points.map(([x, y]) => [x * fit.scale + fit.x, y * fit.scale + fit.y]);
  const line = new Path2D();
  for (const [x = 0, y = 0] of places) line.lineTo(x, y);
  pen.save();
  pen.lineJoin = 'round';
  pen.lineCap = 'round';
  const stroke = (path: Path2D, by: string, wide: number, alpha = 1) => {
    pen.globalAlpha = alpha;
    pen.strokeStyle = by;
    pen.lineWidth = wide;
    pen.stroke(path);
  };
  if (glow) for (const [wider, alpha] of GLOW) stroke(line, glow, width * wider, alpha);
  if (casing) stroke(line, casing, width * 2.2);
  stroke(line, colour, width);
  for (const [place, inner] of [
    [places[0], casing ?? ink],
    [places.at(-1), colour],
  ] as const) {
    const dot = new Path2D();
    dot.arc(place?.[0] ?? 0, place?.[1] ?? 0, width * 1.1, 0, 7);
    pen.fillStyle = inner;
    pen.fill(dot);
    stroke(dot, inner === colour ? (casing ?? ink) : colour, width * 0.6);
  }
  pen.restore();
}

function drawStreets({ pen, route, streets }: Scene, fit: Fit, alpha: number): void {
  if (!route || !streets) return;
  const { x, y, width } = mapBox(route);
  const side = width * fit.scale;
  pen.globalAlpha = alpha;
  pen.drawImage(streets, x * fit.scale + fit.x, y * fit.scale + fit.y, side, side);
  pen.globalAlpha = 1;
}
