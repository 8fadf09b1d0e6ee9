/*
 * Shows the brand mark, dark or light by the app's theme, in a small fixed box that the caller may
 * place but not resize.
 */
import { type StyleProp, StyleSheet, View, type ViewStyle } from 'react-native';
import { BrandMark } from '#/design/surfaces/BrandMark';
import { useAppThemePreference } from '#/design/theme/preference';

/** The brand mark in a box whose size no style changes. */
export function AnimatedBrandLogo({ style }: { style?: StyleProp<ViewStyle> }) {
  // The box comes last in the list, so its values win over the caller's.
  return (
    <View style={[style, styles.box]}>
      <BrandMark dark={useAppThemePreference() === 'dark'} width={76} height={18} />
    </View>
  );
}

/**
 * The padding leaves exactly the mark's size: 88 − 2 × 6 = 76 wide and 30 − 2 × 6 = 18 high.
 */
const styles = StyleSheet.create({
  box: {
    width: 88,
    height: 30,
    flexShrink: 0,
    justifyContent: 'center',
    padding: 6,
    borderRadius: 6,
    overflow: 'hidden',
  },
});
