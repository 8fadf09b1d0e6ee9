/*
 * Draws the frame around a chart: a raised or sunken surface with a head, an optional big figure,
 * an optional legend, and the chart itself as children. The card resolves its theme once and hands
 * the resolved name to the surface, the trend chip and the legend, so these parts agree. Chip and
 * legend are exported too and look up the theme themselves, which lets them stand outside a card.
 * Nothing here keeps state.
 */
import type { ReactNode } from 'react';
import { type StyleProp, StyleSheet, View, type ViewStyle } from 'react-native';
import { t } from '#/locale/translate';
import { useLocale } from '#/locale/useLocale';
import { XeltoSurface } from '../controls/XeltoSurface';
import { buildAppLayout } from '../layout';
import { PressTarget } from '../motion/PressTarget';
import { Row } from '../Row';
import { DataText } from '../text/DataText';
import { accentColor } from '../theme/accents';
import { useXeltoTheme } from '../theme/provider';
import { type ThemeName, textStyle, xeltoFonts, xeltoRadii } from '../theme/tokens';
import { withAlpha } from '../theme/withAlpha';
import { wordTone } from '../theme/wordTone';

interface ChartTrend {
  value: string | number;
  /** Anything but "up" points down. */
  direction?: string;
}

/** What a card of any chart takes; the other cards hand it on. */
export interface ChartCardTexts {
  eyebrow?: string;
  title?: string;
  subtitle?: string;
  /** The big figure. */
  metric?: string | number;
  /**
   * Drawn inside the figure's row, so it shows only together with metric.
   */
  unit?: string;
  trend?: ChartTrend;
  /** Above the chart. */
  legend?: readonly ChartLegendItem[];
  theme?: ThemeName;
  style?: StyleProp<ViewStyle>;
}

export interface XeltoChartCardProps extends ChartCardTexts {
  /**
   * Replaces the three dots inside the button. Either this or onMenuPress is enough for the button
   * to appear.
   */
  menu?: ReactNode;
  onMenuPress?: () => void;
  headerIcon?: ReactNode;
  /**
   * Colours the badge behind headerIcon and does nothing without that icon. Left out, the theme's
   * sunken surface is used.
   */
  headerIconBg?: string;
  /** Sunken into the page. */
  inset?: boolean;
  /**
   * Smaller padding, gap and corners, and no padding at the bottom, so the children can reach the
   * card's lower edge.
   */
  tight?: boolean;
  dir?: 'ltr' | 'rtl';
  children?: ReactNode;
}

export function XeltoChartCard({
  eyebrow,
  title,
  subtitle,
  metric,
  unit,
  trend,
  legend,
  menu,
  onMenuPress,
  headerIcon,
  headerIconBg,
  inset = false,
  tight = false,
  dir = 'ltr',
  children,
  theme: themeName,
  style,
}: XeltoChartCardProps) {
  const theme = useXeltoTheme(themeName);
  const { isRtl } = useLocale();
  // Both must agree: with dir 'rtl' in a left-to-right locale the card stays unmirrored, and with
  // the default dir it does so in every language.
  const mirrored = dir === 'rtl' && isRtl;
  const side = { textAlign: buildAppLayout(mirrored).textAlign };
  // The figure is tested against undefined, not for truth, so a metric of 0 is still drawn. The
  // caller's style comes last and therefore wins over the card's own padding and gap.
  return (
    <XeltoSurface
      theme={theme.name}
      elevation={inset ? 'inset' : 'raised'}
      radius={tight ? 22 : 26}
      style={[tight ? styles.tightCard : styles.card, style]}
    >
      <Row rtl={mirrored} style={styles.head}>
        {headerIcon && (
          <View style={[styles.badge, { backgroundColor: headerIconBg ?? theme.surfaceSunken }]}>
            {headerIcon}
          </View>
        )}
        <View style={styles.texts}>
          {eyebrow && (
            <DataText style={[textStyle(theme, 'label'), styles.eyebrow, side]}>{eyebrow}</DataText>
          )}
          {title && (
            <DataText style={[styles.title, { color: theme.text }, side]}>{title}</DataText>
          )}
          {subtitle && (
            <DataText style={[styles.subtitle, { color: theme.textSubtle }, side]}>
              {subtitle}
            </DataText>
          )}
        </View>
        {trend && <XeltoTrendChip {...trend} theme={theme.name} />}
        {(menu || onMenuPress) && (
          <PressTarget
            accessibilityLabel={t('dsControls.chartOptions')}
            onPress={onMenuPress}
            style={styles.menuTarget}
          >
            {({ pressed }) => (
              <View style={[styles.menu, pressed && { backgroundColor: theme.surfaceSunken }]}>
                {menu ?? (
                  <DataText style={[styles.dots, { color: theme.textDisabled }]}>{DOTS}</DataText>
                )}
              </View>
            )}
          </PressTarget>
        )}
      </Row>
      {metric !== undefined && (
        <Row rtl={mirrored} style={styles.figure}>
          <DataText style={[styles.metric, { color: theme.text }]}>{metric}</DataText>
          {unit && <DataText style={[styles.unit, { color: theme.textSubtle }]}>{unit}</DataText>}
        </Row>
      )}
      {legend && <XeltoChartLegend items={legend} theme={theme.name} />}
      {children}
    </XeltoSurface>
  );
}

