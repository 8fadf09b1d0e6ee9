/*
 * Wraps the brand's loader in a view that speaks for it: the wrapper has the role and label, and
 * the loader is marked decorative so that it isn't announced twice.
 */
import type { ComponentProps } from 'react';
import { type ColorValue, StyleSheet, View } from 'react-native';
import { t } from '#/locale/translate';
import { NmLoader } from './NmLoader';

interface NmActivityIndicatorProps extends ComponentProps<typeof View> {
  size?: 'small' | 'large';
  /**
   * Only a string reaches the loader; other colour values fall back to the brand's colour.
   */
  color?: ColorValue;
}

/** The spinner inside controls, rows and cards. */
export function NmActivityIndicator({
  size = 'small',
  color,
  style,
  ...view
}: NmActivityIndicatorProps) {
  // Props of the caller come after the defaults and can replace the label.
  return (
    <View
      accessible
      accessibilityRole="progressbar"
      accessibilityLabel={t('dsControls.loading')}
      aria-busy
      {...view}
      style={[styles.centred, style]}
    >
      <NmLoader
        decorative
        size={size === 'large' ? 'md' : 'xs'}
        accentColor={typeof color === 'string' ? color : undefined}
      />
    </View>
  );
}

const styles = StyleSheet.create({ centred: { alignItems: 'center', justifyContent: 'center' } });
