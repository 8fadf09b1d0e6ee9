/*
 * Puts a month card together from an optional header, a MonthGrid of status cells, a legend and a
 * drawer handle. The caller supplies the cells and takes every press; no state is kept here. Two
 * languages play a part: the `locale` prop decides the weekday names, their font and the today
 * label, while the app's own language decides the reading direction. The grid is mirrored only
 * when both run right to left.
 */
import { type StyleProp, StyleSheet, View, type ViewStyle } from 'react-native';
import { isRtlLocale, type LocaleCode, t } from '#/locale/translate';
import { useLocale } from '#/locale/useLocale';
import { PressTarget } from '../motion/PressTarget';
import { Row } from '../Row';
import { DataText } from '../text/DataText';
import { useXeltoTheme } from '../theme/provider';
import { neumorphicShadow, shadow } from '../theme/shadow';
import { type ThemeName, type XeltoTheme, xeltoFonts } from '../theme/tokens';
import { CalendarHeader, type CalendarHeaderProps } from './CalendarHeader';
import { type GridDay, MonthGrid } from './MonthGrid';
import { faintTone, KindMarker, StatusDayCell } from './StatusDayCell';
import { weekdayLabels } from './weekdayLabels';

export interface CalendarGridCell extends GridDay {
  /** Whatever the caller wants back with a press. */
  payload?: unknown;
}

/**
 * `label` is also the React key, so two entries must not share one.
 */
interface LegendItem {
  label: string;
  /**
   * A kind for KindMarker, such as 'run', not a colour.
   */
  dot: string;
}

/**
 * The omitted header props are worked out here from themeMode, locale and compact. The other
 * header props pass through untouched.
 */
interface XeltoraCalendarProps<Cell extends CalendarGridCell>
  extends Omit<CalendarHeaderProps, 'theme' | 'rtl' | 'compact' | 'todayLabel'> {
  days: readonly Cell[];
  /** Seven, beginning with the day on which the caller's weeks begin. */
  weekdays?: readonly string[];
  /**
   * Leaves out the legend and the drawer handle even when they are given, and asks the grid for
   * weekday letters.
   */
  compact?: boolean;
  /**
   * English unless given, whatever the app's language. It is destructured before `weekdays`, whose
   * default reads it.
   */
  locale?: LocaleCode;
  themeMode?: ThemeName;
  style?: StyleProp<ViewStyle>;
  todayLabel?: string;
  legend?: readonly LegendItem[];
  onDayPress?: (cell: Cell) => void;
  /**
   * The handle is drawn only when this is given.
   */
  onDrawerHandlePress?: () => void;
  /**
   * Also changes the card itself, which then loses its border and upper margin.
   */
  hideHeader?: boolean;
}

/** A month as the caller lays it out: it knows no dates, only the cells that it is given. */
export function XeltoraCalendar<Cell extends CalendarGridCell>({
  days,
  locale = 'en',
  weekdays = weekdayLabels(locale),
  compact = false,
  themeMode,
  style,
  todayLabel,
  legend = [],
  onDayPress,
  onDrawerHandlePress,
  hideHeader = false,
  ...header
}: XeltoraCalendarProps<Cell>) {
  const theme = useXeltoTheme(themeMode);
  const { isRtl } = useLocale();
  // Comes from the prop, while isRtl comes from the app. A Persian calendar in an English app has
  // Persian weekdays in a grid that is not mirrored.
  const rtl = isRtlLocale(locale);
  return (
    <View style={[cardStyle(theme, compact, hideHeader), style]}>
      {!hideHeader && (
        <CalendarHeader
          {...header}
          theme={theme}
          rtl={rtl}
          compact={compact}
          todayLabel={todayLabel ?? (rtl ? t('native.n9a8e4bfdd18e') : 'Today')}
        />
      )}
      <MonthGrid
        days={days}
        weekdays={weekdays}
        letters={compact}
        Cell={StatusDayCell}
        theme={theme}
        compact={compact}
        mirrored={rtl && isRtl}
        onDayPress={onDayPress}
        weekdaysStyle={styles.weekdays}
        weekdayStyle={[
          { fontSize: compact ? 9 : 10 },
          rtl ? styles.persianWeekday : styles.latinWeekday,
        ]}
      />
      {!compact && legend.length > 0 && (
        <View style={styles.legend}>
          {legend.map(({ label, dot }) => (
            <Row key={label} rtl={rtl && isRtl} style={styles.legendItem}>
              <KindMarker kind={dot} />
              <DataText style={[styles.legendLabel, { color: theme.textSubtle }]}>{label}</DataText>
            </Row>
          ))}
        </View>
      )}
      {!compact && onDrawerHandlePress && (
        <PressTarget
          accessibilityLabel={t('native.nf8a2afb52517')}
          hitSlop={{ top: 8, bottom: 8, left: 24, right: 24 }}
          onPress={onDrawerHandlePress}
          style={styles.drawerHandle}
        >
          <View style={[styles.drawerBar, { backgroundColor: faintTone(theme) }]} />
        </PressTarget>
      )}
    </View>
  );
}

