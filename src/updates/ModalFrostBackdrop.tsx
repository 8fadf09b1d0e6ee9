import { StyleSheet, View } from 'react-native';
import { glassMaterial } from '#/design/theme/designTokens';
import { Blur } from '#/platform/Blur';

/** Without a blur the veil alone must set the sheet off. */
const veils = {
  dark: { overlayColor: '#10171352', fallbackColor: '#101713CC' },
  light: { overlayColor: '#1A24333D', fallbackColor: '#1A243399' },
};

export function ModalFrostBackdrop({ dark }: { dark: boolean }) {
  return (
    <View aria-hidden style={styles.backdrop}>
      <Blur dark={dark} amount={glassMaterial.blur} {...veils[dark ? 'dark' : 'light']} />
    </View>
  );
}

const styles = StyleSheet.create({
  backdrop: { ...StyleSheet.absoluteFill, pointerEvents: 'none' },
});
