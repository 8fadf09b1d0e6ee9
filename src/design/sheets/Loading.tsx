import { type StyleProp, StyleSheet, View, type ViewStyle } from 'react-native';
import { t } from '#/locale/translate';
import { useXeltoTheme } from '../theme/provider';
import { AppModal } from './AppModal';
import { NmLoader } from './NmLoader';
import { NmLoadingOverlay } from './NmLoadingOverlay';

/** Fills its parent while there is nothing else to show. */
export const Loading = ({ style }: { style?: StyleProp<ViewStyle> }) => (
  <View style={[styles.loading, style]}>
    <NmLoader size="lg" />
  </View>
);

interface LoadingModalProps {
  visible: boolean;
  onRequestClose?: () => void;
  message?: string;
}

/** Keeps the user from going on until something is done. What it says can be read over any screen. */
export function LoadingModal({ visible, onRequestClose, message }: LoadingModalProps) {
  const { surfaceRaised } = useXeltoTheme();
  return (
    <AppModal
      transparent
      animationType="none"
      visible={visible}
      onRequestClose={onRequestClose}
      accessibilityLabel={message || t('dsControls.loading')}
    >
      <View style={styles.loading}>
        <NmLoadingOverlay
          message={message}
          style={[styles.plate, { backgroundColor: surfaceRaised }]}
        />
      </View>
    </AppModal>
  );
}

const styles = StyleSheet.create({
  loading: { flex: 1, alignSelf: 'center', alignItems: 'center', justifyContent: 'center' },
  plate: { position: 'relative', minWidth: 200, padding: 24, borderRadius: 24 },
});
