/*
 * Puts the whole load chart together and keeps its selected day and its zoom in step. The measured
 * width gives the panels, their sides give the window of time, and the times of the series within
 * that window give the days that can be selected. The readings of the selected day then feed the
 * orb, the tiles, the cursors and the spoken value. Touches go the other way: a selection or a
 * step calls onCursor and the parent passes the new cursor back, while a pinch changes the window
 * held here.
 */
import { useState } from 'react';
import { StyleSheet, useWindowDimensions, View } from 'react-native';
import { useFeatureColors } from '#/design/feature/useFeatureColors';
import { useDrawingWidth } from '#/design/kit/drawing';
import type { Range } from '#/design/kit/plot';
import { PressTarget } from '#/design/motion/PressTarget';
import { Row } from '#/design/Row';
import { ChartText } from '#/design/text/ChartText';
import { useXeltoTheme } from '#/design/theme/provider';
import { t } from '#/locale/translate';
import { clamp } from '#/platform/clamp';
import { ChartIconButton } from '../../card/ChartIconButton';
import { ChartCursor } from '../../kit/ChartCursor';
import { ChartFrame } from '../../kit/ChartFrame';
import { chartDate, chartDay } from '../../kit/days';
import { nearestChartSample, timesWithin } from '../../kit/nearest';
import { linearScale } from '../../kit/scales';
import { useTimeWindow } from '../../kit/useTimeWindow';
import { FormOrb } from '../../orb/FormOrb';
import { useFullScreenHeight } from '../../panel/fullScreen';
import { ChartTouch } from '../../touch/ChartTouch';
import { LoadPanels } from './LoadPanels';
import { LoadDates, LoadTiles, PanelTitles, StressReadings } from './LoadTexts';
import { DATES_HEIGHT, panelOf, panelsOf, stressOf } from './panels';
import { readingsOf } from './readings';
import { type PmcPlotSeries, pmcColors } from './rules';

interface PmcSplitPlotProps {
  series: readonly PmcPlotSeries[];
  /** The first and the last day to show. */
  domain: Range;
  /** The selected day; the nearest one with a value is shown. */
  cursor: number;
  /**
   * Gets the time of a sample within the window, not the raw place of the finger.
   */
  onCursor: (time: number) => void;
  /** Opens what a day holds. */
  onDatePress?: (start: string, end: string) => void;
  showFormFill?: boolean;
}

/**
 * After the 34 and 12 beside it, the plot still has 114 at this width, so its right side stays
 * right of its left one.
 */
const NARROWEST = 160;

