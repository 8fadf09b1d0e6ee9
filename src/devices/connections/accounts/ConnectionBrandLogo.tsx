/*
 * Draws a service's mark, found by brand name in a JSON table of SVG sources, centred in a small
 * frame of fixed light grey. The frame is hidden from screen readers and takes no touches.
 */
import { type StyleProp, StyleSheet, View, type ViewStyle } from 'react-native';
import connectionArtwork from '#/assets/brandLogos.json';
import { SvgPicture } from '#/platform/SvgPicture';

type Brand = keyof typeof connectionArtwork;

/**
 * Leaves 4 at each side and 8 above and below within the 80 by 48 frame.
 */
const WIDE = { width: 72, height: 32 };
const square = (side: number) => ({ width: side, height: side });

/**
 * Brands not listed here fall back to WIDE; the string key with Partial makes the compiler expect
 * that gap.
 */
const boxes: Partial<Record<string, typeof WIDE>> = {
  coros: square(44),
  whoop: square(40),
  strava: square(40),
  apple: square(40),
  zepp: square(40),
};

interface ConnectionBrandLogoProps {
  brand: string;
  /** Of the frame; what is drawn in it keeps its size. */
  style?: StyleProp<ViewStyle>;
}

/** The mark of a service on a light ground, in either theme. */
export function ConnectionBrandLogo({ brand, style }: ConnectionBrandLogoProps) {
  // The cast only satisfies the compiler: a brand without artwork gives undefined, and the frame
  // then stays empty but keeps its place.
  const xml = connectionArtwork[brand as Brand];
  return (
    <View aria-hidden style={[styles.connectionLogoFrame, style]}>
      {xml && <SvgPicture xml={xml} color="#111111" {...(boxes[brand] ?? WIDE)} />}
    </View>
  );
}

const styles = StyleSheet.create({
  connectionLogoFrame: {
    width: 80,
    height: 48,
    flexShrink: 0,
    alignItems: 'center',
    justifyContent: 'center',
    borderRadius: 8,
    backgroundColor: '#F5F5F5',
    overflow: 'hidden',
    pointerEvents: 'none',
  },
});
