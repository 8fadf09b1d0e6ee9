/*
 * Turns each series into what the chart says of it at one time: a label, a value, its text and a
 * colour. The value stays in the unit of the series, so whoever draws it must still apply
 * stressOf.
 */
import { MISSING } from '#/locale/digits';
import { t } from '#/locale/translate';
import { stressOf } from './panels';
import { type PmcColors, type PmcPlotSeries, pmcValue } from './rules';

/** What a chart says of one day. */
export interface LoadReading {
  series: PmcPlotSeries;
  label: string;
  value: number | undefined;
  text: string;
  color: string;
}

export const isStress = ({ key }: PmcPlotSeries): boolean => key === 'tss' || key === 'if';

export const readingsOf = (
  series: readonly PmcPlotSeries[],
  time: number,
  colors: PmcColors,
): LoadReading[] =>
  series.map((each) => {
    const { key, points } = each;
    const value = pmcValue(points, time);
    // Form has a colour on either side of zero.
    const form = value !== undefined && value >= 0 ? colors.positive : colors.negative;
    // An intensity of 0.83 keeps that value and reads "83". A stress series with no points at all
    // says it's empty, while a single day without a value gets the missing sign.
    return {
      series: each,
      label: key === 'if' ? t('charts.pmcSettings.summaryMetrics.if_actual') : each.label,
      value,
      text:
        isStress(each) && points.length === 0
          ? t('pmcSummary.empty')
          : value === undefined
            ? MISSING
            : String(Math.round(stressOf(key, value))),
      color: key === 'tsb' ? form : colors[key],
    };
  });
