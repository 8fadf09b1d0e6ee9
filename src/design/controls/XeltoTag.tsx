/*
 * Draws a pill-shaped label with an optional dot, icon and close button. `tagLook` turns the
 * variant and the theme into colours, and `XeltoTag` combines them with the measures of the chosen
 * size. A look has either a flat background or a gradient; the gradient is a layer of its own that
 * fills the tag behind its content.
 */
import type { ReactNode } from 'react';
import { type StyleProp, StyleSheet, View, type ViewStyle } from 'react-native';
import { t } from '#/locale/translate';
import { Gradient } from '#/platform/Gradient';
import { PressTarget } from '../motion/PressTarget';
import { Row } from '../Row';
import { DataText } from '../text/DataText';
import { Icon } from '../text/Icon';
import { type AccentTone, accentColor, accentGradient } from '../theme/accents';
import { dsColors } from '../theme/designTokens';
import { useXeltoTheme } from '../theme/provider';
import { type ThemeName, type XeltoTheme, xeltoRadii } from '../theme/tokens';
import { withAlpha } from '../theme/withAlpha';

/**
 * `font` is taken out before the rest goes into the style as padding, so any other key added here
 * would reach the tag's style too.
 */
const sizes = {
  sm: { paddingHorizontal: 10, paddingVertical: 5, font: 10 },
  md: { paddingHorizontal: 14, paddingVertical: 6, font: 11 },
  lg: { paddingHorizontal: 18, paddingVertical: 8, font: 13 },
};

interface XeltoTagProps {
  label: string;
  /** An accent's name fills the tag with it; "subtle-" before the name only tints it. */
  variant?: 'neutral' | 'inset' | AccentTone | `subtle-${AccentTone}`;
  size?: keyof typeof sizes;
  dot?: boolean;
  icon?: ReactNode;
  /**
   * Shows the button by itself; without `onClose` a press on it does nothing.
   */
  closable?: boolean;
  onClose?: () => void;
  theme?: ThemeName;
  style?: StyleProp<ViewStyle>;
}

/**
 * `tagLook` sets just one of `backgroundColor` and `gradient`; `color` serves the label and the
 * close icon.
 */
interface TagLook {
  color: string;
  backgroundColor?: string;
  gradient?: string[];
  dotColor: string;
}

function tagLook(theme: XeltoTheme, variant: NonNullable<XeltoTagProps['variant']>): TagLook {
  if (variant === 'neutral' || variant === 'inset') {
    return {
      color: theme.text,
      backgroundColor: variant === 'inset' ? theme.surfaceSunken : theme.surface,
      dotColor: theme.accentText,
    };
  }
  const subtle = variant.startsWith('subtle-');
  // Without the prefix, "subtle-pink" and "pink" both give the tone "pink"; the cast holds because
  // the two plain variants have returned above.
  const tone = variant.replace('subtle-', '') as AccentTone;
  const accent = accentColor(tone, 'main', theme.name);
  if (subtle) {
    return { color: theme.text, backgroundColor: withAlpha(accent, '29'), dotColor: accent };
  }
  // Pink needs other letters in each theme: "pink" gets white ones in the light theme and `fg1` in
  // the dark one. Blue gets white in both, and every other filled tone gets `fg1`.
  const lime = tone === 'pink' && theme.name === 'dark';
  const deep = !lime && (tone === 'pink' || tone === 'blue');
  const color = deep ? '#FFFFFF' : dsColors.fg1;
  return { color, gradient: accentGradient(tone, theme.name), dotColor: color };
}

export function XeltoTag({
  label,
  variant = 'neutral',
  size = 'md',
  dot = false,
  icon,
  closable = false,
  onClose,
  theme: themeName,
  style,
}: XeltoTagProps) {
  const theme = useXeltoTheme(themeName);
  const { color, backgroundColor, gradient, dotColor } = tagLook(theme, variant);
  // For `md` this leaves 14 and 6 as padding and 11 as the font size, from which the close icon
  // gets its size of 14.
  const { font, ...padding } = sizes[size];
  // The gradient stands before the dot, the icon and the label so that they are painted over it.
  return (
    <Row style={[styles.tag, padding, { backgroundColor }, style]}>
      {gradient && <Gradient colors={gradient} style={[StyleSheet.absoluteFill, styles.fill]} />}
      {dot && <View aria-hidden style={[styles.dot, { backgroundColor: dotColor }]} />}
      {icon}
      <DataText style={[styles.label, { color, fontSize: font, fontFamily: theme.fontBold }]}>
        {label}
      </DataText>
      {closable && (
        <PressTarget
          accessibilityLabel={t('coachRoster.close')}
          onPress={() => onClose?.()}
          style={styles.close}
        >
          <Icon name="ion/close" size={font + 3} color={color} />
        </PressTarget>
      )}
    </Row>
  );
}

/**
 * `maxWidth` keeps a long tag within its parent, and `flexShrink` makes the label the part that
 * gives way. The gradient layer needs the pill radius as well, since the tag doesn't clip what it
 * contains.
 */
const styles = StyleSheet.create({
  tag: {
    alignSelf: 'flex-start',
    maxWidth: '100%',
    gap: 6,
    borderRadius: xeltoRadii.pill,
  },
  fill: { borderRadius: xeltoRadii.pill },
  dot: { width: 6, height: 6, borderRadius: 3 },
  label: { flexShrink: 1 },
  /** As large to touch as any button, without making the tag larger. */
  close: { margin: -17 },
});
