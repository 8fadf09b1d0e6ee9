/*
 * Draws a round icon button for the recorder, with a face that darkens or lightens by theme while
 * pressed. All other press props, the ref and accessibility label among them, go through to
 * `PressTarget`.
 */
import { StyleSheet, View } from 'react-native';
import { PressTarget, type PressTargetProps } from '#/design/motion/PressTarget';
import { Icon, type IconName } from '#/design/text/Icon';
import { useRecorderTheme } from '../display/recorderTheme';

interface RecorderRoundButtonProps extends Omit<PressTargetProps, 'style' | 'children'> {
  icon: IconName;
  /**
   * Required here, as the button shows no text that could name it.
   */
  accessibilityLabel: string;
}

export function RecorderRoundButton({ icon, ...press }: RecorderRoundButtonProps) {
  const theme = useRecorderTheme();
  return (
    <PressTarget {...press} style={press.disabled && styles.disabled}>
      {({ pressed }) => (
        <View
          style={[
            styles.face,
            { backgroundColor: pressed ? theme.surfaceSunken : theme.surfaceRaised },
          ]}
        >
          <Icon name={icon} size={21} color={press.selected ? theme.accentText : theme.text} />
        </View>
      )}
    </PressTarget>
  );
}

/**
 * A radius of 22 is half of 44, which makes the face a circle.
 */
const styles = StyleSheet.create({
  face: {
    width: 44,
    height: 44,
    alignItems: 'center',
    justifyContent: 'center',
    borderRadius: 22,
  },
  disabled: { opacity: 0.4 },
});
