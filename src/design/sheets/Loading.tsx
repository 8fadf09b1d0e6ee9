import { type StyleProp, StyleSheet, View, type ViewStyle } from 'react-native';
import { t } from '#/locale/translate';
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

/** Keeps the user from going on until something is done. */
export const LoadingModal = ({ visible, onRequestClose, message }: LoadingModalProps) => (
  <AppModal
    transparent
    animationType="none"
    visible={visible}
    onRequestClose={onRequestClose}
    accessibilityLabel={message || t('dsControls.loading')}
  >
    <NmLoadingOverlay message={message} />
  </AppModal>
);

const styles = StyleSheet.create({
  loading: { flex: 1, alignSelf: 'center', alignItems: 'center', justifyContent: 'center' },
});
