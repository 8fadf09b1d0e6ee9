import { typedNumber } from '#/locale/typedNumber';
import { clamp } from '#/platform/clamp';
import { roundTo } from '#/workout-model/numbers';

/** Numbers carry noise beyond this. */
const DECIMALS = 6;

/** The typed number, if it is one. 42,195 is a marathon, except where only whole numbers count. */
export function parseMeasure(text: string, whole = false): number | undefined {
  const number = typedNumber(whole ? text : text.replace(',', '.'));
  return number === null || Number.isNaN(number) ? undefined : number;
}

/** The nearest of the values that lie whole steps above the lowest one. */
export function snapMeasure(value: number, min: number, max: number, step: number): number {
  const unit = Math.max(step, 1e-6);
  const inside = Number.isFinite(value) ? clamp(value, min, max) : min;
  const snapped = min + Math.round((inside - min) / unit) * unit;
  return roundTo(clamp(snapped, min, max), DECIMALS);
}

/** Where a finger has come from its origin. */
export const scrubMeasure = (
  origin: number,
  travel: number,
  unitsPerPoint: number,
  min: number,
  max: number,
): number => clamp(origin + travel * unitsPerPoint, min, max);

/** Fine steps up to a bend and coarse ones above it, so that short and long fit on one bar. */
const bentScale = (fine: number, bend: number, coarse: number) => ({
  toPosition: (value: number): number =>
    value <= bend ? value / fine : bend / fine + (value - bend) / coarse,
  toValue: (position: number): number =>
    roundTo(
      position <= bend / fine ? position * fine : bend + (position - bend / fine) * coarse,
      DECIMALS,
    ),
});

const itself = (value: number): number => value;

/** Between values and the positions of a bar: 0.1 and later 5 km, or 5 and later 30 points. */
export const measureScales = {
  distance: bentScale(0.1, 20, 5),
  load: bentScale(5, 200, 30),
  linear: { toPosition: itself, toValue: itself },
};
export type MeasureScale = keyof typeof measureScales;

/** The values that are written under a bar between its ends. */
export function middleMarks(scale: MeasureScale, min: number, max: number): number[] {
  if (scale === 'load' && min < 200 && max > 200) return [200];
  return scale === 'distance' && min < 10 && max > 20 ? [10, 20] : [(min + max) / 2];
}