/**
 * The locale stands after the spread, so it wins over one that the caller passes.
 */
export const XeltoraCalendarFa = <Cell extends CalendarGridCell>(
  props: XeltoraCalendarProps<Cell>,
) => <XeltoraCalendar {...props} locale="fa" />;

/**
 * Naming the default again matters here: it overrides a locale among the props.
 */
export const XeltoraCalendarEn = <Cell extends CalendarGridCell>(
  props: XeltoraCalendarProps<Cell>,
) => <XeltoraCalendar {...props} locale="en" />;

/**
 * Later entries win, so their order counts. A compact card without a header gets padding 10 and
 * radius 24 from compactCard, then margin 0, upper padding 8 and no border from bareCard. Its
 * background and shadow replace the ones set for light or dark, and the caller's style is applied
 * after the whole list.
 */
function cardStyle(theme: XeltoTheme, compact: boolean, bare: boolean): StyleProp<ViewStyle> {
  const dark = theme.name === 'dark';
  return [
    styles.card,
    { backgroundColor: dark ? theme.glass : '#E8ECF2' },
    compact && styles.compactCard,
    dark ? { borderColor: theme.glassBorder } : [styles.lightEdges, lightShadow],
    bare && [styles.bareCard, { backgroundColor: theme.surface }, neumorphicShadow(theme)],
  ];
}

/**
 * The same for each light card, so it is made once; a dark card gets a border colour in its place.
 */
const lightShadow = shadow({
  color: '#A3B1C6',
  x: 6,
  y: 6,
  opacity: 0.55,
  radius: 14,
  elevation: 8,
});

/**
 * The light edges are pale above and to the left and darker below and to the right, in keeping
 * with a shadow that falls down and to the right.
 */
const styles = StyleSheet.create({
  card: {
    marginTop: 6,
    padding: 12,
    paddingBottom: 8,
    borderWidth: 1,
    borderRadius: 28,
  },
  compactCard: { padding: 10, paddingBottom: 8, borderRadius: 24 },
  lightEdges: {
    borderTopColor: 'rgba(255,255,255,0.92)',
    borderLeftColor: 'rgba(255,255,255,0.92)',
    borderBottomColor: 'rgba(163,177,198,0.28)',
    borderRightColor: 'rgba(163,177,198,0.28)',
  },
  bareCard: { marginTop: 0, paddingTop: 8, borderWidth: 0 },
  weekdays: { marginBottom: 6 },
  latinWeekday: { fontWeight: '600', letterSpacing: 1.8, textTransform: 'uppercase' },
  persianWeekday: { fontFamily: xeltoFonts.bold },
  legend: {
    flexDirection: 'row',
    flexWrap: 'wrap',
    justifyContent: 'center',
    gap: 14,
    marginTop: 3,
    paddingTop: 5,
    borderTopWidth: 1,
    borderStyle: 'dashed',
    borderColor: 'rgba(154,161,177,0.35)',
  },
  legendItem: { gap: 6 },
  legendLabel: { fontSize: 11, fontWeight: '500' },
  drawerHandle: { minHeight: 16, paddingTop: 2, paddingBottom: 4, marginBottom: 2 },
  drawerBar: { width: 46, height: 5, borderRadius: 999, opacity: 0.55 },
});
