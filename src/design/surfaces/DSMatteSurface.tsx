/*
 * Draws a bordered panel whose background is built up in layers: a backdrop blur, the caller's
 * decoration, a fill and, for the frosted material, a sheen, with the content after them. The
 * theme decides the fill, border and highlight, while the material decides the blur, the
 * saturation and the default radius. Material and radius are settled first, because the outer
 * border and the layers within it both depend on them.
 */
import type { ComponentProps, ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';
import { appLayoutDirection } from '#/locale/translate';
import { Gradient } from '#/platform/Gradient';
import { dsRadii, frostedGlassMaterial, glassMaterial } from '../theme/designTokens';
import { useXeltoTheme } from '../theme/provider';
import type { ThemeName } from '../theme/tokens';
import { BackLayers, Fill, GlassBackdrop } from './glassLayers';

export interface DSMatteSurfaceProps extends ComponentProps<typeof View> {
  theme?: ThemeName;
  material?: 'matte' | 'frosted';
  appearance?: 'regular' | 'clear';
  /** Drawn behind the content, above the blur and below the fill. */
  decoration?: ReactNode;
  /** On a surface that blurs already: draws no blur of its own. */
  embedded?: boolean;
}

/** For controls and bars over artwork or over other glass. */
export function DSMatteSurface({
  theme: themeName,
  children,
  style,
  decoration,
  material: kind = 'matte',
  appearance = 'regular',
  embedded = false,
  ...view
}: DSMatteSurfaceProps) {
  const theme = useXeltoTheme(themeName);
  const dark = theme.name === 'dark';
  // Either false, for matte, or the merged material, so the lines below use it both as a flag and
  // as data. The clear values are spread last and win over the regular ones; spreading false adds
  // nothing.
  const frosted = kind === 'frosted' && {
    ...frostedGlassMaterial,
    ...(appearance === 'clear' && frostedGlassMaterial.clear),
  };
  const material = frosted || glassMaterial.matte;
  // Stands after the caller's style in the list below, so a frosted surface keeps this border
  // colour, while on a matte one the caller's own colour replaces `glassBorder`.
  const border = frosted && { borderColor: dark ? frosted.darkBorder : frosted.lightBorder };
  const { darkHighlight, lightHighlight } = glassMaterial.matte;
  const highlight = dark ? darkHighlight : lightHighlight;
  const radius = StyleSheet.flatten(style)?.borderRadius ?? (frosted ? frosted.radius : dsRadii.r2);
  // The border is 1 wide, so the curve along its inside is one smaller: 16 gives 15, and 0 stays
  // 0. A radius that is no number, such as '50%', can't be reduced and is passed on as it is.
  const inner = typeof radius === 'number' ? Math.max(0, radius - 1) : radius;
  return (
    <View
      {...view}
      style={[
        styles.matte,
        appLayoutDirection,
        { borderColor: theme.glassBorder, borderRadius: radius },
        style,
        border,
      ]}
    >
      <BackLayers radii={{ borderRadius: inner }}>
        {!embedded && (
          <GlassBackdrop
            allowAndroidBlur
            dark={dark}
            blurAmount={material.blur}
            fallbackColor={theme.surfaceRaised}
            saturation={frosted ? frosted.saturation : glassMaterial.saturation}
          />
        )}
        {decoration}
        <Fill
          color={dark ? material.darkFill : material.lightFill}
          edge={frosted ? undefined : highlight}
        />
        {frosted && (
          <Gradient
            colors={[frosted.sheen, clearOf(frosted.sheen)]}
            style={StyleSheet.absoluteFill}
          />
        )}
      </BackLayers>
      {children}
    </View>
  );
}

/** The same colour without opacity: fading to "transparent" would darken it on the way. */
const clearOf = (colour: string): string => `${colour.slice(0, 7)}00`;

const styles = StyleSheet.create({
  matte: {
    position: 'relative',
    minWidth: 0,
    backgroundColor: 'transparent',
    borderWidth: 1,
  },
});
