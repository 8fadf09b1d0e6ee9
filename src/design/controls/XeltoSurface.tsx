/*
 * Draws a card by laying the theme's fill, a corner radius and a neumorphic shadow over
 * `DSGlassSurface`. The theme is resolved once and its name handed down, so the glass and the
 * shadow agree. In the dark theme the fill is transparent.
 */
import type { ReactNode } from 'react';
import type { StyleProp, ViewStyle } from 'react-native';
import { DSGlassSurface } from '../surfaces/DSGlassSurface';
import { useXeltoTheme } from '../theme/provider';
import { type NeumorphicKind, neumorphicShadow } from '../theme/shadow';
import { type ThemeName, xeltoRadii } from '../theme/tokens';

interface XeltoSurfaceProps {
  children?: ReactNode;
  /**
   * Both `inset` and `insetSm` also switch the glass itself to its inset form.
   */
  elevation?: NeumorphicKind;
  radius?: number;
  entrance?: boolean;
  theme?: ThemeName;
  /**
   * Applied last, so it can override the fill, the radius and the shadow.
   */
  style?: StyleProp<ViewStyle>;
}

/** The older kit's card. */
export function XeltoSurface({
  children,
  elevation = 'raised',
  radius = xeltoRadii.card,
  entrance = true,
  theme: themeName,
  style,
}: XeltoSurfaceProps) {
  const theme = useXeltoTheme(themeName);
  return (
    <DSGlassSurface
      theme={theme.name}
      entrance={entrance}
      inset={elevation === 'inset' || elevation === 'insetSm'}
      style={[
        {
          backgroundColor: theme.name === 'dark' ? 'transparent' : theme.surface,
          borderRadius: radius,
        },
        neumorphicShadow(theme, elevation),
        style,
      ]}
    >
      {children}
    </DSGlassSurface>
  );
}
