import type { Plot } from '#/design/kit/drawing';
import { type Range, scale } from '#/design/kit/plot';
import { clamp } from '#/platform/clamp';
import { roomyTicks, trainingLoadAxis } from '../../kit/ticks';
import { type PmcKey, type PmcPlotSeries, pmcExtent } from './rules';

/** Beside the plot: room for the values of the axes, and for half a bar. */
const LEFT = 34;
const RIGHT = 12;

/** Where each panel begins, the load ones with their ends. */
const LOAD = [36, 190] as const;
const FORM = [242, 354] as const;
const STRESS_TOP = 400;

/** What the stress of the selected day is written from, and the room below it. */
export const STRESS_READINGS_TOP = 366;
const READINGS_GAP = 14;

/** Each 50 of stress makes its panel higher, up to what nobody trains in a day. */
const STRESS_HEIGHT = [100, 240] as const;
const HEIGHT_PER_TICK = 16;
const LEAST_TICK_ROOM = 14;

export interface Panel extends Plot {
  y: (value: number) => number;
  /** What has a line and a label. */
  ticks: readonly number[];
}

export interface Panels {
  load: Panel;
  form: Panel;
  /** Stress and intensity in percent; only where the chart has one of them. */
  stress?: Panel;
  /** All of them. */
  plot: Plot;
}

const seriesOf = (series: readonly PmcPlotSeries[], ...keys: PmcKey[]) =>
  series.filter(({ key }) => keys.includes(key));

/** Intensity shares the axis of the stress, as a percentage. */
export const stressOf = (key: PmcKey, value: number): number =>
  key === 'if' ? value * 100 : value;

/** The panels of a chart, one above the other over the same time; the readings may take some lines. */
export function panelsOf(
  series: readonly PmcPlotSeries[],
  width: number,
  readingsHeight = 0,
): Panels {
  const sides = { left: LEFT, right: width - RIGHT };
  const panel = ([top, bottom]: Range, [low, high]: Range, ticks: readonly number[]): Panel => ({
    ...sides,
    top,
    bottom,
    y: scale([low, high], bottom, top),
    ticks,
  });

  const load = pmcExtent(seriesOf(series, 'ctl', 'atl'));
  const form = pmcExtent(seriesOf(series, 'tsb'), true);
  const panels = {
    load: panel(LOAD, load, [load[0], (load[0] + load[1]) / 2, load[1]]),
    form: panel(FORM, form, [form[0], 0, form[1]]),
  };
  const strain = seriesOf(series, 'tss', 'if');
  const all = (bottom: number) => ({ ...sides, top: LOAD[0], bottom });
  if (strain.length === 0) return { ...panels, plot: all(FORM[1]) };

  const axis = trainingLoadAxis(
    strain.flatMap(({ key, points }) => points.map(({ y }) => stressOf(key, y))),
  );
  const height = clamp(HEIGHT_PER_TICK * (axis.ticks.length - 1), ...STRESS_HEIGHT);
  const top = Math.max(STRESS_TOP, STRESS_READINGS_TOP + readingsHeight + READINGS_GAP);
  const bottom = top + height;
  const ticks = roomyTicks(axis.ticks, height, LEAST_TICK_ROOM);
  return {
    ...panels,
    stress: panel([top, bottom], [0, axis.max], ticks),
    plot: all(bottom),
  };
}

/** The panel that a series belongs to. */
export function panelOf({ load, form, stress }: Panels, key: PmcKey): Panel | undefined {
  if (key === 'tsb') return form;
  return key === 'tss' || key === 'if' ? stress : load;
}
