import { clamp } from '#/platform/clamp';

/** Degrees run clockwise from twelve o'clock. The arc leaves the right side open. */
export const GAUGE_START_DEG = 135;
export const GAUGE_TOTAL_DEG = 270;

export const CTL_GAUGE_MIN = 60;
export const CTL_GAUGE_MAX = 300;

export interface Point {
  x: number;
  y: number;
}

export function gaugePolar(cx: number, cy: number, r: number, angleDeg: number): Point {
  const angle = ((angleDeg - 90) * Math.PI) / 180;
  return { x: cx + r * Math.cos(angle), y: cy + r * Math.sin(angle) };
}

/** The path of the whole arc, in two parts: one alone could go either way round. */
export function buildGaugeTrackPath(cx: number, cy: number, r: number): string {
  const [start, middle, end] = [0, 0.5, 1].map((ratio) => {
    const { x, y } = knobXY(cx, cy, r, ratio);
    return `${x.toFixed(3)} ${y.toFixed(3)}`;
  });
  return `M ${start} A ${r} ${r} 0 0 1 ${middle} A ${r} ${r} 0 0 1 ${end}`;
}

export const gaugeArcLength = (r: number): number => (GAUGE_TOTAL_DEG / 360) * 2 * Math.PI * r;

export const valueToGaugeRatio = (value: number, min: number, max: number): number =>
  max > min ? clamp((value - min) / (max - min), 0, 1) : 0;

export const gaugeRatioToValue = (ratio: number, min: number, max: number): number =>
  Math.round(min + ratio * (max - min));

export const knobXY = (cx: number, cy: number, r: number, ratio: number): Point =>
  gaugePolar(cx, cy, r, GAUGE_START_DEG + ratio * GAUGE_TOTAL_DEG);

/** In the open side, the upper part of the way belongs to the end of the arc. */
const OVER_THE_END_DEG = 20;

/** The place on the arc in the direction of a touch. */
export function touchRatio(x: number, y: number, cx: number, cy: number): number {
  const end = GAUGE_START_DEG + GAUGE_TOTAL_DEG;
  let angle = ((Math.atan2(x - cx, cy - y) * 180) / Math.PI + 360) % 360;
  if (angle < (end % 360) + OVER_THE_END_DEG) angle += 360;
  return (clamp(angle, GAUGE_START_DEG, end) - GAUGE_START_DEG) / GAUGE_TOTAL_DEG;
}

/** A finger that pulls the knob past an end of the arc doesn't take it to the other one. */
export const draggedRatio = (before: number, touched: number): number =>
  Math.abs(touched - before) > 0.5 ? Math.round(before) : touched;
