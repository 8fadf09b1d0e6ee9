/*
 * Draws one day of a week strip as a pressable tile with weekday, number and a sign of its
 * training. Two looks share the same skeleton: the minimal one shows selection as glass and
 * training as status marks, the other one shows selection as a gradient and training as a
 * structure bar or a dot. `embedded` tightens the second look and allows the white paper of the
 * dark theme. The helpers take the whole props, because background, text colour and training sign
 * depend on the same flags and must agree, or text may become unreadable.
 */
import { StyleSheet, View } from 'react-native';
import { languages } from '#/locale/languages';
import { type LocaleCode, t } from '#/locale/translate';
import { Gradient } from '#/platform/Gradient';
import { PressTarget } from '../motion/PressTarget';
import { GlassBackdrop } from '../surfaces/glassLayers';
import { DataText } from '../text/DataText';
import { calendarDigits } from '../text/digits';
import { accentColor, accentGradient } from '../theme/accents';
import { brandAction } from '../theme/designTokens';
import { neumorphicShadow, shadow } from '../theme/shadow';
import { type XeltoTheme, xeltoFonts } from '../theme/tokens';
import { type CalendarDayStatus, CalendarDayStatusMarker } from './CalendarDayStatusMarker';
import { CalendarNumber } from './CalendarNumber';
import { MiniStructureBar } from './MiniStructureBar';
import { memoDay } from './memoDay';
import type { StructureBarSegment } from './structure';

/**
 * The flags may be set together, and the helpers below rank them: a record hides `done`, and an
 * upcoming workout hides a missed one.
 */
export interface WeekStripDay {
  key: string;
  weekday: string;
  day: number;
  selected?: boolean;
  /** A planned workout that isn't recorded yet. */
  workout?: boolean;
  done?: boolean;
  record?: boolean;
  upcoming?: boolean;
  missed?: boolean;
  structureSegments?: readonly StructureBarSegment[];
}

interface WeekTileProps {
  day: WeekStripDay;
  /** Its place in the week, which is what a press reports. */
  at: number;
  onPress: (at: number) => void;
  theme: XeltoTheme;
  locale: LocaleCode;
  embedded: boolean;
  minimal: boolean;
  hideWeekday: boolean;
  squareMarkers: boolean;
}

/**
 * The list at the end names what the tile is drawn from. `key` is missing there because it is
 * never drawn.
 */
export const WeekTile = memoDay(
  (props: WeekTileProps) => {
    const { day, at, onPress, theme, locale, embedded, minimal, hideWeekday } = props;
    const selected = day.selected ?? false;
    const colors = textColors(props);
    // A day that has both a record and something upcoming is announced as a record.
    const hint = day.record ? 'record' : day.upcoming ? 'future' : undefined;
    // Shortening needs a language that is marked as having weekday letters. The label for screen
    // readers keeps the full name either way.
    const isLetter = minimal && languages[locale].hasWeekdayLetters;
    const weekday = isLetter ? day.weekday.charAt(0) : day.weekday;
    return (
      <PressTarget
        accessibilityLabel={`${day.weekday} ${calendarDigits(day.day)}`}
        value={hint && t(`calendarStatusParity.${hint}`)}
        selected={selected}
        onPress={() => onPress(at)}
        style={[styles.tile, minimal ? minimalLook(selected) : tileLook(props)]}
      >
        {selected &&
          (minimal ? (
            <GlassTile dark={theme.name === 'dark'} />
          ) : (
            <Gradient
              colors={accentGradient('pink', theme.name)}
              style={[styles.accent, embedded && styles.embeddedAccent]}
            />
          ))}
        {!hideWeekday && (
          <DataText
            numberOfLines={1}
            adjustsFontSizeToFit
            minimumFontScale={0.62}
            style={[styles.weekday, minimal && styles.minimalWeekday, { color: colors.weekday }]}
          >
            {weekday}
          </DataText>
        )}
        <CalendarNumber
          style={[styles.number, minimal && styles.minimalNumber, { color: colors.number }]}
        >
          {day.day}
        </CalendarNumber>
        <Status {...props} />
      </PressTarget>
    );
  },
  (day) => [
    day.weekday,
    day.day,
    day.selected,
    day.workout,
    day.done,
    day.record,
    day.upcoming,
    day.missed,
    day.structureSegments,
  ],
);

