/*
 * Draws a cloud in the caller's colour, or in green with a white-edged dot that hangs over its
 * corner and takes no room in the layout.
 */
import { StyleSheet, View } from 'react-native';
import { Icon } from '../text/Icon';
import { xeltoColors } from '../theme/tokens';

interface UploadIconProps {
  /** With a device: green, and marked by a dot. */
  connected: boolean;
  /** Without one. */
  color: string;
}

export const UploadIcon = ({ connected, color }: UploadIconProps) => (
  <View>
    <Icon name="ion/cloud-upload-outline" size={20} color={connected ? GREEN : color} />
    {connected && <View style={styles.dot} />}
  </View>
);

/**
 * Has to stand above `styles`, which reads it while the module loads.
 */
const GREEN = xeltoColors.green[500];

const styles = StyleSheet.create({
  dot: {
    position: 'absolute',
    top: -2,
    right: -3,
    width: 8,
    height: 8,
    borderRadius: 4,
    borderWidth: 1,
    borderColor: '#FFFFFF',
    backgroundColor: GREEN,
  },
});
