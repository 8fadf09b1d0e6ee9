import { Animated, Pressable, StyleSheet, useWindowDimensions } from 'react-native';
import { calendarAddDateLabel, useCalendarAddDate } from '#/calendar/addDate';
import { DataText } from '#/design/text/DataText';
import { ResFont } from '#/design/text/digits';
import { Icon, type IconName } from '#/design/text/Icon';
import { colors as named } from '#/design/theme/legacy';
import { useXeltoTheme } from '#/design/theme/provider';
import { xeltoColors } from '#/design/theme/tokens';
import { t } from '#/locale/translate';
import { useLocale } from '#/locale/useLocale';
import { bottomNavigationColors } from './bottomNavigationColors';

export const CAPSULE_HEIGHT = 68;
const SCRIM_OPACITY = 0.72;

/** Parts of the window's height, from the bar's lower edge. */
const FIRST_SLOT = 0.09;
const SLOT = 0.06;
const BELOW_THE_WINDOW = 0.15;

interface DialItem {
  route: string;
  label: string;
  icon: IconName;
  /** In the light theme; the dark one has one look for all. */
  disc?: string;
  glyph?: string;
}

const { primaryWhite: white, primaryBlack: black } = named;

/** From the bottom up. The annual plan and the charts are tabs of their own. */
const items: readonly DialItem[] = [
  { route: 'charts', label: 'tabs.charts', icon: 'ion/analytics-outline' },
  {
    route: 'add',
    label: 'native.n811715533106',
    icon: 'mci/timer-outline',
    disc: named.primaryBlue,
    glyph: white,
  },
  {
    route: 'library',
    label: 'native.n0cfb90fd4077',
    icon: 'ion/book-sharp',
    disc: named.primaryPurple,
    glyph: white,
  },
  {
    route: 'eventForm',
    label: 'native.nbf01538c3b05',
    icon: 'fa6/trophy',
    disc: named.primaryTeal,
    glyph: white,
  },
  {
    route: 'metricForm',
    label: 'native.nbca73011e221',
    icon: 'ion/speedometer-outline',
    disc: white,
    glyph: black,
  },
  {
    route: 'textForm',
    label: 'native.n97d58681dead',
    icon: 'ion/document-text-sharp',
    disc: white,
    glyph: black,
  },
  {
    route: 'batchComparison',
    label: 'native.ne4fdcb6234a9',
    icon: 'ion/git-compare-outline',
    disc: named.PrimaryPink,
    glyph: white,
  },
  {
    route: 'atp',
    label: 'native.n055b04ab6432',
    icon: 'mci/calendar-check',
    disc: xeltoColors.green[500],
    glyph: white,
  },
];

interface SpeedDialProps {
  /** From 0, closed, to 1. */
  progress: Animated.Value;
  /** How far the bar stands above the window's lower edge. */
  base: number;
  chartAccess: boolean;
  onClose: () => void;
  onOpen: (route: string) => void;
}

/** Shortcuts that rise out of the tab bar over the dimmed screen. */
export function SpeedDial({ progress, base, chartAccess, onClose, onOpen }: SpeedDialProps) {
  const theme = useXeltoTheme();
  const { locale, isRtl } = useLocale();
  const { width, height } = useWindowDimensions();
  const addDate = useCalendarAddDate();
  const dark = theme.name === 'dark';
  const { menuForeground, menuScrim } = bottomNavigationColors(dark);
  const shown = chartAccess ? items : items.slice(1);

  // A low window has no room for the bar under the first item: everything moves up.
  const floor = base + Math.max(0, CAPSULE_HEIGHT + 8 - FIRST_SLOT * height);
  const bottomOf = (slot: number) => floor + (FIRST_SLOT + SLOT * slot) * height;
  const rise = (distance: number) => ({
    transform: [
      { translateY: progress.interpolate({ inputRange: [0, 1], outputRange: [distance, 0] }) },
    ],
  });
  const opacity = progress.interpolate({ inputRange: [0, 1], outputRange: [0, SCRIM_OPACITY] });

  return (
    <>
      <Animated.View
        style={[StyleSheet.absoluteFill, { backgroundColor: menuScrim, opacity }, rise(height)]}
      >
        <Pressable
          accessibilityRole="button"
          accessibilityLabel={t('dailyCheckin.close')}
          onPress={onClose}
          style={styles.fill}
        />
      </Animated.View>
      <DataText
        calendar
        style={[
          styles.caption,
          { bottom: bottomOf(shown.length), color: menuForeground, fontFamily: theme.fontRegular },
        ]}
      >
        {t('fab.addTo', { date: calendarAddDateLabel(addDate, locale) })}
      </DataText>
      {shown.map(({ route, label, icon, disc, glyph }, slot) => (
        <Animated.View
          key={route}
          style={[
            styles.item,
            { right: width * 0.44, bottom: bottomOf(slot), minHeight: height * 0.055 },
            rise(bottomOf(slot) + BELOW_THE_WINDOW * height),
          ]}
        >
          <Pressable
            accessibilityRole="button"
            accessibilityLabel={t(label)}
            onPress={() => onOpen(route)}
            style={[styles.row, { minWidth: width * 0.2, gap: width * 0.02 }]}
          >
            <DataText
              numberOfLines={1}
              style={{
                color: menuForeground,
                fontFamily: theme.fontRegular,
                fontSize: ResFont(2),
                textAlign: isRtl ? 'right' : 'left',
              }}
            >
              {t(label)}
            </DataText>
            <Animated.View
              style={[
                styles.disc,
                { padding: ResFont(1), backgroundColor: (!dark && disc) || theme.control },
              ]}
            >
              <Icon
                name={icon}
                size={route === 'charts' ? 24 : ResFont(5)}
                color={dark ? theme.accentText : (glyph ?? theme.text)}
              />
            </Animated.View>
          </Pressable>
        </Animated.View>
      ))}
    </>
  );
}

const styles = StyleSheet.create({
  fill: { flex: 1 },
  caption: {
    position: 'absolute',
    left: 16,
    right: 16,
    fontSize: 13,
    textAlign: 'center',
    pointerEvents: 'none',
  },
  item: { position: 'absolute', justifyContent: 'center' },
  row: { flexDirection: 'row', alignItems: 'center', justifyContent: 'flex-end' },
  disc: { borderRadius: 999, alignItems: 'center', justifyContent: 'center' },
});