/** At most two marks: what was achieved, and what is still open. */
function weekMarkers(day: WeekStripDay): [CalendarDayStatus, size: number][] {
  const markers: [CalendarDayStatus, number][] = [];
  // With `record`, `done` and `upcoming` all set, the result is a record of size 16 and a future
  // mark of size 14.
  if (day.record) markers.push(['record', 16]);
  else if (day.done) markers.push(['done', 12]);
  // `missed` counts only for a planned workout that is not done, and only when nothing is
  // upcoming.
  if (day.upcoming) markers.push(['future', 14]);
  else if (day.workout && day.missed && !day.done) markers.push(['missed', 12]);
  // The two steps add different statuses, so no status comes up twice and `Status` can use it as
  // the key.
  return markers;
}

/**
 * Picks one of three signs, in this order: marks in the minimal look, else the bar if there are
 * segments, else the dot.
 */
function Status({ day, theme, minimal, squareMarkers }: WeekTileProps) {
  if (minimal) {
    return (
      <View style={styles.markers}>
        {weekMarkers(day).map(([status, size]) => (
          <CalendarDayStatusMarker
            key={status}
            status={status}
            theme={theme}
            size={size}
            shape={squareMarkers ? 'square' : 'icon'}
          />
        ))}
      </View>
    );
  }
  // An empty list has length 0 and falls through to the dot, just like a missing one. A selected
  // tile lies on the gradient, so the bar is asked for its light colours.
  if (day.structureSegments?.length) {
    return <MiniStructureBar segments={day.structureSegments} isOnDark={day.selected} />;
  }
  const done = theme.name === 'dark' ? theme.accent : accentColor('green');
  // `done` wins over `workout`. A day with neither still gets a dot, an unseen one, so its tile
  // has the same content height as its neighbours with a dot.
  const color = day.done ? done : day.workout ? theme.accent : 'transparent';
  return <View style={[styles.dot, { backgroundColor: color }]} />;
}

/**
 * Lies behind the weekday and the number because the tile renders it first, and lets presses
 * through to the tile. The last two digits of each colour are its opacity: 40 is 64 of 255, about
 * a quarter.
 */
const GlassTile = ({ dark }: { dark: boolean }) => (
  <View
    aria-hidden
    style={[
      styles.glass,
      dark
        ? { borderColor: '#FFFFFF38', borderTopColor: '#FFFFFF66', backgroundColor: '#FFFFFF14' }
        : { borderColor: '#FFFFFF99', borderTopColor: '#FFFFFFCC', backgroundColor: '#FFFFFF40' },
    ]}
  >
    <GlassBackdrop dark={dark} blurAmount={16} fallbackColor="transparent" />
    <Gradient
      colors={dark ? ['#FFFFFF24', '#FFFFFF0A'] : ['#FFFFFF66', '#FFFFFF24']}
      style={StyleSheet.absoluteFill}
    />
  </View>
);

/** In the dark theme a planned structure lies on white paper, which shows its colours. */
const isPaper = ({ day, theme, embedded, minimal }: WeekTileProps): boolean =>
  embedded &&
  !minimal &&
  theme.name === 'dark' &&
  !day.selected &&
  (day.structureSegments?.length ?? 0) > 0;

/**
 * Selection is settled first, as its background covers the tile. The fixed greys belong to the
 * white paper, where the text colours of the dark theme would be hard to read.
 */
