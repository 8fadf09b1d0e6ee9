/*
 * Draws what surrounds a field: the caption above, the box that holds the well, and the message
 * below. The frame keeps no state; the caller passes in theme, direction and the disabled flag
 * already worked out, and hands over the well as children. The look of the well is built apart
 * from the frame because it also depends on focus. Frame and well take their corner radius from
 * the same size table, so both must be given the same size for their corners to match.
 */
import type { ReactNode } from 'react';
import { type StyleProp, StyleSheet, type TextStyle, View, type ViewStyle } from 'react-native';
import { buildAppLayout } from '../layout';
import { DataText } from '../text/DataText';
import type { XeltoTheme } from '../theme/tokens';
import {
  type FieldSize,
  type FieldState,
  fieldBoundary,
  fieldSizes,
  fieldStateColor,
} from './fieldMetrics';

const REQUIRED_MARK = ' *';

/** What every field takes, whatever stands in its well. */
export interface FieldProps {
  label?: string;
  required?: boolean;
  /** A line below the well. An empty one keeps its place, so that a message doesn't move the form. */
  help?: string;
  size?: FieldSize;
  state?: FieldState;
  leading?: ReactNode;
  /** Mirrored; without it the language decides. */
  rtl?: boolean;
  containerStyle?: StyleProp<ViewStyle>;
  wellStyle?: StyleProp<ViewStyle>;
}

/**
 * Sets alignment and writing direction together, so the text follows the field's own direction
 * even where that differs from the language of the app.
 */
export const fieldTextDirection = (rtl: boolean): TextStyle =>
  rtl
    ? { textAlign: 'right', writingDirection: 'rtl' }
    : { textAlign: 'left', writingDirection: 'ltr' };

interface FieldFrameProps
  extends Pick<FieldProps, 'label' | 'required' | 'help' | 'size' | 'state' | 'containerStyle'> {
  theme: XeltoTheme;
  rtl: boolean;
  disabled: boolean;
  captionSpacing: number;
  /** The well. */
  children: ReactNode;
}

/**
 * `help` has three cases: undefined draws no line, an empty string draws a no-break space at
 * opacity 0 that is hidden from screen readers, and a text is shown in the colour of the state.
 * `disabled` only dims the column here; the caller must stop the input itself.
 */
export function FieldFrame({
  label,
  required = false,
  help,
  size = 'md',
  state,
  containerStyle,
  theme,
  rtl,
  disabled,
  captionSpacing,
  children,
}: FieldFrameProps) {
  // Caption and message share this, so both start 4 in from the edge at which reading begins.
  const direction = [fieldTextDirection(rtl), rtl ? styles.right : styles.left];
  // Holds the text or a falsy value and is used for its truth alone: an error state without a
  // message isn't given the alert role.
  const alert = state === 'error' && help;
  return (
    <View style={[styles.column, disabled && styles.disabled, containerStyle]}>
      {label && (
        <DataText
          style={[
            styles.caption,
            { color: theme.textSubtle, fontFamily: theme.fontBold },
            !rtl && { letterSpacing: captionSpacing, textTransform: 'uppercase' },
            direction,
          ]}
        >
          {label}
          {required && (
            <DataText style={{ color: theme.errorText, fontFamily: theme.fontBold }}>
              {REQUIRED_MARK}
            </DataText>
          )}
        </DataText>
      )}
      <View
        style={[
          { borderRadius: fieldSizes[size].r, backgroundColor: theme.surfaceSunken },
          theme.name === 'light' && styles.sunken,
        ]}
      >
        {children}
      </View>
      {help !== undefined && (
        <DataText
          accessibilityRole={alert ? 'alert' : undefined}
          aria-hidden={!help}
          style={[
            styles.help,
            { color: fieldStateColor(theme, state), opacity: help ? 1 : 0 },
            direction,
          ]}
        >
          {help || '\u00A0'}
        </DataText>
      )}
    </View>
  );
}

interface WellLook {
  theme: XeltoTheme;
  size: FieldSize;
  state?: FieldState;
  rtl: boolean;
  focused: boolean;
}

/**
 * Order matters: in a style array later entries win, so the boundary for state and focus can
 * override what the size and the row set before it.
 */
export const fieldWell = ({ theme, size, state, rtl, focused }: WellLook): StyleProp<ViewStyle> => [
  styles.well,
  buildAppLayout(rtl).row,
  { minHeight: fieldSizes[size].h, borderRadius: fieldSizes[size].r },
  fieldBoundary(theme, state, focused),
];

interface FieldSlotProps {
  /** On which side of the text it stands. */
  side: 'left' | 'right';
  children: ReactNode;
}

/**
 * The wider padding faces the edge of the well and the narrower one the text: on the left that is
 * 14 outside and 6 inside, on the right the reverse.
 */
export const FieldSlot = ({ side, children }: FieldSlotProps) => (
  <View style={[styles.slot, side === 'left' ? styles.slotLeft : styles.slotRight]}>
    {children}
  </View>
);

const styles = StyleSheet.create({
  column: { width: '100%', minWidth: 0, gap: 6 },
  disabled: { opacity: 0.55 },
  caption: { fontSize: 11 },
  sunken: {
    boxShadow:
      'inset 2px 2px 4px rgba(163,177,198,0.55), inset -2px -2px 4px rgba(255,255,255,0.95)',
  },
  help: { fontSize: 12, lineHeight: 17 },
  left: { paddingLeft: 4 },
  right: { paddingRight: 4 },
  well: { alignItems: 'center', overflow: 'hidden' },
  slot: { flexShrink: 0, alignItems: 'center', justifyContent: 'center' },
  slotLeft: { paddingLeft: 14, paddingRight: 6 },
  slotRight: { paddingLeft: 6, paddingRight: 14 },
});
