/*
 * Draws a raised or pressed face by one of two routes. In the dark theme, without a gradient or
 * fill, it hands over to DSGlassSurface, where pressed becomes inset. Otherwise it looks up a
 * shadow spec by theme and state, scales it by the intensity and sets the result on a card, with
 * an optional gradient behind the content. Variant and intensity matter on the shadow route alone.
 */
import type { ReactNode } from 'react';
import { type StyleProp, StyleSheet, View, type ViewStyle } from 'react-native';
import { Gradient } from '#/platform/Gradient';
import { CardMotionView } from '../motion/cardEntrance';
import { useXeltoTheme } from '../theme/provider';
import { NEO_LOCS } from '../theme/shadow';
import type { ThemeName } from '../theme/tokens';
import { DSGlassSurface } from './DSGlassSurface';
import { type ShadowSpec, scaleSpec, softShadows } from './softShadows';

interface NeuRaisedSurfaceProps {
  children?: ReactNode;
  radius?: number;
  pressed?: boolean;
  /** Three colours of the face, from the top left corner to the bottom right one. */
  gradient?: readonly [string, string, string];
  gradientLocs?: readonly number[];
  fill?: string;
  variant?: 'raisedSm' | 'raised';
  tone?: ThemeName;
  intensity?: number;
  entrance?: boolean;
  style?: StyleProp<ViewStyle>;
}

/**
 * In each set the second shadow reaches further than the first: `large` goes from offset 6 and
 * blur 5 to offset 9 and blur 7.
 */
const small = { blur: 3, offset: 3, blur2: 4.5, offset2: 5 };
const large = { blur: 5, offset: 6, blur2: 7, offset2: 9 };
const sunk = { blur: 2.5, offset: 3, blur2: 3.5, offset2: 4 };
const light = { dark: '#8E9DB5', light: '#FFFFFF' };
/** Of the page's own grey: any other light would glow on graphite. */
const dark = { dark: '#000000', light: '#555555' };

/**
 * Both themes share the offsets and blurs and differ in colours and opacities. The light side is
 * weaker on dark: 0.62 against 1 for `raisedSm`.
 */
const specs: Record<ThemeName, Record<'raisedSm' | 'raised' | 'pressed', ShadowSpec>> = {
  light: {
    raisedSm: { ...small, ...light, darkOp: 0.72, darkOp2: 0.38, lightOp: 1, lightOp2: 0.55 },
    raised: { ...large, ...light, darkOp: 0.68, darkOp2: 0.32, lightOp: 0.95, lightOp2: 0.5 },
    pressed: { ...sunk, ...light, darkOp: 0.78, darkOp2: 0.45, lightOp: 1, lightOp2: 0.65 },
  },
  dark: {
    raisedSm: { ...small, ...dark, darkOp: 0.75, darkOp2: 0.42, lightOp: 0.62, lightOp2: 0.35 },
    raised: { ...large, ...dark, darkOp: 0.72, darkOp2: 0.38, lightOp: 0.58, lightOp2: 0.32 },
    pressed: { ...sunk, ...dark, darkOp: 0.82, darkOp2: 0.48, lightOp: 0.65, lightOp2: 0.38 },
  },
};

/** A raised face with a soft shadow on two sides; glass in the dark theme unless it is filled. */
export function NeuRaisedSurface({
  children,
  radius = 20,
  pressed = false,
  gradient,
  gradientLocs = NEO_LOCS,
  fill,
  variant = 'raisedSm',
  tone,
  intensity = 1,
  entrance = false,
  style,
}: NeuRaisedSurfaceProps) {
  const theme = useXeltoTheme(tone);
  const round = { borderRadius: radius };
  if (theme.name === 'dark' && !gradient && !fill) {
    // An inset glass surface returns the caller's style untouched, so `insetGlass` is what shows
    // while pressed.
    const face = { backgroundColor: pressed ? theme.insetGlass : theme.glass };
    return (
      <DSGlassSurface theme="dark" entrance={entrance} inset={pressed} style={[round, face, style]}>
        {children}
      </DSGlassSurface>
    );
  }
  // Pressed wins over the variant: both variants sink to the same depth, and the shadow moves from
  // outside the edge to its inner rim.
  const spec = scaleSpec(specs[theme.name][pressed ? 'pressed' : variant], intensity);
  const shadows = { boxShadow: softShadows(spec, pressed ? 'rim' : 'outside') };
  // A gradient wins over a fill: with both given, the fill isn't drawn.
  const color = { backgroundColor: gradient ? undefined : (fill ?? theme.surface) };
  const Card = entrance ? CardMotionView : View;
  // The gradient covers the card, and with it any shadow drawn inside the card's edge. That is why
  // a pressed face repeats its shadows on the gradient layer.
  return (
    <Card style={[round, color, shadows, style]}>
      {gradient && (
        <Gradient
          colors={gradient}
          stops={gradientLocs}
          style={[StyleSheet.absoluteFill, styles.face, round, pressed && shadows]}
        />
      )}
      {gradient ? <View>{children}</View> : children}
    </Card>
  );
}

/**
 * Lets touches pass through the gradient and clips it to the round corners.
 */
const styles = StyleSheet.create({ face: { overflow: 'hidden', pointerEvents: 'none' } });
