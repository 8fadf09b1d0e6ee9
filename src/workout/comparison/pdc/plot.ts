import { pickAxisLabels } from '#/charts/render/curve/axisLabels';
import { type CurveSeries, nearestHoverIndex } from '#/charts/render/curve/hoverRows';
import {
  buildSmoothAreaPath,
  buildSmoothLinePath,
  computeYAxis,
  logX,
  valueToPlotY,
} from '#/charts/render/curve/peakCurve';
import { exponent } from '#/charts/render/kit/scales';
import type { Plot } from '#/design/kit/drawing';
import { rangeOf } from '#/design/kit/plot';

export interface PlotSeries extends CurveSeries {
  /** One curve may be compared with another; without a look all are equal. */
  look?: 'subject' | 'reference';
}

/** The lengths to name below the plot, those first that matter most: there is room for a few. */
const NAMED_SECONDS = [0, 5, 60, 1200, 3600, 300, 30, 600, 120, 1800, 10_800, 7200, 5400];
const LABEL_ROOM = 36;

/** Where all stands in a drawing of peak curves; its measures are points. */
export function buildPlot(series: readonly PlotSeries[], width: number, height: number) {
  const plot: Plot = { left: 42, right: width - 16, top: 8, bottom: height - 24 };
  const points = series.flatMap((each) => each.points);
  const [minI, maxI] = rangeOf(points.map(({ interval }) => interval));
  const { yMin, yMax, yTicks } = computeYAxis(points, true);
  const [ml, cw] = [plot.left, plot.right - plot.left];
  const x = (interval: number) => logX(interval, minI, maxI, ml, cw);
  const y = (value: number) => valueToPlotY(value, yMin, yMax, plot.top, plot.bottom - plot.top);
  return {
    plot,
    x,
    y,
    yTicks,
    /** Which of the rows a finger means; -1 beside the plot. */
    rowAt: (place: number, rows: readonly { interval: number }[]): number =>
      place < plot.left - 8 || place > plot.right + 8
        ? -1
        : nearestHoverIndex(place, rows, minI, maxI, ml, cw),
    axisLabels: pickAxisLabels(points, {
      targets: NAMED_SECONDS,
      minLog10Gap: (LABEL_ROOM / cw) * (exponent(maxI) - exponent(minI)),
    }),
    seriesLines: series.map(({ id, color, look, points: own }) => {
      const coords = own.map(({ interval, value }) => ({ x: x(interval), y: y(value) }));
      const areaPath = look ? buildSmoothAreaPath(coords, plot.bottom) : '';
      return { id, color, look, linePath: buildSmoothLinePath(coords), areaPath };
    }),
  };
}

export type CurvesPlot = ReturnType<typeof buildPlot>;
