/*
 * Puts a chart's content on a surface that suits the theme and lets the whole card come in through
 * its entrance wrapper. The dark theme gets glass, except for inset cards, which take the
 * neumorphic surface in both themes. Spacing comes from the shared card styles, while the colours
 * of the neumorphic faces come from the chart theme. The small well for icons is built on the same
 * surface.
 */
import type { ReactNode } from 'react';
import { type StyleProp, StyleSheet, View, type ViewStyle } from 'react-native';
import { DSGlassSurface } from '#/design/surfaces/DSGlassSurface';
import { NeumorphicSurface } from '#/design/surfaces/NeumorphicSurface';
import { ChartEntrance } from './ChartEntrance';
import { useChartCardTheme } from './chartCardTheme';
import { chartRadiusLg, chartRadiusMd, useChartTheme } from './chartTheme';

interface ChartNeuCardProps {
  /** The card comes in again when it changes. */
  entranceKey?: unknown;
  entranceOrder?: number;
  entranceReady?: boolean;
  /** Less room between what is in it. */
  compact?: boolean;
  /**
   * Sunken instead of raised; it also overrules `raised`.
   */
  inset?: boolean;
  raised?: 'raised' | 'raisedSm';
  /**
   * For the outer surface, after the card's own styles, so that it can override them.
   */
  style?: StyleProp<ViewStyle>;
  /**
   * For the box around the children. On glass the background, position and stacking stay fixed, as
   * they are applied after it.
   */
  innerStyle?: StyleProp<ViewStyle>;
  children?: ReactNode;
}

/** The card of a chart: glass in the dark theme, soft in the light one. */
export function ChartNeuCard({
  entranceKey,
  entranceOrder,
  entranceReady = true,
  compact = false,
  inset = false,
  raised = 'raisedSm',
  style,
  innerStyle,
  children,
}: ChartNeuCardProps) {
  const { isDark, colors } = useChartTheme();
  const card = useChartCardTheme();
  const inner = compact ? card.innerCompact : card.inner;
  // Set on both the outer and the inner box, since the shared styles bring a background of their
  // own that has to be covered.
  const face = { backgroundColor: inset ? colors.inset : colors.surface };
  // Matters only for an inset card in the dark theme, as the glass branch doesn't use it; in the
  // light theme it is false, which a style list skips.
  const edge = isDark && { borderWidth: 1, borderColor: colors.border };
  return (
    <ChartEntrance replayKey={entranceKey} order={entranceOrder} ready={entranceReady}>
      {isDark && !inset ? (
        <DSGlassSurface
          theme="dark"
          entrance
          testID="chart-glass-card"
          style={[card.surface, { borderRadius: chartRadiusLg }, style]}
        >
          <View aria-hidden style={styles.tint} />
          <View style={[inner, innerStyle, styles.content]}>{children}</View>
        </DSGlassSurface>
      ) : (
        <NeumorphicSurface
          entrance
          variant={inset ? 'inset' : raised}
          radius={chartRadiusLg}
          style={[card.surface, face, edge, style]}
          innerStyle={[inner, face, innerStyle]}
        >
          {children}
        </NeumorphicSurface>
      )}
    </ChartEntrance>
  );
}

interface ChartNeuInsetWellProps {
  /**
   * Width and height of the inner square, over the 32 of the shared style.
   */
  size?: number;
  radius?: number;
  children?: ReactNode;
}

/** A sunken square for an icon. */
export function ChartNeuInsetWell({
  size = 32,
  radius = chartRadiusMd,
  children,
}: ChartNeuInsetWellProps) {
  const { inset: backgroundColor } = useChartTheme().colors;
  const card = useChartCardTheme();
  return (
    <NeumorphicSurface
      entrance
      variant="inset"
      radius={radius}
      style={[card.iconWell, { backgroundColor }]}
      innerStyle={[card.iconInner, { width: size, height: size, backgroundColor }]}
    >
      {children}
    </NeumorphicSurface>
  );
}

/**
 * The tint lies over the glass without catching touches, and the content is stacked above it.
 */
const styles = StyleSheet.create({
  tint: {
    ...StyleSheet.absoluteFill,
    backgroundColor: 'rgba(18,24,23,0.34)',
    pointerEvents: 'none',
  },
  content: { backgroundColor: 'transparent', position: 'relative', zIndex: 1 },
});
