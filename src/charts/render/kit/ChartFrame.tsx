import type { ReactNode } from 'react';
import {
  type LayoutChangeEvent,
  type StyleProp,
  StyleSheet,
  View,
  type ViewStyle,
} from 'react-native';
import Svg, { ClipPath, Defs, G, Line, Rect } from 'react-native-svg';
import { type Plot, useDrawingId } from '#/design/kit/drawing';
import { ownLayer } from '#/design/motion/ownLayer';
import { ChartSvgText } from '#/design/text/ChartText';
import { useXeltoTheme } from '#/design/theme/provider';

interface ChartFrameProps {
  /** From `useDrawingWidth`: charts draw in points, so that texts keep their size on any screen. */
  width: number;
  height: number;
  onLayout?: (event: LayoutChangeEvent) => void;
  /** Lies over the drawing: what moves, and what takes touches. Nothing inside the drawing does. */
  over?: ReactNode;
  style?: StyleProp<ViewStyle>;
  children: ReactNode;
}

/** The room of a chart, kept out of recordings; left to right in every language. */
export const ChartFrame = ({ width, height, onLayout, over, style, children }: ChartFrameProps) => (
  <View onLayout={onLayout} style={[styles.frame, { height }, style]}>
    {/* Browsers would paint all lines anew for whatever moves over them. */}
    <View aria-hidden style={[styles.drawing, over ? ownLayer : undefined]}>
      <Svg width={width} height={height}>
        {children}
      </Svg>
    </View>
    {over}
  </View>
);

/** What runs out of the plot ends at its sides. */
export function InPlot({ plot, children }: { plot: Plot; children: ReactNode }) {
  const id = useDrawingId();
  const { left, right, top, bottom } = plot;
  return (
    <>
      <Defs>
        <ClipPath id={id}>
          <Rect x={left} y={top} width={Math.max(0, right - left)} height={bottom - top} />
        </ClipPath>
      </Defs>
      <G clipPath={`url(#${id})`}>{children}</G>
    </>
  );
}

interface GridRow {
  y: number;
  label?: string;
}

interface GridRowsProps {
  plot: Plot;
  rows: readonly GridRow[];
  color?: string;
  dash?: string;
  opacity?: number;
  /** Between the plot and the labels, which stand at its left side, or at its right one. */
  gap?: number;
  right?: boolean;
  size?: number;
  /** Only the labels, for the second axis of a plot. */
  bare?: boolean;
}

/** Lines across the plot with their values beside it. */
export function GridRows({
  plot,
  rows,
  color = 'rgba(163,177,198,0.28)',
  dash = '3 5',
  opacity,
  gap = 6,
  right = false,
  size = 10,
  bare = false,
}: GridRowsProps) {
  const { textSubtle } = useXeltoTheme();
  const x = right ? plot.right + gap : plot.left - gap;
  return (
    <>
      {!bare &&
        rows.map(({ y }) => (
          <Line
            key={y}
            x1={plot.left}
            x2={plot.right}
            y1={y}
            y2={y}
            stroke={color}
            strokeDasharray={dash}
            opacity={opacity}
          />
        ))}
      {rows.map(
        ({ y, label }) =>
          label && (
            <ChartSvgText
              key={y}
              x={x}
              y={y + size * 0.36}
              fontSize={size}
              fill={textSubtle}
              textAnchor={right ? 'start' : 'end'}
            >
              {label}
            </ChartSvgText>
          ),
      )}
    </>
  );
}

const styles = StyleSheet.create({
  frame: { width: '100%', overflow: 'hidden' },
  drawing: { pointerEvents: 'none' },
});
