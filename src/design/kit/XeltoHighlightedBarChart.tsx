/*
 * Draws vertical bars with names below, one of them in a stronger gradient and, if wanted, marked
 * by a dashed line and a short text. Values that aren't finite are dropped first, and the
 * remaining bars are renumbered; the highlight, the marker and the press callback all use these
 * new numbers. Horizontal sizes derive from the drawing's width, so the bars adapt when the layout
 * reports another one.
 */
import type { StyleProp, ViewStyle } from 'react-native';
import { Defs, G, Line, Rect } from 'react-native-svg';
import { useLocale } from '#/locale/useLocale';
import { DataSvgText } from '../text/DataSvgText';
import { useXeltoTheme } from '../theme/provider';
import { type ThemeName, xeltoColors } from '../theme/tokens';
import { Drawing, DrawingGradient, useDrawingId, useDrawingWidth } from './drawing';
import { fraction, isFiniteNumber, rangeOf } from './plot';

interface HighlightBarDatum {
  label: string;
  value: number;
}

export interface XeltoHighlightedBarChartProps {
  data: readonly HighlightBarDatum[];
  /** Counted, like every index here, among the bars that have a finite value. */
  highlightIndex?: number;
  highlightColor?: string;
  highlightColor2?: string;
  mutedColor?: string;
  mutedColor2?: string;
  maxValue?: number;
  showMaxMarker?: boolean;
  maxLabel?: string;
  height?: number;
  onBarPress?: (at: number) => void;
  theme?: ThemeName;
  style?: StyleProp<ViewStyle>;
}

/**
 * Kept free above the bars for the marker's text, whose baseline is at 22.
 */
const TOP = 24;

/**
 * Looked up by the theme's name, so a new theme needs its own pair here.
 */
const mutedColors = {
  light: ['#F2E2EA', '#E0C4D2'],
  dark: ['rgba(91,163,245,0.18)', 'rgba(91,163,245,0.10)'],
} as const;

/** One bar stands out: the caller's, or else the first of the highest ones. */
export function XeltoHighlightedBarChart({
  data,
  highlightIndex,
  highlightColor = xeltoColors.blue[400],
  highlightColor2 = xeltoColors.blue[500],
  mutedColor,
  mutedColor2,
  maxValue,
  showMaxMarker = true,
  maxLabel = 'MAX',
  height = 200,
  onBarPress,
  theme: themeName,
  style,
}: XeltoHighlightedBarChartProps) {
  useLocale();
  const theme = useXeltoTheme(themeName);
  // Prefix of both gradient ids; the fill of each bar has to build the same id again.
  const id = useDrawingId();
  const [space, onLayout] = useDrawingWidth(600);
  const bottom = height - 28;
  // Filtering comes before numbering: of the values 5, NaN and 7 the last becomes bar 1, and a
  // press on it reports 1, not 2.
  const bars = data.filter(({ value }) => isFiniteNumber(value)).map((bar, at) => ({ ...bar, at }));
  const greatest = rangeOf(bars.map(({ value }) => value))[1];
  // Leaves about 5% above the highest bar: 90 gives 95. The floor of 1 keeps the scale above zero
  // when there are no bars or only zeros.
  const top = maxValue ?? Math.ceil(Math.max(1, greatest) * 1.05);
  // Without bars this is -1, which finds no bar and so draws no marker.
  const highlighted = highlightIndex ?? bars.findIndex(({ value }) => value === greatest);
  const slot = (space - 24) / Math.max(1, bars.length);
  const center = (at: number) => 12 + slot * (at + 0.5);
  // Bars take 55% of their slot, up to 44. In a width of 600, six bars have slots of 96 and reach
  // the limit, while twelve have slots of 48 and are 26.4 wide.
  const width = Math.min(44, 0.55 * slot);
  const [muted, muted2] = mutedColors[theme.name];
  return (
    <Drawing width={space} onLayout={onLayout} height={height} style={style}>
      <Defs>
        <DrawingGradient
          id={`${id}high`}
          stops={[{ color: highlightColor }, { color: highlightColor2 }]}
        />
        <DrawingGradient
          id={`${id}muted`}
          stops={[{ color: mutedColor ?? muted }, { color: mutedColor2 ?? muted2 }]}
        />
      </Defs>
      {showMaxMarker && bars[highlighted] && (
        <>
          <Line
            x1={center(highlighted)}
            x2={center(highlighted)}
            y1={12}
            y2={bottom}
            stroke={highlightColor2}
            strokeDasharray="5 5"
            opacity={0.5}
          />
          <DataSvgText
            x={center(highlighted) + 8}
            y={22}
            fontSize={11}
            fontWeight="700"
            fill={highlightColor2}
          >
            {maxLabel}
          </DataSvgText>
        </>
      )}
      {bars.map(({ at, label: name, value }) => {
        // Negative values count as 0. The drawn height is at least 2, so such a bar still shows as
        // a thin strip.
        const tall = Math.max(0, fraction(value, top)) * (bottom - TOP);
        return (
          <G key={at}>
            <Rect
              x={center(at) - width / 2}
              y={bottom - tall}
              width={width}
              height={Math.max(2, tall)}
              rx={8}
              fill={`url(#${id}${at === highlighted ? 'high' : 'muted'})`}
              onPress={onBarPress && (() => onBarPress(at))}
            />
            <DataSvgText
              x={center(at)}
              y={bottom + 16}
              fontSize={10}
              textAnchor="middle"
              fill={theme.textSubtle}
            >
              {name}
            </DataSvgText>
          </G>
        );
      })}
    </Drawing>
  );
}
