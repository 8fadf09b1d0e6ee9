/*
 * Lays the live figures out in rows that fill the measured page, and lets a press bring another
 * metric to the top. The figures come from recorderMetrics, metricRows deals them into rows of one
 * height, and Cell draws them with a type size worked out from the same page measure. A press
 * passes the metric's promote value up through onMetric; the new order comes back with the next
 * props. In between a ref remembers what was pressed, so that the focus can be led to its new
 * cell.
 */
import { type Ref, useRef, useState } from 'react';
import { type HostInstance, ScrollView, StyleSheet, View } from 'react-native';
import { useAppLayout } from '#/design/layout';
import { PressTarget } from '#/design/motion/PressTarget';
import { Row } from '#/design/Row';
import { DataText } from '#/design/text/DataText';
import { xeltoFonts } from '#/design/theme/tokens';
import { MISSING } from '#/locale/digits';
import { leadTo } from '#/platform/screenFocus';
import { recorderDigits, recorderUnit } from '../display/format';
import { LiveMetricIcon } from '../display/LiveMetricIcon';
import { useRecorderTheme } from '../display/recorderTheme';
import type { RecorderPreferences } from '../preferences/preferences';
import { GRID_GAP, type GridPage, markSize, metricRows, valueSize } from './metricGrid';
import {
  type MetricsInput,
  type RecorderMetric,
  recorderMetrics,
  type ShownMetric,
} from './metrics';

interface RecorderMetricsPageProps extends Omit<MetricsInput, 'ftp'> {
  /** The athlete's zone settings. */
  setting: { ftp?: number | string | null } | null;
  /** Large numbers: the page has the whole screen. */
  focus: boolean;
  /**
   * Gets the metric that was pressed. The page doesn't reorder anything itself and waits for new
   * props.
   */
  onMetric: (metric: ShownMetric) => void;
  motionActive?: boolean;
}

/** The figures of the recording, in type as large as the room allows. */
export function RecorderMetricsPage({
  setting,
  focus,
  onMetric,
  motionActive = false,
  ...input
}: RecorderMetricsPageProps) {
  // A guess for the first drawing, before onLayout has told the true size. The rows and the type
  // are worked out again once it has.
  const [size, setSize] = useState({ width: 320, height: 440 });
  const { row } = useAppLayout();
  const page = { ...size, focus };
  // What was pressed goes and stands anew at the top: the focus follows there.
  const moved = useRef<ShownMetric>(undefined);
  // Makes a ref callback for a cell in the top row. React calls it with null when a view goes,
  // hence the first test. A cell with another metric than the awaited one is passed over, and the
  // note is cleared before the focus moves, so one press leads it there once and later drawings
  // leave it alone.
  const follow = (metric: ShownMetric | undefined) => (view: HostInstance | null) => {
    if (!view || !metric || moved.current !== metric) return;
    moved.current = undefined;
    leadTo(view);
  };
  // The zone settings may be null; the metrics then get an undefined ftp. The remaining input is
  // passed on as the page received it.
  const { rows, rowHeight } = metricRows(recorderMetrics({ ...input, ftp: setting?.ftp }), page);
  return (
    <ScrollView
      nestedScrollEnabled
      showsVerticalScrollIndicator={false}
      onLayout={({ nativeEvent: { layout } }) =>
        setSize({ width: layout.width, height: layout.height })
      }
      contentContainerStyle={styles.page}
    >
      {rows.map((metrics, at) => (
        <View key={metrics[0]?.key} style={[styles.row, row, { height: rowHeight }]}>
          {metrics.map((metric) => (
            <Cell
              key={metric.key}
              metric={metric}
              large={at === 0}
              cells={metrics.length}
              rowHeight={rowHeight}
              page={page}
              preferences={input.preferences}
              marked={input.mode === 'live'}
              motionActive={motionActive}
              onMetric={(chosen) => {
                // Noted before onMetric is called, as that call may bring the new order at once.
                // The first cell is already at the top, so pressing it leaves nothing to wait for.
                if (metric !== rows[0]?.[0]) moved.current = chosen;
                onMetric(chosen);
              }}
              ref={at === 0 ? follow(metric.promote) : undefined}
            />
          ))}
        </View>
      ))}
    </ScrollView>
  );
}

interface CellProps {
  metric: RecorderMetric;
  large: boolean;
  /** How many share the row. */
  cells: number;
  /**
   * In the same measure as the page size; the type and the icon are both fitted to it.
   */
  rowHeight: number;
  page: GridPage;
  preferences: RecorderPreferences;
  /**
   * Set in live mode, the one in which heart rate and power may carry an icon.
   */
  marked: boolean;
  motionActive: boolean;
  onMetric: (metric: ShownMetric) => void;
  ref?: Ref<HostInstance>;
}

