import { memo } from 'react';
import {
  Image,
  Platform,
  StyleSheet,
  useWindowDimensions,
  View,
  type ViewStyle,
} from 'react-native';
import crystals from '#/assets/Images/crystals.webp';
import { Gradient } from '#/platform/Gradient';

const gradient = { colors: ['#3E3E3E', '#2B2D2F', '#353739'], stops: [0, 0.55, 1] };

/** What lies behind every dark screen: graphite with three faint crystals at its right side. */
export const GraphiteBackground = memo(() => {
  const window = useWindowDimensions();
  const height = Math.max(window.height, 850);
  const width = (height * 480) / 980;
  // The crystal at the left leaves the picture: on wide screens that would be seen.
  const shown = window.width > width ? width * 0.7 : width;
  return (
    <View aria-hidden testID="graphite-background" style={styles.background}>
      <Gradient {...gradient} style={StyleSheet.absoluteFill} />
      <View style={[styles.crystals, { height, width: shown }]}>
        <Image source={crystals} fadeDuration={0} style={[styles.crystals, { height, width }]} />
      </View>
    </View>
  );
});

// A page may be longer than the window: the background stays with the window.
const place = (Platform.OS === 'web' ? 'fixed' : 'absolute') as ViewStyle['position'];

const styles = StyleSheet.create({
  background: { position: place, inset: 0, overflow: 'hidden', pointerEvents: 'none' },
  crystals: { position: 'absolute', top: 0, right: 0, overflow: 'hidden' },
});
