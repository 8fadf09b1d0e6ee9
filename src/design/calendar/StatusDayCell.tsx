import { StyleSheet, View } from 'react-native';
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

const MARKER_PLACES = [0, 1, 2];

const statuses = new Set<string>(['record', 'done', 'missed']);

/** Sports, and whatever else a caller marks a day with, count as planned. */
const statusOfKind = (kind: string): CalendarDayStatus =>
  statuses.has(kind) ? (kind as CalendarDayStatus) : 'planned';

const markerSize = (status: CalendarDayStatus): number => (status === 'record' ? 10 : 12);

interface StatusMarkerProps {
  kind: string;
  onAction?: boolean;
}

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
  const colors = themed[theme.name];
  if (muted) {
    return (
      <View aria-hidden style={[styles.cell, compact ? styles.compactCell : styles.ordinary]}>
        <CalendarNumber style={[styles.number, compact && styles.small, colors.faint]}>
          {day.day}
        </CalendarNumber>
      </View>
    );
  }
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
      {workouts.length > 0 && (
        <View style={styles.markers}>
          {MARKER_PLACES.map((place) => {
            const kind = workouts[place];
            return kind && <KindMarker key={place} kind={kind} onAction={selected} />;
          })}
        </View>
      )}
    </>
  );
  return (
    <PressTarget
      accessibilityLabel={day.label ?? calendarDigits(day.day)}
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
const themed = { light: themedStyles(xeltoThemes.light), dark: themedStyles(xeltoThemes.dark) };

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
