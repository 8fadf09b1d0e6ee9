import type { ReactNode } from 'react';
import { Platform, StyleSheet, View, type ViewStyle } from 'react-native';
import { Blur } from '#/platform/Blur';
import { clamp } from '#/platform/clamp';
import { glassMaterial } from '../theme/designTokens';
import { graphite } from '../theme/tokens';

interface GlassBackdropProps {
  /** Whether what stands on it is bright. */
  dark: boolean;
  modal?: boolean;
  /** Words stay readable in front of bright pictures, such as maps. */
  dimmed?: boolean;
  blurAmount?: number;
  /** Live blurs are costly on Android: without this it shows a plain fill. */
  allowAndroidBlur?: boolean;
  fallbackColor?: string;
  saturation?: number;
}

export function GlassBackdrop({
  dark,
  modal = false,
  dimmed = false,
  blurAmount = glassMaterial.blur,
  allowAndroidBlur = false,
  fallbackColor = graphite.surface,
  saturation,
}: GlassBackdropProps) {
  const fallback = modal ? '#30363BF5' : fallbackColor;
  const android = Platform.OS === 'android';
  if (android && !allowAndroidBlur) return <Fill color={fallback} />;
  const glassOverlay = dark ? glassMaterial.density : undefined;
  const most = android ? glassMaterial.androidBlurRadius : 32;
  return (
    <Blur
      dark={dark}
      amount={clamp(blurAmount, 0, most)}
      fallbackColor={fallback}
      overlayColor={android && modal ? '#30363B99' : dimmed ? '#00000099' : glassOverlay}
      saturation={saturation}
    />
  );
}

interface FillProps {
  color?: string;
  /** The colour of a bright top edge. */
  edge?: string;
}

export const Fill = ({ color, edge }: FillProps) => (
  <View
    style={[
      StyleSheet.absoluteFill,
      { backgroundColor: color },
      edge !== undefined && { borderTopWidth: 1, borderTopColor: edge },
    ]}
  />
);

/** What a surface is made of, behind its content: nothing to touch and nothing to read out. */
export const BackLayers = ({ radii, children }: { radii: ViewStyle; children: ReactNode }) => (
  <View aria-hidden collapsable={false} style={[StyleSheet.absoluteFill, styles.layers, radii]}>
    {children}
  </View>
);

const styles = StyleSheet.create({
  layers: { overflow: 'hidden', pointerEvents: 'none' },
});
