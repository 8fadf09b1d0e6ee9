/*
 * Draws two figure tiles, one bare and one on a themed surface. Both resolve their theme through
 * `useXeltoTheme` and put the caller's `style` last, so that it wins over the tile's own layout.
 * They keep no state, and take their type sizes and spacing from one style sheet at the end.
 */
import type { ReactNode } from 'react';
import { type StyleProp, StyleSheet, View, type ViewStyle } from 'react-native';
import { useLocale } from '#/locale/useLocale';
import { XeltoSurface } from '../controls/XeltoSurface';
import { XeltoTag } from '../controls/XeltoTag';
import { DataText } from '../text/DataText';
import { type AccentTone, accentColor } from '../theme/accents';
import { useXeltoTheme } from '../theme/provider';
import { type ThemeName, textStyle, xeltoFonts, xeltoRadii, xeltoSpacing } from '../theme/tokens';

interface TileProps {
  label: string;
  value: string | number;
  accent?: AccentTone;
  theme?: ThemeName;
  style?: StyleProp<ViewStyle>;
}

interface XeltoKpiProps extends TileProps {
  /** Below the figure. */
  foot?: ReactNode;
}

/**
 * An accent colours only the label here; the figure keeps the theme's text colour. Without an
 * accent the label stays as `textStyle` sets it.
 */
export function XeltoKpi({ label, value, foot, accent, theme: themeName, style }: XeltoKpiProps) {
  // Called for its subscription, not its result: the tile draws again when the language changes.
  useLocale();
  const theme = useXeltoTheme(themeName);
  return (
    <View style={[styles.kpi, style]}>
      <DataText style={[textStyle(theme, 'label'), accent && { color: accentColor(accent) }]}>
        {label}
      </DataText>
      <DataText style={[styles.figure, { color: theme.text }]}>{value}</DataText>
      {foot && <View style={styles.foot}>{foot}</View>}
    </View>
  );
}

interface XeltoMetricTileProps extends TileProps {
  unit?: string;
}

/**
 * Here the accent goes to the tag instead, as the variant `subtle-pink` unless the caller picks
 * another.
 */
export function XeltoMetricTile({
  label,
  value,
  unit,
  accent = 'pink',
  theme: themeName,
  style,
}: XeltoMetricTileProps) {
  useLocale();
  // The resolved name is handed on below, so surface, tag and texts agree on one theme.
  const theme = useXeltoTheme(themeName);
  return (
    <XeltoSurface theme={theme.name} radius={xeltoRadii.lg} style={[styles.tile, style]}>
      <XeltoTag label={label} variant={`subtle-${accent}`} size="sm" theme={theme.name} />
      <View style={styles.measure}>
        <DataText style={[styles.tileFigure, { color: theme.text }]}>{value}</DataText>
        {unit && <DataText style={[styles.unit, { color: theme.textSubtle }]}>{unit}</DataText>}
      </View>
    </XeltoSurface>
  );
}

/**
 * Baseline alignment in `measure` stands the 14 point unit on the same line as the 28 point
 * figure.
 */
const styles = StyleSheet.create({
  kpi: { alignItems: 'flex-start', gap: 4 },
  figure: { fontFamily: xeltoFonts.bold, fontSize: 30, lineHeight: 34, letterSpacing: -0.8 },
  foot: { flexDirection: 'row', alignItems: 'center', gap: 8 },
  tile: { padding: xeltoSpacing.lg, gap: xeltoSpacing.sm },
  measure: { flexDirection: 'row', alignItems: 'baseline', gap: 6 },
  tileFigure: { fontFamily: xeltoFonts.bold, fontSize: 28, letterSpacing: -0.6 },
  unit: { fontFamily: xeltoFonts.bold, fontSize: 14 },
});