function textColors(props: WeekTileProps): { weekday: string; number: string } {
  const { day, theme, minimal } = props;
  if (day.selected) {
    const onGlass = theme.name === 'dark' ? brandAction.background : '#303030';
    const color = minimal ? onGlass : theme.onAccent;
    return { weekday: color, number: color };
  }
  return isPaper(props)
    ? { weekday: '#6B7282', number: '#1A1F2B' }
    : { weekday: theme.textSubtle, number: theme.textMuted };
}

const minimalLook = (selected: boolean) => [styles.minimal, selected && styles.minimalSelected];

function tileLook(props: WeekTileProps) {
  const { day, theme, embedded } = props;
  // A selected tile is never busy, so the inset look doesn't mix with the gradient.
  const busy = (day.workout || day.done) && !day.selected;
  // The order matters, since later entries win. On an embedded day that is planned and has a
  // structure, paper replaces the translucent background and the border colour of `embeddedBusy`
  // but keeps its hairline width. Paper sets no width itself, so without `workout` or `done` it
  // has no edge.
  return [
    embedded && styles.embedded,
    busy && (embedded ? styles.embeddedBusy : neumorphicShadow(theme, 'insetSm')),
    isPaper(props) && styles.paper,
    day.selected && (theme.name === 'dark' ? styles.selectedDark : styles.selected),
  ];
}

/**
 * The opacity is 1 because the colours passed in carry their own, such as 0.38.
 */
const glow = (color: string) => shadow({ color, x: 0, y: 4, opacity: 1, radius: 7, elevation: 4 });

/**
 * The tile doesn't clip what lies in it, so the layers repeat its corners: 18 for `tile` and
 * `accent`, 14 for `embedded` with `embeddedAccent` and for `minimal` with `glass`. Change them in
 * pairs.
 */
const styles = StyleSheet.create({
  tile: {
    flex: 1,
    minWidth: 0,
    alignItems: 'center',
    justifyContent: 'flex-start',
    gap: 8,
    paddingVertical: 12,
    paddingHorizontal: 4,
    borderRadius: 18,
  },
  embedded: { gap: 4, paddingVertical: 7, borderRadius: 14 },
  embeddedBusy: {
    backgroundColor: 'rgba(255,255,255,0.32)',
    borderWidth: StyleSheet.hairlineWidth,
    borderColor: 'rgba(255,255,255,0.28)',
  },
  paper: {
    backgroundColor: '#FFFFFF',
    borderColor: 'rgba(255,255,255,0.82)',
    ...shadow({ color: '#05070C', x: 0, y: 3, opacity: 0.28, radius: 7, elevation: 3 }),
  },
  selected: glow('rgba(190,21,83,0.38)'),
  selectedDark: glow('rgba(0,0,0,0.38)'),
  minimal: { minHeight: 52, gap: 4, paddingVertical: 4, borderRadius: 14 },
  minimalSelected: shadow({ color: '#000000', x: 0, y: 3, opacity: 0.18, radius: 8 }),
  accent: { ...StyleSheet.absoluteFill, borderRadius: 18 },
  embeddedAccent: { borderRadius: 14 },
  glass: {
    ...StyleSheet.absoluteFill,
    overflow: 'hidden',
    borderWidth: 1,
    borderRadius: 14,
    pointerEvents: 'none',
  },
  weekday: {
    width: '100%',
    textAlign: 'center',
    fontFamily: xeltoFonts.bold,
    fontSize: 9,
    // The numbers stay in one line, however much a long name shrinks.
    lineHeight: 14,
    letterSpacing: 0,
  },
  minimalWeekday: { height: 16, lineHeight: 16 },
  number: { textAlign: 'center', fontFamily: xeltoFonts.bold, fontSize: 16 },
  minimalNumber: { height: 24, lineHeight: 24 },
  markers: {
    height: 22,
    marginTop: 4,
    flexDirection: 'row',
    alignItems: 'center',
    justifyContent: 'center',
    gap: 3,
  },
  dot: { width: 5, height: 5, borderRadius: 999 },
});
