import { type Range, scale } from '#/design/kit/plot';
import { clamp } from '#/platform/clamp';

/** Brings values onto a stretch of the drawing; `invert` brings places back. */
export interface Scale {
  (value: number): number;
  invert: (place: number) => number;
}

/** Also for times. Down a plot it runs from `bottom` to `top`. */
export function linearScale(values: Range, from: number, to: number): Scale {
  const [low] = values;
  const back = from === to ? () => low : scale([from, to], ...values);
  return Object.assign(scale(values, from, to), { invert: back });
}

/** What is below 1 stands where 1 does; places beside the stretch count as its ends. */
export const exponent = (value: number): number => Math.log10(Math.max(1, value));

export function logScale([low, high]: Range, from: number, to: number): Scale {
  const exponents = linearScale([exponent(low), exponent(Math.max(high, low + 1))], from, to);
  const [left, right] = from < to ? [from, to] : [to, from];
  return Object.assign((value: number) => exponents(exponent(value)), {
    invert: (place: number) => 10 ** exponents.invert(clamp(place, left, right)),
  });
}
