import type { Plot } from '#/design/kit/drawing';
import { type Range, scale } from '#/design/kit/plot';
import { clamp } from '#/platform/clamp';
import { roomyTicks, trainingLoadAxis } from '../../kit/ticks';
import { type PmcKey, type PmcPlotSeries, pmcExtent } from './rules';

/** Beside the plot: room for the values of the axes, and for half a bar. */
const LEFT = 34;
const RIGHT = 12;

/** Of the panels of load and form. */
const LOAD_HEIGHT = 154;
const FORM_HEIGHT = 112;

/** The room above a panel for its title, before the next one, and around the stress of a day. */
const PAGE_GAPS = { title: 36, panel: 16, readings: 12, reading: 20, stress: 14 };
/** The same where the height is short. */
const FITTED_GAPS = { title: 21, panel: 5, readings: 6, reading: 18, stress: 6 };
/** Below all panels, where their dates stand. */
export const DATES_HEIGHT = 36;

/** Panels that are lower than this share of their usual height say nothing. */
const LEAST_SHARE = 0.35;
const MOST_SHARE = 2;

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
  /** Where the titles of load and form stand, and the stress of the selected day. */
  tops: { load: number; form: number; readings: number };
}

interface Room {
  width: number;
  /** Of the whole drawing, dates included; as high as is usual where none is given. */
  height?: number;
  /** The readings of stress may take some lines. */
  readings?: number;
}

const seriesOf = (series: readonly PmcPlotSeries[], ...keys: PmcKey[]) =>
  series.filter(({ key }) => keys.includes(key));

/** Intensity shares the axis of the stress, as a percentage. */
export const stressOf = (key: PmcKey, value: number): number =>
  key === 'if' ? value * 100 : value;

/** The panels of a chart, one above the other over the same time. */
export function panelsOf(
  series: readonly PmcPlotSeries[],
  { width, height, readings = 0 }: Room,
): Panels {
  const sides = { left: LEFT, right: width - RIGHT };
  const panel = ([top, bottom]: Range, [low, high]: Range, ticks: readonly number[]): Panel => ({
    ...sides,
    top,
    bottom,
    y: scale([low, high], bottom, top),
    ticks,
  });

  const strain = seriesOf(series, 'tss', 'if');
  const axis = trainingLoadAxis(
    strain.flatMap(({ key, points }) => points.map(({ y }) => stressOf(key, y))),
  );
  const stressHeight =
    strain.length > 0 ? clamp(HEIGHT_PER_TICK * (axis.ticks.length - 1), ...STRESS_HEIGHT) : 0;
  const gaps = height === undefined ? PAGE_GAPS : FITTED_GAPS;
  const aboveStress = gaps.readings + Math.max(gaps.reading, readings) + gaps.stress;
  const between = 2 * gaps.title + gaps.panel + (strain.length > 0 ? aboveStress : 0);
  const usual = LOAD_HEIGHT + FORM_HEIGHT + stressHeight;
  const share =
    height === undefined
      ? 1
      : clamp((height - DATES_HEIGHT - between) / usual, LEAST_SHARE, MOST_SHARE);

  const loadEnds: Range = [gaps.title, gaps.title + share * LOAD_HEIGHT];
  const formTop = loadEnds[1] + gaps.panel + gaps.title;
  const formEnds: Range = [formTop, formTop + share * FORM_HEIGHT];
  const load = pmcExtent(seriesOf(series, 'ctl', 'atl'));
  const form = pmcExtent(seriesOf(series, 'tsb'), true);
  const panels = {
    load: panel(loadEnds, load, [load[0], (load[0] + load[1]) / 2, load[1]]),
    form: panel(formEnds, form, [form[0], 0, form[1]]),
    tops: { load: 0, form: formTop - gaps.title, readings: formEnds[1] + gaps.readings },
  };
  const all = (bottom: number) => ({ ...sides, top: loadEnds[0], bottom });
  if (strain.length === 0) return { ...panels, plot: all(formEnds[1]) };

  const top = formEnds[1] + aboveStress;
  const bottom = top + share * stressHeight;
  const ticks = roomyTicks(axis.ticks, bottom - top, LEAST_TICK_ROOM);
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
