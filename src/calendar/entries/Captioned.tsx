import type { ReactNode } from 'react';
import { StyleSheet, useWindowDimensions, View } from 'react-native';
import { DataText } from '#/design/text/DataText';
import { useXeltoTheme } from '#/design/theme/provider';

interface CaptionedProps {
  caption: string;
  /** The field's value; while it is empty, the field itself says what it is for. */
  filled: boolean;
  children: ReactNode;
}

/** Goes on saying what a field is for once there is something in it. */
export function Captioned({ caption, filled, children }: CaptionedProps) {
  const theme = useXeltoTheme();
  const { fontScale } = useWindowDimensions();
  return (
    <View style={{ paddingTop: CAPTION_LINE * Math.max(1, fontScale || 1) - 6 }}>
      {filled && (
        <DataText
          aria-hidden
          numberOfLines={1}
          style={[styles.caption, { color: theme.textMuted, fontFamily: theme.fontRegular }]}
        >
          {caption}
        </DataText>
      )}
      {children}
    </View>
  );
}

const CAPTION_LINE = 18;

const styles = StyleSheet.create({
  // It takes no room of its own: the first letter typed must not move the field.
  caption: {
    position: 'absolute',
    top: 0,
    left: 0,
    right: 0,
    fontSize: 11,
    lineHeight: CAPTION_LINE,
  },
});
