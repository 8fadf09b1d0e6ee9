/*
 * Draws a decorative thumbnail for a type of chart, hidden from screen readers. The type is mapped
 * to a kind of drawing, which together with the metric in the setting yields a list of shapes.
 * Those shapes name colours by role, and the component turns the roles into actual colours.
 */
import { StyleSheet, View } from 'react-native';
import Svg, { Path, Rect } from 'react-native-svg';
import type { ChartSetting } from '#/backend/types';
import { useXeltoTheme } from '#/design/theme/provider';
import { periodicChoice } from '../definitions';
import { isLibraryType, LIBRARY_TYPES } from './libraryTypes';
import { chartLibraryPreview, type ShapeColor } from './thumbnails';

interface ChartLibraryPreviewProps {
  /** Of a chart or an analysis card. */
  type: string;
  setting?: ChartSetting | null;
  large?: boolean;
}

/** A small picture of a kind of chart. */
export function ChartLibraryPreview({ type, setting, large = false }: ChartLibraryPreviewProps) {
  const { accentText, textMuted, hairline, surfaceSunken } = useXeltoTheme();
  // The first three follow the theme, while the others are the same in every theme. The Record
  // type makes a missing ShapeColor a type error.
  const colors: Record<ShapeColor, string> = {
    accent: accentText,
    muted: textMuted,
    grid: hairline,
    pink: '#F877B1',
    purple: '#A887E3',
    blue: '#79B4EE',
    teal: '#24CFB0',
    gold: '#F5B740',
  };
  // A type that the library does not know still gets a picture, that of bars.
  const kind = isLibraryType(type) ? LIBRARY_TYPES[type][1] : 'bars';
  return (
    <View aria-hidden style={large ? styles.large : styles.small}>
      <Svg width="100%" height="100%" viewBox="0 0 120 64">
        <Rect width={120} height={64} rx={8} fill={surfaceSunken} />
        {chartLibraryPreview(kind, periodicChoice(setting).metric).map(
          ({ path, fill, stroke, width, opacity, dash }) => (
            <Path
              key={path}
              d={path}
              fill={fill ? colors[fill] : 'none'}
              stroke={stroke && colors[stroke]}
              strokeWidth={width}
              strokeDasharray={dash}
              strokeLinecap="round"
              strokeLinejoin="round"
              opacity={opacity}
            />
          ),
        )}
      </Svg>
    </View>
  );
}

/**
 * The drawing is 120 by 64 and keeps its proportions. In the small box the width decides: 64 / 120
 * scales it to about 64 by 34, centred in the height of 40.
 */
const styles = StyleSheet.create({
  small: { width: 64, height: 40 },
  large: { alignSelf: 'stretch', height: 120 },
});
