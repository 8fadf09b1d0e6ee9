/*
 * Draws a small button in two looks: a flat, bordered face in the dark theme, whose colours answer
 * to hovering and pressing, and a softly raised surface in any other theme. Both hold the same
 * content, an icon with the label or a spinner while loading. The caller owns the disabled and
 * loading states; only hovering is kept here.
 */
import { useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { useAppLayout } from '#/design/layout';
import { PressTarget } from '#/design/motion/PressTarget';
import { NmActivityIndicator } from '#/design/sheets/NmActivityIndicator';
import { DSSoftRaised } from '#/design/surfaces/NmView';
import { DataText } from '#/design/text/DataText';
import { Icon } from '#/design/text/Icon';
import { useXeltoTheme } from '#/design/theme/provider';
import { graphite } from '#/design/theme/tokens';

interface NotificationReadAllButtonProps {
  /**
   * Also the accessibility label, so the button keeps its name while the spinner stands in place
   * of the text.
   */
  label: string;
  disabled: boolean;
  /**
   * Dims the button like disabled does, but reaches PressTarget separately, as busy.
   */
  loading: boolean;
  onPress: () => void;
}

/** Marks every notice as read. */
export function NotificationReadAllButton({
  label,
  disabled,
  loading,
  onPress,
}: NotificationReadAllButtonProps) {
  const theme = useXeltoTheme();
  const { row } = useAppLayout();
  const [hovered, setHovered] = useState(false);
  const dark = theme.name === 'dark';
  const color = dark ? theme.accentText : theme.text;
  const blocked = disabled || loading;
  const content = loading ? (
    <NmActivityIndicator size="small" color={color} />
  ) : (
    <>
      <Icon name="ion/checkmark-done-outline" size={15} color={color} />
      <DataText style={[styles.label, { color, fontFamily: theme.fontBold }]}>{label}</DataText>
    </>
  );
  // Hovering counts only while the button can be used. If loading starts under a resting pointer,
  // the highlight goes, and it returns afterwards as long as hovered is still true.
  const over = hovered && !blocked;
  // Used by the dark look only. A press goes before hovering for the background, while the border
  // follows hovering alone.
  const face = (pressed: boolean) => ({
    backgroundColor: pressed
      ? graphite.secondaryPressed
      : over
        ? graphite.secondaryHover
        : graphite.secondary,
    borderColor: over ? theme.accentText : graphite.border,
    transform: pressed ? [{ translateY: 0.5 }] : [],
  });
  return (
    <PressTarget
      accessibilityLabel={label}
      disabled={disabled}
      busy={loading}
      onPress={onPress}
      onHoverIn={() => setHovered(true)}
      onHoverOut={() => setHovered(false)}
      style={blocked && styles.blocked}
    >
      {({ pressed }) =>
        dark ? (
          <View style={[styles.face, styles.bordered, row, face(pressed)]}>{content}</View>
        ) : (
          <DSSoftRaised theme={theme.name} borderRadius={18} innerStyle={[styles.face, row]}>
            {content}
          </DSSoftRaised>
        )
      }
    </PressTarget>
  );
}

/**
 * The radius of 18 is half the minimum height of 36, which makes the ends round. The raised
 * surface is given the same 18 and has to change with it.
 */
const styles = StyleSheet.create({
  blocked: { opacity: 0.5 },
  face: {
    minHeight: 36,
    alignItems: 'center',
    justifyContent: 'center',
    gap: 6,
    paddingHorizontal: 14,
    borderRadius: 18,
  },
  bordered: { borderWidth: 1 },
  label: { fontSize: 11 },
});
