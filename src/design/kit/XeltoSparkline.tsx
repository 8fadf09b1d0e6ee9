import type { StyleProp, ViewStyle } from 'react-native';
import { useLocale } from '#/locale/useLocale';
import { type AccentTone, accentColor } from '../theme/accents';
import { useXeltoTheme } from '../theme/provider';
import type { ThemeName } from '../theme/tokens';
import { Curve, Dot, Drawing, GridLines, gridColor, type Plot } from './drawing';
import { isFiniteNumber, type Point, rangeOf, scale, spread } from './plot';

export interface XeltoSparklineProps {
  points: readonly number[];
  width?: number;
  height?: number;
  accent?: AccentTone;
  /** In place of the accent's colours. */
  color?: string;
  color2?: string;
  filled?: boolean;
  /** Marks the last point. */
  endDot?: boolean;
  showGrid?: boolean;
  theme?: ThemeName;
  style?: StyleProp<ViewStyle>;
}

export function XeltoSparkline({
  points,
  width = 220,
  height = 72,
  accent = 'pink',
  color,
  color2 = color,
  filled = false,
  endDot = false,
  showGrid = false,
  theme: themeName,
  style,
}: XeltoSparklineProps) {
  useLocale();
  const theme = useXeltoTheme(themeName);
  const plot: Plot = { left: 0, right: width, top: 0, bottom: height };
  const main = accentColor(accent);
  const start = color ?? accentColor(accent, 'soft');
  const end = color2 ?? main;
  const y = scale(rangeOf(points), height, 0);
  const placed = points.flatMap((value, at): Point[] =>
    isFiniteNumber(value) ? [[spread(at, points.length, 0, width), y(value)]] : [],
  );
  const last = placed.at(-1);
  return (
    <Drawing margin={5} width={width} height={height} style={[{ width }, style]}>
      {showGrid && (
        <GridLines
          {...plot}
          top={height / 4}
          bottom={(height * 3) / 4}
          count={3}
          color={gridColor(theme)}
        />
      )}
      <Curve
        straight
        points={placed}
        plot={plot}
        colors={color || filled ? [start, end] : [main, main]}
        width={2.5}
        area={
          filled
            ? [
                { color: start, opacity: 0.45 },
                { color: start, opacity: 0 },
              ]
            : undefined
        }
      />
      {endDot && last && <Dot at={last} radius={4} inner={2} color={end} />}
    </Drawing>
  );
}
