import { clamp } from '#/platform/clamp';

/** The liquid's drawing box is 360 wide and high; its surface reaches beyond both sides. */
const LEFT = -120;
const STEP = 30;
const LAST = 20;

/** What stands at a crossing of the lattice, from -1 to 1: always the same. */
function sample(x: number, y: number): number {
  const mixed = Math.imul(x, 374761393) ^ Math.imul(y, 668265263);
  const stirred = Math.imul(mixed ^ (mixed >>> 13), 1274126177);
  return (((stirred ^ (stirred >>> 16)) >>> 0) / 4294967295) * 2 - 1;
}

const smooth = (share: number): number => share ** 3 * (share * (6 * share - 15) + 10);
const blend = (from: number, to: number, share: number): number => from + (to - from) * share;

/** Smooth hills and valleys between the crossings. */
export function noise(x: number, y: number): number {
  const left = Math.floor(x);
  const top = Math.floor(y);
  const across = smooth(x - left);
  return blend(
    blend(sample(left, top), sample(left + 1, top), across),
    blend(sample(left, top + 1), sample(left + 1, top + 1), across),
    smooth(y - top),
  );
}

/** A long swell, waves on it and ripples on those. */
const heightAt = (x: number, time: number, layer: number): number =>
  0.55 * noise(x / 145 - 0.16 * time, 17 * layer + 0.32 * time) +
  0.3 * noise(x / 64 + 13 * layer, 0.57 * time + 9) +
  0.15 * noise(x / 31 - 0.3 * time, 0.83 * time + 7 * layer);

/**
 * The outline of the liquid after some seconds of motion, around a level of 0: layer 0 is the
 * surface in front, 1 the one behind it.
 */
export function formOrbWavePath(amplitude: number, time = 0, layer = 0): string {
  const xs = Array.from({ length: LAST + 1 }, (_, at) => LEFT + STEP * at);
  const ys = xs.map((x) => amplitude * heightAt(x, time, layer));
  const pointAt = (index: number) => {
    const at = clamp(index, 0, LAST);
    return { x: xs[at] ?? 0, y: ys[at] ?? 0 };
  };
  const start = pointAt(0);
  const parts = [`M ${start.x} ${start.y.toFixed(2)}`];
  for (let at = 0; at < LAST; at += 1) {
    const [a, b, c, d] = [pointAt(at - 1), pointAt(at), pointAt(at + 1), pointAt(at + 2)];
    const controls = [
      b.x + (c.x - a.x) / 6,
      b.y + (c.y - a.y) / 6,
      c.x - (d.x - b.x) / 6,
      c.y - (d.y - b.y) / 6,
    ];
    parts.push(`C ${controls.map((value) => value.toFixed(2)).join(' ')} ${c.x} ${c.y.toFixed(2)}`);
  }
  return `${parts.join(' ')} L 480 360 L -120 360 Z`;
}
