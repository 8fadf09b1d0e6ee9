/*
 * Presents the brand mark as one named image: the outer view carries the label and the size, while
 * the picture inside fills it and is hidden from assistive technology.
 */
import { Image, StyleSheet, View } from 'react-native';
import darkMark from '#/assets/Images/brand-mark-dark.webp';
import lightMark from '#/assets/Images/brand-mark-light.webp';

interface BrandMarkProps {
  /** White letters, for a dark background. */
  dark: boolean;
  /**
   * The picture is fitted whole, so a box of other proportions leaves empty space around it
   * instead of stretching it.
   */
  width?: number;
  height?: number;
}

export function BrandMark({ dark, width = 80, height = 24 }: BrandMarkProps) {
  return (
    <View
      accessible
      accessibilityRole="image"
      accessibilityLabel="XELTO"
      testID="xelto-brand-mark"
      style={{ width, height, flexShrink: 0 }}
    >
      <Image
        aria-hidden
        source={dark ? darkMark : lightMark}
        resizeMode="contain"
        fadeDuration={0}
        style={styles.picture}
      />
    </View>
  );
}

const styles = StyleSheet.create({ picture: { width: '100%', height: '100%' } });
