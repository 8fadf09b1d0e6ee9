import type { BoxShadowValue } from 'react-native';
import { withOpacity } from '../theme/withAlpha';

/** A dark and a light shadow, each cast twice: near with the first values, far with the second. */
export interface ShadowSpec {
  /** Standard deviations, half of what a style calls a blur radius. */
  blur: number;
  blur2: number;
  /** The same on both axes: dark to the bottom right, light to the top left. */
  offset: number;
  offset2: number;
  dark: string;
  light: string;
  darkOp: number;
  darkOp2: number;
  lightOp: number;
  lightOp2: number;
}

export function scaleSpec(spec: ShadowSpec, intensity: number): ShadowSpec {
  const opacity = (value: number) => Math.min(1, value * intensity);
  return {
    ...spec,
    blur: spec.blur * intensity,
    blur2: spec.blur2 * intensity,
    offset: spec.offset * intensity,
    offset2: spec.offset2 * intensity,
    darkOp: opacity(spec.darkOp),
    darkOp2: opacity(spec.darkOp2),
    lightOp: opacity(spec.lightOp),
    lightOp2: opacity(spec.lightOp2),
  };
}

const tint = (colour: string, opacity: number): string => withOpacity(colour, opacity) ?? colour;

const cast = (color: string, at: number, blur: number, inset = false): BoxShadowValue => ({
  offsetX: at,
  offsetY: at,
  blurRadius: 2 * blur,
  color,
  inset,
});

/** Around a raised face, or along the inner edge of a sunken one; the first shadow lies on top. */
export function softShadows(spec: ShadowSpec, mode: 'outside' | 'rim'): BoxShadowValue[] {
  const { blur, blur2, offset, offset2 } = spec;
  const dark = tint(spec.dark, spec.darkOp);
  const dark2 = tint(spec.dark, spec.darkOp2);
  const light = tint(spec.light, spec.lightOp);
  const light2 = tint(spec.light, spec.lightOp2);
  if (mode === 'rim') {
    return [
      cast(light, -offset, blur, true),
      cast(light2, -offset2, blur2, true),
      cast(dark, offset, blur, true),
      cast(dark2, offset2, blur2, true),
    ];
  }
  return [
    cast(dark, offset, blur),
    cast(dark2, offset2, blur2),
    cast(light, -offset, blur),
    cast(light2, -offset2, blur2),
    cast(tint(spec.light, 0.22 * spec.lightOp), -0.55 * offset, 0),
    cast(tint(spec.dark, 0.28 * spec.darkOp), 0.85 * offset, 0),
  ];
}
