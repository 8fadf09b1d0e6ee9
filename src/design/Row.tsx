import type { ComponentProps } from 'react';
import { StyleSheet, View } from 'react-native';
import { useLocale } from '#/locale/useLocale';

interface RowProps extends ComponentProps<typeof View> {
  /** For drawings that keep one direction in every language. */
  rtl?: boolean;
}

/**
 * Side by side in reading order: the first child stands where reading begins. What isn't a plain
 * view, such as a button, takes `useAppLayout().row` into its style.
 */
export function Row({ rtl, style, ...view }: RowProps) {
  const { isRtl } = useLocale();
  return <View {...view} style={[styles.row, (rtl ?? isRtl) && styles.reversed, style]} />;
}

const styles = StyleSheet.create({
  row: { flexDirection: 'row', alignItems: 'center' },
  reversed: { flexDirection: 'row-reverse' },
});
