/*
 * Draws a container whose depth comes from its variant. In the dark theme it becomes a
 * DSGlassSurface, inset for the sunken variants. In the light theme `lightShadows` turns the
 * variant's row of numbers into one or two shadow styles for the platform, and TwoShadowFace
 * receives them together with the face colour and radius.
 */
import { type BoxShadowValue, Platform, StyleSheet, View, type ViewStyle } from 'react-native';
import { dsColors, dsRadii, softActivityCard } from '../theme/designTokens';
import { useXeltoTheme } from '../theme/provider';
import { shadow } from '../theme/shadow';
import type { ThemeName } from '../theme/tokens';
import { DSGlassSurface } from './DSGlassSurface';
import { type FaceProps, TwoShadowFace } from './TwoShadowFace';

type NmVariant = 'raised' | 'raisedSm' | 'raisedLg' | 'inset' | 'insetSm' | 'flat';

interface NmViewProps extends FaceProps {
  variant?: NmVariant;
  theme?: ThemeName;
  borderRadius?: number;
  softEdges?: boolean;
}

const SHADE = '#A3B1C6';

type Depth = [offset: number, radius: number, dark: number, light: number, elevation: number];

/**
 * Read by position in `lightShadows`, so the order within a row matters. `raised` casts its dark
 * shadow at 6, 6 and its light one at -6, -6, both with radius 8.
 */
const depths: Record<NmVariant, Depth> = {
  raised: [6, 8, 0.55, 0.9, 8],
  raisedSm: [3, 3, 0.55, 0.95, 4],
  raisedLg: [12, 16, 0.55, 0.9, 14],
  inset: [4, 4, 0.5, 0.95, 0],
  insetSm: [2, 2, 0.5, 0.95, 0],
  flat: [2, 2, 0.55, 0.95, 2],
};

/**
 * The web's box shadow is split off, so that the rest can be used as a native style.
 */
const { webShadow, ...softShadow } = softActivityCard.light;

/**
 * `Platform.select` finds nothing on iOS, which then gets the native shadow values. Android relies
 * on elevation instead.
 */
const { softOuter } = StyleSheet.create({
  softOuter:
    Platform.select<ViewStyle>({
      android: { elevation: 2, shadowColor: softShadow.shadowColor },
      web: { boxShadow: webShadow },
    }) ?? softShadow,
});

/**
 * Android marks a sunken face with this thin line in place of inner shadows.
 */
const androidWell: ViewStyle = {
  borderWidth: StyleSheet.hairlineWidth,
  borderColor: 'rgba(163,177,198,0.3)',
};

/**
 * An inset shadow with positive offsets darkens the top and left edges, and one with negative
 * offsets lightens the bottom and right, as if light fell from the top left. A radius of 4 becomes
 * a blur of 8.
 */
const innerShadows = (offset: number, radius: number): BoxShadowValue[] => {
  const rim = { blurRadius: 2 * radius, inset: true };
  return [
    { ...rim, offsetX: offset, offsetY: offset, color: 'rgba(163,177,198,0.5)' },
    { ...rim, offsetX: -offset, offsetY: -offset, color: 'rgba(255,255,255,0.95)' },
  ];
};

const isInset = (variant: NmVariant): boolean => variant === 'inset' || variant === 'insetSm';

/** In the light theme: a dark shadow at one side, a light one at the other, within a sunken face. */
function lightShadows(
  variant: NmVariant,
  softEdges: boolean,
): { outer: ViewStyle; inner?: ViewStyle } {
  const android = Platform.OS === 'android';
  // Decided before the variant's depth is read, so soft edges give every variant the same shadow
  // and no inner one.
  if (softEdges) return { outer: softOuter };
  const [offset, radius, dark, light, elevation] = depths[variant];
  if (isInset(variant)) {
    return { outer: android ? androidWell : { boxShadow: innerShadows(offset, radius) } };
  }
  // Android draws the dark shadow alone, with its elevation; elsewhere a second, white one falls
  // the opposite way.
  return {
    outer: shadow({ color: SHADE, x: offset, y: offset, opacity: dark, radius, elevation }),
    inner: android
      ? undefined
      : shadow({ color: '#FFFFFF', x: -offset, y: -offset, opacity: light, radius }),
  };
}

/** A container with depth: raised from the page or sunk into it; glass in the dark theme. */
export function NmView({
  variant = 'raised',
  theme: themeName,
  borderRadius = 20,
  softEdges = false,
  children,
  style,
  innerStyle,
  entrance,
}: NmViewProps) {
  const theme = useXeltoTheme(themeName);
  const inset = isInset(variant);

  if (theme.name === 'dark') {
    const face = {
      backgroundColor: inset ? dsColors.surfaceSunkenDark : theme.glass,
      borderRadius,
      borderWidth: 1,
      borderColor: inset ? theme.hairline : theme.glassBorder,
    };
    // The theme is named outright because dark may have come from the `theme` prop, which the
    // glass surface would otherwise not learn of.
    return (
      <DSGlassSurface
        theme="dark"
        inset={inset}
        entrance={entrance}
        softEdges={softEdges}
        style={[face, style]}
      >
        <View style={innerStyle}>{children}</View>
      </DSGlassSurface>
    );
  }

  const face = [inset ? styles.sunken : styles.raised, { borderRadius }];
  // `inner` is undefined for soft edges, sunken variants and Android. It is then passed on as
  // undefined, not as a face without a shadow.
  const { outer, inner } = lightShadows(variant, softEdges);
  return (
    <TwoShadowFace
      entrance={entrance}
      outer={[face, outer]}
      inner={inner && [face, inner]}
      style={style}
      innerStyle={innerStyle}
    >
      {children}
    </TwoShadowFace>
  );
}

const styles = StyleSheet.create({
  raised: { backgroundColor: dsColors.surface0 },
  sunken: { backgroundColor: dsColors.surfaceSunken },
});

/**
 * The variant follows the spread, so one given by the caller has no effect; a radius given by the
 * caller does.
 */
export function DSSoftRaised({ borderRadius = dsRadii.r2, ...view }: NmViewProps) {
  return <NmView {...view} borderRadius={borderRadius} variant="raisedSm" />;
}
