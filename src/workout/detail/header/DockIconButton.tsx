import { StyleSheet } from 'react-native';
import { useXeltoTheme } from '#/design/theme/provider';
import { graphite } from '#/design/theme/tokens';
import { ActionButton } from './ActionButton';
import type { HeaderAction } from './headerActions';

const DANGER = '#ff8a65';

/** A button of the dock below a workout's bar. */
export function DockIconButton({ action }: { action: HeaderAction }) {
  const theme = useXeltoTheme();
  return (
    <ActionButton
      action={action}
      color={action.danger ? DANGER : theme.textMuted}
      size={18}
      style={({ pressed }) => [
        styles.button,
        theme.name === 'dark' && { backgroundColor: graphite.control },
        pressed && { backgroundColor: theme.surfaceSunken },
        action.loading && styles.dimmed,
      ]}
    />
  );
}

const styles = StyleSheet.create({
  button: { flex: 1, minHeight: 44, borderRadius: 12 },
  dimmed: { opacity: 0.45 },
});
