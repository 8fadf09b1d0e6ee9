import { Image, StyleSheet, useWindowDimensions, View } from 'react-native';
import { useXeltoTheme } from '#/design/theme/provider';
import { Gradient } from '#/platform/Gradient';
import type { RecordCategory } from '../query/peakOptions';
import { recordPicture } from './artwork';

const VEIL = {
  dark: ['rgba(19,25,25,0.72)', 'rgba(19,25,25,0.30)', 'rgba(19,25,25,0.45)'],
  light: ['rgba(242,246,242,0.90)', 'rgba(242,246,242,0.66)', 'rgba(242,246,242,0.84)'],
};

/** The picture of the chosen sport behind the whole page. */
export function RecordPageBackdrop({ category }: { category: RecordCategory }) {
  const { name } = useXeltoTheme();
  const window = useWindowDimensions();
  const height = Math.max(window.height, window.width / 1.5);
  return (
    <View aria-hidden style={styles.page}>
      <Image
        source={recordPicture(category)}
        blurRadius={3}
        fadeDuration={0}
        style={[styles.picture, { width: 1.5 * height, height, left: -0.09 * height }]}
      />
      <Gradient colors={VEIL[name]} direction="down" style={StyleSheet.absoluteFill} />
    </View>
  );
}

const styles = StyleSheet.create({
  page: { ...StyleSheet.absoluteFill, overflow: 'hidden', pointerEvents: 'none' },
  picture: { position: 'absolute', top: 0 },
});
