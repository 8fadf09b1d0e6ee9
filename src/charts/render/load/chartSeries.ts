import type { Range } from '#/design/kit/plot';
import type { KeyBelow } from '#/locale/texts';
import { t } from '#/locale/translate';
import { type ChartDates, chartTime, DAY_MS } from '../kit/days';
import type { PmcPlotSeries } from './plot/rules';
import { type PmcReport, pmcReportToPeriodicData } from './report';
import { buildPeriodicLines } from './series';
import type { PmcChartSettings } from './settings';
import { hasMetric } from './summary';

const metricName = (metric: KeyBelow<'charts.pmcSettings.summaryMetrics'>): string =>
  t(`charts.pmcSettings.summaryMetrics.${metric}`);

const SHOWN = [
  { key: 'ctl', from: 'ctl', label: () => t('performance.pmcCTL') },
  { key: 'atl', from: 'atl', label: () => t('performance.pmcATL') },
  { key: 'tsb', from: 'tsb', label: () => t('performance.pmcTSB') },
  { key: 'tss', from: 'tss_actual', label: () => `${metricName('tss_actual')} TSS` },
  { key: 'if', from: 'if_actual', label: () => `${metricName('if_actual')} IF` },
] as const;

/** The lines of a load chart, and the stress behind them. */
export function loadSeries(
  report: PmcReport | null | undefined,
  days: number,
  settings: PmcChartSettings,
): PmcPlotSeries[] {
  const { pmc, training_summary, workout_summery } = pmcReportToPeriodicData(report, days);
  // The other lists may count some sports only: they don't explain the fitness beside them.
  const stress = hasMetric(pmc, 'tss_actual') ? undefined : { training_summary, workout_summery };
  const lines = buildPeriodicLines(
    { pmc, ...stress },
    { pmc: settings.pmc, workout_summery: { show_workout_summery: false, group_by: 'day' } },
  );
  // What was asked for and has no values says so.
  const asked = { if_actual: settings.pmc.show_IF, tss_actual: settings.pmc.show_TSS };
  return SHOWN.flatMap(({ key, from, label }) => {
    const line = lines.find((each) => each.key === from);
    return line || (from in asked && asked[from as keyof typeof asked])
      ? { key, label: label(), points: line?.points ?? [] }
      : [];
  });
}

/** The first and the last day shown: those asked for, else the last ones that have values. */
export function loadRange(
  series: readonly PmcPlotSeries[],
  days: number,
  today: string,
  asked: ChartDates = {},
): Range {
  const times = series.flatMap(({ points }) => [points[0]?.x ?? [], points.at(-1)?.x ?? []].flat());
  // No day of training has the time 0.
  const last = chartTime(asked.end) || (times.length > 0 ? Math.max(...times) : chartTime(today));
  const longest = last - (days - 1) * DAY_MS;
  const first = times.length > 0 ? Math.max(longest, Math.min(...times)) : longest;
  return [chartTime(asked.start) || first, last];
}
