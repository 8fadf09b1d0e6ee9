/*
 * Draws a month cell whose training is shown by small marks under the number. Free-form kinds are
 * first narrowed to a status, which then decides the mark, its size and the words for screen
 * readers. A muted day leaves early as a plain view, while other days share one piece of content
 * that is put either straight into the press target or into a pill. Colours that depend on the
 * theme are prepared when the module loads and looked up by the theme's name.
 */
import { StyleSheet, View } from 'react-native';
import { t } from '#/locale/translate';
import { PressTarget } from '../motion/PressTarget';
import { calendarDigits } from '../text/digits';
import { brandAction } from '../theme/designTokens';
import { useXeltoTheme } from '../theme/provider';
import { type XeltoTheme, xeltoFonts, xeltoThemes } from '../theme/tokens';
import { type CalendarDayStatus, CalendarDayStatusMarker } from './CalendarDayStatusMarker';
import { CalendarNumber } from './CalendarNumber';
import { type DayCellProps, memoDayCell } from './MonthGrid';

/** The quiet tone of fillers and the drawer handle. */
export const faintTone = (theme: XeltoTheme): string =>
  theme.name === 'dark' ? theme.textSubtle : '#9AA1B1';

const MOST_MARKERS = 3;

/**
 * Kinds that already are a status keep their name: 'missed' stays 'missed', while 'running'
 * becomes 'planned'.
 */
const statuses = new Set<string>(['record', 'done', 'missed']);

/** Sports, and whatever else a caller marks a day with, count as planned. */
const statusOfKind = (kind: string): CalendarDayStatus =>
  statuses.has(kind) ? (kind as CalendarDayStatus) : 'planned';

const spokenStatus = (kind: string): string => {
  const status = statusOfKind(kind);
  // The text for 'planned' is stored under the key 'future'; the other statuses are their own
  // keys.
  return t(`calendarStatusParity.${status === 'planned' ? 'future' : status}`);
};

const markerSize = (status: CalendarDayStatus): number => (status === 'record' ? 10 : 12);

interface StatusMarkerProps {
  kind: string;
  onAction?: boolean;
}

/**
 * Takes the theme from the hook, so it can be used wherever only a kind is at hand. The cell
 * passes its selection as `onAction`, because the mark then lies on the brand colour.
 */
export function KindMarker({ kind, onAction }: StatusMarkerProps) {
  const theme = useXeltoTheme();
  const status = statusOfKind(kind);
  return (
    <CalendarDayStatusMarker
      status={status}
      theme={theme}
      size={markerSize(status)}
      onAction={onAction}
    />
  );
}

/** A day with the marks of its training under the number. */
export const StatusDayCell = memoDayCell(({ day, at, onPress, theme, compact }: DayCellProps) => {
  const { muted = false, selected = false, today = false, workouts = [] } = day;
  // Both the drawn marks and the spoken statuses come from this list, so a fourth workout is
  // neither seen nor heard.
  const shown = workouts.slice(0, MOST_MARKERS);
  const colors = themed[theme.name];
  // Being muted outranks being selected or today: the cell can't be pressed, is hidden from screen
  // readers and shows no marks.
  if (muted) {
    return (
      <View aria-hidden style={[styles.cell, compact ? styles.compactCell : styles.ordinary]}>
        <CalendarNumber style={[styles.number, compact && styles.small, colors.faint]}>
          {day.day}
        </CalendarNumber>
      </View>
    );
  }
  // Later styles win. A selected day that is also today takes the selected colour, and in a
  // compact grid its number goes back from 12 to 14.
  const content = (
    <>
      <CalendarNumber
        style={[
          styles.number,
          compact && styles.small,
          today ? colors.todayNumber : colors.ordinary,
          selected && styles.selectedNumber,
        ]}
      >
        {day.day}
      </CalendarNumber>
      {shown.length > 0 && (
        <View style={styles.markers}>
          {shown.map((kind, place) => (
            // biome-ignore lint/suspicious/noArrayIndexKey: a mark is its place
            <KindMarker key={place} kind={kind} onAction={selected} />
          ))}
        </View>
      )}
    </>
  );
  // The cell gives up its own padding when there is a pill, since the pill is as high as the cell
  // and brings its own. Around today a border of 1 and a padding of 2 add up to the 3 of the other
  // pills, so the number keeps its height when the selection moves.
  return (
    <PressTarget
      accessibilityLabel={day.label ?? calendarDigits(day.day)}
      value={[today && t('native.n9a8e4bfdd18e'), ...shown.map(spokenStatus)]}
      selected={selected}
      onPress={() => onPress(at)}
      style={[styles.cell, !selected && !today && (compact ? styles.compactCell : styles.ordinary)]}
    >
      {selected || today ? (
        <View style={[styles.pill, selected ? styles.selected : [styles.today, colors.todayEdge]]}>
          {content}
        </View>
      ) : (
        content
      )}
    </PressTarget>
  );
});

/** Made up once, and not for every one of the cells. */
const themedStyles = (theme: XeltoTheme) =>
  StyleSheet.create({
    ordinary: { color: theme.textMuted },
    faint: { color: faintTone(theme) },
    todayNumber: { color: theme.accentText },
    todayEdge: { borderColor: theme.accentText },
  });
/**
 * Has to stand below `themedStyles`, which is called while the module loads. The colours are those
 * of `xeltoThemes`, so a changed theme object with the same name would not alter them.
 */
const themed = { light: themedStyles(xeltoThemes.light), dark: themedStyles(xeltoThemes.dark) };

/**
 * The heights fit exactly: 24 for the number, 14 for the marks and twice 3 of padding make 44.
 * Raising one of them means lowering another or raising the cell and the pill.
 */
const styles = StyleSheet.create({
  cell: {
    width: '14.2857%',
    minWidth: 0,
    height: 44,
    minHeight: 0,
    alignItems: 'center',
    justifyContent: 'flex-start',
    borderRadius: 22,
  },
  ordinary: { paddingVertical: 3 },
  compactCell: { paddingVertical: 2 },
  number: {
    height: 24,
    lineHeight: 24,
    textAlign: 'center',
    fontFamily: xeltoFonts.bold,
    fontSize: 14,
    letterSpacing: -0.15,
  },
  small: { fontSize: 12 },
  selectedNumber: { fontSize: 14, color: brandAction.foreground },
  markers: {
    height: 14,
    flexDirection: 'row',
    alignItems: 'center',
    justifyContent: 'center',
    gap: 3,
  },
  // Three marks are a little wider than the pill of a day with fewer.
  pill: {
    minWidth: 38,
    height: 44,
    paddingVertical: 3,
    paddingHorizontal: 2,
    alignItems: 'center',
    borderRadius: 12,
  },
  today: { paddingVertical: 2, paddingHorizontal: 1, borderWidth: 1 },
  selected: { backgroundColor: brandAction.background },
});
