/*
 * Fills its parent with a blurred picture for the category and a veil in the theme's colours over
 * it. The picture's size follows the window, and nothing here takes touches.
 */
import { Image, StyleSheet, useWindowDimensions, View } from 'react-native';
import { useXeltoTheme } from '#/design/theme/provider';
import { Gradient } from '#/platform/Gradient';
import type { RecordCategory } from '../query/peakOptions';
import { recordPicture } from './artwork';

const VEIL = {
  dark: ['rgba(19,25,25,0.72)', 'rgba(19,25,25,0.30)', 'rgba(19,25,25,0.45)'],
  light: ['rgba(242,246,242,0.90)', 'rgba(242,246,242,0.66)', 'rgba(242,246,242,0.84)'],
};

/** Of the picture, and what of it lies beyond the left edge: in heights. */
const WIDTH = 1.5;
const LEFT = 0.09;

/** The picture of the chosen sport behind the whole page. */
export function RecordPageBackdrop({ category }: { category: RecordCategory }) {
  const { name } = useXeltoTheme();
  const window = useWindowDimensions();
  // The picture starts 0.09 heights beyond the left edge, so 1.41 heights of it remain to cover
  // the width. A window of 390 × 844 keeps 844; one of 1410 × 800 needs 1000, and the bottom is
  // cut off.
  const height = Math.max(window.height, window.width / (WIDTH - LEFT));
  return (
    <View aria-hidden style={styles.page}>
      <Image
        source={recordPicture(category)}
        blurRadius={3}
        fadeDuration={0}
        style={[styles.picture, { width: WIDTH * height, height, left: -LEFT * height }]}
      />
      <Gradient colors={VEIL[name]} direction="down" style={StyleSheet.absoluteFill} />
    </View>
  );
}

const styles = StyleSheet.create({
  page: { ...StyleSheet.absoluteFill, overflow: 'hidden', pointerEvents: 'none' },
  picture: { position: 'absolute', top: 0 },
});
