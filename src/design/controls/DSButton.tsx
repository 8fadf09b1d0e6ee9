/*
 * Draws a labelled button whose variant decides which of four faces it gets: glass, filled, ghost
 * or neutral. The press target outside takes the caller's style, the presses and the accessibility
 * state, and hands its press state to a function that builds the face. Each face wraps the same
 * content, which is built anew for the pressed state because the colour of the label may depend on
 * it.
 */
import type { ReactNode } from 'react';
import { type StyleProp, StyleSheet, View, type ViewStyle } from 'react-native';
import { type PressState, PressTarget } from '../motion/PressTarget';
import { Row } from '../Row';
import { NmActivityIndicator } from '../sheets/NmActivityIndicator';
import { DSMatteSurface } from '../surfaces/DSMatteSurface';
import { DataText } from '../text/DataText';
import { brandAction, dsGradients, dsRadii, dsSpacing, filledAction } from '../theme/designTokens';
import { useXeltoTheme } from '../theme/provider';
import { BRAND_SHADOW_COLORS, neuColoredShadow, neumorphicShadow } from '../theme/shadow';
import type { ThemeName } from '../theme/tokens';
import { FilledFace, NeutralFace, shadowCaster } from './buttonFaces';

/**
 * Height is a minimum, so a label that wraps can make the button taller.
 */
const sizes = {
  xs: { height: 30, padding: 10, font: 11 },
  sm: { height: 36, padding: 16, font: 13 },
  md: { height: 48, padding: 22, font: 15 },
  lg: { height: 56, padding: 28, font: 16 },
};

/** Their gradients' stops and the glow around them. */
const filled = {
  primary: { stops: dsGradients.primary.stops, glow: brandAction.background },
  secondary: { stops: dsGradients.secondary.stops, glow: BRAND_SHADOW_COLORS.secondary },
  danger: { stops: dsGradients.danger.stops, glow: BRAND_SHADOW_COLORS.danger },
  muted: { stops: dsGradients.secondary.stops, glow: undefined },
  green: { stops: undefined, glow: 'rgba(20,140,78,0.45)' },
};

/**
 * Shapes that aren't listed, such as "rounded", fall back to the r4 radius in the component.
 */
const radii: Record<string, number> = { pill: dsRadii.pill, rectangular: dsRadii.r2 };

interface DSButtonProps {
  label?: string;
  onPress?: () => void;
  variant?: keyof typeof filled | 'ghost' | 'glass' | 'neutral';
  size?: keyof typeof sizes;
  shape?: 'pill' | 'rectangular' | 'rounded';
  icon?: ReactNode;
  iconPosition?: 'start' | 'end';
  disabled?: boolean;
  loading?: boolean;
  /** Whether it is the chosen one of several. */
  selected?: boolean;
  theme?: ThemeName;
  style?: StyleProp<ViewStyle>;
  testID?: string;
  accessibilityLabel?: string;
}

/**
 * The caller's style lands on the press target, not on the view inside it, so that view has to be
 * told separately to fill the width. A style of { flex: 1 } counts as wide, and so does a width of
 * "100%"; a fixed width such as 200 doesn't.
 */
function isFullWidth(style: StyleProp<ViewStyle>): boolean {
  const { width, alignSelf, flex = 0 } = StyleSheet.flatten(style) ?? {};
  return width === '100%' || alignSelf === 'stretch' || flex > 0;
}