/** Fitness and fatigue, form, and the stress behind them: panels over one time, read day by day. */
export function PmcSplitPlot({
  series,
  domain,
  cursor,
  onCursor,
  onDatePress,
  showFormFill = true,
}: PmcSplitPlotProps) {
  const [measured, onLayout] = useDrawingWidth(330);
  // Only grows: the panel below mustn't jump from day to day.
  const [readingsHeight, setReadingsHeight] = useState(0);
  const fontScale = useWindowDimensions().fontScale || 1;
  const { muted, text } = useFeatureColors();
  const colors = pmcColors(useXeltoTheme().name);

  // The layout has an order: the time window needs the sides of the plot, which come from
  // panelsOf, which needs this width.
  const width = Math.max(NARROWEST, measured);
  const height = useFullScreenHeight();
  // The readings have at least 20 on a page, so one line of 18 moves nothing. Two lines, 36 high,
  // push the stress panel down by 16.
  const panels = panelsOf(series, { width, height, readings: readingsHeight });
  const { plot, tops } = panels;
  const time = useTimeWindow({
    whole: domain,
    left: plot.left,
    right: plot.right,
    name: 'load window',
  });
  const seen: Range = [time.start, time.end];
  const x = linearScale(seen, plot.left, plot.right);

  const samples = timesWithin(series, seen);
  // The cursor of the parent may lie outside the window after a zoom. The nearest sample in view
  // is shown without telling the parent; with no samples, the cursor is held within the window.
  const selected = nearestChartSample(samples, cursor) ?? clamp(cursor, ...seen);
  const readings = readingsOf(series, selected, colors);
  const date = chartDate(selected, true);
  // Undefined both where the chart lacks the series and where the day has no value.
  const valueOn = (wanted: PmcPlotSeries['key']) =>
    readings.find(({ series: { key } }) => key === wanted)?.value;

  // A finger beside the plot counts as one on its edge.
  const select = (place: number) => {
    const nearest = nearestChartSample(samples, x.invert(clamp(place, plot.left, plot.right)));
    if (nearest !== undefined) onCursor(nearest);
  };
  // Steps go from sample to sample, not from day to day. Past either end of the window the lookup
  // gives undefined, and the selection stays.
  const step = (by: 1 | -1) => {
    const next = samples[samples.indexOf(selected) + by];
    if (next !== undefined) onCursor(next);
  };

  const orb = <FormOrb value={valueOn('tsb')} fitness={valueOn('ctl')} size={248} />;
  // The day is both the start and the end of what is opened. Without a handler the date is plain,
  // muted text.
  const day = (
    <Row style={styles.date}>
      <PressTarget
        disabled={!onDatePress}
        onPress={() => onDatePress?.(chartDay(selected), chartDay(selected))}
      >
        <ChartText style={[styles.dateText, { color: onDatePress ? text : muted }]}>
          {date}
        </ChartText>
      </PressTarget>
      {time.zoomed && (
        <ChartIconButton
          name="mci/fit-to-screen-outline"
          label={t('performance.pmcResetZoom')}
          onPress={time.reset}
        />
      )}
    </Row>
  );
  // The dates get more room with larger text: 40 at font scale 1, 56 at 1.5. Each cursor takes the
  // dots whose panelOf is that very panel object, so the panels must come from the same panelsOf
  // result.
  const chart = (
    <ChartFrame
      width={width}
      onLayout={onLayout}
      height={plot.bottom + Math.max(DATES_HEIGHT, Math.ceil(32 * fontScale) + 8)}
      over={
        <>
          <PanelTitles tops={tops} />
          <LoadDates plot={plot} seen={seen} />
          <StressReadings
            tops={tops}
            readings={readings}
            onLayout={({ nativeEvent: { layout } }) =>
              setReadingsHeight((height) => Math.max(height, layout.height))
            }
          />
          {[panels.load, panels.form, panels.stress].map(
            (panel) =>
              panel && (
                <ChartCursor
                  key={panel.top}
                  plot={panel}
                  x={x(selected)}
                  dots={readings.flatMap(({ series: { key }, value, color }) =>
                    value === undefined || panelOf(panels, key) !== panel
                      ? []
                      : { y: panel.y(stressOf(key, value)), color },
                  )}
                />
              ),
          )}
          <ChartTouch
            value={[date, readings.map(({ label, text }) => `${label} ${text}`).join(', ')].join(
              '. ',
            )}
            resetKey={series}
            onBegin={time.hold}
            onPinch={time.pinch}
            onSelect={(place) => select(place.x)}
            onStep={step}
          />
        </>
      }
    >
      <LoadPanels series={series} panels={panels} seen={seen} showFormFill={showFormFill} />
    </ChartFrame>
  );
  // No full-screen height means an ordinary page: everything stands in one column. Otherwise the
  // chart takes the width left beside the date and the stacked tiles, and the orb goes below.
  if (height === undefined) {
    return (
      <View style={styles.column}>
        {orb}
        <LoadTiles readings={readings} />
        {day}
        {chart}
      </View>
    );
  }
  return (
    <View style={styles.column}>
      <Row style={styles.wide}>
        <View style={styles.chart}>{chart}</View>
        <View>
          {day}
          <LoadTiles stacked readings={readings} />
        </View>
      </Row>
      {orb}
    </View>
  );
}

const styles = StyleSheet.create({
  column: { gap: 8 },
  wide: { alignItems: 'flex-start', gap: 12 },
  chart: { flex: 1 },
  date: { justifyContent: 'center', gap: 8 },
  dateText: { fontSize: 14, lineHeight: 22 },
});
