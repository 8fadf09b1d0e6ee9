/*
 * Draws one pressable row with a label and an icon beside it. While busy, a spinner takes the
 * icon's place and the row is dimmed as it is when disabled. Both flags are also handed to
 * PressTarget, along with the label as its accessible name.
 */
import { StyleSheet } from 'react-native';
import { useAppLayout } from '../layout';
import { PressTarget } from '../motion/PressTarget';
import { DataText } from '../text/DataText';
import { Icon, type IconName } from '../text/Icon';
import { useXeltoTheme } from '../theme/provider';
import { NmActivityIndicator } from './NmActivityIndicator';

interface SheetActionProps {
  label: string;
  icon: IconName;
  onPress: () => void;
  /** What it does can't be undone. */
  danger?: boolean;
  disabled?: boolean;
  /** At work since an earlier press. */
  busy?: boolean;
  testID?: string;
}

/** One of the things that a sheet offers to do. */
export function SheetAction({
  label,
  icon,
  onPress,
  danger = false,
  disabled = false,
  busy = false,
  testID,
}: SheetActionProps) {
  const theme = useXeltoTheme();
  const { row } = useAppLayout();
  // Shared by label, icon and spinner, so a dangerous action keeps the error colour while it is at
  // work.
  const color = danger ? theme.errorText : theme.text;
  return (
    <PressTarget
      testID={testID}
      accessibilityLabel={label}
      disabled={disabled}
      busy={busy}
      onPress={onPress}
      style={({ pressed }) => [
        styles.action,
        row,
        { backgroundColor: pressed ? theme.surface : theme.control },
        (disabled || busy) && styles.dimmed,
      ]}
    >
      <DataText style={[styles.label, { color }]}>{label}</DataText>
      {busy ? <NmActivityIndicator color={color} /> : <Icon name={icon} size={20} color={color} />}
    </PressTarget>
  );
}

/**
 * A minimum height, not a fixed one, lets the row grow where a long or enlarged label wraps.
 */
const styles = StyleSheet.create({
  action: { minHeight: 52, gap: 12, paddingHorizontal: 16, borderRadius: 16 },
  label: { flex: 1, fontSize: 15 },
  dimmed: { opacity: 0.5 },
});
