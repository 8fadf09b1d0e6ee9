/*
 * Draws one full-width button from a plain action object. Lists of actions can be built as data
 * and spread straight into the component, since the shape of an action is also its props.
 */
import { StyleSheet } from 'react-native';
import { PressTarget } from '#/design/motion/PressTarget';
import { DataText } from '#/design/text/DataText';
import { brandAction, dsRadii } from '#/design/theme/designTokens';
import { useXeltoTheme } from '#/design/theme/provider';

export interface Action {
  /**
   * Serves as the button's test ID and, where a list is drawn, as its React key, so it must be
   * unique within that list.
   */
  id: string;
  label: string;
  onPress(): void;
  secondary?: boolean;
  disabled?: boolean;
}

export function ActionButton({ id, label, onPress, secondary = false, disabled = false }: Action) {
  const theme = useXeltoTheme();
  const face = secondary
    ? { background: theme.control, foreground: theme.text }
    : { background: brandAction.background, foreground: brandAction.foreground };
  // The disabled style stands last, so its opacity of 0.45 replaces the pressed 0.72 when both
  // apply.
  return (
    <PressTarget
      testID={id}
      accessibilityLabel={label}
      disabled={disabled}
      onPress={onPress}
      style={({ pressed }) => [
        styles.button,
        { backgroundColor: face.background },
        pressed && styles.pressed,
        disabled && styles.disabled,
      ]}
    >
      <DataText style={[styles.label, { color: face.foreground, fontFamily: theme.fontBold }]}>
        {label}
      </DataText>
    </PressTarget>
  );
}

const styles = StyleSheet.create({
  button: {
    alignSelf: 'stretch',
    minHeight: 50,
    paddingHorizontal: 16,
    paddingVertical: 10,
    borderRadius: dsRadii.r3,
  },
  pressed: { opacity: 0.72 },
  disabled: { opacity: 0.45 },
  label: { fontSize: 15, textAlign: 'center' },
});
