/*
 * Lays out the given days as a row of WeekTile, with an optional bar above it for the week's label
 * and its two arrows. The tiles are built once and then placed either straight on the caller's
 * background or on a raised XeltoSurface. It holds no state: presses on days and arrows go to the
 * caller, who passes other days to show another week.
 */
import { type StyleProp, StyleSheet, View, type ViewStyle } from 'react-native';
import { t } from '#/locale/translate';
import { useLocale } from '#/locale/useLocale';
import { XeltoSurface } from '../controls/XeltoSurface';
import { Row } from '../Row';
import { DataText } from '../text/DataText';
import { useXeltoTheme } from '../theme/provider';
import { type ThemeName, xeltoFonts } from '../theme/tokens';
import { ArrowButton } from './ArrowButton';
import { useItemPress } from './useItemPress';
import { type WeekStripDay, WeekTile } from './WeekTile';

/**
 * Generic in the day, so that onDayPress hands back the caller's own type with its extra fields.
 */
interface XeltoWeekStripProps<Day extends WeekStripDay> {
  /**
   * Shown in the order given; neither their number nor their dates are checked. Each `key` must be
   * unique among them, as React tells the tiles apart by it.
   */
  days: readonly Day[];
  /**
   * The bar appears when there is a label or at least one arrow listener, and it then has both
   * arrows.
   */
  weekLabel?: string;
  theme?: ThemeName;
  style?: StyleProp<ViewStyle>;
  /** On the caller's own background. */
  embedded?: boolean;
  /** Flat days with status marks, as the calendar's week view shows them. */
  minimal?: boolean;
  /**
   * Passed on to the tiles; the weekday still belongs to a day's accessible name, as in "Monday
   * 4".
   */
  hideWeekdays?: boolean;
  squareMarkers?: boolean;
  /** Follows the reading direction; without it weeks always run left to right. */
  rtl?: boolean;
  onDayPress?: (day: Day) => void;
  onPrevWeek?: () => void;
  onNextWeek?: () => void;
}

export function XeltoWeekStrip<Day extends WeekStripDay>({
  days,
  weekLabel,
  theme: themeName,
  style,
  embedded = false,
  minimal = false,
  hideWeekdays = false,
  squareMarkers = false,
  rtl = false,
  onDayPress,
  onPrevWeek,
  onNextWeek,
}: XeltoWeekStripProps<Day>) {
  const theme = useXeltoTheme(themeName);
  const { locale, isRtl } = useLocale();
  // One handler serves the whole row; a tile also gets its place as `at`.
  const press = useItemPress(days, onDayPress);
  // Needs both the caller's wish and a language read from right to left. With `rtl` set in an
  // English app the days still run left to right. It reaches only the row of days, not the arrow
  // bar.
  const mirrored = rtl && isRtl;
  const tiles = days.map((day, at) => (
    <WeekTile
      key={day.key}
      day={day}
      at={at}
      onPress={press}
      theme={theme}
      locale={locale}
      embedded={embedded}
      minimal={minimal}
      hideWeekday={hideWeekdays}
      squareMarkers={squareMarkers}
    />
  ));
  // The caller's style comes last, so it wins over the column's own.
  return (
    <View style={[styles.column, style]}>
      {(weekLabel || onPrevWeek || onNextWeek) && (
        <View style={styles.navigation}>
          <ArrowButton
            arrow="‹"
            label={t('dsControls.previousWeek')}
            theme={theme}
            onPress={onPrevWeek}
          />
          {weekLabel && (
            <DataText style={[styles.label, { color: theme.textSubtle }]}>{weekLabel}</DataText>
          )}
          <ArrowButton
            arrow="›"
            label={t('dsControls.nextWeek')}
            theme={theme}
            onPress={onNextWeek}
          />
        </View>
      )}
      {embedded ? (
        <Row rtl={mirrored} style={styles.embedded}>
          {tiles}
        </Row>
      ) : (
        <XeltoSurface theme={theme.name} radius={24}>
          <Row rtl={mirrored} style={styles.raised}>
            {tiles}
          </Row>
        </XeltoSurface>
      )}
    </View>
  );
}

/**
 * `embedded` has narrow spacing for a background that the caller supplies, `raised` a wider
 * padding inside the surface.
 */
const styles = StyleSheet.create({
  column: { gap: 10 },
  navigation: {
    flexDirection: 'row',
    alignItems: 'center',
    justifyContent: 'space-between',
    paddingHorizontal: 4,
  },
  label: { fontFamily: xeltoFonts.bold, fontSize: 13, letterSpacing: -0.1 },
  embedded: { alignItems: 'stretch', gap: 4, paddingHorizontal: 2, paddingVertical: 4 },
  raised: { alignItems: 'stretch', gap: 8, padding: 16 },
});
