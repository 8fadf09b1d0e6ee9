/*
 * Lays out a raised card with an optional heading row over a body, and turns the whole card into a
 * button when a press callback is given. The caller's style goes to the outermost element, which
 * is the card or the button around it, so margins and sizes are not applied twice.
 */
import type { ReactNode } from 'react';
import { type StyleProp, StyleSheet, View, type ViewStyle } from 'react-native';
import { PressTarget } from '#/design/motion/PressTarget';
import { Row } from '#/design/Row';
import { NeumorphicSurface } from '#/design/surfaces/NeumorphicSurface';
import { DataText } from '#/design/text/DataText';
import { xeltoFonts } from '#/design/theme/tokens';
import { useWorkoutSummaryTheme } from '#/design/theme/workoutSummary';

interface SectionCardProps {
  /**
   * An empty string counts as no title, and the same holds for the subtitle. The heading row is
   * left out only when both are missing.
   */
  title?: string;
  subtitle?: string;
  children?: ReactNode;
  /** For tables, which fill the card to its edges. */
  noBodyPadding?: boolean;
  /** Makes the whole card a button. */
  onPress?: () => void;
  style?: StyleProp<ViewStyle>;
}

/**
 * Shared by the surface and the button around it, so that their outlines match.
 */
const RADIUS = 22;

/** A part of a workout's summary under its heading. */
export function SectionCard({
  title,
  subtitle,
  children,
  noBodyPadding = false,
  onPress,
  style,
}: SectionCardProps) {
  const theme = useWorkoutSummaryTheme();
  const card = (
    <NeumorphicSurface
      entrance
      radius={RADIUS}
      style={[styles.wide, !onPress && style]}
      innerStyle={styles.clipped}
    >
      {Boolean(title || subtitle) && (
        <Row style={styles.head}>
          {Boolean(title) && (
            <DataText
              accessibilityRole="header"
              style={[styles.title, { color: theme.textPrimary }]}
            >
              {title}
            </DataText>
          )}
          {Boolean(subtitle) && (
            <DataText style={[styles.subtitle, { color: theme.textMuted }]}>{subtitle}</DataText>
          )}
        </Row>
      )}
      <View style={!noBodyPadding && [styles.body, !(title || subtitle) && styles.alone]}>
        {children}
      </View>
    </NeumorphicSurface>
  );
  // A plain card has no press target around it, so fields and buttons among its children do not
  // end up inside another button.
  if (!onPress) return card;
  return (
    <PressTarget
      onPress={onPress}
      style={({ pressed }) => [styles.button, pressed && styles.pressed, style]}
    >
      {card}
    </PressTarget>
  );
}

/**
 * The body has no padding at its top, because the heading row already leaves 12 below itself;
 * without a heading, "alone" adds 16 there. The surface clips its content, so a table drawn to the
 * edges keeps to the rounded corners.
 */
const styles = StyleSheet.create({
  wide: { alignSelf: 'stretch' },
  clipped: { overflow: 'hidden' },
  head: { justifyContent: 'space-between', gap: 10, padding: 16, paddingBottom: 12 },
  title: { flexShrink: 1, fontFamily: xeltoFonts.bold, fontSize: 15, lineHeight: 24 },
  subtitle: { flexShrink: 1, fontSize: 11, lineHeight: 18 },
  body: { paddingHorizontal: 16, paddingBottom: 16 },
  alone: { paddingTop: 16 },
  button: { alignItems: 'stretch', borderRadius: RADIUS },
  pressed: { opacity: 0.85 },
});
