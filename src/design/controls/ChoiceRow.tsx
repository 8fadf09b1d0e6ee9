/*
 * Draws a pressable row with a checkbox or radio mark before its children. One flag picks both the
 * pair of icons and the role told to assistive technology, so the two can't disagree. The row
 * holds no state: the caller passes the checked value and changes it on a press.
 */
import type { ReactNode } from 'react';
import { type StyleProp, StyleSheet, type ViewStyle } from 'react-native';
import { useAppLayout } from '../layout';
import { PressTarget, type PressTargetProps } from '../motion/PressTarget';
import { Icon } from '../text/Icon';
import { useXeltoTheme } from '../theme/provider';

interface ChoiceRowProps extends Omit<PressTargetProps, 'accessibilityRole' | 'style'> {
  checked: boolean;
  /** One of several, of which only one can be chosen. */
  single?: boolean;
  style?: StyleProp<ViewStyle>;
  children: ReactNode;
}

/**
 * The checked icon comes first in each pair; the component takes them apart by position.
 */
const marks = {
  several: ['ion/checkbox', 'ion/square-outline'],
  single: ['ion/radio-button-on', 'ion/radio-button-off'],
} as const;

/** Something to tick or to choose, with its mark where reading begins. */
export function ChoiceRow({ checked, single = false, style, children, ...press }: ChoiceRowProps) {
  const theme = useXeltoTheme();
  const { row } = useAppLayout();
  const [on, off] = marks[single ? 'single' : 'several'];
  return (
    <PressTarget
      {...press}
      accessibilityRole={single ? 'radio' : 'checkbox'}
      checked={checked}
      style={({ pressed }) => [
        styles.row,
        row,
        style,
        (pressed || press.disabled) && styles.dimmed,
      ]}
    >
      <Icon
        name={checked ? on : off}
        size={22}
        color={checked ? theme.accentText : theme.textMuted}
      />
      {children}
    </PressTarget>
  );
}

/**
 * Shared by pressed and disabled rows, so a disabled row looks the same when it is pressed.
 */
const styles = StyleSheet.create({
  row: { alignSelf: 'stretch', justifyContent: 'flex-start', gap: 12 },
  dimmed: { opacity: 0.6 },
});
