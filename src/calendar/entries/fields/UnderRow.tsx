import { type ReactNode, useState } from 'react';
import { type StyleProp, StyleSheet, View, type ViewStyle } from 'react-native';
import { DataText } from '#/design/text/DataText';
import { ResFont } from '#/design/text/digits';
import { useXeltoTheme } from '#/design/theme/provider';
import type { XeltoTheme } from '#/design/theme/tokens';
import { uiRoles } from '#/design/theme/uiRoles';

export interface UnderRowProps {
  placeholder?: string;
  placeholderColor?: string;
  accessibilityLabel?: string;
  error?: string;
  onFocus?: () => void;
  onBlur?: () => void;
  /** Draws the row as focused. */
  focus?: boolean;
  /** Shows the value as text, with nothing to change. */
  Read?: boolean;
  style?: StyleProp<ViewStyle>;
}

/** The row's own focus, on top of what the caller says about it. */
export function useRowFocus({ focus = false, onFocus, onBlur }: UnderRowProps) {
  const [hasFocus, setHasFocus] = useState(false);
  return {
    focused: hasFocus || focus,
    events: {
      onFocus() {
        setHasFocus(true);
        onFocus?.();
      },
      onBlur() {
        setHasFocus(false);
        onBlur?.();
      },
    },
  };
}

export function underlineColor(theme: XeltoTheme, focused: boolean, error?: string): string {
  if (error) return theme.errorText;
  const { focusBorder, controlBorder } = uiRoles(theme);
  return focused ? focusBorder : controlBorder;
}

interface FrameProps extends Pick<UnderRowProps, 'error' | 'style'> {
  /** The value where it is only to be read. */
  readText?: string;
  children?: ReactNode;
}

/** A row of the older forms, with its error below. */
export function UnderRow({ error, style, readText, children }: FrameProps) {
  const theme = useXeltoTheme();
  return (
    <View style={[styles.row, style]}>
      {readText === undefined ? (
        children
      ) : (
        <DataText
          style={{
            color: theme.text,
            fontFamily: theme.fontBold,
            fontSize: ResFont(2.7),
          }}
        >
          {readText}
        </DataText>
      )}
      {error && (
        <DataText
          accessibilityRole="alert"
          style={[styles.error, { color: theme.errorText, fontFamily: theme.fontRegular }]}
        >
          {error}
        </DataText>
      )}
    </View>
  );
}

const styles = StyleSheet.create({ row: { width: '100%' }, error: { marginTop: 4 } });