/**
 * One figure with its caption. The top row has the instrument colours, the others stand on a
 * raised surface. A metric that can be promoted becomes a button, and one that can't is a plain
 * view with the same content.
 */
function Cell({
  metric: { key, label, value, unit, promote },
  large,
  cells,
  rowHeight,
  page,
  preferences: { numberLanguage, unitLanguage },
  marked,
  motionActive,
  onMetric,
  ref,
}: CellProps) {
  const theme = useRecorderTheme();
  // A missing value is still drawn, as its placeholder: outside the top row in a quieter colour,
  // and with its icon at rest.
  const known = value !== MISSING;
  const shownUnit = unit && recorderUnit(unit, unitLanguage);
  // A size of 0 means no icon, and it also goes into valueSize. A heart rate cell outside live
  // mode therefore has its figure sized as if no icon were there.
  const mark = marked && (key === 'hr' || key === 'power') ? markSize(large, rowHeight) : 0;
  const markColor = key === 'hr' ? theme.heartRateIcon : large ? theme.accent : theme.accentText;
  // Worked out from the raw value, before its digits are put into the user's number language.
  // Should the text still be too wide, the field below may shrink it to 45% of this size.
  const fontSize = valueSize(value, cells, rowHeight, page, mark);
  const valueColor = large ? theme.instrumentText : known ? theme.text : theme.textSubtle;
  const box = [styles.cell, { backgroundColor: large ? theme.instrument : theme.surfaceRaised }];
  const content = (
    <>
      <Row style={styles.caption}>
        {mark > 0 && (
          <LiveMetricIcon
            metric={key}
            active={motionActive && known}
            color={markColor}
            size={mark}
          />
        )}
        <DataText
          numberOfLines={1}
          adjustsFontSizeToFit
          minimumFontScale={0.7}
          style={[
            styles.label,
            {
              color: large ? theme.instrumentMuted : theme.textSubtle,
              fontSize: large ? 12 : 11,
            },
          ]}
        >
          {shownUnit ? `${label} · ${shownUnit}` : label}
        </DataText>
      </Row>
      <View style={styles.figure}>
        <DataText
          numberOfLines={1}
          adjustsFontSizeToFit
          minimumFontScale={0.45}
          // It is as large as there is room for already.
          allowFontScaling={false}
          style={[
            styles.value,
            { color: valueColor, fontSize, lineHeight: Math.ceil(fontSize * 1.4) },
          ]}
        >
          {recorderDigits(value, numberLanguage)}
        </DataText>
      </View>
    </>
  );
  // Read out as one phrase instead of three separate texts. The filter drops a unit that isn't
  // there, so no stray blank is left at the end.
  const spoken = [label, recorderDigits(value, numberLanguage), shownUnit]
    .filter(Boolean)
    .join(' ');
  // Without a promote value there is nothing to press. The ref isn't attached either, so the focus
  // can't be led to such a cell.
  if (!promote) {
    return (
      <View accessible accessibilityLabel={spoken} style={box}>
        {content}
      </View>
    );
  }
  return (
    <PressTarget
      ref={ref}
      accessibilityLabel={spoken}
      onPress={() => onMetric(promote)}
      style={({ pressed }) => [box, pressed && styles.pressed]}
    >
      {content}
    </PressTarget>
  );
}

/**
 * Cells in a row have equal shares of its width, whatever their text, and take the height that the
 * page sets on the row. What doesn't fit is cut off at the rounded corners.
 */
const styles = StyleSheet.create({
  page: { padding: 8, gap: GRID_GAP },
  row: { gap: GRID_GAP, alignItems: 'stretch' },
  cell: {
    flex: 1,
    minWidth: 0,
    minHeight: 0,
    alignItems: 'center',
    justifyContent: 'flex-start',
    paddingTop: 5,
    paddingHorizontal: 7,
    borderRadius: 16,
    overflow: 'hidden',
  },
  pressed: { opacity: 0.8 },
  // Captions stand in one line, however large the figures below them are.
  figure: { flex: 1, alignSelf: 'stretch', justifyContent: 'center' },
  caption: { maxWidth: '100%', justifyContent: 'center', gap: 5 },
  label: { flexShrink: 1, textAlign: 'center', lineHeight: 18 },
  value: { alignSelf: 'stretch', textAlign: 'center', fontFamily: xeltoFonts.numberBold },
});
