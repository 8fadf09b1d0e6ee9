import { buildCurveGeometry } from '#/charts/dashboard/curve/geometry';
import type { PeakCurvePoint } from '#/charts/render/curve/peakCurve';
import { monotonePath } from '#/charts/render/kit/paths';
import { loadSeries } from '#/charts/render/load/chartSeries';
import { trainingReport } from '#/charts/render/load/reports.fixture';
import { mergePmcSettings } from '#/charts/render/load/settings';
import { chartRangeTranslation } from '#/charts/render/touch/rangeSelection';
import { browserCosts } from './browserCosts';
import { type Figure, fastest } from './figure';

const SIX_HOURS = 21_600;

/** A chart draws its curves again and again. */
const often =
  (work: () => unknown, times = 20) =>
  () => {
    for (let time = 0; time < times; time += 1) work();
  };

/** Two years as the server sends them: once as a list, again for each range, and by workout. */
function loadAnswer(): string {
  const { pmc = [], workout_summery } = trainingReport(730);
  const windows = [7, 28, 90, 180, 365, 730].map((days) => {
    const last = pmc?.slice(-days).map((day) => [day.calculation_date, day]) ?? [];
    return [`last_${days}_days`, { default: Object.fromEntries(last) }];
  });
  const lists = { pmc, workout_summery, training_summary: { daily: workout_summery } };
  return JSON.stringify({ ...lists, ...Object.fromEntries(windows) });
}

const PLOT = { width: 330, height: 300, smooth: true };

/** A rider's best over 17 times. */
const peaks = (hour: number): PeakCurvePoint[] =>
  Array.from({ length: 17 }, (_, at) => ({
    key: `${at}`,
    label: `${at} min`,
    interval: Math.round(1.9 ** at),
    workoutId: at,
    value: Math.round(hour * (0.9 + 3 * Math.exp(-at / 3))),
  }));

export async function bench(): Promise<Figure[]> {
  const points = Array.from({ length: 730 }, (_, day) => ({
    x: 34 + (day * 318) / 729,
    y: 90 + 50 * Math.sin(day / 40) + 6 * Math.sin(day / 3),
  }));
  const samples = Array.from({ length: SIX_HOURS }, (_, second) => ({
    timeSeconds: second,
    power: 180 + (second % 90),
    heartRate: 130 + (second % 40),
    speed: 28 + (second % 70) / 10,
  }));
  const stream = JSON.stringify(samples);
  const range = { start: 3600, end: 7200 };

  const answer = loadAnswer();
  const report = JSON.parse(answer);
  const everything = mergePmcSettings({ pmc: { show_TSS: true, show_IF: true } });

  const { load: scrub, curves: curveScrub } = browserCosts();
  const [current, compare] = [peaks(250), peaks(260)];
  return [
    {
      name: 'the lines of a load report of 730 days / JSON.parse of its answer',
      ratio:
        fastest(often(() => loadSeries(report, 730, everything))) /
        fastest(often(() => JSON.parse(answer))),
      aim: 'at most 1',
    },
    {
      name: 'the curve through 730 days / JSON.stringify of its points',
      ratio:
        fastest(often(() => monotonePath(points))) / fastest(often(() => JSON.stringify(points))),
      aim: 'at most 4',
    },
    {
      name: 'all that the card of two peak curves draws / JSON.stringify of the curves',
      ratio:
        fastest(
          often(() => buildCurveGeometry({ current, compare, ...PLOT, peakType: 'pw_peak' }), 400),
        ) / fastest(often(() => JSON.stringify([current, compare]), 400)),
      aim: 'at most 3',
    },
    {
      name: 'a selection made ready to be dragged over six hours / JSON.parse of that stream',
      ratio:
        fastest(() => chartRangeTranslation(samples, range, 4000)) /
        fastest(() => JSON.parse(stream)),
      aim: 'at most 0.15',
    },
    {
      name: `frames while a mouse scrubs two years, ${scrub.milliseconds.toFixed(1)} ms, against moving one plain view`,
      ratio: scrub.ratio,
      aim: 'at most 1.1',
    },
    {
      name: 'nodes changed inside the drawing during that scrub',
      ratio: scrub.changes,
      aim: '0',
    },
    {
      name: `frames while a mouse scrubs a peak curve, ${curveScrub.milliseconds.toFixed(1)} ms, against moving one plain view`,
      ratio: curveScrub.ratio,
      aim: 'at most 1.1',
    },
    {
      name: 'nodes changed inside the drawing during that scrub of a peak curve',
      ratio: curveScrub.changes,
      aim: '0',
    },
  ];
}
