/*
 * Draws one day of a dotted calendar: a pressable face with its number, a bar for the structure of
 * the workout, and dots. DotDay does the work for both exported cells, which differ only in the
 * tight flag and are wrapped by memoDayCell. Small functions work out the colours and the depth
 * from the theme and the day. No state is kept, and whether the day is being pressed comes from
 * PressTarget.
 */
import { StyleSheet, View, type ViewStyle } from 'react-native';
import { Gradient } from '#/platform/Gradient';
import { PressTarget } from '../motion/PressTarget';
import { calendarDigits } from '../text/digits';
import { type AccentTone, accentColor, accentGradient } from '../theme/accents';
import { neumorphicShadow } from '../theme/shadow';
import { type XeltoTheme, xeltoColors, xeltoFonts } from '../theme/tokens';
import { CalendarNumber } from './CalendarNumber';
import { MiniStructureBar } from './MiniStructureBar';
import { type DayCellProps, type GridDay, memoDayCell } from './MonthGrid';

/**
 * Looked up before the accent names, so a kind listed here gets its tone from this table even if
 * an accent has the same name.
 */
const dotTones: Record<string, AccentTone> = {
  planned: 'pink',
  done: 'green',
  bike: 'cyan',
  strength: 'gold',
  missed: 'ember',
};

/** The colour of a kind of training, or of an accent by its name; any other kind is neutral. */
export function dotColor(kind: string): string {
  // "bike" is in the table and becomes cyan. A name that is a key of xeltoColors stands for
  // itself, and one found in neither place gives the neutral accent.
  const accent = kind in xeltoColors ? (kind as AccentTone) : 'neutral';
  return accentColor(dotTones[kind] ?? accent);
}

const ONE = [0];
/**
 * Places for dots, not workouts: a day with five workouts shows three dots, or one in compact
 * mode. The places also serve as keys, so two workouts of the same kind don't clash.
 */
const THREE = [0, 1, 2];

interface DotDayProps extends DayCellProps {
  /** Square, without space between the days. */
  tight: boolean;
}

function DotDay({ day, at, onPress, pressable, theme, compact, tight }: DotDayProps) {
  const { muted = false, selected = false, today = false, workouts = [] } = day;
  // In compact mode today's own dot takes the place of the training dot. If today is selected as
  // well, neither is drawn.
  const pip = compact && today;
  const dotted = workouts.length > 0;
  // A function and not a finished element, because the depth of the face depends on whether the
  // day is being pressed.
  const face = (pressed: boolean) => (
    <View
      style={[
        styles.face,
        compact && styles.compactFace,
        depth(theme, { selected, today, dotted, pressed }),
      ]}
    >
      {selected && theme.name === 'light' && (
        <Gradient colors={accentGradient()} style={StyleSheet.absoluteFill} />
      )}
      <CalendarNumber
        style={[styles.number, compact && styles.small, { color: numberColor(theme, day) }]}
      >
        {day.day}
      </CalendarNumber>
      {day.structureSegments && day.structureSegments.length > 0 && (
        <MiniStructureBar segments={day.structureSegments} isOnDark={selected || today} />
      )}
      {pip && !selected && <Dot color={theme.accent} size={4} />}
      {dotted && !pip && (
        <View style={styles.dots}>
          {(compact ? ONE : THREE).map((place) => {
            const kind = workouts[place];
            const color = selected ? 'rgba(255,255,255,0.85)' : kind && dotColor(kind);
            return color && <Dot key={place} color={color} size={compact ? 4 : 5} />;
          })}
        </View>
      )}
    </View>
  );
  // A muted day can't be pressed unless pressable says so. The cell hands back at as it was given,
  // so one handler can serve all the days. Both tight and compact cells are square, but only tight
  // ones lose the space around them.
  return (
    <PressTarget
      {...(day.day === '' && unnamed)}
      accessibilityLabel={calendarDigits(day.day)}
      selected={selected}
      disabled={muted && !pressable}
      onPress={() => onPress(at)}
      style={[
        styles.cell,
        tight || compact ? styles.square : styles.tall,
        !tight && styles.apart,
        muted && styles.muted,
      ]}
    >
      {({ pressed }) => face(pressed)}
    </PressTarget>
  );
}

/** Blank days can be pressed, but there is nothing to say about them. */
const unnamed = { 'aria-hidden': true, tabIndex: -1 } as const;

interface DotProps {
  color: string;
  size: number;
}

export const Dot = ({ color, size }: DotProps) => (
  <View style={{ width: size, height: size, borderRadius: size / 2, backgroundColor: color }} />
);

/** Days with coloured dots and the structure of their workout. */
export const DotDayCell = memoDayCell((props) => <DotDay {...props} tight={false} />);
export const TightDotDayCell = memoDayCell((props) => <DotDay {...props} tight />);

/**
 * Selected is tested before today. In the light theme the number lies on the accent gradient and
 * needs onAccent; in the dark theme a selected day has no fill, only a line below, so the accent
 * text colour is used.
 */
function numberColor(theme: XeltoTheme, { selected, today }: GridDay): string {
  if (selected) return theme.name === 'dark' ? theme.accentText : theme.onAccent;
  return today ? theme.accentText : theme.textMuted;
}

interface DepthState {
  selected: boolean;
  today: boolean;
  dotted: boolean;
  pressed: boolean;
}

/** Days with training are sunk into the page; today stands out from it. */
function depth(
  theme: XeltoTheme,
  { selected, today, dotted, pressed }: DepthState,
): ViewStyle | undefined {
  // The first match wins, so the order decides days with several states: today with training is
  // sunk, not raised, and a selected day is neither. A selected day in the light theme gets no
  // style here because the gradient already marks it.
  if (selected) {
    return theme.name === 'dark'
      ? { borderBottomWidth: 3, borderBottomColor: theme.accent }
      : undefined;
  }
  if (dotted || pressed) return neumorphicShadow(theme, 'insetSm');
  // A day with none of these states stays flat.
  return today ? neumorphicShadow(theme, 'raisedSm') : undefined;
}

/**
 * The cell width is a seventh of the row, rounded down: seven make 99.9999%, so the last day of a
 * week isn't pushed to the next line. In the tall shape a cell 40 wide is 46 high.
 */
const styles = StyleSheet.create({
  cell: { width: '14.2857%', minWidth: 0, minHeight: 0 },
  tall: { aspectRatio: 20 / 23 },
  square: { aspectRatio: 1 },
  apart: { padding: 3 },
  muted: { opacity: 0.45 },
  face: {
    flex: 1,
    alignSelf: 'stretch',
    alignItems: 'center',
    justifyContent: 'space-between',
    paddingTop: 2,
    paddingBottom: 6,
    borderRadius: 5,
    overflow: 'hidden',
  },
  compactFace: { paddingVertical: 4 },
  number: { fontFamily: xeltoFonts.bold, fontSize: 14 },
  small: { fontSize: 12 },
  dots: { flexDirection: 'row', gap: 3 },
});
