/*
 * Draws a sunken container: in the dark theme a flat fill with a border, in the light one a fill
 * with inset shadows made from a table of rims. The caller's style is applied last in both, so it
 * can override the face.
 */
import type { ReactNode } from 'react';
import { type StyleProp, View, type ViewStyle } from 'react-native';
import { useXeltoTheme } from '../theme/provider';
import { scaleSpec, softShadows } from './softShadows';

interface NeuInsetWellProps {
  children?: ReactNode;
  radius?: number;
  variant?: 'sm' | 'md';
  fill?: string;
  /** A line along the inside of the edge, as around a focused field. */
  ringColor?: string;
  ringWidth?: number;
  intensity?: number;
  style?: StyleProp<ViewStyle>;
}

const rims = {
  sm: {
    blur: 2.2,
    blur2: 3.2,
    offset: 2.5,
    offset2: 3.5,
    darkOp: 0.82,
    darkOp2: 0.52,
    lightOp: 1,
    lightOp2: 0.72,
  },
  md: {
    blur: 2.8,
    blur2: 3.8,
    offset: 3.5,
    offset2: 4.5,
    darkOp: 0.74,
    darkOp2: 0.42,
    lightOp: 0.98,
    lightOp2: 0.58,
  },
};

/** A well with a soft inner rim, sunk into the page. */
export function NeuInsetWell({
  children,
  radius = 14,
  variant = 'md',
  fill,
  ringColor,
  ringWidth = 2,
  intensity = 1,
  style,
}: NeuInsetWellProps) {
  const theme = useXeltoTheme();
  if (theme.name === 'dark') {
    // The ring takes the place of the border here and takes up room: with the default width the
    // border grows from 1 to 2.
    const face = {
      borderRadius: radius,
      backgroundColor: fill ?? theme.surfaceSunken,
      borderWidth: ringColor ? ringWidth : 1,
      borderColor: ringColor ?? theme.hairline,
    };
    return <View style={[face, style]}>{children}</View>;
  }
  const rim = {
    ...rims[variant === 'sm' ? 'sm' : 'md'],
    dark: '#8E9DB5',
    light: theme.highlightShadow,
  };
  // Without offset or blur, the spread alone draws an even line. As a shadow it takes no room, so
  // the content stays put when the ring appears.
  const ring = ringColor
    ? [{ offsetX: 0, offsetY: 0, spreadDistance: ringWidth, color: ringColor, inset: true }]
    : [];
  // The first shadow in a list is painted on top, so the ring goes before the rim.
  const face = {
    borderRadius: radius,
    backgroundColor: fill ?? theme.surface,
    boxShadow: [...ring, ...softShadows(scaleSpec(rim, intensity), 'rim')],
  };
  return (
    <View style={[face, style]}>
      <View>{children}</View>
    </View>
  );
}
