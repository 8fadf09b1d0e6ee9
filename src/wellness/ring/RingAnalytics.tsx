/*
 * Draws the sheet in which a ring's stored history is browsed by metric, period and page. One
 * selection drives it: ringWindow combines it with the trends made from the history and gives the
 * points, axis, figures and texts to show. The controls only write a new selection, and the chart,
 * figures and notes read the same window, so they agree about the days shown. The step goal joins
 * in for a single day of steps.
 */
import { useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { RingDataPlot } from '#/charts/render/line/RingDataPlot';
import { ChartName } from '#/charts/render/touch/chartName';
import { DSSegmented } from '#/design/controls/DSSegmented';
import { useDrawingWidth } from '#/design/kit/drawing';
import { PressTarget } from '#/design/motion/PressTarget';
import { Row } from '#/design/Row';
import { DSBottomSheet } from '#/design/sheets/DSBottomSheet';
import { DataText } from '#/design/text/DataText';
import { Icon } from '#/design/text/Icon';
import { useXeltoTheme } from '#/design/theme/provider';
import { ringSyncTime } from '#/devices/connections/ring/ringSyncTime';
import type { RingHistory } from '#/devices/protocols/ring/history';
import { t } from '#/locale/translate';
import { useLocale } from '#/locale/useLocale';
import { AxisLine } from './AxisLine';
import {
  firstOffset,
  hasEarlier,
  RING_ANALYTICS_PERIODS,
  type RingPeriod,
  type RingSelection,
  type RingWindow,
  ringWindow,
} from './analyticsWindow';
import {
  groupOf,
  metricsOf,
  RING_METRICS,
  type RingMetric,
  ringChartPalette,
  ringGroups,
  ringValue,
} from './ringMetrics';
import { SleepStages } from './SleepStages';
import { StepGoal } from './StepGoal';
import { useRingMonth } from './useRingMonth';

interface RingAnalyticsProps {
  history: RingHistory;
  /**
   * Read on the first render alone; a later change of it doesn't move an open sheet to another
   * metric.
   */
  initialMetric: RingMetric;
  stepGoal: number | null;
  /**
   * Without it no step goal appears; with it, the goal stands under the steps of a single day and
   * nowhere else.
   */
  saveStepGoal?: (steps: number) => Promise<boolean>;
  onClose: () => void;
}

/** All that the phone keeps of a smart ring, by day, week and month. */
export function RingAnalytics({
  history,
  initialMetric,
  stepGoal,
  saveStepGoal,
  onClose,
}: RingAnalyticsProps) {
  // The result isn't used here: the call ties the sheet to the locale, since t is a plain function
  // and no hook.
  useLocale();
  const trends = useRingMonth(history);
  // The initializer runs once, so firstOffset picks the opening page and new trends don't turn the
  // page under the user.
  const [selection, setSelection] = useState<RingSelection>(() => ({
    metric: initialMetric,
    period: 'day',
    offset: firstOffset(trends, initialMetric),
  }));
  // Merges into the selection of this render. Fields that change together must go in one call, as
  // period and offset do below, because the second of two calls in a row would undo the first.
  const change = (next: Partial<RingSelection>) => setSelection({ ...selection, ...next });
  const { metric, period, offset } = selection;
  const shown = ringWindow(trends, selection);
  // Derived from the metric and not stored beside it, so the two rows of tabs can't contradict
  // each other. Choosing a group therefore means choosing its first metric.
  const group = groupOf(metric);
  const { note } = RING_METRICS[metric];
  // Means something for steps alone, and is 0 without points. That is why StepGoal gets undefined
  // for an empty day: no reading isn't the same as zero steps.
  const steps = shown.points.reduce((sum, { value }) => sum + value, 0);
  // The offset grows towards the past, by one period's length a page. It never drops below 0, the
  // newest page: with a length of 7, going later from 3 gives 0 and not -4.
  const move = (by: 1 | -1) =>
    change({ offset: Math.max(0, offset + by * RING_ANALYTICS_PERIODS[period]) });

  // A new metric keeps period and offset, so the same days stay in view, even if the new metric
  // has no points there. A new period returns to offset 0, as an offset reached in steps of one
  // length needn't suit another.
  return (
    <DSBottomSheet
      visible
      onClose={onClose}
      title={t('ringHistory.title')}
      subtitle={ringSyncTime(history.syncedAt)}
    >
      <View style={styles.content}>
        <DSSegmented
          size="sm"
          accessibilityLabel={t('ringHistory.title')}
          options={ringGroups.map((value) => ({ value, label: t(`ringHistory.groups.${value}`) }))}
          value={group}
          onChange={(next) => change({ metric: metricsOf(next)[0] })}
        />
        <DSSegmented
          scrollable
          size="sm"
          accessibilityLabel={t(`ringHistory.groups.${group}`)}
          options={metricsOf(group).map((value) => ({
            value,
            label: t(`ringHistory.metrics.${value}`),
          }))}
          value={metric}
          onChange={(next) => change({ metric: next })}
        />
        <DSSegmented
          size="sm"
          accessibilityLabel={t(`ringHistory.periods.${period}`)}
          options={(Object.keys(RING_ANALYTICS_PERIODS) as RingPeriod[]).map((value) => ({
            value,
            label: t(`ringHistory.periods.${value}`),
          }))}
          value={period}
          onChange={(next) => change({ period: next, offset: 0 })}
        />
        <Pages
          label={shown.label}
          onEarlier={hasEarlier(selection) ? () => move(1) : undefined}
          onLater={offset > 0 ? () => move(-1) : undefined}
        />
        <Figures shown={shown} />
        <ChartName value={t(`ringHistory.metrics.${metric}`)}>
          <RingChart shown={shown} metric={metric} period={period} />
        </ChartName>
        {shown.axis.length > 0 && (
          <AxisLine besideValues={metric !== 'sleep'} labels={shown.axis} />
        )}
        {shown.points.length === 0 && <Note>{t(`ringHistory.${shown.emptyText}`)}</Note>}
        {period !== 'day' && <Note>{[shown.coverage, t('ringHistory.coverage')].join(' ')}</Note>}
        {note && shown.points.length > 0 && <Note>{t(`ringHistory.${note}`)}</Note>}
        {saveStepGoal && metric === 'steps' && period === 'day' && (
          <StepGoal
            goal={stepGoal}
            steps={shown.points.length > 0 ? steps : undefined}
            save={saveStepGoal}
          />
        )}
      </View>
    </DSBottomSheet>
  );
}

interface RingChartProps {
  shown: RingWindow;
  metric: RingMetric;
  period: RingPeriod;
}

/**
 * Sleep is drawn from the nights, every other metric from the points, yet both need at least one
 * point. The outer View is rendered even when nothing is drawn, because its onLayout supplies the
 * width.
 */
function RingChart({ shown, metric, period }: RingChartProps) {
  // Starts at 0, so the first render draws no chart and the measured width brings it in.
  const [width, onLayout] = useDrawingWidth(0);
  const { points, nights, chart, start, end } = shown;
  const isDrawn = width > 16 && points.length > 0;
  // The plot's key holds metric, period and end, so a change of any of them mounts a new plot and
  // drops the state of the old one. The palette is spread after the chart's own props and wins
  // where both set the same one.
  return (
    <View onLayout={onLayout}>
      {isDrawn && metric === 'sleep' && (
        <SleepStages
          nights={nights}
          width={width}
          start={start}
          end={end}
          byDay={period === 'day'}
        />
      )}
      {isDrawn && metric !== 'sleep' && (
        <RingDataPlot
          key={`${metric}:${period}:${end}`}
          points={points}
          width={width}
          {...chart}
          {...ringChartPalette(metric)}
          height={276}
          bars={groupOf(metric) === 'activity'}
          dateOnly={period !== 'day'}
          formatValue={(value) => ringValue(metric, value)}
        />
      )}
    </View>
  );
}

function Note({ children }: { children: string }) {
  return (
    <DataText kind="mediumLoose" tone="muted">
      {children}
    </DataText>
  );
}

/**
 * A figure's name serves as React key, text key and test id, so it must be unique within a window
 * and have a text under ringHistory.
 */
function Figures({ shown }: { shown: RingWindow }) {
  const theme = useXeltoTheme();
  return (
    <Row style={styles.figures}>
      {shown.figures.map(({ name, value }) => (
        <View key={name} style={styles.figure}>
          <Note>{t(`ringHistory.${name}`)}</Note>
          <DataText
            testID={`ring-${name}`}
            style={[styles.value, { color: theme.text, fontFamily: theme.fontBold }]}
          >
            {value}
          </DataText>
        </View>
      ))}
    </Row>
  );
}

interface PagesProps {
  label: string;
  /** Absent at either end of the history. */
  onEarlier?: () => void;
  /**
   * Absent at offset 0, where nothing newer is left to show.
   */
  onLater?: () => void;
}

function Pages({ label, onEarlier, onLater }: PagesProps) {
  const theme = useXeltoTheme();
  const { isRtl } = useLocale();
  // A missing handler both disables and fades the button. Left to right, earlier compares true
  // with false and gets chevron-back, later compares false with false and gets chevron-forward;
  // right to left the two swap.
  const dateButton = (isEarlier: boolean, onPress?: () => void) => (
    <PressTarget
      accessibilityLabel={t(isEarlier ? 'ringHistory.previous' : 'ringHistory.next')}
      disabled={!onPress}
      onPress={onPress}
      style={[styles.dateButton, !onPress && styles.disabled]}
    >
      <Icon
        name={isEarlier === isRtl ? 'ion/chevron-forward' : 'ion/chevron-back'}
        size={22}
        color={theme.text}
      />
    </PressTarget>
  );
  return (
    <Row style={styles.pages}>
      {dateButton(true, onEarlier)}
      <DataText calendar testID="ring-period" kind="title" bold style={styles.label}>
        {label}
      </DataText>
      {dateButton(false, onLater)}
    </Row>
  );
}

/**
 * The label may shrink, so a long period wraps between the two buttons, which keep their width of
 * 44.
 */
const styles = StyleSheet.create({
  content: { gap: 12, paddingBottom: 16 },
  pages: { justifyContent: 'space-between' },
  label: { flexShrink: 1, textAlign: 'center' },
  dateButton: { width: 44, height: 44, alignItems: 'center', justifyContent: 'center' },
  disabled: { opacity: 0.3 },
  figures: { gap: 16, alignItems: 'flex-start' },
  figure: { flex: 1, minWidth: 0 },
  value: { fontSize: 20, lineHeight: 32 },
});
