/*
 * Draws records as an svg line with dots and lets a press or a step choose one of them.
 * `placePoints` turns points into drawing coordinates, and both the drawing and the press handler
 * use it, so what is seen and what is hit agree. The component doesn't keep the selection: it
 * reports an id through `onPointPress` and gets the chosen id back as a prop. The drawing itself
 * takes no touches and is hidden from screen readers, as the touch layer on top handles both.
 */
import { useState } from 'react';
import { StyleSheet, View } from 'react-native';
import Svg, { Circle, Defs, G, Line, LinearGradient, Path, Stop } from 'react-native-svg';
import { nearestMark } from '#/charts/render/kit/nearest';
import { areaUnder, straightPath } from '#/charts/render/kit/paths';
import { ChartTouch } from '#/charts/render/touch/ChartTouch';
import { useDrawingId } from '#/design/kit/drawing';
import { ChartSvgText } from '#/design/text/ChartText';
import { useXeltoTheme } from '#/design/theme/provider';
import { xeltoFonts } from '#/design/theme/tokens';
import { dayText } from '#/locale/serverDay';
import { t } from '#/locale/translate';
import { type RecordMetric, recordUnit, recordValueText } from '../query/values';
import { dateLabels, type RecordChartPoint, type ValueAxis } from './chartPoints';

/**
 * Looked up by place, the best first. A point outside the best has place -1, finds nothing here
 * and falls back to the plain dot.
 */
const BADGE_COLORS = ['#F5B740', '#8EA8C0', '#C88040'];
const PLAIN_DOT = '#AEB8CA';

/**
 * Width and height are units of the drawing, not of the screen: the svg scales them to fit its
 * view.
 */
const WIDTH = 360;
const HEIGHT = 190;
/** The ring around the first point stands clear of the labels. */
const LABEL_END = 34;
/**
 * The space left of the plot holds the value labels, and that below it the dates, whose baseline
 * is at 182 of 190.
 */
const PLOT = { left: 48, right: 344, top: 20, bottom: 156 };

/** Where each point stands: evenly spaced by their order, whatever time lies between them. */
function placePoints(points: readonly RecordChartPoint[], { min, max }: ValueAxis) {
  const { left, right, top, bottom } = PLOT;
  // Y grows downwards in an svg, so the share is turned around: on an axis from 200 to 300, a
  // value of 250 lands at 20 + 0.5 * 136 = 88. An axis without extent divides by 1 and not by 0.
  const heightOf = (value: number) => top + (1 - (value - min) / (max - min || 1)) * (bottom - top);
  // Three points stand at 48, 196 and 344. A single one has no step to divide by and goes to the
  // middle, 196.
  const last = points.length - 1;
  const dots = points.map(({ y, id }, at) => ({
    id,
    at,
    x: last > 0 ? left + (at / last) * (right - left) : (left + right) / 2,
    y: heightOf(y),
  }));
  return { dots, heightOf };
}

interface RecordHistoryChartProps {
  /** At least one, the oldest first. */
  points: readonly RecordChartPoint[];
  /** The places of the best points, the best first. */
  top3Indices: readonly number[];
  axis: ValueAxis;
  metric: RecordMetric;
  accentColor: string;
  selectedRecordId?: number;
  onPointPress: (id: number) => void;
}

/** An athlete's best efforts of one kind; a press picks one of them. */
export function RecordHistoryChart(props: RecordHistoryChartProps) {
  const { points, axis, metric, selectedRecordId, onPointPress } = props;
  // Until the first layout the view counts as being as large as the drawing, which makes the scale
  // 1.
  const [size, setSize] = useState({ width: WIDTH, height: HEIGHT });
  const { dots } = placePoints(points, axis);
  // -1 when nothing is selected or the selected record isn't among the points. The steps and the
  // spoken value below rely on this.
  const selected = points.findIndex(({ id }) => id === selectedRecordId);

  // Undoes the svg's default fit, which takes the smaller scale and centres the drawing. In a view
  // of 720 by 570 the scale is 2, with 0 free at the left and 95 at the top, so a tap at (392,
  // 271) becomes (196, 88). The reach is thus in drawing units too. A view without size would give
  // a scale of 0, and 1 is taken to avoid dividing by it.
  const press = (x: number, y: number) => {
    const scale = Math.min(size.width / WIDTH, size.height / HEIGHT) || 1;
    const left = (size.width - WIDTH * scale) / 2;
    const top = (size.height - HEIGHT * scale) / 2;
    const dot = nearestMark(dots, (x - left) / scale, (y - top) / scale, REACH);
    if (dot) onPointPress(dot.id);
  };
  const step = (by: 1 | -1) => {
    // Without a selection, a step forward starts at the oldest point and a step back at the
    // newest. From a selected point plain indexing is used, because `at(-1)` would wrap from the
    // first to the last: beyond either end there is no point and nothing happens.
    const next = selected < 0 ? points.at(by > 0 ? 0 : -1) : points[selected + by];
    if (next) onPointPress(next.id);
  };
  const spoken = ({ y, day }: RecordChartPoint) =>
    `${dayText(day)}: ${recordValueText(y, metric)} ${recordUnit(metric)}`;
  // An index of -1 finds nothing, so the newest point is read out while none is selected.
  const read = points[selected] ?? points.at(-1);
  return (
    <View style={styles.chart} onLayout={({ nativeEvent: { layout } }) => setSize(layout)}>
      <View aria-hidden style={styles.drawing}>
        <Drawing {...props} />
      </View>
      <ChartTouch
        label={t('records.chart')}
        value={read && spoken(read)}
        onTap={press}
        onStep={step}
      />
    </View>
  );
}

