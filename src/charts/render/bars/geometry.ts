import type { Plot } from '#/design/kit/drawing';
import { isFiniteNumber, type Range, rangeOf } from '#/design/kit/plot';
import { mean } from '#/workout-model/numbers';
import { type ChartUnit, formatAxisValue } from '../kit/formats';
import type { Bar } from '../kit/marks';
import { linearScale } from '../kit/scales';
import { roomyTicks, thirds, trainingLoadAxis } from '../kit/ticks';

/** A bar's share of the room that it has along the axis. */
export function barSlots(
  { left, right }: Pick<Plot, 'left' | 'right'>,
  count: number,
  share: number,
) {
  const slot = (right - left) / Math.max(1, count);
  const width = Math.max(1, Math.floor(slot * share));
  return {
    slot,
    width,
    lefts: Array.from({ length: count }, (_, at) => left + slot * at + (slot - width) / 2),
  };
}

interface BarsInput {
  values: readonly number[];
  /** Those that the average is made of; all where none are named. */
  whole?: readonly number[];
  width: number;
  height: number;
  /** For training loads, whose axis has a tick every 50. */
  tssAxis: boolean;
  unit?: ChartUnit;
}

/** Of a digit beside the axis. */
const DIGIT = 5.2;

/** Where the bars of a chart stand, and the values along its side. */
export function placeBars({
  values,
  whole = values,
  width,
  height,
  tssAxis,
  unit = 'number',
}: BarsInput) {
  const [, most] = rangeOf(values, [0, 0.01]);
  const load = trainingLoadAxis(values);
  const top = tssAxis ? load.max : most * 1.12;
  const longest = formatAxisValue(top, unit, top / 3).length;
  const plot: Plot = {
    left: Math.max(30, 8 + DIGIT * longest),
    right: width - 8,
    top: 10,
    bottom: height - 38,
  };
  const scaled: Range = [0, top];
  const y = linearScale(scaled, plot.bottom, plot.top);
  const slots = barSlots(plot, values.length, 0.58);
  const bars = slots.lefts.map(
    (x, at): Bar => ({
      x,
      width: slots.width,
      // The least that can be seen.
      top: Math.min(y(values[at] ?? Number.NaN), plot.bottom - 1),
      bottom: plot.bottom,
    }),
  );
  const finite = whole.filter(isFiniteNumber);
  return {
    plot,
    bars,
    centres: bars.map(({ x }) => x + slots.width / 2),
    slot: slots.slot,
    ticks: (tssAxis ? roomyTicks(load.ticks, plot.bottom - plot.top) : thirds(scaled)).map(
      (value) => ({ value, y: y(value) }),
    ),
    step: top / 3,
    average: finite.length > 0 ? y(mean(finite)) : undefined,
  };
}
