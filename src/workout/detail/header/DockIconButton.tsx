import { StyleSheet } from 'react-native';
import { PressTarget } from '#/design/motion/PressTarget';
import { NmActivityIndicator } from '#/design/sheets/NmActivityIndicator';
import { Icon } from '#/design/text/Icon';
import { useXeltoTheme } from '#/design/theme/provider';
import { graphite } from '#/design/theme/tokens';
import type { HeaderAction } from './headerActions';
import { WorkoutShareIcon } from './WorkoutShareIcon';

const DANGER = '#ff8a65';

/** A button of the dock below a workout's bar. */
export function DockIconButton({ action }: { action: HeaderAction }) {
  const theme = useXeltoTheme();
  const { label, loading = false, onPress } = action;
  const color = action.danger ? DANGER : theme.textMuted;
  return (
    <PressTarget
      accessibilityLabel={label}
      busy={loading}
      onPress={onPress}
      style={({ pressed }) => [
        styles.button,
        theme.name === 'dark' && { backgroundColor: graphite.control },
        pressed && { backgroundColor: theme.surfaceSunken },
        loading && styles.dimmed,
      ]}
    >
      {loading ? <NmActivityIndicator color={color} /> : <ActionIcon {...{ action, color }} />}
    </PressTarget>
  );
}

interface ActionIconProps {
  action: HeaderAction;
  color: string;
  size?: number;
}

export const ActionIcon = ({ action: { icon }, color, size = 18 }: ActionIconProps) =>
  icon === 'share' ? (
    <WorkoutShareIcon color={color} />
  ) : (
    <Icon name={icon} size={size} color={color} />
  );

const styles = StyleSheet.create({
  button: { flex: 1, minHeight: 44, borderRadius: 12 },
  dimmed: { opacity: 0.45 },
});
