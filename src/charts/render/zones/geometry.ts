import type { Plot } from '#/design/kit/drawing';
import { barSlots } from '../bars/geometry';
import { weekTotal, ZONE_KEYS, type ZoneWeek } from '../data/zones';
import { type Bar, stackPaths } from '../kit/marks';
import { linearScale } from '../kit/scales';
import { zoneTimeAxisMaximum } from '../kit/ticks';

const QUARTERS = [4, 3, 2, 1, 0];
export const STACK_RADIUS = 4;

/** Where the weeks stand, and the hours along the side. */
export function placeWeeks(weeks: readonly ZoneWeek[], width: number, height: number) {
  const plot: Plot = { left: 30, right: width - 8, top: 24, bottom: height - 38 };
  const totals = weeks.map(weekTotal);
  const most = zoneTimeAxisMaximum(totals);
  const y = linearScale([0, most], plot.bottom, plot.top);
  const slots = barSlots(plot, weeks.length, 0.86);
  return {
    plot,
    bars: slots.lefts.map(
      (x, at): Bar => ({ x, width: slots.width, top: y(totals[at] ?? 0), bottom: plot.bottom }),
    ),
    centres: slots.lefts.map((x) => x + slots.width / 2),
    slot: slots.slot,
    rows: QUARTERS.map((quarter) => (most * quarter) / 4).map((hours) => ({ hours, y: y(hours) })),
    /** A path for each zone, from the weeks given by their places. */
    zones: (places: readonly number[]) =>
      stackPaths(
        places.map((at) => ({
          x: slots.lefts[at] ?? 0,
          width: slots.width,
          values: ZONE_KEYS.map((key) => weeks[at]?.[key] ?? 0),
        })),
        (hours) => plot.bottom - y(hours),
        plot.bottom,
        STACK_RADIUS,
      ),
  };
}
