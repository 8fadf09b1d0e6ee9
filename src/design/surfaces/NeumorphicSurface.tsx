/*
 * Draws a card that is raised or inset. In the light theme it picks a pair of styles by variant,
 * prepared once when the module loads, and gives them to TwoShadowFace. In the dark theme it goes
 * through DSGlassSurface instead.
 */
import { View, type ViewStyle } from 'react-native';
import { useXeltoTheme } from '../theme/provider';
import { shadow } from '../theme/shadow';
import { workoutSummaryThemes } from '../theme/workoutSummary';
import { DSGlassSurface } from './DSGlassSurface';
import { type FaceProps, TwoShadowFace } from './TwoShadowFace';

interface NeumorphicSurfaceProps extends FaceProps {
  variant?: 'raised' | 'raisedSm' | 'inset';
  radius?: number;
}

const { dark, light } = workoutSummaryThemes;

/** Of the light theme; in the dark one the surface is glass. */
function twoShadows(offset: number, radius: number, shade: number, shine: number, depth: number) {
  // Both faces need a fill: native shadows follow what a view paints, so without one the shadow
  // would come from the content.
  const face = { backgroundColor: light.surface };
  const cast = (color: string, at: number, opacity: number, elevation?: number): ViewStyle => ({
    ...face,
    ...shadow({ color, x: at, y: at, opacity, radius, elevation }),
  });
  // For `raisedSm` this gives a dark shadow at 3, 3 and a light one at -3, -3, both with radius 7.
  // The elevation, 4 there, goes to the dark one alone.
  return {
    outer: cast(light.shadowDark, offset, shade, depth),
    inner: cast(light.shadowLight, -offset, shine),
  };
}

/**
 * Has no entry for `raised`: that lookup finds nothing and falls back to the constant below.
 */
const faces: Record<string, { outer: ViewStyle; inner: ViewStyle }> = {
  raisedSm: twoShadows(3, 7, 0.3, 0.55, 4),
  inset: {
    outer: { backgroundColor: light.surfaceInset, overflow: 'hidden' },
    inner: { borderWidth: 1, borderColor: 'rgba(0,0,0,0.06)' },
  },
};
const raised = twoShadows(4, 10, 0.35, 0.6, 6);

/** The card of the screens that draw from the workout summary's palette. */
export function NeumorphicSurface({
  variant = 'raised',
  radius = 20,
  style,
  innerStyle,
  entrance,
  children,
}: NeumorphicSurfaceProps) {
  const theme = useXeltoTheme();
  const round = { borderRadius: radius };
  if (theme.name === 'dark') {
    const inset = variant === 'inset';
    const face: ViewStyle = {
      backgroundColor: inset ? theme.insetGlass : dark.panel,
      borderWidth: 1,
      borderColor: inset ? theme.hairline : dark.panelBorder,
      overflow: 'hidden',
    };
    // The inner view's transparent background comes after `innerStyle`, so a colour meant for the
    // light face can't cover the glass.
    return (
      <DSGlassSurface entrance={entrance} inset={inset} style={[round, face, style]}>
        <View style={[round, innerStyle, { backgroundColor: 'transparent' }]}>{children}</View>
      </DSGlassSurface>
    );
  }
  const { outer, inner } = faces[variant] ?? raised;
  return (
    <TwoShadowFace
      entrance={entrance}
      outer={[round, outer]}
      inner={[round, inner]}
      style={style}
      innerStyle={innerStyle}
    >
      {children}
    </TwoShadowFace>
  );
}