/** How far from a dot a finger may come down. */
const REACH = 28;

/**
 * Later elements cover earlier ones, so the order matters: grid, area, line, dots, dates. The dots
 * have to follow the line, or it would run across their numbers.
 */
function Drawing({
  points,
  top3Indices,
  axis,
  metric,
  accentColor,
  selectedRecordId,
}: RecordHistoryChartProps) {
  const theme = useXeltoTheme();
  const gradient = useDrawingId();
  const { dots, heightOf } = placePoints(points, axis);
  const { left, right, bottom } = PLOT;
  // The first date begins at its point and the last one ends there, which keeps both from running
  // over the edges. A single point counts as the first.
  const anchorOf = (at: number) => {
    if (at === 0) return 'start';
    return at === points.length - 1 ? 'end' : 'middle';
  };
  return (
    <Svg width="100%" height="100%" viewBox={`0 0 ${WIDTH} ${HEIGHT}`}>
      <Defs>
        <LinearGradient id={gradient} x1="0" y1="0" x2="0" y2="1">
          <Stop offset="0" stopColor={accentColor} stopOpacity={0.22} />
          <Stop offset="1" stopColor={accentColor} stopOpacity={0.02} />
        </LinearGradient>
      </Defs>
      {axis.ticks.map((tick) => (
        <G key={tick}>
          <Line
            x1={left}
            x2={right}
            y1={heightOf(tick)}
            y2={heightOf(tick)}
            stroke={theme.hairline}
            strokeDasharray="4 4"
          />
          <ChartSvgText
            x={LABEL_END}
            y={heightOf(tick) + 3}
            fontSize={12}
            fill={theme.textMuted}
            textAnchor="end"
          >
            {recordValueText(tick, metric)}
          </ChartSvgText>
        </G>
      ))}
      <Path d={areaUnder(straightPath, dots, bottom)} fill={`url(#${gradient})`} />
      <Path
        d={straightPath(dots)}
        fill="none"
        stroke={accentColor}
        strokeWidth={2.5}
        strokeLinecap="round"
        strokeLinejoin="round"
      />
      {dots.map(({ id, at, x, y }) => {
        // The best are listed by their index among the points, not by record id, so both lists
        // must come from the same points in the same order.
        const place = top3Indices.indexOf(at);
        const best = place >= 0;
        // A best dot is large enough for its number. The ring of the selected one lies 4 further
        // out, at 13 for a best point and 7.5 for any other.
        const radius = best ? 9 : 3.5;
        return (
          <G key={id}>
            {id === selectedRecordId && (
              <Circle
                cx={x}
                cy={y}
                r={radius + 4}
                fill="none"
                stroke={accentColor}
                strokeWidth={2}
              />
            )}
            <Circle
              cx={x}
              cy={y}
              r={radius}
              fill={BADGE_COLORS[place] ?? PLAIN_DOT}
              stroke="#FFFFFF"
              strokeWidth={best ? 2 : 1.5}
            />
            {best && (
              <ChartSvgText
                x={x}
                y={y + 4}
                fontSize={12}
                fontFamily={xeltoFonts.bold}
                fill="#FFFFFF"
                textAnchor="middle"
              >
                {place + 1}
              </ChartSvgText>
            )}
          </G>
        );
      })}
      {Array.from(dateLabels(points), ([at, label]) => (
        <ChartSvgText
          key={at}
          x={dots[at]?.x}
          y={182}
          fontSize={12}
          fill={theme.textMuted}
          textAnchor={anchorOf(at)}
        >
          {label}
        </ChartSvgText>
      ))}
    </Svg>
  );
}

const styles = StyleSheet.create({
  chart: { flex: 1 },
  drawing: { ...StyleSheet.absoluteFill, pointerEvents: 'none' },
});