/**
 * Read only during rendering, when the whole module has run, so it can stand below the component
 * that uses it. The same goes for styles.
 */
const DOTS = '•••';

interface XeltoTrendChipProps extends ChartTrend {
  theme?: ThemeName;
}

export function XeltoTrendChip({ value, direction, theme: themeName }: XeltoTrendChipProps) {
  const theme = useXeltoTheme(themeName);
  // A missing direction counts as down too: value 5 with 'up' gives '↑ 5' in green, while '3%'
  // with no direction gives '↓ 3%' in ember.
  const up = direction === 'up';
  const color = accentColor(up ? 'green' : 'ember');
  const text = `${up ? '↑' : '↓'} ${value}`;
  // The ground is the chip's own accent made translucent, with the higher alpha on the dark theme.
  const backgroundColor = withAlpha(color, theme.name === 'dark' ? '30' : '24');
  return (
    <View style={[styles.chip, { backgroundColor }]}>
      <DataText style={[styles.small, { color: wordTone(theme, color, { tint: 0.15 }) }]}>
        {text}
      </DataText>
    </View>
  );
}

interface ChartLegendItem {
  /**
   * Also the React key of its entry, so labels must differ within one legend.
   */
  label: string;
  color: string;
  round?: boolean;
}

interface XeltoChartLegendProps {
  items: readonly ChartLegendItem[];
  theme?: ThemeName;
  style?: StyleProp<ViewStyle>;
}

export function XeltoChartLegend({ items, theme: themeName, style }: XeltoChartLegendProps) {
  const theme = useXeltoTheme(themeName);
  return (
    <View style={[styles.legend, style]}>
      {items.map(({ label, color, round }) => (
        <View key={label} style={styles.legendItem}>
          <View style={[styles.dot, round && styles.round, { backgroundColor: color }]} />
          <DataText style={[styles.small, { color: theme.textSubtle }]}>{label}</DataText>
        </View>
      ))}
    </View>
  );
}

/**
 * In the head, texts takes the width that badge, chip and menu leave over, and minWidth 0 allows
 * it to become narrower than its content. The badge's margin of 4 adds to the head's gap of 4,
 * which puts 8 between icon and texts.
 */
const styles = StyleSheet.create({
  card: { gap: 14, padding: 22 },
  tightCard: { gap: 4, padding: 14, paddingBottom: 0 },
  head: { alignItems: 'flex-start', justifyContent: 'space-between', gap: 4 },
  badge: {
    width: 40,
    height: 40,
    alignItems: 'center',
    justifyContent: 'center',
    marginHorizontal: 4,
    borderRadius: 12,
  },
  texts: { flex: 1, minWidth: 0 },
  eyebrow: { marginBottom: 2 },
  title: { fontFamily: xeltoFonts.bold, fontSize: 16, lineHeight: 20, letterSpacing: -0.2 },
  subtitle: { marginTop: 4, fontSize: 12, lineHeight: 17 },
  figure: { alignItems: 'baseline', gap: 6 },
  metric: { fontFamily: xeltoFonts.bold, fontSize: 34, lineHeight: 38, letterSpacing: -1 },
  unit: { fontFamily: xeltoFonts.bold, fontSize: 14 },
  /** As large to touch as any button, without making the head taller. */
  menuTarget: { margin: -8 },
  menu: { width: 32, height: 32, alignItems: 'center', justifyContent: 'center', borderRadius: 10 },
  dots: { fontFamily: xeltoFonts.bold, fontSize: 16, lineHeight: 18 },
  chip: { paddingHorizontal: 8, paddingVertical: 3, borderRadius: xeltoRadii.pill },
  small: { fontFamily: xeltoFonts.bold, fontSize: 11 },
  legend: { flexDirection: 'row', flexWrap: 'wrap', gap: 14 },
  legendItem: { flexDirection: 'row', alignItems: 'center', gap: 6 },
  dot: { width: 10, height: 10, borderRadius: 3 },
  round: { borderRadius: xeltoRadii.pill },
});
