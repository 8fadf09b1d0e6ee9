import { StyleSheet, View } from 'react-native';
import { Icon } from '../text/Icon';
import { brandAction, dsColors } from '../theme/designTokens';
import { type XeltoTheme, xeltoThemes } from '../theme/tokens';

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

function squareColor(status: CalendarDayStatus, theme: XeltoTheme): string {
  if (status === 'missed') return theme.errorText;
  return status === 'done' || status === 'record' ? theme.successText : lime;
}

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
    return (
      <View {...view} style={[styles.square, { backgroundColor: squareColor(status, theme) }]} />
    );
  }
  // On light surfaces a thin lime line can hardly be seen.
  const line = onAction ? onLime : theme.name === 'light' ? dsColors.lime600 : lime;
  const error = onAction ? xeltoThemes.light.errorText : theme.errorText;
  const side = status === 'record' ? size + 4 : size;
  const box = [styles.box, circle(side)];
  switch (status) {
    case 'record':
      return (
        <View {...view} style={box}>
          <Icon testID="calendar-record-flame" name="ion/flame" size={side} color="#FF8A50" />
        </View>
      );
    case 'done':
      return (
        <View {...view} style={[box, { backgroundColor: onAction ? onLime : lime }]}>
          <Icon name="ion/checkmark" size={size - 2} color={onAction ? lime : '#17210D'} />
        </View>
      );
    case 'missed':
      return (
        <View {...view} style={[box, styles.ring, { borderColor: error }]}>
          <Icon name="ion/close" size={size - 2} color={error} />
        </View>
      );
    case 'future':
      return (
        <View {...view} style={box}>
          <View style={[styles.ring, circle(size - 3), { borderColor: line }]} />
        </View>
      );
    case 'planned':
      return <View {...view} style={[box, styles.ring, { borderColor: line }]} />;
  }
}

const circle = (side: number) => ({ width: side, height: side, borderRadius: side / 2 });

const styles = StyleSheet.create({
  square: { width: 6, height: 6, borderRadius: 1 },
  box: { flexShrink: 0, alignItems: 'center', justifyContent: 'center' },
  ring: { borderWidth: 1.5 },
});
