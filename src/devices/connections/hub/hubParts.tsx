/*
 * Draws the small pieces that connection screens are put together from: headings, names, status
 * lines, notes, a pressable card and a button. None of them keeps state. Colours come from the
 * theme and reading direction from the app layout, while texts, presses and the loading or
 * disabled state arrive as props. They share one style sheet, and values worked out while
 * rendering are laid over its fixed sizes.
 */
import type { ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';
import { useAppLayout } from '#/design/layout';
import { PressTarget } from '#/design/motion/PressTarget';
import { Row } from '#/design/Row';
import { NmActivityIndicator } from '#/design/sheets/NmActivityIndicator';
import { DSGlassSurface } from '#/design/surfaces/DSGlassSurface';
import { DataText, type DataTextProps } from '#/design/text/DataText';
import { Heading } from '#/design/text/Heading';
import { Icon, type IconName } from '#/design/text/Icon';
import { brandAction } from '#/design/theme/designTokens';
import { useXeltoTheme } from '#/design/theme/provider';

export const SectionHeading = ({ children }: { children: string }) => (
  <Heading style={styles.heading}>{children}</Heading>
);

/** The names of services and devices are Latin in every language. */
export function LatinName({ children, small }: { children: string; small?: boolean }) {
  const theme = useXeltoTheme();
  // The alignment follows the layout while the writing direction stays left to right, so a name
  // keeps its letter order and still lines up with the text around it.
  const { textAlign } = useAppLayout();
  return (
    <DataText
      numberOfLines={2}
      style={[
        small ? styles.small : styles.name,
        styles.latin,
        { textAlign, color: small ? theme.textSubtle : theme.text, fontFamily: theme.fontBold },
      ]}
    >
      {children}
    </DataText>
  );
}

export function StatusLine({ label, positive }: { label: string; positive: boolean }) {
  const theme = useXeltoTheme();
  // Dot and label take the same colour, so they can't disagree. The label must still say the state
  // in words, because the dot carries no text.
  const color = positive ? theme.successText : theme.textSubtle;
  return (
    <Row style={styles.status}>
      <View style={[styles.dot, { backgroundColor: color }]} />
      <DataText style={[styles.small, styles.shrinking, { color }]}>{label}</DataText>
    </Row>
  );
}

export function Note({ children, live }: Pick<DataTextProps, 'live'> & { children: string }) {
  const theme = useXeltoTheme();
  return (
    <DataText live={live} style={[styles.small, { color: theme.textSubtle }]}>
      {children}
    </DataText>
  );
}

interface HubRowProps {
  /**
   * Required, because the mark and the children can be any nodes and give no plain text to read
   * out.
   */
  accessibilityLabel: string;
  /** What it is about, as a picture. */
  mark: ReactNode;
  /** The sign at its end; an arrow that leads on without one. */
  end?: IconName;
  onPress: () => void;
  children: ReactNode;
}

/** A card that opens something. */
export function HubRow({ accessibilityLabel, mark, end, onPress, children }: HubRowProps) {
  const theme = useXeltoTheme();
  // The layout gives both the row's direction and the name of the arrow, which needs the `ion/`
  // prefix to become an icon name. The arrow is used only when `end` is null or undefined.
  const { row, chevronForwardIcon } = useAppLayout();
  return (
    <DSGlassSurface style={[styles.card, { backgroundColor: theme.surfaceRaised }]}>
      <PressTarget
        accessibilityLabel={accessibilityLabel}
        onPress={onPress}
        style={({ pressed }) => [styles.row, row, { opacity: pressed ? 0.76 : 1 }]}
      >
        {mark}
        <View style={styles.words}>{children}</View>
        <Icon name={end ?? `ion/${chevronForwardIcon}`} size={20} color={theme.textSubtle} />
      </PressTarget>
    </DSGlassSurface>
  );
}

interface HubActionProps {
  label: string;
  accessibilityLabel?: string;
  icon?: IconName;
  kind?: 'primary' | 'secondary' | 'danger';
  /**
   * Puts a spinner in the icon's place and dims the button. PressTarget gets it as `busy`, apart
   * from `disabled`.
   */
  loading?: boolean;
  disabled?: boolean;
  onPress: () => void;
}

/** A button of the sheets. */
export function HubAction({
  label,
  accessibilityLabel = label,
  icon,
  kind = 'secondary',
  loading = false,
  disabled = false,
  onPress,
}: HubActionProps) {
  const theme = useXeltoTheme();
  const { row } = useAppLayout();
  // Icon, spinner and label share the colour picked here: with `danger`, all three are drawn in
  // the theme's error text colour.
  const color = {
    primary: brandAction.foreground,
    secondary: theme.text,
    danger: theme.errorText,
  }[kind];
  // Only `primary` is filled. Its border takes the colour of the fill, so the border width in
  // `styles.action` stays and all kinds keep the same size.
  const face =
    kind === 'primary'
      ? { backgroundColor: brandAction.background, borderColor: brandAction.background }
      : { borderColor: theme.glassBorder };
  // Disabled and loading come before pressed: a button held down while loading stays at 0.55 and
  // doesn't go to 0.75.
  return (
    <PressTarget
      accessibilityLabel={accessibilityLabel}
      disabled={disabled}
      busy={loading}
      onPress={onPress}
      style={({ pressed }) => [
        styles.action,
        row,
        face,
        { opacity: disabled || loading ? 0.55 : pressed ? 0.75 : 1 },
      ]}
    >
      {loading ? (
        <NmActivityIndicator color={color} />
      ) : (
        icon && <Icon name={icon} size={19} color={color} />
      )}
      <DataText style={[styles.actionText, { color, fontFamily: theme.fontBold }]}>
        {label}
      </DataText>
    </PressTarget>
  );
}

/**
 * `words` may shrink below the width of its text, so long text wraps and leaves room for the sign
 * at the end. `card` clips what it holds to its rounded corners.
 */
const styles = StyleSheet.create({
  heading: { marginTop: 8, fontSize: 16, lineHeight: 26 },
  name: { fontSize: 15, lineHeight: 23 },
  latin: { writingDirection: 'ltr' },
  small: { fontSize: 12, lineHeight: 20 },
  shrinking: { flexShrink: 1 },
  status: { gap: 6 },
  dot: { width: 6, height: 6, borderRadius: 3 },
  card: { borderRadius: 20, overflow: 'hidden' },
  row: { alignSelf: 'stretch', minHeight: 76, gap: 14, paddingHorizontal: 14, paddingVertical: 12 },
  words: { flex: 1, minWidth: 0, gap: 2 },
  action: {
    alignSelf: 'stretch',
    gap: 8,
    paddingHorizontal: 16,
    paddingVertical: 10,
    borderWidth: 1,
    borderRadius: 16,
  },
  actionText: { flexShrink: 1, fontSize: 14, lineHeight: 22, textAlign: 'center' },
});
