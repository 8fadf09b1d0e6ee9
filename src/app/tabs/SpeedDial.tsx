import { Animated, StyleSheet, useWindowDimensions, View } from 'react-native';
import { useCalendarAddDate } from '#/calendar/addDate';
import { useMayAdd } from '#/calendar/editRights';
import { useEntryAthlete } from '#/calendar/entries/entryAthlete';
import { PressTarget } from '#/design/motion/PressTarget';
import { useArrival } from '#/design/text/arrival';
import { DataText } from '#/design/text/DataText';
import { ResFont } from '#/design/text/digits';
import { Icon, type IconName } from '#/design/text/Icon';
import { colors as named } from '#/design/theme/legacy';
import { useXeltoTheme } from '#/design/theme/provider';
import { xeltoColors } from '#/design/theme/tokens';
import { formatJalaliDateKeyDisplay } from '#/locale/jalali';
import type { TextKey } from '#/locale/texts';
import { t } from '#/locale/translate';
import { useLocale } from '#/locale/useLocale';
import { clamp } from '#/platform/clamp';
import { useWhoseName } from '#/shell/chrome/WhoseName';
import { BAR_HEIGHT } from './barRoom';
import { bottomNavigationColors } from './bottomNavigationColors';

const SCRIM_OPACITY = 0.72;

/** Parts of the window's height, from the bar's lower edge. */
const FIRST_SLOT = 0.09;
const SLOT = 0.06;
const BELOW_THE_WINDOW = 0.15;

/** The colours are the light theme's; in the dark one all items look alike. */
type DialItem = [route: string, label: TextKey, icon: IconName, disc?: string, glyph?: string];

const { primaryWhite: white, primaryBlack: black } = named;

/** From the bottom up. The first and the last one are tabs of their own. */
const items: readonly DialItem[] = [
  ['charts', 'tabs.charts', 'ion/analytics-outline'],
  ['add', 'native.n811715533106', 'mci/timer-outline', named.primaryBlue, white],
  ['library', 'native.n0cfb90fd4077', 'ion/book-sharp', named.primaryPurple, white],
  ['eventForm', 'native.nbf01538c3b05', 'fa6/trophy', named.primaryTeal, white],
  ['metricForm', 'native.nbca73011e221', 'ion/speedometer-outline', white, black],
  ['textForm', 'native.n97d58681dead', 'ion/document-text-sharp', white, black],
  ['batchComparison', 'native.ne4fdcb6234a9', 'ion/git-compare-outline', named.PrimaryPink, white],
  ['atp', 'native.n055b04ab6432', 'mci/calendar-check', xeltoColors.green[500], white],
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
  const caption = useArrival('open', '');
  useLocale();
  const { width, height } = useWindowDimensions();
  const addDate = useCalendarAddDate();
  const athleteId = useEntryAthlete();
  const whose = useWhoseName(athleteId);
  const mayAdd = useMayAdd(athleteId);
  const dark = theme.name === 'dark';
  const { menuForeground, menuScrim } = bottomNavigationColors(dark);
  const words = [
    styles.words,
    { color: menuForeground, backgroundColor: menuScrim, fontFamily: theme.fontRegular },
  ];
  const shown = (chartAccess ? items : items.slice(1)).filter(([route]) => mayAdd(route));
  // Read and reached from the top down.
  const dial = shown.map((item, slot) => ({ item, slot }));
  const fontSize = clamp(ResFont(2), 12, 16);
  const discSize = Math.min(ResFont(7), SLOT * height - 4);

  // A low window has no room for the bar under the first item: everything moves up.
  const floor = base + Math.max(0, BAR_HEIGHT - FIRST_SLOT * height);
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
        <PressTarget
          accessibilityLabel={t('dailyCheckin.close')}
          onPress={onClose}
          style={styles.fill}
        />
      </Animated.View>
      <View style={[styles.caption, { bottom: bottomOf(shown.length) }]}>
        <DataText {...caption} calendar style={[words, styles.date]}>
          {t('fab.addTo', { date: formatJalaliDateKeyDisplay(addDate) })}
        </DataText>
        {whose !== undefined && (
          <DataText numberOfLines={1} style={[words, styles.date]}>
            {whose}
          </DataText>
        )}
      </View>
      {dial.toReversed().map(({ slot, item: [route, label, icon, disc, glyph] }) => (
        <Animated.View
          key={route}
          style={[
            styles.item,
            { right: width * 0.44, bottom: bottomOf(slot), minHeight: height * 0.055 },
            rise(bottomOf(slot) + BELOW_THE_WINDOW * height),
          ]}
        >
          <PressTarget
            accessibilityLabel={t(label)}
            onPress={() => onOpen(route)}
            // No higher than its slot: the next one begins there.
            style={[
              styles.row,
              { minWidth: width * 0.2, minHeight: Math.min(48, SLOT * height), gap: width * 0.02 },
            ]}
          >
            <DataText numberOfLines={1} maxFontSizeMultiplier={1.3} style={[words, { fontSize }]}>
              {t(label)}
            </DataText>
            <View
              style={[
                styles.disc,
                { width: discSize, height: discSize },
                { backgroundColor: (!dark && disc) || theme.control },
              ]}
            >
              <Icon
                name={icon}
                size={route === 'charts' ? 24 : (discSize * 5) / 7}
                color={dark ? theme.accentText : (glyph ?? theme.text)}
              />
            </View>
          </PressTarget>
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
    alignItems: 'center',
    pointerEvents: 'none',
  },
  // The scrim lets the screen's own texts shine through: these must stand out from them.
  words: { paddingHorizontal: 8, borderRadius: 12, lineHeight: 24 },
  date: { fontSize: 13, textAlign: 'center' },
  item: { position: 'absolute', justifyContent: 'center' },
  row: { flexDirection: 'row', justifyContent: 'flex-end' },
  disc: { borderRadius: 999, alignItems: 'center', justifyContent: 'center' },
});
