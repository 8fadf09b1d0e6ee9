/*
 * Draws a round button around one icon, in a ghost, filled or neutral face. The variant is first
 * turned into a fill; having none leads to the ghost or neutral face, and having one gives the
 * gradient and the glow. The press target outside carries the accessibility state and the presses,
 * while the face inside follows the press state it is handed.
 */
import type { ReactNode } from 'react';
import {
  type AccessibilityRole,
  type AccessibilityState,
  type StyleProp,
  StyleSheet,
  View,
  type ViewStyle,
} from 'react-native';
import { type PressState, PressTarget } from '../motion/PressTarget';
import { dsGradients, dsRadii, filledAction } from '../theme/designTokens';
import { useXeltoTheme } from '../theme/provider';
import { BRAND_SHADOW_COLORS, neuColoredShadow, neumorphicShadow } from '../theme/shadow';
import type { ThemeName, XeltoTheme } from '../theme/tokens';
import { withAlpha } from '../theme/withAlpha';
import { FilledFace, NeutralFace, shadowCaster } from './buttonFaces';

const diameters = { sm: 36, md: 48, lg: 56 };
/**
 * Used by the custom variant when no colour is given; the first is where the gradient begins, the
 * second its base and glow.
 */
const EMBER = ['#FF8A65', '#FF6B3D'] as const;

type FilledVariant = 'primary' | 'secondary' | 'danger';

interface DSIconButtonProps {
  icon?: ReactNode;
  /** "custom" is filled with `color` and, where it begins, `color2`. */
  variant?: 'neutral' | 'toggle' | 'ghost' | FilledVariant | 'custom';
  size?: keyof typeof diameters;
  color?: string;
  color2?: string;
  /** Keeps a toggle pressed in. */
  active?: boolean;
  disabled?: boolean;
  onPress?: () => void;
  theme?: ThemeName;
  accessibilityLabel?: string;
  accessibilityRole?: AccessibilityRole;
  accessibilityState?: AccessibilityState;
  style?: StyleProp<ViewStyle>;
}

/**
 * Without stops the face gets colours alone, as for a custom fill.
 */
interface Fill {
  colors: readonly string[];
  stops?: readonly number[];
  glow: string;
}

/**
 * Undefined means that the button has no fill. The custom variant is the default case, so a new
 * variant that isn't listed above it would be coloured as custom.
 */
function fillOf(
  theme: XeltoTheme,
  { variant, color, color2 }: Pick<DSIconButtonProps, 'variant' | 'color' | 'color2'>,
): Fill | undefined {
  switch (variant) {
    case 'neutral':
    case 'toggle':
    case 'ghost':
      return undefined;
    case 'primary':
    case 'secondary':
    case 'danger': {
      // In the dark theme the primary button glows in the theme's accent and not in the fixed
      // brand colour.
      const accent = variant === 'primary' && theme.name === 'dark';
      return {
        colors: filledAction(theme, variant).colors,
        stops: dsGradients[variant].stops,
        glow: accent ? theme.accent : BRAND_SHADOW_COLORS[variant],
      };
    }
    default: {
      const base = color ?? EMBER[1];
      // The lighter end is color2 if given, otherwise the base colour with an alpha, or the base
      // colour itself if no such variant of it can be made. With neither colour, both ends come
      // from the ember pair.
      const light = color2 ?? (color ? (withAlpha(color, 'CC') ?? color) : EMBER[0]);
      return { colors: [light, base], glow: base };
    }
  }
}

/** A round button that holds one icon. */
export function DSIconButton({
  icon,
  variant = 'neutral',
  size = 'md',
  color,
  color2,
  active = false,
  disabled = false,
  onPress,
  theme: themeName,
  accessibilityLabel,
  accessibilityRole,
  accessibilityState,
  style,
}: DSIconButtonProps) {
  const theme = useXeltoTheme(themeName);
  const fill = fillOf(theme, { variant, color, color2 });
  const toggle = variant === 'toggle';
  // Only these three are taken from the caller's state. Whether the button is disabled comes from
  // its own property.
  const { checked, expanded, selected } = accessibilityState ?? {};
  const length = diameters[size];
  const circle = { width: length, height: length, borderRadius: length / 2 };

  const face = ({ pressed, motion }: PressState) => {
    // The circle is applied to the holder and to the face, so that the shadow outside and the
    // clipped face inside have the same outline.
    const holder = [circle, disabled && styles.disabled];
    const round = [styles.face, circle];
    if (variant === 'ghost') {
      return (
        <View style={[holder, round, pressed && { backgroundColor: theme.surfaceSunken }]}>
          {icon}
        </View>
      );
    }
    if (fill) {
      return (
        <View
          style={[
            holder,
            shadowCaster(theme, fill.colors),
            neuColoredShadow(fill.glow, pressed),
            motion,
          ]}
        >
          <FilledFace colors={fill.colors} stops={fill.stops} pressed={pressed} style={round}>
            {icon}
          </FilledFace>
        </View>
      );
    }
    // An active toggle looks the same as one held down, so pressing it changes nothing until the
    // caller switches it off.
    const sunk = pressed || (toggle && active);
    return (
      <View
        style={[
          holder,
          shadowCaster(theme),
          neumorphicShadow(theme, sunk ? 'inset' : 'raised'),
          styles.withoutEdge,
        ]}
      >
        <NeutralFace theme={theme} pressed={sunk} style={round}>
          {icon}
        </NeutralFace>
      </View>
    );
  };

  // A checked state of "mixed" is passed on as false, and a missing one stays undefined so that
  // the button doesn't claim to be checkable. For a toggle, active replaces any selected state the
  // caller gave.
  return (
    <PressTarget
      accessibilityLabel={accessibilityLabel}
      accessibilityRole={accessibilityRole}
      checked={checked === undefined ? undefined : checked === true}
      expanded={expanded}
      selected={toggle ? active : selected}
      disabled={disabled}
      onPress={() => onPress?.()}
      style={[styles.target, style]}
    >
      {face}
    </PressTarget>
  );
}

interface DSIconButtonRowProps {
  children?: ReactNode;
  gap?: number;
  style?: StyleProp<ViewStyle>;
}

/**
 * The caller's style comes after the gap and can replace it.
 */
export const DSIconButtonRow = ({ children, gap = 12, style }: DSIconButtonRowProps) => (
  <View style={[styles.row, { gap }, style]}>{children}</View>
);

const styles = StyleSheet.create({
  target: { borderRadius: dsRadii.pill },
  face: { alignItems: 'center', justifyContent: 'center', overflow: 'hidden' },
  /** The face has one of its own. */
  withoutEdge: { borderWidth: 0 },
  disabled: { opacity: 0.45 },
  row: { flexDirection: 'row', alignItems: 'center' },
});