export function DSButton({
  label,
  onPress,
  variant = 'primary',
  size = 'md',
  shape = 'pill',
  icon,
  iconPosition = 'start',
  disabled = false,
  loading = false,
  selected,
  theme: themeName,
  style,
  testID,
  accessibilityLabel = label,
}: DSButtonProps) {
  const theme = useXeltoTheme(themeName);
  const { height, padding, font } = sizes[size];
  // Undefined for ghost, glass and neutral. Later steps use that to choose between a coloured glow
  // and the neumorphic shadow, so a new filled variant needs an entry in the table above.
  const fill = variant in filled ? filled[variant as keyof typeof filled] : undefined;
  const action = fill && filledAction(theme, variant);
  const borderRadius = radii[shape] ?? dsRadii.r4;
  const wide = isFullWidth(style);

  const content = (pressed: boolean) => {
    // Filled faces keep one foreground in both states; on the others the text turns to the accent
    // while pressed.
    const color = action?.foreground ?? (pressed ? theme.accentText : theme.text);
    const text = label ? (
      <DataText style={[styles.label, { color, fontSize: font, fontFamily: theme.fontBold }]}>
        {label}
      </DataText>
    ) : null;
    // While loading, the label and icon are made transparent instead of being removed, so the
    // button keeps its width and the spinner can lie over them. The row is also hidden from
    // assistive technology then, which is why the name has to come from the press target.
    return (
      <>
        <Row aria-hidden={loading} style={[styles.content, loading && styles.hidden]}>
          {iconPosition === 'start' && icon}
          {text}
          {iconPosition === 'end' && icon}
        </Row>
        {loading && (
          <View style={styles.spinner}>
            <NmActivityIndicator size="small" color={color} />
          </View>
        )}
      </>
    );
  };

  // Glass returns early: it has a surface of its own and takes neither the size's padding nor the
  // shape's radius, only the minimum height.
  const face = ({ pressed, motion }: PressState) => {
    if (variant === 'glass') {
      return (
        <DSMatteSurface
          theme={theme.name}
          style={[styles.glass, { minHeight: height, opacity: disabled ? 0.45 : 1 }]}
        >
          <View style={[styles.row, { opacity: pressed ? 0.7 : 1 }]}>{content(pressed)}</View>
        </DSMatteSurface>
      );
    }
    const ghost = variant === 'ghost';
    const inner = [
      styles.row,
      styles.inner,
      { borderRadius, minHeight: height, paddingHorizontal: padding },
      // The face lies over the edge that glass has in the dark theme.
      !fill && theme.name === 'dark' && styles.overEdge,
    ];
    // Muted has no glow, and a disabled filled button loses the one it has. False or undefined in
    // a style list adds nothing.
    const shadow = fill
      ? !disabled && fill.glow && neuColoredShadow(fill.glow, pressed)
      : neumorphicShadow(theme, pressed ? 'inset' : 'raised');
    // Order matters here, as later styles win: the transparent background of a ghost has to come
    // after the styles that may set one. A ghost also goes without the press motion.
    return (
      <View
        style={[
          styles.outer,
          { borderRadius, minHeight: height, opacity: disabled ? 0.45 : 1 },
          wide && styles.wide,
          shadowCaster(theme, action?.colors),
          shadow,
          ghost ? styles.clear : motion,
        ]}
      >
        {action ? (
          <FilledFace colors={action.colors} stops={fill?.stops} pressed={pressed} style={inner}>
            {content(pressed)}
          </FilledFace>
        ) : ghost ? (
          <View style={[inner, pressed && { backgroundColor: theme.surfaceSunken }]}>
            {content(pressed)}
          </View>
        ) : (
          <NeutralFace theme={theme} pressed={pressed} style={inner}>
            {content(pressed)}
          </NeutralFace>
        )}
      </View>
    );
  };

  // The radius is repeated on the target so that its outline follows the face. Loading is passed
  // as busy and not as disabled, so a working button isn't dimmed.
  return (
    <PressTarget
      testID={testID}
      selected={selected}
      accessibilityLabel={accessibilityLabel}
      disabled={disabled}
      busy={loading}
      onPress={() => onPress?.()}
      style={[{ borderRadius: variant === 'glass' ? dsRadii.r2 : borderRadius }, style]}
    >
      {face}
    </PressTarget>
  );
}

/**
 * The zero minimum width and the shrinking label let a long text give way inside a narrow parent.
 */
const styles = StyleSheet.create({
  outer: { minWidth: 0, maxWidth: '100%' },
  inner: { overflow: 'hidden' },
  row: {
    flexDirection: 'row',
    alignItems: 'center',
    justifyContent: 'center',
    paddingVertical: dsSpacing[1],
  },
  wide: { width: '100%' },
  overEdge: { margin: -1 },
  clear: { backgroundColor: 'transparent' },
  glass: {
    width: '100%',
    justifyContent: 'center',
    paddingHorizontal: dsSpacing[2],
    borderRadius: dsRadii.r2,
  },
  content: {
    flexShrink: 1,
    maxWidth: '100%',
    justifyContent: 'center',
    gap: dsSpacing[2],
  },
  hidden: { opacity: 0 },
  label: { flexShrink: 1, fontWeight: '600', letterSpacing: -0.075, textAlign: 'center' },
  spinner: {
    ...StyleSheet.absoluteFill,
    alignItems: 'center',
    justifyContent: 'center',
    pointerEvents: 'none',
  },
});
