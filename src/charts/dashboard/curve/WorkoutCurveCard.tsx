/*
 * Shows the best values over all lengths beside those of other days, with tabs, a plot and the
 * values at one selected length. CurveCard holds just the width and the chosen length; curves,
 * peak type and comparison belong to the parent and change through callbacks. Points are filtered
 * and sorted, turned into a geometry, and read at the selected length into `readings`, from which
 * plot, legend and values are fed. The same parts are arranged in three ways: dashboard, full
 * screen, and a card when no layout is given.
 */
import { type ReactNode, useMemo, useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { ChartIconButton } from '#/charts/render/card/ChartIconButton';
import type { PeakCurvePoint } from '#/charts/render/curve/peakCurve';
import { ChartLegend, type LegendItem } from '#/charts/render/kit/ChartLegend';
import { nearestCurveInterval } from '#/charts/render/kit/nearest';
import type { CurveDateRange } from '#/charts/render/kit/pickerDates';
import { useDrawingWidth } from '#/design/kit/drawing';
import { Row } from '#/design/Row';
import { DSGlassSurface } from '#/design/surfaces/DSGlassSurface';
import { ChartText } from '#/design/text/ChartText';
import { useXeltoTheme } from '#/design/theme/provider';
import { dayCount } from '#/locale/dayCount';
import { MISSING } from '#/locale/digits';
import { t } from '#/locale/translate';
import { useLocale } from '#/locale/useLocale';
import { LoadingContent } from '#/shell/chrome/LoadingContent';
import { CompareButton } from './CompareButton';
import { CurvePlot, type CurveReading } from './CurvePlot';
import { CurveTabs } from './CurveTabs';
import { CurveValues } from './CurveValues';
import { detectComparePreset } from './compareRange';
import {
  axisLabel,
  type CurveKind,
  curveDifference,
  curveMetric,
  curveUnit,
  curveValue,
  pointAt,
  slopeAt,
} from './curveTexts';
import { buildCurveGeometry, LEGEND_TOP } from './geometry';
import { type ComparePreset, PDC_LABELS, type PeakType } from './peakTypes';

interface WorkoutCurveCardProps {
  currentCurve: readonly PeakCurvePoint[];
  /** Empty where nothing is compared. */
  compareCurve: readonly PeakCurvePoint[];
  peakType: PeakType;
  onPeakTypeChange: (type: PeakType) => void;
  /** Shows speeds as paces; on the dashboard the curve then runs over distances. */
  paceSelected?: boolean;
  /** Offers the pace as a tab of its own. */
  onPaceSelectedChange?: (selected: boolean) => void;
  /**
   * Goes into the texts through `kind`; outside the dashboard it also makes the speed tab bear the
   * name of the pace.
   */
  running?: boolean;
  availablePeakTypes?: readonly PeakType[];
  compareStart: string;
  compareEnd: string;
  /** The presets of the comparison count back from here; from `compareEnd` without it. */
  rangeEndDate?: string;
  onComparePresetApply?: (preset: ComparePreset, range?: CurveDateRange) => void;
  currentLegendLabel?: string;
  compareLegendLabel?: string;
  /**
   * `interval` is in metres when the curve runs over distances, otherwise in seconds.
   */
  onPointPress?: (point: { interval: number; series: CurveReading['series'] }) => void;
  onExpand?: () => void;
  loading?: boolean;
  /** The curve to compare with is still on its way. */
  comparing?: boolean;
  /** Says in place of the plot why there is none. */
  problem?: ReactNode;
  showComparison?: boolean;
  /**
   * Left out, the card has its own title, a comparison button and, with `onExpand`, a button for
   * full screen.
   */
  layoutMode?: 'dashboard' | 'fullscreen';
  hideHeader?: boolean;
  hideMetricTabs?: boolean;
  /** Of the plot on the dashboard and in full screen; elsewhere it follows the width. */
  chartHeight?: number;
  /** Stands right below the plot. */
  comparisonControls?: ReactNode;
}

/**
 * Drops points whose value is zero, negative or not finite, and lengths below 0; a length of 0
 * stays. From 300 s with 0, 60 s with 400 and 3600 s with NaN, only 60 s is left. `filter` makes a
 * new array, so sorting leaves the caller's curve as it was.
 */
const realPoints = (curve: readonly PeakCurvePoint[]): PeakCurvePoint[] =>
  curve
    .filter(({ value, interval }) => Number.isFinite(value) && value > 0 && interval >= 0)
    .sort((a, b) => a.interval - b.interval);

/** The best of each length, beside the best of other days. */
export function WorkoutCurveCard(props: WorkoutCurveCardProps) {
  const theme = useXeltoTheme();
  const { loading = false, layoutMode } = props;
  const body = <LoadingContent loading={loading} renderContent={() => <CurveCard {...props} />} />;
  // On the dashboard the content stands bare; both other layouts put it on a glass surface.
  if (layoutMode === 'dashboard') return body;
  return (
    <DSGlassSurface
      entrance
      style={[styles.card, { backgroundColor: theme.glass, borderColor: theme.glassBorder }]}
    >
      {body}
    </DSGlassSurface>
  );
}

function CurveCard({
  currentCurve,
  compareCurve,
  peakType,
  onPeakTypeChange,
  paceSelected = false,
  onPaceSelectedChange,
  running = false,
  availablePeakTypes,
  compareStart,
  compareEnd,
  rangeEndDate = compareEnd,
  onComparePresetApply,
  currentLegendLabel,
  compareLegendLabel,
  onPointPress,
  onExpand,
  comparing,
  problem,
  showComparison = true,
  layoutMode,
  hideHeader = false,
  hideMetricTabs = false,
  chartHeight = 300,
  comparisonControls,
}: WorkoutCurveCardProps) {
  useLocale();
  const theme = useXeltoTheme();
  // Begins at 330, before the layout has reported a width; the tests build their geometry for this
  // width.
  const [width, onLayout] = useDrawingWidth(330);
  // Seconds and metres are held apart, so a change between time and distance keeps the choice on
  // each side: 300 s is still chosen after a look at 5000 m.
  const [seconds, selectSeconds] = useState(300);
  const [metres, selectMetres] = useState(5000);
  const dashboard = layoutMode === 'dashboard';
  const full = layoutMode === 'fullscreen';
  // A pace that is still selected has no effect on another peak type: with 'pw_peak' this is
  // false.
  const pace = paceSelected && peakType === 'sd_peak';
  const distance = pace && dashboard;
  const kind: CurveKind = { peakType, running, pace, distance };

  // The memo matters beyond speed: `current` is the plot's `replayKey` and an input of the
  // geometry. A new array on each render would count as other data each time a finger moves the
  // selection.
  const current = useMemo(() => realPoints(currentCurve), [currentCurve]);
  const compare = useMemo(() => realPoints(compareCurve), [compareCurve]);
  // With a layout given the height is the caller's. Otherwise it is 55% of the width but at least
  // 320: a width of 330 gives 320, one of 800 gives 440.
  const height = layoutMode ? chartHeight : Math.max(320, 0.55 * width);
  // `selected` is no input, so moving along the curve doesn't build the geometry again. `legend`
  // is the number of names laid over the plot, which happens on the dashboard alone; elsewhere the
  // legend stands above it and the number is 0.
  const geometry = useMemo(
    () =>
      buildCurveGeometry({
        current,
        compare,
        width,
        height,
        peakType,
        pace,
        distance,
        smooth: dashboard,
        legend: dashboard ? (showComparison ? 2 : 1) : 0,
      }),
    [current, compare, width, height, peakType, pace, distance, dashboard, showComparison],
  );

  const held = distance ? metres : seconds;
  const { intervals } = geometry;
  // The chosen length may not exist in these curves, so an existing one is read in its place, and
  // the first one if no nearest is found. The choice itself isn't overwritten and counts again
  // once a curve has it. Without lengths the chosen one stays, so there is always a number.
  const selected = nearestCurveInterval(intervals, held) ?? intervals[0] ?? held;
  const preset = detectComparePreset(compareStart, compareEnd, rangeEndDate);
  // Becomes part of the comparison's default name, worded as on the CompareButton.
  const range = typeof preset === 'number' ? dayCount(preset) : PDC_LABELS.range(preset);
  const reading = (
    series: CurveReading['series'],
    points: readonly PeakCurvePoint[],
    color: string,
    legend: string,
  ): CurveReading => {
    // Without a point at this length, value and workout stay undefined: the text becomes MISSING,
    // the plot leaves out the marker, and the value can't be pressed.
    const { value, workoutId } = pointAt(points, selected) ?? {};
    const text = value === undefined ? MISSING : curveValue(value, kind);
    const slope = slopeAt(points, selected);
    return { series, color, legend, value, slope, text, workoutId };
  };
  // The order is relied on: `now` and `before` below are taken by position, and CurvePlot takes
  // the comparison's colour from the second place.
  const readings = [
    reading(
      'current',
      current,
      theme.accentText,
      currentLegendLabel ?? t('workoutCurve.thisWorkout'),
    ),
    reading(
      'compare',
      compare,
      theme.name === 'dark' ? '#9BC9FF' : '#3567A5',
      compareLegendLabel ?? t('workoutCurve.rangeBest', { range }),
    ),
  ];
  const [now, before] = readings as [CurveReading, CurveReading];
  // Feeds the legend, the spoken text and the values below the plot, so all of them name the same
  // curves.
  const shown = showComparison ? readings : [now];
  const legend = shown.map(
    ({ series, color, legend: label }): LegendItem => ({
      label,
      color,
      mark: series === 'compare' ? 'dashes' : 'line',
    }),
  );
  // Both values have to be there, since a difference from a missing one would mean nothing.
  // CurveValues shows no line for undefined.
  const difference =
    showComparison && now.value !== undefined && before.value !== undefined
      ? curveDifference(now.value, before.value, kind)
      : undefined;

  const [metric, unit] = [curveMetric(kind), curveUnit(kind)];
  const title = t('workoutCurve.title', { metric });
  const figure = `${now.text} ${unit}`;
  const axis = `${metric} (${unit})`;
  // Empty when a distance curve has no lengths, so the readout doesn't name the held 5000 m for a
  // curve that isn't there. A time is named even then.
  const length = intervals.length > 0 || !distance ? axisLabel(selected, distance) : '';
  // Stays undefined without `onPointPress`, which makes markers and values alike impossible to
  // open. Otherwise it adds the selected length to the series, as in interval 60 and series
  // 'compare'.
  const open =
    onPointPress &&
    ((series: CurveReading['series']) => onPointPress({ interval: selected, series }));
  // Made once and placed in one of two spots below. The pace callback is passed on the dashboard
  // only, so no other layout has a pace tab.
  const tabs = !hideMetricTabs && (
    <CurveTabs
      kind={kind}
      dashboard={dashboard}
      width={width}
      availablePeakTypes={availablePeakTypes}
      onPeakTypeChange={onPeakTypeChange}
      label={title}
      onPaceSelectedChange={dashboard ? onPaceSelectedChange : undefined}
    />
  );
  // Full screen puts it beside the tabs, the plain card in a row below them. The dashboard doesn't
  // place it; controls for the comparison can be given there as `comparisonControls`.
  const comparison = showComparison && (
    <CompareButton
      preset={preset}
      compareStart={compareStart}
      compareEnd={compareEnd}
      rangeEndDate={rangeEndDate}
      loading={comparing}
      onApply={onComparePresetApply}
    />
  );
  // `problem` replaces the plot unless it is null or undefined. A caller writing `failed &&
  // message` would pass false, which hides the plot and shows nothing in its place, so it should
  // pass undefined instead. The tabs, comparison and values around it stay.
  return (
    <View onLayout={onLayout} style={styles.column}>
      {!hideHeader && !full && (
        <ChartText accessibilityRole="header" style={[styles.title, { color: theme.text }]}>
          {title}
        </ChartText>
      )}
      {full ? (
        // A phone on its side is low: the plot is to be seen whole.
        <Row style={styles.actions}>
          <View style={styles.tabs}>{tabs}</View>
          {comparison}
        </Row>
      ) : (
        tabs
      )}
      {dashboard ? (
        <View testID="dashboard-curve-readout" style={styles.readout}>
          <ChartText style={[styles.figure, { color: theme.accentText }]}>{figure}</ChartText>
          <ChartText style={[styles.caption, { color: theme.textMuted }]}>
            {[metric, length].filter(Boolean).join(' · ')}
          </ChartText>
        </View>
      ) : (
        <>
          {!full && (
            <Row style={styles.actions}>
              {comparison}
              {onExpand && (
                <ChartIconButton
                  name="mci/fullscreen"
                  label={PDC_LABELS.expand}
                  onPress={onExpand}
                />
              )}
            </Row>
          )}
          <ChartText style={[styles.caption, { color: theme.textMuted }]}>{axis}</ChartText>
        </>
      )}
      {!dashboard && <ChartLegend items={legend} />}
      {problem ?? (
        <View testID="workout-curve-plot">
          <CurvePlot
            geometry={geometry}
            kind={kind}
            width={width}
            height={height}
            selected={selected}
            readings={readings}
            replayKey={current}
            onSelect={distance ? selectMetres : selectSeconds}
            label={title}
            spoken={[length, ...shown.map(({ legend, text }) => `${legend} ${text} ${unit}`)].join(
              ', ',
            )}
            onOpen={open}
          />
          {dashboard && intervals.length > 0 && (
            <ChartLegend items={legend} style={styles.legend} />
          )}
        </View>
      )}
      {comparisonControls}
      {!dashboard && (
        <ChartText
          style={[styles.length, { color: theme.textMuted, borderTopColor: theme.hairline }]}
        >
          {length}
        </ChartText>
      )}
      <CurveValues
        unit={unit}
        difference={difference}
        readings={shown}
        titled={!dashboard}
        onOpen={open}
      />
    </View>
  );
}

/**
 * The legend's top is shared with the geometry, so both sides go by the same constant. The legend
 * lets touches through to the plot, where a finger may pass below it.
 */
const styles = StyleSheet.create({
  /** In the upper right corner of the plot, which curves leave free. */
  legend: {
    position: 'absolute',
    top: LEGEND_TOP,
    right: 12,
    maxWidth: '48%',
    flexDirection: 'column',
    alignItems: 'flex-end',
    pointerEvents: 'none',
  },
  card: { padding: 14, borderRadius: 22, borderWidth: 1 },
  column: { gap: 10 },
  title: { fontSize: 16, lineHeight: 26, fontWeight: '700', textAlign: 'center' },
  readout: { alignItems: 'center' },
  figure: { fontSize: 34, lineHeight: 46, fontWeight: '700' },
  caption: { fontSize: 12, lineHeight: 20, textAlign: 'center' },
  actions: { justifyContent: 'space-between', gap: 8 },
  tabs: { flex: 1, minWidth: 0 },
  length: {
    paddingTop: 8,
    fontSize: 11,
    lineHeight: 18,
    fontWeight: '700',
    textAlign: 'center',
    borderTopWidth: StyleSheet.hairlineWidth,
  },
});
