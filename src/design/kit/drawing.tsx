import { Fragment, type ReactNode, useId, useState } from 'react';
import {
  type LayoutChangeEvent,
  type StyleProp,
  StyleSheet,
  View,
  type ViewStyle,
} from 'react-native';
import Svg, { Circle, Defs, Line, LinearGradient, Path, Stop } from 'react-native-svg';
import { DataSvgText, type DataSvgTextProps } from '../text/DataSvgText';
import type { XeltoTheme } from '../theme/tokens';
import { areaPath, catmullRom, type Point, spread, straightPath } from './plot';

/** The part of a drawing that holds the curves; y grows downwards. */
export interface Plot {
  left: number;
  right: number;
  top: number;
  bottom: number;
}

interface DrawingProps {
  /** Of the space that the children are drawn in. */
  width: number;
  height: number;
  /** Room around the plot for dots on its edges. */
  margin?: number;
  /** Fills the view, in place of keeping its proportions. */
  stretch?: boolean;
  onLayout?: (event: LayoutChangeEvent) => void;
  style?: StyleProp<ViewStyle>;
  children: ReactNode;
}

/** The width at hand: texts that shrink with a wide drawing can't be read on a phone. */
export function useDrawingWidth(first: number) {
  const [width, setWidth] = useState(first);
  const onLayout = ({ nativeEvent }: LayoutChangeEvent) =>
    setWidth((before) => nativeEvent.layout.width || before);
  return [width, onLayout] as const;
}

/** An athlete's figures as a drawing, as wide as there is room. */
export const Drawing = ({
  width,
  height,
  margin = 0,
  stretch = false,
  onLayout,
  style,
  children,
}: DrawingProps) => (
  <View onLayout={onLayout} style={[styles.drawing, { height }, style]}>
    <Svg
      width="100%"
      height="100%"
      viewBox={`${-margin} ${-margin} ${width + 2 * margin} ${height + 2 * margin}`}
      preserveAspectRatio={stretch ? 'none' : 'xMidYMid meet'}
    >
      {children}
    </Svg>
  </View>
);

/** Browsers share the ids of all drawings on a page, so each drawing needs its own. */
export const useDrawingId = (): string => `drawing${useId().replace(/\W/g, '')}`;

export const gridColor = (theme: XeltoTheme): string =>
  theme.name === 'dark' ? 'rgba(255,255,255,0.08)' : 'rgba(163,177,198,0.30)';

interface GridLinesProps extends Plot {
  /** How many lines, the first at the top and the last at the bottom. */
  count: number;
  color: string;
  dash?: string;
}

export const GridLines = ({
  left,
  right,
  top,
  bottom,
  count,
  color,
  dash = '3 4',
}: GridLinesProps) =>
  Array.from({ length: count }, (_, at) => spread(at, count, top, bottom)).map((y) => (
    <Line key={y} x1={left} x2={right} y1={y} y2={y} stroke={color} strokeDasharray={dash} />
  ));

interface ColorStop {
  color: string;
  opacity?: number;
}

interface GradientProps extends Partial<Plot> {
  id: string;
  /** Spread evenly. */
  stops: readonly ColorStop[];
}

/**
 * Along the plot where its sides are given, down the plot where only its top and bottom are, else
 * down the shape that it fills.
 */
export const DrawingGradient = ({ id, stops, left, right, top, bottom }: GradientProps) => (
  <LinearGradient
    id={id}
    {...(left !== undefined
      ? { gradientUnits: 'userSpaceOnUse', x1: left, y1: 0, x2: right, y2: 0 }
      : top !== undefined
        ? { gradientUnits: 'userSpaceOnUse', x1: 0, y1: top, x2: 0, y2: bottom }
        : { x1: '0', y1: '0', x2: '0', y2: '1' })}
  >
    {stops.map(({ color, opacity = 1 }, at) => {
      const offset = spread(at, stops.length, 0, 1);
      return <Stop key={offset} offset={offset} stopColor={color} stopOpacity={opacity} />;
    })}
  </LinearGradient>
);

interface CurveProps {
  points: readonly Point[];
  plot: Plot;
  /** From the left side of the plot to its right side. */
  colors: readonly string[];
  width: number;
  dash?: string;
  straight?: boolean;
  /** The colours under the line, from its top to the bottom of the plot. */
  area?: readonly ColorStop[];
}

/** The line of every chart, with or without the area under it. Two points are the least it draws. */
export function Curve({ points, plot, colors, width, dash, straight = false, area }: CurveProps) {
  const id = useDrawingId();
  const path = straight ? straightPath(points) : catmullRom(points);
  if (!path) return null;
  return (
    <>
      <Defs>
        {/* A flat line has no height for a gradient of its own. */}
        <DrawingGradient id={id} {...plot} stops={colors.map((color) => ({ color }))} />
        {area && <DrawingGradient id={`${id}area`} stops={area} />}
      </Defs>
      {area && <Path d={areaPath(path, points, plot.bottom)} fill={`url(#${id}area)`} />}
      <Path
        d={path}
        fill="none"
        stroke={`url(#${id})`}
        strokeWidth={width}
        strokeLinecap="round"
        strokeLinejoin="round"
        strokeDasharray={dash}
      />
    </>
  );
}

interface DotProps {
  at: Point;
  radius: number;
  color: string;
  /** Of a smaller white dot on top. */
  inner?: number;
  opacity?: number;
}

export const Dot = ({ at: [x, y], radius, color, inner, opacity }: DotProps) => (
  <>
    <Circle cx={x} cy={y} r={radius} fill={color} opacity={opacity} />
    {inner && <Circle cx={x} cy={y} r={inner} fill="#FFFFFF" />}
  </>
);

interface AxisLabelsProps extends Omit<DataSvgTextProps, 'children' | 'x' | 'y'> {
  labels: readonly string[];
  plot: Plot;
}

interface XLabelsProps extends AxisLabelsProps {
  y: number;
  /** A short line from the plot to each label. */
  tick?: boolean;
}

/** Spread along the bottom; the outer ones stay inside the plot. */
export const XLabels = ({ labels, plot, y, tick = false, ...text }: XLabelsProps) =>
  labels.map((label, at) => {
    const x = spread(at, labels.length, plot.left, plot.right);
    const last = at === labels.length - 1;
    return (
      <Fragment key={x}>
        {tick && <Line x1={x} x2={x} y1={plot.bottom} y2={plot.bottom + 4} stroke={text.fill} />}
        <DataSvgText
          {...text}
          x={x}
          y={y}
          textAnchor={at === 0 ? 'start' : last ? 'end' : 'middle'}
        >
          {label}
        </DataSvgText>
      </Fragment>
    );
  });

/** Spread down the side, the first one at the top. */
export const YLabels = ({
  labels,
  plot,
  x,
  drop,
  ...text
}: AxisLabelsProps & { x: number; drop: number }) =>
  labels.map((label, at) => {
    const y = spread(at, labels.length, plot.top, plot.bottom) + drop;
    return (
      <DataSvgText key={y} textAnchor="end" {...text} x={x} y={y}>
        {label}
      </DataSvgText>
    );
  });

const styles = StyleSheet.create({ drawing: { width: '100%' } });
