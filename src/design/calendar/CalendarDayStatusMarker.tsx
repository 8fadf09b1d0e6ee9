/*
 * Draws the mark that shows how a day stands, either as a 6-point square or as a round icon. The
 * square takes its colour from squareColor alone, while the icon branch picks one of five looks by
 * status and builds its circles through disc. That helper keeps finished styles in a map shared by
 * the whole module, so marks with the same side, border and fill use one style object. The mark is
 * hidden from accessibility, so the status isn't read out from here.
 */
import { StyleSheet, View, type ViewStyle } from 'react-native';
import { Icon } from '../text/Icon';
import { brandAction, dsColors } from '../theme/designTokens';
import { type XeltoTheme, xeltoThemes } from '../theme/tokens';
import { wordTone } from '../theme/wordTone';

export type CalendarDayStatus = 'planned' | 'done' | 'missed' | 'record' | 'future';

interface CalendarDayStatusMarkerProps {
  status: CalendarDayStatus;
  theme: XeltoTheme;
  size?: number;
  shape?: 'icon' | 'square';
  /** It lies on the lime of the selected day, where its own lime would vanish. */
  onAction?: boolean;
}

const { background: lime, foreground: onLime } = brandAction;

/**
 * Planned and future days both fall through to lime, and a record looks the same as a done day,
 * because a square has no icon to tell them apart.
 */
function squareColor(status: CalendarDayStatus, theme: XeltoTheme): string {
  if (status === 'missed') return theme.errorText;
  return status === 'done' || status === 'record' ? theme.successText : lime;
}

const FLAME = '#FF8A50';

/** The small mark under the number of a day. */
export function CalendarDayStatusMarker({
  status,
  theme,
  size = 16,
  shape = 'icon',
  onAction = false,
}: CalendarDayStatusMarkerProps) {
  const view = { 'aria-hidden': true, testID: `calendar-status-${status}` };
  if (shape === 'square') {
    const backgroundColor = squareColor(status, theme);
    return <View {...view} style={[styles.square, { backgroundColor }]} />;
  }
  // On light surfaces a thin lime line can hardly be seen.
  const line = onAction ? onLime : theme.name === 'light' ? dsColors.lime600 : lime;
  switch (status) {
    case 'record':
      // Disc and flame are both size + 4, so 20 at the default 16. The disc has no border or fill
      // here and only centres the flame.
      return (
        <View {...view} style={disc(size + 4)}>
          <Icon
            testID="calendar-record-flame"
            name="ion/flame"
            size={size + 4}
            color={onAction ? FLAME : wordTone(theme, FLAME, { mark: true })}
          />
        </View>
      );
    case 'done':
      return (
        <View {...view} style={disc(size, undefined, onAction ? onLime : lime)}>
          <Icon name="ion/checkmark" size={size - 2} color={onAction ? lime : '#17210D'} />
        </View>
      );
    case 'missed': {
      // The lime under a selected day is the same in both themes, so the light theme's error
      // colour is used there whatever the current theme is.
      const error = onAction ? xeltoThemes.light.errorText : theme.errorText;
      return (
        <View {...view} style={disc(size, error)}>
          <Icon name="ion/close" size={size - 2} color={error} />
        </View>
      );
    }
    case 'future':
      // The outer disc is invisible and keeps the full side, so a future day takes the same room
      // as a planned one. At size 16 the ring inside it is 13 wide.
      return (
        <View {...view} style={disc(size)}>
          <View style={disc(size - 3, line)} />
        </View>
      );
    case 'planned':
      return <View {...view} style={disc(size, line)} />;
  }
}

const discs = new Map<string, ViewStyle>();

/** There are a few different ones and hundreds of each on the screen: each is made up once. */
function disc(side: number, line?: string, fill?: string): ViewStyle {
  // Absent colours are written out as "undefined", so disc(16) has the key "16 undefined
  // undefined" and can't be mixed up with a bordered or filled disc of that side.
  const key = `${side} ${line} ${fill}`;
  const known = discs.get(key);
  if (known) return known;
  const made = StyleSheet.create({
    disc: {
      flexShrink: 0,
      alignItems: 'center',
      justifyContent: 'center',
      width: side,
      height: side,
      borderRadius: side / 2,
      borderWidth: line ? 1.5 : 0,
      borderColor: line,
      backgroundColor: fill,
    },
  });
  discs.set(key, made.disc);
  return made.disc;
}

const styles = StyleSheet.create({ square: { width: 6, height: 6, borderRadius: 1 } });
