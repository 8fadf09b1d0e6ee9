import { clamp } from '#/platform/clamp';

export interface SliderRange {
  minimumValue: number;
  maximumValue: number;
  /** Values are whole multiples of it, or a bound; 0 or less means whole numbers. */
  step?: number;
}

export const sliderStep = (step = 1): number => (step > 0 ? step : 1);

/** 3 for 0.125 and 0 for 10. */
const decimals = (step: number): number =>
  /\.(\d+)$/.exec(step.toFixed(10).replace(/0+$/, ''))?.[1]?.length ?? 0;

/** The value that the slider reports for any number. */
export function snap(value: number, { minimumValue, maximumValue, step }: SliderRange): number {
  const unit = sliderStep(step);
  const multiple = Math.round(value / unit) * unit;
  // Multiples of 0.1 and the like carry noise, and a rounded -0 isn't 0.
  const clean = Number(multiple.toFixed(decimals(unit))) + 0;
  if (!Number.isFinite(clean)) return minimumValue;
  return Math.max(minimumValue, Math.min(maximumValue, clean));
}

/** Where a value stands between the bounds, from 0 to 1. */
export function sliderFraction(value: number, { minimumValue, maximumValue }: SliderRange): number {
  const fraction = (value - minimumValue) / (maximumValue - minimumValue);
  return maximumValue > minimumValue && Number.isFinite(fraction) ? clamp(fraction, 0, 1) : 0;
}
