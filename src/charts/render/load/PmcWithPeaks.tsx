/*
 * Puts together the card of the training load: the plot with its selected day and, where the
 * settings ask for it, the summary of the workouts. The report becomes series, the series give the
 * range of days, and the points are then cut to that range before they reach the plot. The plot
 * reads `reportData`, the summary `data`. The selected day is kept through `useCardChoice`
 * together with what was shown when it was picked, and counts only while that is the same.
 */
import type { ComponentProps, ReactNode } from 'react';
import { useWindowDimensions } from 'react-native';
import { useToday } from '#/backend/services/appReturn';
import { t } from '#/locale/translate';
import { useLocale } from '#/locale/useLocale';
import { useCardChoice } from '../card/cardChoices';
import { type ChartDates, chartDateRange, DAY_MS } from '../kit/days';
import { useOutsideChart } from '../panel/fullScreen';
import { PerformancePanel } from '../panel/PerformancePanel';
import { loadRange, loadSeries } from './chartSeries';
import { ChartNote, LoadSummary } from './LoadSummary';
import { PmcSplitPlot } from './plot/PmcSplitPlot';
import type { PeriodicData, PmcReport } from './report';
import { mergePmcSettings, type PartialPmcSettings } from './settings';

interface PmcWithPeaksProps {
  /** With what was borrowed for the summary of the workouts. */
  data: PeriodicData;
  /** The chart's own report, whose fitness, fatigue and stress belong together. */
  reportData: PmcReport | null | undefined;
  initialDays?: number;
  dateRange?: ChartDates;
  settings?: PartialPmcSettings;
  headerActions?: ReactNode;
  onDatePress?: (start: string, end: string) => void;
}

/** The card of a training load chart. */
export function PmcWithPeaks(props: PmcWithPeaksProps) {
  // Its labels are part of what it works out once.
  return <LoadCard key={useLocale().locale} {...props} />;
}

/** Here the buttons would leave no room for the title. */
const NARROW = 360;

function LoadCard({
  data,
  reportData,
  initialDays = 90,
  dateRange,
  settings,
  headerActions,
  onDatePress,
}: PmcWithPeaksProps) {
  const { width, fontScale } = useWindowDimensions();
  // The limit grows with the letters: at 1.2 times the size, a window of up to 432 is narrow.
  // Small letters don't lower it below 360.
  const narrow = width <= NARROW * Math.max(1, fontScale || 1);
  const merged = mergePmcSettings(settings);
  const whole = loadSeries(reportData, initialDays, merged);
  // Comes after the series, since without dates asked for the range depends on their days. It may
  // be a single day; the plot then gets a domain one day long, while the subtitle keeps the true
  // ends.
  const [start, end] = loadRange(whole, initialDays, useToday(), dateRange);
  // Both ends belong to the range. A series left without points stays in the list; the note about
  // missing load appears only when all of them are empty.
  const series = whole.map((each) => ({
    ...each,
    points: each.points.filter(({ x }) => x >= start && x <= end),
  }));
  // The report is compared by identity. A caller that builds a new one at each render would lose
  // the selected day each time.
  const { cursor, select } = useCursor(end, [reportData, start, end]);
  return (
    <PerformancePanel
      title={t('performance.title')}
      subtitle={chartDateRange(start, end)}
      actions={headerActions}
      compactActions
      inlineActions={!narrow}
      headerInset={16}
    >
      {series.some(({ points }) => points.length > 0) ? (
        <PlotInPanel
          series={series}
          domain={[start, Math.max(start + DAY_MS, end)]}
          cursor={cursor}
          onCursor={select}
          onDatePress={onDatePress}
          showFormFill={merged.pmc.show_form_TSB_fill === true}
        />
      ) : (
        <ChartNote>{t('performance.noLoad')}</ChartNote>
      )}
      {merged.workout_summery.show_workout_summery === true && (
        <LoadSummary data={data} onDatePress={onDatePress} settings={merged} read={dateRange} />
      )}
    </PerformancePanel>
  );
}

interface ChosenDay {
  time: number;
  shown: readonly unknown[];
}

/** The selected day; after a change of what is shown it is the last one again. */
function useCursor(last: number, shown: readonly unknown[]) {
  // An outdated choice isn't erased but passed over, so no effect is needed to reset it, and no
  // render shows a day chosen for other data.
  const [chosen, choose] = useCardChoice<ChosenDay | undefined>('day', undefined);
  return {
    cursor: chosen?.shown.every((each, at) => each === shown[at]) ? chosen.time : last,
    select: (time: number) => choose({ time, shown }),
  };
}

/**
 * A component of its own so that the hook runs below `PerformancePanel`. `LoadCard` renders that
 * panel and so stands above whatever it provides.
 */
function PlotInPanel({ onDatePress, ...plot }: ComponentProps<typeof PmcSplitPlot>) {
  const outside = useOutsideChart();
  return <PmcSplitPlot {...plot} onDatePress={onDatePress && outside(onDatePress)} />;
}
