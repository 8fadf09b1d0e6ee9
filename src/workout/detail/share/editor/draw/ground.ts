import { HEIGHT, type Scene, WIDTH } from './scene';

export type Stops = [at: number, colour: string][];

export function fill({ pen }: Scene, style: string | CanvasGradient): void {
  pen.fillStyle = style;
  pen.fillRect(0, 0, WIDTH, HEIGHT);
}

/** Colours from the upper edge to the lower one. */
export function fade({ pen }: Scene, stops: Stops): CanvasGradient {
  const gradient = pen.createLinearGradient(0, 0, 0, HEIGHT);
  for (const [at, colour] of stops) gradient.addColorStop(at, colour);
  return gradient;
}

/** A soft light around a place. */
export function shine(
  scene: Scene,
  x: number,
  y: number,
  reach: number,
  colour: string,
  strength: number,
) {
  const light = scene.pen.createRadialGradient(x, y, 0, x, y, reach);
  const alpha = (part: number) =>
    colour +
    Math.round(part * strength * 255)
      .toString(16)
      .padStart(2, '0');
  light.addColorStop(0, alpha(1));
  light.addColorStop(0.5, alpha(0.35));
  light.addColorStop(1, alpha(0));
  fill(scene, light);
}

/** Numbers from 0 to 1 that look like chance and are the same each time. */
export function chance(seed: number): () => number {
  let state = (seed * 2_654_435_761) >>> 0 || 1;
  return () => {
    state ^= state << 13;
    state ^= state >>> 17;
    state ^= state << 5;
    state >>>= 0;
    return state / 2 ** 32;
  };
}
