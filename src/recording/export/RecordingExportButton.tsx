import type { StyleProp, TextStyle, ViewStyle } from 'react-native';
import { PressTarget } from '#/design/motion/PressTarget';
import { DataText } from '#/design/text/DataText';

interface RecordingExportButtonProps {
  label: string;
  disabled?: boolean;
  onPress: () => void;
  style?: StyleProp<ViewStyle>;
  textStyle?: StyleProp<TextStyle>;
}

export const RecordingExportButton = ({
  label,
  disabled,
  onPress,
  style,
  textStyle,
}: RecordingExportButtonProps) => (
  <PressTarget disabled={disabled} onPress={onPress} style={style}>
    <DataText style={textStyle}>{label}</DataText>
  </PressTarget>
);
