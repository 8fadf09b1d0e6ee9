/*
 * Draws an icon on a small disc inside a wider press target and passes the remaining props on to
 * that target. Handlers such as those of a drag handle can therefore be spread straight onto the
 * button.
 */
import { StyleSheet, View } from 'react-native';
import { PressTarget, type PressTargetProps } from '#/design/motion/PressTarget';
import { Icon, type IconName } from '#/design/text/Icon';
import { useStudioColors } from './useStudioColors';

interface RoundButtonProps extends Partial<PressTargetProps> {
  label: string;
  icon: IconName;
  /** Less in sight than the others. */
  quiet?: boolean;
}

/** The small buttons of a step; one without anything to do is disabled. */
export function RoundButton({ label, icon, quiet = false, ...press }: RoundButtonProps) {
  const colors = useStudioColors();
  // Set after the spread props, as are label and style, so a caller can't undo it: a button
  // without onPress is disabled even if it is passed disabled as false. Only hitSlop stands before
  // the spread and can be replaced.
  const disabled = press.disabled || !press.onPress;
  return (
    <PressTarget
      hitSlop={{ left: 3, right: 3 }}
      {...press}
      accessibilityLabel={label}
      disabled={disabled}
      style={styles.target}
    >
      {({ motion }) => (
        <View
          style={[
            styles.disc,
            { backgroundColor: colors.control },
            disabled && styles.disabled,
            motion,
          ]}
        >
          <Icon name={icon} size={18} color={quiet ? colors.muted : colors.controlInk} />
        </View>
      )}
    </PressTarget>
  );
}

/**
 * The disc is 34 wide, the target at least 42, and the hit slop adds 3 on either side, so touches
 * count over a width of 48.
 */
const styles = StyleSheet.create({
  target: { minWidth: 42, borderRadius: 24 },
  disc: {
    width: 34,
    height: 34,
    alignItems: 'center',
    justifyContent: 'center',
    borderRadius: 17,
  },
  disabled: { opacity: 0.3 },
});
